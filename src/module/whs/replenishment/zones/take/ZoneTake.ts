import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { checkLetter } from '@/lib/locationCode'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { BookedStock } from '../../shared/count/reserve/bookedStock'
import { provesProduct } from '../../shared/proof/shelfScans'
import { refusalOf, takeChecks } from '../../shared/quantity/quantityChecks'
import { reserveKeys } from '../../shared/rows/rowOrder'
import { productOf } from '../../shared/rows/suggestions'
import { quantityOf, takeOfRow, withinCount, type Take } from '../../shared/take/takes'
import { palletOnShelf, provesPallet, type FixedPallet } from '../pallet/fixedPallet'
import type { ZoneRow } from '../ZoneRow'
import { provesImei } from './provesImei'

/** The proofs at the reserve shelf of one suggestion, and how much is taken there. `TakeStep.vue` shows it. */
export class ZoneTake extends Part {
  awaited: 'letter' | 'pallet' | 'product' | 'imei' | 'confirmation'
  /** What was suggested, or as much of it as a count has found. */
  goods: Take<ZoneRow>
  /** Where shelves hold fixed pallets. */
  pallet?: FixedPallet
  readonly #suggested: Take<ZoneRow>
  readonly #gate: Gate

  constructor(app: App, row: ZoneRow, gate: Gate) {
    super(app)
    this.#gate = gate
    this.goods = this.#suggested = takeOfRow(row)
    this.awaited = checkLetter(reserveKeys(row)) ? 'letter' : 'product'
  }

  get row(): ZoneRow {
    return this.goods.total
  }

  async shelfProved(hasFixedPallet: boolean): Promise<void> {
    if (!hasFixedPallet) {
      this.awaited = 'product'
      return
    }
    const upToDate = await this.#gate.open()
    if (!upToDate) return
    const shelf = { id: this.row.FROMLOCATIONID, symbol: this.row.FROMLOCATIONSYMBOL }
    this.pallet = await palletOnShelf(this.app, shelf, upToDate)
    if (this.pallet) this.awaited = 'pallet'
  }

  ScanPalletCode(code: string): void {
    if (provesPallet(this.app, code, this.pallet!)) this.awaited = 'product'
  }

  scanProduct(code: string): void {
    if (provesProduct(this.app, code, this.row)) this.awaited = this.row.IMEI ? 'imei' : 'confirmation'
  }

  scanBatchNo(code: string): void {
    if (code.trim() === productOf(this.row)) this.app.alert('Sản phẩm có quản lý lô vui lòng quét mã lô')
    else if (code.trim() === this.row.BATCHNO?.trim()) this.awaited = 'confirmation'
    else this.app.alert('Vui lòng quét đúng mã lô của sản phẩm ' + this.row.PRODUCTNAME)
  }

  scanImei(code: string): void {
    if (provesImei(this.app, code, this.row)) this.awaited = 'confirmation'
  }

  /** The shelf was counted, and holds this. */
  counted(booked: BookedStock[]): void {
    this.goods = withinCount(this.#suggested, booked)
  }

  /** False, and a text for the worker, when so much can't be taken: then the product can be skipped and counted again. */
  confirm(): boolean {
    const refusal = refusalOf(quantityOf(this.goods), this.row, takeChecks)
    if (!refusal) return true
    this.app.alert(refusal)
    this.awaited = 'product'
    return false
  }
}
