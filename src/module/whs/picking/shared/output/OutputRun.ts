import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { inFramedList } from '@/lib/framedList'
import type { LineOutputReply, SuggestedLine, WarningLine } from '@/module/whs/data/picking/operations/output'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow, OutputLine, PackageDetail } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { WorkStores } from '@/services/session/WorkStores'
import type { OrderJob } from '../orders/OrderJob'
import { isStoreTestLine } from '../storeKinds'
import { AskedVouchers } from './AskedVouchers'
import { isPackageOf } from './isPackageOf'
import LineAreaDialog from './LineAreaDialog.vue'
import { voucherUnprinted } from './outputTexts'
import { packageSummary, type PackageRow } from './packageSummary'

/**
 * How goods leave. testLine: the work store has waiting lines. packageDelivery: the first order's shop gets its goods in
 * green boxes, from a standby location. plain: on a voucher.
 */
export type StoreKind = 'testLine' | 'packageDelivery' | 'plain'

export const noPlace = 'Vui lòng nhập vị trí chờ lên xe.'
const nothingLeaves = 'Không có sản phẩm nào cần xuất.'

export interface OutputRules {
  job: Pick<OrderJob, 'listSO' | 'areas' | 'orderChanges'>
  /** The ways out that the screen has. The first that fits is taken, else the last. */
  kinds: StoreKind[]
  gate: Gate
  /** The orders as the server is asked for them; empty when there are none. */
  orders: () => string
  /** The whole step, where the list is only a part of it: it comes again for a chosen area, and for a server that was behind. */
  again?: (area: number) => unknown
  /** Where the server offers areas for the goods to wait in: whether one has to be chosen. Absent: always. */
  needsArea?: (line: SuggestedLine) => boolean
  /** The list is there. `isVouched`: `vouched` has run just before. */
  loaded?: (reply: LineOutputReply, isVouched: boolean) => unknown
  /** An empty list needs no text, and doesn't say that all has left. Absent: only where the page lists the warnings. */
  emptyIsNoNews?: () => boolean
  /** Goods turn out to be on a voucher whose answer was lost. Absent: the worker only reads that it isn't printed. */
  vouched?: () => unknown
}

/**
 * What can leave of a job's picked goods, shown by `OutputList.vue` and `PackageList.vue`. It leaves by one of three
 * ends: `OutputVoucher`, `StandbyMove` or `WaitingLine`.
 */
export class OutputRun extends Part {
  listOutputProduct: OutputLine[] = []
  /** What can't leave. */
  listWarning: WarningLine[] = []
  /** The goods by package, on their way to a waiting line. */
  lstPackageDetail: PackageDetail[] = []
  /** The box that ticks all lines. */
  isCheckAll = true
  /** Where these orders' goods wait for the truck, as it was scanned. */
  outputLocation = belongingTo(
    () => this.orderChanges,
    () => '',
  )
  IsfocusOutputLocation = false
  /** All of these orders' goods are on their way: no area had any left to pick, and all that was listed has gone. */
  hasLeft = belongingTo(
    () => this.orderChanges,
    () => false,
  )
  /** Those of these orders' last walk, where the screen unticks them: their goods can leave all the same. */
  walkedAreas = belongingTo(
    () => this.orderChanges,
    (): AreaRow[] => [],
  )
  /** The orders whose goods are listed. One that goes, and is scanned again later, isn't. */
  #listedOrders: string[] = []
  readonly #rules: OutputRules

  constructor(app: App, rules: OutputRules) {
    super(app)
    this.#rules = rules
    app.use(WorkStores).restorePackageDelivery()
  }

  /** Changes with the orders that are to leave. */
  get orderChanges(): number {
    return this.#rules.job.orderChanges
  }

  get kind(): StoreKind {
    const { kinds, job } = this.#rules
    const fits = {
      testLine: isStoreTestLine(this.app),
      packageDelivery: inFramedList(this.app.root.lstStorePackageDelivery, job.listSO[0]?.StoreID),
      plain: true,
    }
    return kinds.find((kind) => fits[kind]) ?? kinds.at(-1)!
  }

  get #orders(): string[] {
    return this.#rules.job.listSO.map(({ VoucherConcern }) => VoucherConcern.trim())
  }

  /** They may go to different trucks. */
  get hasSeveralOrders(): boolean {
    return this.#orders.length > 1
  }

  /** Goods stand ready to leave. */
  get isLoaded(): boolean {
    return this.listOutputProduct.length + this.lstPackageDetail.length > 0
  }

  get lstPackage(): PackageRow[] {
    return packageSummary(this.kind === 'packageDelivery' ? this.listOutputProduct : this.lstPackageDetail)
  }

  /** `parentlocationid`: the area whose waiting lines were chosen, if any. `shown`: the gate was passed just now. */
  async OutputProducts(parentlocationid = 0, shown?: UpToDate): Promise<void> {
    const { job, gate, loaded, vouched = () => this.app.alert(voucherUnprinted, 'notice') } = this.#rules
    const upToDate = shown ?? (await gate.open())
    const request = upToDate && this.#request(parentlocationid, upToDate)
    const reply = request && (await answerOf(this.app, request, 'Đang tải danh sách xuất hàng…'))
    if (!reply) return
    if (reply.NONEXEC) return this.listAgainLater(parentlocationid)
    const vouchers = this.app.use(AskedVouchers)
    const orders = job.listSO.map(({ VoucherConcern }) => VoucherConcern)
    if (reply.IsError) {
      vouchers.lookedFor(orders)
      return this.app.alert(failureText(reply))
    }
    const areas = this.#areasToChoose(reply)
    if (areas.length > 0) return this.#chooseArea(areas, reply)
    const settled = vouchers.settle(orders, reply)
    const isVouched = await answerOf(this.app, settled, 'Đang lưu hàng ra vị trí chờ…')
    if (isVouched === undefined) return
    // As after any voucher; the packages may be listed until they are moved.
    if (isVouched && !reply.ListOutputProduct?.length) this.clear()
    else this.show(reply)
    const isNoNews = !isVouched && this.#emptyIsNoNews()
    this.hasLeft = job.areas.isDone && !this.isLoaded && !reply.ListWarning?.length && !isNoNews
    if (isVouched) await vouched()
    else if (!this.isLoaded && !isNoNews) this.#refuse(nothingLeaves)
    await loaded?.(reply, isVouched)
  }

  /** The server has to catch up before goods can leave: what may leave then is listed anew. */
  listAgainLater(area = 0): void {
    const { gate, again = this.OutputProducts } = this.#rules
    gate.notExecuted(() => again(area))
  }

  /** An answer of the server, fresh or kept. */
  show({ ListOutputProduct, ListWarning, ListPackage }: LineOutputReply): void {
    this.listOutputProduct = (ListOutputProduct ?? []).map((line) => ({ ...line, IsCheck: true }))
    this.listWarning = ListWarning ?? []
    this.lstPackageDetail = ListPackage ?? []
    this.isCheckAll = true
    this.IsfocusOutputLocation = true
    this.#listedOrders = this.#orders
  }

  /** After the box that ticks all lines has changed. */
  checkAllOutput(): void {
    for (const line of this.listOutputProduct) line.IsCheck = this.isCheckAll
  }

  /** The lines that leave once the worker has agreed to `question`; null, mostly with a text, when none does. */
  async linesToLeave(hasPlace: boolean, question = 'Xác nhận tạo phiếu xuất hàng?'): Promise<OutputLine[] | null> {
    if (!hasPlace) this.#refuse(noPlace)
    if (!hasPlace || !(await this.app.confirm(question))) return null
    const lines = this.listOutputProduct.filter(({ IsCheck }) => IsCheck)
    if (lines.length === 0) this.#refuse(nothingLeaves)
    return lines.length > 0 ? lines : null
  }

  /** Orders have come or gone: what is listed of the others can still leave. */
  ordersChanged(): void {
    const orders = this.#orders
    const stays = ({ DevisionCode }: Pick<OutputLine, 'DevisionCode'>) => orders.includes(DevisionCode.trim())
    this.#listedOrders = this.#listedOrders.filter((order) => orders.includes(order))
    this.listOutputProduct = this.listOutputProduct.filter(stays)
    this.listWarning = this.listWarning.filter(stays)
    this.lstPackageDetail = this.lstPackageDetail.filter(isPackageOf(this.listOutputProduct))
  }

  /** The ticked goods are on their way. After a voucher their move comes here too, and finds none listed. */
  left(): void {
    const isAllTicked = this.listWarning.length === 0 && this.listOutputProduct.every(({ IsCheck }) => IsCheck)
    const isOfAllOrders = this.#orders.every((order) => this.#listedOrders.includes(order))
    const hasLeft = this.isLoaded ? isOfAllOrders && isAllTicked : this.hasLeft
    this.clear()
    this.hasLeft = hasLeft && this.#rules.job.areas.isDone
  }

  /** Also when a walk begins: what is picked then has still to leave. */
  clear(): void {
    this.hasLeft = false
    this.listOutputProduct = []
    this.listWarning = []
    this.lstPackageDetail = []
    this.IsfocusOutputLocation = false
  }

  #emptyIsNoNews(): boolean {
    const { emptyIsNoNews = () => this.kind !== 'packageDelivery' && this.listWarning.length > 0 } = this.#rules
    return emptyIsNoNews()
  }

  #areasToChoose({ SuggestLine: line }: LineOutputReply): SuggestedLine['ListParentLocation'] {
    const { needsArea = () => true } = this.#rules
    return (line?.IsChoseParentLocation && needsArea(line) && line.ListParentLocation) || []
  }

  /** Until then an empty list says nothing of what has left, and listed goods would have no line to go to. */
  async #chooseArea(ListParentLocation: SuggestedLine['ListParentLocation'], reply: LineOutputReply): Promise<void> {
    const { again = this.OutputProducts } = this.#rules
    this.clear()
    this.listWarning = reply.ListWarning ?? []
    const area = await this.app.questions.ask(LineAreaDialog, { ListParentLocation })
    // Without a choice the server asks again.
    if (area !== undefined) await again(area)
  }

  /** False, and a text for the worker, when there is nothing to ask for. */
  #request(intParentLocationID: number, upToDate: UpToDate): Promise<LineOutputReply> | false {
    const { job, orders } = this.#rules
    const strStoreIDs = getWorkStore(this.app)
    if (strStoreIDs === null) return false
    const fields = { strVoucherConcern: orders(), strStoreIDs, strUsername: this.app.root.UserName }
    if (!fields.strVoucherConcern) return this.#refuse('Không có lệnh chia nào để xuất hàng.')
    const factory = this.app.use(PickingProductFactory)
    if (this.kind === 'plain') return factory.GetAllocatedProductBySO(fields, upToDate)
    if (this.kind === 'packageDelivery') return factory.GetAllocatedProductToChangeToStandbyLocation(fields, upToDate)
    const ticked = job.areas.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    const area = (ticked.length > 0 ? ticked : this.walkedAreas).find(({ LOCATIONID }) => LOCATIONID > 0)
    if (!area) return this.#refuse('Vui lòng chọn khu lấy hàng.')
    const inArea = { ...fields, intParentLocationID, intPickingParentLocationID: area.LOCATIONID }
    return factory.GetOutputProducts2(inArea, upToDate)
  }

  #refuse(text: string): false {
    this.app.alert(text)
    return false
  }
}

/** Order codes as some screens send them: "SC1,SC2,". */
export function eachWithComma(codes: string[]): string {
  return codes.map((code) => code + ',').join('')
}
