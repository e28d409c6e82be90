import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { ShelfRow, StoreUnit } from '@/module/whs/data/replenishment/countRecords'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf } from '@/module/whs/shared/answerOf'
import { accepted, readList } from '@/services/servers/listIn'
import type { Pallet } from '../../pallet/Pallet'
import { productOf } from '../../rows/suggestions'
import { emptyShelfQuestion, palletAway } from '../shelfCounts'
import { bookedStock, countedStock, isOfCountedBatch, isOfStatus, type BookedStock } from './bookedStock'
import { counted, countRow, countText, removed, typedCount, type CountRow } from './countRows'

type Processes = Parameters<AddProductLocationFactory['BeforeStartStockCount']>[0]['ListRequestStockProcessBO']

/** Follows once the server has booked the count, or the removal of the last product, with what was found to take. */
type Counted = (booked: BookedStock[]) => unknown

const isReserveShelf = ({ ZONETYPEID }: CountRow) => ZONETYPEID === 5

/** Counts a product on its reserve shelf. The server books it at once, not from the queue. See `ReserveCountPanel.vue`. */
export class ReserveCount extends Part {
  ListPutAwayProductDetailBO: CountRow[] = []
  #listExchangeUnitByStore: StoreUnit[] = []
  #isSending = false
  #skipped?: SuggestionRow
  /** All that is counted, also what was removed since. */
  #listed: CountRow[] = []
  #processes: Processes = null
  readonly #pallet: Pallet
  readonly #counted: Counted

  constructor(app: App, pallet: Pallet, counted: Counted) {
    super(app)
    this.#pallet = pallet
    this.#counted = counted
  }

  get products(): CountRow[] {
    return this.ListPutAwayProductDetailBO.filter((row) => row.PRODUCTID)
  }

  get IsCheckAllProduct(): boolean {
    return this.ListPutAwayProductDetailBO.length > 0 && this.products.every((row) => row.ISCHECK && !row.ISEDIT)
  }

  /** The batch that is counted, where its shelf holds others of the product. */
  get countedBatch(): string | null | undefined {
    const skipped = this.#skipped!
    const hasOthers = this.#pallet.ListPutawayProductSearch.some(
      (row) => productOf(row) === productOf(skipped) && !isOfCountedBatch(row, skipped),
    )
    return hasOthers ? skipped.BATCHNO : undefined
  }

  get #strStoreIDs(): string {
    return String(this.app.root.globals!.STOREINFO!.storeIDField)
  }

  /**
   * The pallet is read too: it has to go back when none of the goods are found. `processes`: the server's records of the
   * skipped suggestion, where it keeps any. `asked`: all that the skipped take asks for. True when the pallet holds none of
   * that any more, as when a colleague has taken it. Without `asked`, and where another batch of it is left, the worker reads
   * that there is nothing to count.
   */
  async begin(
    skipped: SuggestionRow,
    upToDate: UpToDate,
    { processes = null, asked }: { processes?: Processes; asked?: SuggestionRow[] } = {},
  ): Promise<boolean> {
    this.#skipped = skipped
    this.#processes = processes
    this.#pallet.clear()
    if (!(await this.#load(skipped, upToDate))) return false
    const isThere = this.ListPutAwayProductDetailBO.length > 0
    if (isThere || asked) {
      const isRead = await this.#pallet.load(skipped, 'WHSPutawayProductSearch', upToDate)
      if (isThere || !isRead) return false
      if (!asked!.some((row) => this.#pallet.holds(row))) return true
    }
    const { PRODUCTID, PRODUCTNAME, FROMLOCATIONSYMBOL, BATCHNO } = skipped
    this.app.alert(
      `Không lấy được dữ liệu tồn sản phẩm ${PRODUCTNAME} (${PRODUCTID.trim()})${BATCHNO ? ' Lô ' + BATCHNO : ''} ` +
        `của vị trí [${FROMLOCATIONSYMBOL}]. Vui lòng kiểm tra lại tồn kệ, xin cảm ơn!`,
    )
    return false
  }

  /** Reads what the server knows of a row's goods on its reserve shelf. False, with a text and no rows, when it can't. */
  async #load({ PRODUCTID, FROMLOCATIONSYMBOL, BATCHNO }: SuggestionRow, upToDate: UpToDate): Promise<boolean> {
    this.ListPutAwayProductDetailBO = []
    try {
      const goods = { strProductID: PRODUCTID, strBatchno: BATCHNO }
      const fields = { strlocationsymbol: FROMLOCATIONSYMBOL, strStoreIDs: this.#strStoreIDs, ...goods }
      const request = this.app.use(AddProductLocationFactory).GetPutAwatyProductOfLocationVer2(fields, upToDate)
      const reply = accepted(await this.app.busy(request, 'Đang tải tồn kệ…'))
      this.#listExchangeUnitByStore = readList(reply.listExchangeUnitByStore)
      this.#listed = readList<ShelfRow>(reply.ListPutAwayProductDetailBO).map(countRow)
      this.ListPutAwayProductDetailBO = this.#listed
      return true
    } catch (failure) {
      this.app.alert(failureText(failure))
      return false
    }
  }

  /** "Sửa xóa lượng". Goods with serial numbers are counted one by one. */
  ConfirmEditQuantity(row: CountRow): void {
    row.ISEDIT = true
    if (row.ISREQUESTIMEI !== 1 || row.IMEI) return
    for (const unit of row.EXCHANGEQUANTITYUNIT) unit.EDITQUANTITY = unit.EXCHANGEQUANTITY === 1 ? row.TOTALQUANTITY : 0
  }

  /** "Cập nhật": the row is counted, and goes behind those that aren't yet. */
  async UpdateProductOfLocation(row: CountRow): Promise<void> {
    const quantity = typedCount(row)
    if (quantity <= 0) {
      const question = emptyShelfQuestion(row.PRODUCTNAME, isReserveShelf(row) ? row.LOCATIONSYMBOL : undefined)
      if (!(await this.app.confirm(question))) return
    } else if (row.ISCHECKPRIREDATE && !row.MINEXPIREDATE) {
      const date = row.EXPDATETYPE === 2 ? 'ngày sản xuất' : 'hạn sử dụng'
      return this.app.alert(`Vui lòng nhập ${date}  cho sản phẩm ${row.PRODUCTNAME}`)
    }
    if (!this.ListPutAwayProductDetailBO.includes(row)) return
    const others = this.#without(row)
    const booked = counted(row, quantity, this.#listExchangeUnitByStore)
    this.ListPutAwayProductDetailBO = [...others, others.length > 0 ? { ...booked, isstockcount: 0 } : booked]
  }

  /** "Xóa khỏi kệ" */
  async RemoveProductOfLocationWhenScan(row: CountRow): Promise<void> {
    const { PRODUCTNAME: name, LOCATIONSYMBOL: shelf } = row
    const question = `Bạn muốn xóa sản phẩm ${name} khỏi vị trí ${shelf}?`
    if (!(await this.app.confirm(isReserveShelf(row) ? `${question}\n${palletAway}` : question))) return
    if (!this.ListPutAwayProductDetailBO.includes(row) || !(await this.#send([removed(row)]))) return
    this.app.alert(
      isReserveShelf(row)
        ? `Đã xóa sản phẩm ${name} khỏi vị trí ${shelf}`
        : `Số lượng sản phẩm ${name} tại vị trí ${shelf} đã được thiết lập lại bằng 0`,
      'success',
    )
    this.ListPutAwayProductDetailBO = this.#without(row)
    if (this.products.length === 0) await this.#end([])
  }

  /** "XÁC NHẬN KIỂM KỆ" */
  async ConfirmStartStockCount(): Promise<void> {
    const rows = this.ListPutAwayProductDetailBO
    if (!this.IsCheckAllProduct || !(await this.#send(rows))) return
    this.app.alert('Kiểm tồn kệ thành công!', 'success')
    await this.#end(bookedStock(rows))
  }

  #without(row: CountRow): CountRow[] {
    return this.ListPutAwayProductDetailBO.filter((other) => other !== row)
  }

  async #end(booked: BookedStock[]): Promise<void> {
    this.ListPutAwayProductDetailBO = []
    const skipped = this.#skipped!
    const found = booked.filter((goods) => isOfStatus(goods, skipped))
    if (countedStock(found) <= 0) this.#pallet.drop([skipped, ...this.#listed], booked)
    await this.#counted(found)
  }

  async #send(rows: CountRow[]): Promise<boolean> {
    if (this.#isSending) return false
    this.#isSending = true
    const request = this.app.use(AddProductLocationFactory).BeforeStartStockCount({
      listPutAwayProductBO: countText(rows),
      strUsername: this.app.root.UserName,
      strStoreIDs: this.#strStoreIDs,
      ListRequestStockProcessBO: this.#processes,
    })
    const reply = await answerOf(this.app, request.then(accepted), 'Đang ghi nhận kiểm kệ…')
    this.#isSending = false
    return reply !== undefined
  }
}
