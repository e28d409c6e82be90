import { Screen } from '@/app/Screen'
import { addHours } from '@/lib/dates'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { GroupShelfAndDivideGoodsFactory } from '@/module/whs/data/replenishment/GroupShelfAndDivideGoodsFactory'
import type { GroupingArea, GroupingRow, Id } from '@/module/whs/data/replenishment/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { listOrNone } from '@/services/servers/listIn'
import { termsWithAny } from '../shared/booking/replenishMessages'
import { notRecorded, WorkRecorder } from '../shared/booking/WorkRecorder'
import { entered, numberOf, withinStock } from '../shared/quantity/quantityChecks'
import { inShelfOrder } from '../shared/rows/rowOrder'
import { productOf } from '../shared/rows/suggestions'
import { mayLeaveGoods } from '../shared/take/mayLeaveGoods'
import { confirmationMessage, stockCountMessages } from './groupingMessages'
import type { ImeiEntry, ProductGroup } from './productGroups'
import { sharedStocks } from './sharedStocks'
import { ShelfGoods } from './ShelfGoods'

const countsNotStored =
  'Lỗi khi chạy xử lý chênh lệch kệ. Vui lòng tắt hẳn app, thử lại và để ứng dụng khởi tạo dữ liệu nghiệp vụ kho!'

/** Moves the goods of one shelf to the shelves that the server has chosen for them, and counts them on the way. */
export class GroupShelfAndDivideGoodsController extends Screen {
  /**
   * 1: start; 2: areas; 3: the shelf's letter; 4: its goods are scanned and counted; 5: which go next; 6: their shelf's
   * letter; 7: the put.
   */
  step: 1 | 2 | 3 | 4 | 5 | 6 | 7 = 1
  lstLocation: GroupingArea[] = []
  /** The one that is ticked. */
  areaId?: Id
  readonly goods = new ShelfGoods()
  readonly gate = new Gate(this.app)
  readonly helpers = new SupportUsers(this.app)
  readonly #proof = new ProductProof(this.app)
  readonly storeId = this.root.globals!.STOREINFO!.storeIDField
  readonly #user = this.root.UserName
  readonly #factory = this.app.use(GroupShelfAndDivideGoodsFactory)
  readonly #counts = new WorkRecorder(this.app, () => countsNotStored)
  readonly #moves = new WorkRecorder(this.app, () => notRecorded)
  #dtmStartTime = new Date()

  /** Shows the areas that have work. */
  async Begin(): Promise<void> {
    this.step = 2
    const upToDate = await this.gate.open()
    if (!upToDate) {
      this.step = 1
      return
    }
    try {
      const asked = this.#factory.WHSGetLocationByStore({ strStoreIDs: this.storeId }, upToDate)
      this.lstLocation = listOrNone(await this.app.busy(asked, 'Đang tải khu vực…'), 'Data')
      this.areaId = undefined
    } catch {
      // The list stays as it was; a failed call is in the error log.
    }
  }

  SelectLocation(id: Id): void {
    this.areaId = this.areaId === id ? undefined : id
  }

  /** Loads the work of the ticked area. */
  async Start(): Promise<void> {
    if (this.areaId === undefined) return this.app.alert('Vui lòng chọn khu vực đi gộp/rải hàng!')
    const upToDate = await this.gate.open()
    if (!upToDate) return
    const fields = { strUsername: this.#user, strStoreIDs: String(this.storeId), listParentLocationID: this.areaId }
    const request = this.#factory
      .GetRequestStockGroupOrDelivery(fields, upToDate)
      .then((reply) => listOrNone<GroupingRow>(reply, 't'))
    const rows = await answerOf(this.app, request, 'Đang tải kệ…')
    if (!rows) return
    if (rows.length === 0) return this.app.alert('Không có sản phẩm cần  gộp/rải hàng. Vui lòng chọn khu khác!')
    this.#dtmStartTime = addHours(new Date(), 7)
    this.goods.load(inShelfOrder(rows, this.storeId))
    this.step = 3
  }

  /** The right letter was chosen. */
  shelfProved(): void {
    if (this.step === 3) this.step = 4
    if (this.step === 6) this.step = 7
  }

  async scanProduct(code: string): Promise<void> {
    if (!code) return this.app.alert('Mã sản phẩm bị trống. Vui lòng scan lại')
    const refusal = 'Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm khác '
    this.goods.markScanned(await this.#proof.scanAnyOf(code, this.goods.productIds, refusal))
  }

  /** A device that is listed is missing, one that was missing is back, and any other was found beside them. */
  async scanImei(imei: string): Promise<void> {
    if (!imei) return this.app.alert('Imei không được trống.')
    const group = this.goods.groupFor(imei)
    if (!group) return
    const entry = group.lstImei.find(({ IMEI }) => IMEI === imei)
    if (entry?.ISDELETED) entry.ISDELETED = false
    else if (entry) await this.DeleteImei(group, entry)
    else if (await this.#confirms('thêm', imei, group)) this.goods.addImei(group, imei)
  }

  async DeleteImei(group: ProductGroup, entry: ImeiEntry): Promise<void> {
    if (await this.#confirms('xóa', entry.IMEI, group)) this.goods.markMissing(group, entry)
  }

  #confirms(change: 'thêm' | 'xóa', imei: string, { row }: ProductGroup): Promise<boolean> {
    return this.app.confirm(`Xác nhận ${change} IMEI [${imei}] sản phẩm ${row.PRODUCTNAME} (${productOf(row)})`)
  }

  /** "Bắt đầu xếp lên kệ": the server hears first what was found otherwise than it thinks. */
  async StartAddProduct(): Promise<void> {
    if (this.step !== 4) return
    const groups = this.goods.lstProductGroup
    const refusal =
      groups.map(({ QUANTITY }) => entered(numberOf(QUANTITY))).find(Boolean) ??
      sharedStocks(groups)
        .filter(({ isCounted }) => !isCounted)
        .map(({ row, quantity }) => withinStock(quantity, row))
        .find(Boolean)
    if (refusal) return this.app.alert(refusal)
    const counts = this.#countMessages(groups)
    if (counts.length > 0 && !(await this.#counts.record(counts))) return
    this.goods.counted()
    this.Nextproduct()
  }

  #countMessages(groups: ProductGroup[]): WorkMessage[] {
    return stockCountMessages(groups, {
      dtmStartTime: this.#dtmStartTime,
      intLoginStoreID: this.storeId,
      strUsername: this.#user,
      strLocationSymbol: this.goods.lstProductGroup[0]!.row.FROMLOCATIONSYMBOL,
    })
  }

  /** "Châm vào vị trí" */
  ChamVaoViTri(): void {
    this.step = 6
  }

  /** "Xác nhận châm hàng". Of devices the server hears first what has changed since the shelf was counted. */
  async btnAccept(): Promise<void> {
    if (this.step !== 7) return
    const moved = this.goods.toPut
    const counts = this.#countMessages(moved.filter(({ ISREQUESTIMEI }) => ISREQUESTIMEI))
    if (!(await this.#moves.record([...counts, confirmationMessage(moved, termsWithAny(this.app, this.helpers))])))
      return
    this.goods.remove(moved)
    if (this.goods.lstProductGroup.length > 0) this.Nextproduct()
    else await this.Begin()
  }

  Nextproduct(): void {
    this.goods.propose()
    this.step = 5
  }

  /** The arrow, from step 2 on. */
  async BackStep(): Promise<void> {
    if (this.step === 2) this.step = 1
    else if (await this.mayLeave()) await this.Begin()
  }

  /** Whichever way the shelf is left, it asks once a product was scanned there. */
  async mayLeave(): Promise<boolean> {
    const hasBegun = this.step > 3 && this.goods.lstProductGroup.some(({ ISSCANED }) => ISSCANED)
    return !hasBegun || mayLeaveGoods(this.app)
  }
}
