import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { StockRow, SuggestionRow } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { accepted, listIn, readList } from '@/services/servers/listIn'
import type { BookedStock, Goods } from '../count/reserve/bookedStock'
import { groupOf } from '../rows/groupOf'
import { inShelfOrder } from '../rows/rowOrder'
import { decoded, type Suggestion } from '../rows/suggestions'
import { groupKey, rowOnShelf, takeOf, takeOfRow, type Share, type Take } from '../take/takes'
import { dated, stockAfterPut, stockFound, stockWithout, type PalletRow } from './palletStock'

type StockOperation = 'WHSPutAwayProductByLocationID' | 'WHSPutawayProductSearch'

const loading = 'Đang tải hàng trên pallet…'

/** The pallet of a reserve shelf: which other shelves it can serve, and what lies on it. */
export class Pallet extends Part {
  /** Suggestions for its other products, in the order of their pick shelves. */
  ListProductInPallet: Suggestion[] = []
  ListPutawayProductSearch: PalletRow[] = []

  /** Each suggestion on its own, for `TakenList.vue`. */
  get offers(): Take[] {
    return this.ListProductInPallet.map(takeOfRow)
  }

  get #storeId(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }

  /** Some of the row's goods lie on it, of whatever date. */
  holds(row: SuggestionRow): boolean {
    return stockWithout(this.ListPutawayProductSearch, row).length < this.ListPutawayProductSearch.length
  }

  clear(): void {
    this.ListProductInPallet = []
    this.ListPutawayProductSearch = []
  }

  /** Reads the pallet that a row is taken from: its suggestions, then its stock. False, with a text, when either fails. */
  async load(row: SuggestionRow, stockOperation: StockOperation, upToDate: UpToDate): Promise<boolean> {
    this.clear()
    try {
      await this.app.busy(async () => {
        await this.#loadSuggestions(row, upToDate)
        await this.#loadStock(row, stockOperation, upToDate)
      }, loading)
      return true
    } catch (failure) {
      this.app.alert(failureText(failure))
      return false
    }
  }

  /** Only its suggestions, for work that goes on without them: a failure isn't told, and gives none. */
  async suggestionsIfAny(row: SuggestionRow, upToDate: UpToDate): Promise<Suggestion[]> {
    this.clear()
    await this.app.busy(this.#loadSuggestions(row, upToDate), loading).catch(() => {})
    return this.ListProductInPallet
  }

  async #loadSuggestions({ FROMLOCATIONID, PRODUCTID }: SuggestionRow, upToDate: UpToDate): Promise<void> {
    const fields = { intStoreID: this.#storeId, intFromLocationID: FROMLOCATIONID, strProductIDExcept: PRODUCTID }
    const reply = accepted(await this.app.use(AddProductLocationFactory).SuggestAddProductRemain(fields, upToDate))
    // Where the pallet serves nothing else, there may be no list.
    const others = Array.isArray(reply) ? listIn<SuggestionRow>(reply) : []
    const rows = others.map((row) => decoded({ ...row, PICKEDQUANTITY: 0 }))
    this.ListProductInPallet = inShelfOrder(rows, this.#storeId)
  }

  async #loadStock({ FROMLOCATIONID }: SuggestionRow, operation: StockOperation, upToDate: UpToDate): Promise<void> {
    const factory = this.app.use(AddProductLocationFactory)
    const fields = { StoreID: this.#storeId, FromLocationID: FROMLOCATIONID, ListProduct: [] as [] }
    const reply = await factory[operation](fields, upToDate)
    this.ListPutawayProductSearch = readList<StockRow>(accepted(reply).dtReturn).map(dated)
  }

  /** One of the suggestions, with its other dates. They leave the list. */
  choose(index: number): Take {
    const group = groupOf(this.ListProductInPallet[index]!, this.ListProductInPallet, groupKey)
    this.ListProductInPallet = group.others
    return takeOf(group)
  }

  /** For a share that is recorded as put. */
  lower(share: Share): void {
    const { row: put, quantity } = share
    this.ListPutawayProductSearch = stockAfterPut(this.ListPutawayProductSearch, rowOnShelf(share), quantity)
    this.ListProductInPallet = this.ListProductInPallet.flatMap((row) => {
      if (!isSame(row, put, ['PRODUCTID', 'EXPIREDDATE', 'INVENTORYSTATUSID'])) return row
      const stock = exact(row.FROMLOCATIONINSTOCKQUANTITY - quantity)
      return stock > 0 ? { ...row, FROMLOCATIONINSTOCKQUANTITY: stock } : []
    })
  }

  /** For goods that aren't there: they must not be moved with the rest. `found` is what a count has booked of them. */
  drop(gone: Goods[], found: BookedStock[] = []): void {
    const stock = this.ListPutawayProductSearch
    this.ListPutawayProductSearch = [...gone.reduce(stockWithout, stock), ...stockFound(stock, found)]
  }
}
