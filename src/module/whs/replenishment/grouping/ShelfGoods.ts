import { ReactiveState } from '@/app/ReactiveState'
import { exact } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import { productOf } from '../shared/rows/suggestions'
import { GroupProductImei, type ImeiEntry, type ProductGroup } from './productGroups'
import { proposeStock, sharedStocks } from './sharedStocks'

/** What is still to leave the shelf, with all that the worker has found out about it. */
export class ShelfGoods extends ReactiveState {
  lstProductGroup: ProductGroup[] = []
  /** The group that is worked on. */
  infoProduct?: ProductGroup

  load(rows: GroupingRow[]): void {
    this.lstProductGroup = GroupProductImei(rows)
    proposeStock(this.lstProductGroup)
    this.infoProduct = this.lstProductGroup[0]
  }

  get productIds(): string[] {
    return this.lstProductGroup.map(({ row }) => productOf(row))
  }

  get isScanAllProduct(): boolean {
    return this.lstProductGroup.every(({ ISSCANED }) => ISSCANED)
  }

  /** What one confirmation moves. Before a put, ticks stay only on goods of one product for one shelf. */
  get toPut(): ProductGroup[] {
    return this.lstProductGroup.filter(({ ISCHECK }) => ISCHECK)
  }

  /** How many of a group's goods, or of its whole stock, a count takes off the server's books. */
  missingOf(group: ProductGroup): number {
    if (group.ISREQUESTIMEI) return group.lstImei.filter(({ isBooked, ISDELETED }) => isBooked && ISDELETED).length
    // Every card asks, at each scan: all stocks of a long list would hold it up.
    const product = this.lstProductGroup.filter(({ row }) => isSame(row, group.row, ['PRODUCTID']))
    const { row, quantity, isCounted } = sharedStocks(product).find(({ groups }) => groups.includes(group))!
    return isCounted ? exact(row.FROMLOCATIONINSTOCKQUANTITY - quantity) : 0
  }

  markScanned(productIds: string[]): void {
    for (const group of this.lstProductGroup) group.ISSCANED ||= productIds.includes(productOf(group.row))
  }

  /** For a tick box while the shelf is counted. Ticks stay only on groups of one product. */
  CheckProduct(touched: ProductGroup): void {
    touched.ISCHECK = !touched.ISCHECK
    for (const group of this.lstProductGroup) group.ISCHECK &&= isSame(group.row, touched.row, ['PRODUCTID'])
    this.infoProduct = touched
  }

  /** Whose list a scanned IMEI changes: of the ticked product, the group that has it or else the current one. */
  groupFor(IMEI: string): ProductGroup | undefined {
    const ticked = this.lstProductGroup.filter(({ ISCHECK, ISREQUESTIMEI }) => ISCHECK && ISREQUESTIMEI)
    const product = this.lstProductGroup.filter(({ row }) => ticked[0] && isSame(row, ticked[0].row, ['PRODUCTID']))
    const listing = product.find(({ lstImei }) => lstImei.some((entry) => entry.IMEI === IMEI))
    if (listing) return listing.ISCHECK ? listing : undefined
    return ticked.find((group) => group === this.infoProduct) ?? ticked[0]
  }

  addImei({ lstImei }: ProductGroup, IMEI: string): void {
    if (lstImei.some((entry) => entry.IMEI === IMEI)) return
    lstImei.push({ IMEI, EXPIREDDATE: '', ISDELETED: false, ISNEW: true, isBooked: false })
  }

  /** One that was only added here is forgotten. */
  markMissing(group: ProductGroup, missing: ImeiEntry): void {
    missing.ISDELETED = true
    if (missing.ISNEW && !missing.isBooked) group.lstImei = group.lstImei.filter(({ IMEI }) => IMEI !== missing.IMEI)
  }

  /** The server hears what was found. */
  counted(): void {
    for (const entry of this.lstProductGroup.flatMap(({ lstImei }) => lstImei)) entry.isBooked = !entry.ISDELETED
  }

  remove(moved: ProductGroup[]): void {
    this.lstProductGroup = this.lstProductGroup.filter((group) => !moved.includes(group))
  }

  /** Ticks a group for the next put, with all of its product that goes to the same shelf. */
  propose(first = this.lstProductGroup[0]!): void {
    this.infoProduct = first
    for (const group of this.lstProductGroup) group.ISCHECK = this.#isOfPut(group)
  }

  /** For a tick box before the put. */
  choose(touched: ProductGroup): void {
    if (this.#isOfPut(touched)) touched.ISCHECK = !touched.ISCHECK
    else this.propose(touched)
  }

  #isOfPut({ row }: ProductGroup): boolean {
    return isSame(row, this.infoProduct!.row, ['PRODUCTID', 'TOLOCATIONID'])
  }
}
