import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { AreaRow, OrderRecord, RequestProduct, ShortProduct } from '@/module/whs/data/picking/records'
import { bareUser, message, param } from '@/module/whs/data/pushMessages'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'
import { ServerSync } from '@/module/whs/shared/gates/ServerSync'
import { queueUnreadable, SyncGate } from '@/module/whs/shared/gates/SyncGate'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { preset, quantityRefusal, share, split, total } from '@/module/whs/shared/units/quantities'
import { getWorkStore, oneWorkStore } from '@/module/whs/shared/workStores'
import { AreaList } from '../shared/orders/AreaList'
import { OutputVoucher } from '../shared/output/OutputVoucher'
import { linesToPick } from '../shared/run/linesToPick'
import { countedForOrder, takenFromShelf, type PickTerms } from '../shared/run/pickDetails'
import { PickRecorder } from '../shared/run/PickRecorder'
import { inWalkingOrder, PickRun, stopKey, stopOf } from '../shared/run/PickRun'

/** The order that is being picked, as it survives a restart. Screens that pick one order by areas share it. */
interface StoredPick {
  listSO: OrderRecord[]
  lstParentLocation?: AreaRow[]
  OutputLocationID?: number
}
const storedPick = 'listVourcher'

/** Location to which this screen's picks are booked, whatever the order says. */
const pickedGoods = 3069

const loadingOrder = 'Đang tải lệnh chia…'
const checkingSync = 'Đang kiểm tra đồng bộ dữ liệu…'

/** Where a picker stands at a stop, with the packs in which they count. */
function stopWithPacks(lines: RequestProduct[]) {
  const stop = stopOf(lines)
  return { ...stop, listExchangeQuantityUnit: preset(stop) }
}

/** Picks one order with a barcode scanner: order, areas, then shelf by shelf. */
export class PickingProductController extends Screen {
  /** 1: orders and areas; 3: the walk. */
  step: 1 | 3 = 1
  /** At most one order at a time. */
  listSO: OrderRecord[] = []
  /** What can't be had in full, when nothing could be allocated. */
  lstNotEnough: ShortProduct[] = []
  readonly areas: AreaList
  readonly helpers: SupportUsers
  readonly gate: SyncGate
  readonly server: ServerSync
  readonly proof: ProductProof
  readonly run: PickRun<RequestProduct, ReturnType<typeof stopWithPacks>>
  readonly output: OutputVoucher
  readonly #recorder: PickRecorder
  /** Order that still has to be loaded. */
  #SOIDCACHE = ''

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    app = this.app
    this.areas = new AreaList(app)
    this.helpers = new SupportUsers(app)
    this.proof = new ProductProof(app, app.alert)
    this.run = new PickRun(app, { key: stopKey, stop: stopWithPacks })
    this.#recorder = new PickRecorder(app)
    this.gate = new SyncGate(app, engine, {
      afterPush: 'recount',
      unreadable: (reason, during) => {
        app.alert(queueUnreadable)
        if (during === 'push') app.alert('Lỗi check dữ liệu chưa đồng bộ lên hệ thống ' + failureText(reason))
      },
    })
    this.server = new ServerSync(app, {
      count: () => this.#factory.GetCountSyncMessageNonExecByUser({ strUsername: this.#user.UserName }),
      execute: () => this.#factory.SyncMessageNonExecByUser({ strUsername: this.#user.UserName }),
      every: 1_000,
      endless: true,
    })
    this.output = new OutputVoucher(app, {
      gate: this.gate,
      orders: () => this.#orders,
      load: (orders, strStoreIDs) =>
        this.#factory.GetAllocatedProductBySO({
          strVoucherConcern: orders.map((order) => order + ',').join(''),
          strStoreIDs,
          strUsername: this.#user.UserName,
        }),
      notExecuted: (asked) =>
        asked === 'list' ? void this.#outputWhenExecuted() : this.gate.repeatAfter(10_000, this.output.OutputProducts),
      printerAlways: false,
      closeWhenEmpty: false,
    })
    void this.Initialize()
  }

  /** A pick that was left unfinished comes back with its order freshly loaded. */
  async Initialize(): Promise<void> {
    if (!oneWorkStore(this.app)) return
    const stored = this.app.$localstorage.getTwice<StoredPick>(storedPick)
    this.areas.load(stored?.lstParentLocation ?? [])
    const [order] = stored?.listSO ?? []
    if (!order) return
    await this.app.busy(this.wait(1_000), loadingOrder)
    await this.GetAllocatedProductGroupByParentLocation(order.VoucherConcern.trim())
  }

  /** For a scan of an order's code. */
  async GetAllocatedProductGroupByParentLocation(code: string): Promise<void> {
    this.#SOIDCACHE = code
    if (!this.root.IsOnline) return this.app.alert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')
    await this.app.busy(async () => {
      const { UserName, FullName } = this.#user
      const executed = await this.server.executed({
        resume: () => this.GetAllocatedProductGroupByParentLocation(code),
        refusal: () => `Bị lỗi khi kiểm tra đồng bộ dữ liệu cho nhân viên ${UserName} - ${FullName}`,
      })
      if (executed) await this.#loadOrder(code)
    }, loadingOrder)
  }

  async #loadOrder(code: string): Promise<void> {
    if (this.listSO.some(({ VoucherConcern }) => VoucherConcern.trim() !== code))
      return this.app.alert('Không thể đi lấy hàng cùng lúc nhiều lệnh chia. Xin cảm ơn!')
    this.listSO = []
    this.areas.load([])
    if (!code) return this.app.alert('Không lấy được thông tin danh sách lệnh chia')
    const strStoreIDs = getWorkStore(this.app)
    if (strStoreIDs === null) return
    try {
      const reply = await this.#factory.GetAllocatedProductGroupByParentLocation({
        strVoucherConcern: code,
        strStoreIDs,
      })
      this.#SOIDCACHE = ''
      if (reply.IsError) return this.app.alert(failureText(reply))
      this.listSO = reply.objStoreCageBO ?? []
      this.areas.load(reply.Result ?? [])
      this.#store({ listSO: this.listSO, lstParentLocation: reply.Result, OutputLocationID: reply.intOutputLocationID })
    } catch (failure) {
      this.app.alert(failureText(failure))
    }
  }

  #store(pick: StoredPick): void {
    this.app.$localstorage.setTwice(storedPick, pick)
  }

  /** "THÊM NGƯỜI LẤY HÀNG" */
  ShowListSupportUser(): void {
    this.app.popups.turnOn('modalUser')
  }

  /** "ĐI LẤY HÀNG": has the server say from which shelves the ticked areas are picked, and begins the walk. */
  readonly GetAllocatedProductByParentLocationID = joined(async () => {
    if (this.helpers.ConfirmSupportUser()) await this.app.busy(() => this.#allocate(), 'Đang tìm vị trí lấy hàng…')
  })

  async #allocate(): Promise<void> {
    if (!(await this.gate.queueEmpty())) return
    const strStoreIDs = getWorkStore(this.app)
    const areas = strStoreIDs && this.areas.chosen(strStoreIDs)
    if (!strStoreIDs || !areas) return
    const tables = this.app.use(PickingTables)
    try {
      await tables.ClearAll().catch(failsWith('Lỗi khi xóa lệnh chia cũ: '))
      const reply = await this.#factory.GetAllocatedProductByParentLocationID({
        strVoucherConcern: this.#orders.join(','),
        strStoreIDs,
        strUsername: this.#user.UserName,
        listParentLocationID: areas.map(({ LOCATIONID }) => LOCATIONID).join(','),
      })
      if (reply.IsError)
        return reply.Message === 'NONEXEC'
          ? this.gate.repeatAfter(10_000, this.GetAllocatedProductByParentLocationID)
          : this.app.alert(failureText(reply))
      const suggestions = reply.objLocation ?? []
      this.lstNotEnough = suggestions.length > 0 ? [] : (reply.lstNotEnough ?? [])
      if (this.lstNotEnough.length > 0) this.app.popups.turnOn('modalNotEnough')
      if (suggestions.length === 0) return
      await tables.InsertAllocatedProduct(suggestions).catch(failsWith('Lỗi thêm dữ liệu đi lấy hàng: '))
      await tables.UpdateSuggestedLocation(suggestions).catch(failsWith('Lỗi cập nhật dữ liệu đi lấy hàng: '))
    } catch (failure) {
      return this.app.alert(failureText(failure))
    }
    await this.PickingProduct()
  }

  /** Begins the walk over what is left to pick of the order's lines on this device. */
  async PickingProduct(): Promise<void> {
    this.output.clear()
    const lines = await linesToPick(this.app, this.#orders)
    if (!lines) return
    this.run.start(inWalkingOrder(lines, this.root.globals!.STOREINFO!.storeIDField))
    this.step = 3
  }

  /** For a scan at the shelf. */
  async scanProduct(code: string): Promise<void> {
    const stop = this.run.infoProduct!
    const isRight = await this.proof.scanProduct(code, stop.ProductID)
    if (isRight && this.run.infoProduct === stop) this.run.isConfirmQuantity = true
  }

  /** A packing unit was ticked or left out: the packs are counted anew. */
  ExchangeChangeCheckBox(): void {
    const stop = this.run.infoProduct!
    stop.listExchangeQuantityUnit = split(stop.Quantity, stop.listExchangeQuantityUnit, ({ ISCHECK }) => ISCHECK)
    this.ExchangeChangeQuantity()
  }

  /** The picker has typed how many packs there are. */
  ExchangeChangeQuantity(): void {
    const stop = this.run.infoProduct!
    stop.TotalQuantity = total(stop.listExchangeQuantityUnit)
  }

  /** "Bỏ qua" with 0; "Xác nhận" with anything else. */
  async ConfirmQuantity(actionType: number): Promise<void> {
    if (actionType !== 0 && !(await this.ConfirmPickProduct())) return
    this.run.next()
    if (this.run.infoProduct) return
    this.step = 1
    // While the picker reads, the last pick mostly reaches the server, and the order can be loaded at once.
    await this.app.tell('Đã hoàn tất lấy hàng trong khu vừa chọn', 'success')
    await this.ReturnStep1()
  }

  /** True when the pick is recorded. */
  async ConfirmPickProduct(): Promise<boolean> {
    const { TotalQuantity, Quantity, lines } = this.run.infoProduct!
    const refusal = quantityRefusal(TotalQuantity, Quantity, 'hoặc = 0')
    if (refusal) {
      await this.app.tell(refusal)
      return false
    }
    const terms: PickTerms = {
      user: bareUser(this.#user.UserName),
      toLocation: pickedGoods,
      supporters: this.helpers.strUserSupListID,
      actionType: 2,
    }
    const shares = share(TotalQuantity, lines, ({ InstockQuantity }) => InstockQuantity)
    const details = shares.flatMap((part) => [
      takenFromShelf(part, terms, [param('V_BATCHNO', part.line.BatchNo || null, 'số lô')]),
      countedForOrder(part, terms.user),
    ])
    try {
      return await this.#recorder.record(shares, [message('Lấy hàng lẻ', details)])
    } catch (failure) {
      this.app.alert(failureText(failure))
      return false
    }
  }

  /** Back to the order, whose areas may be finished now. */
  async ReturnStep1(): Promise<void> {
    this.step = 1
    this.#SOIDCACHE = this.listSO[0]?.VoucherConcern.trim() ?? ''
    await this.app.busy(async () => {
      if (await this.gate.queueEmpty()) await this.#loadOrder(this.#SOIDCACHE)
    }, loadingOrder)
  }

  /** "KẾT THÚC LỆNH CHIA": the phone forgets the order. The server has got its picks already. */
  async ClearAll(): Promise<void> {
    const isSettled = await this.app.busy(async () => {
      const code = this.#SOIDCACHE
      return (
        (await this.gate.queueEmpty()) &&
        this.server.executed(code ? { resume: () => this.GetAllocatedProductGroupByParentLocation(code) } : {})
      )
    }, checkingSync)
    if (!isSettled || !(await this.app.confirm('Bạn có chắc muốn hoàn tất việc lấy hàng?'))) return
    try {
      await this.app.busy(this.app.use(PickingTables).ClearAllPickingVourcher(), 'Đang kết thúc lệnh chia…')
    } catch {
      return this.app
        .use(DatabaseRecovery)
        .offer({ question: 'Lỗi DB nên không xóa đơn hàng được! Xác nhận khởi động lại dữ liệu', noAnswer: 'text' })
    }
    this.#store({ listSO: [] })
    this.listSO = []
    this.areas.load([])
    this.output.clear()
  }

  async #outputWhenExecuted(): Promise<void> {
    const resume = this.output.OutputProducts
    // The answers may differ for a moment.
    if (await this.app.busy(this.server.executed({ resume }), checkingSync)) this.gate.repeatAfter(1_000, resume)
  }

  get #orders(): string[] {
    return this.listSO.map(({ VoucherConcern }) => VoucherConcern)
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }

  get #user() {
    return this.root.globals!.currentUser!
  }
}

/** Puts what failed before why. */
function failsWith(words: string) {
  return (reason: unknown): never => {
    throw words + failureText(reason)
  }
}
