import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { toldAndLogged } from '@/module/whs/shared/gates/syncTexts'
import { serverLog } from '@/module/whs/shared/serverLog/serverLog'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { countedStock, type BookedStock } from '../shared/count/reserve/bookedStock'
import { ReserveCount } from '../shared/count/reserve/ReserveCount'
import { bufferAlias } from '../shared/line/bufferAlias'
import { mayLeaveRest } from '../shared/pallet/mayLeaveRest'
import { Pallet } from '../shared/pallet/Pallet'
import { isOwnCode } from '../shared/proof/shelfScans'
import { noAreaTicked } from '../shared/start/AreaSelection'
import { allRefilled } from '../shared/start/SuggestionLoader'
import { mayLeaveGoods } from '../shared/take/mayLeaveGoods'
import type { Take } from '../shared/take/takes'
import type { Booking } from './booking/Booking'
import { DirectBooking } from './booking/DirectBooking'
import { QueuedBooking } from './booking/QueuedBooking'
import { ClearedGoods } from './ClearedGoods'
import { clockAdvice } from './clockAdvice'
import { PalletReturn } from './pallet/PalletReturn'
import { AdjustmentReasons } from './reasons/AdjustmentReasons'
import { ZoneStart } from './start/ZoneStart'
import { ZoneSwitches } from './start/ZoneSwitches'
import { suggestionExpired } from './suggestionExpired'
import { ZonePut } from './take/ZonePut'
import { ZoneTake } from './take/ZoneTake'
import type { ZoneRow } from './ZoneRow'

/** What the worker is busy with from the take until the pallet is back. */
interface Work {
  take: ZoneTake
  booking: Booking
  /** The row whose age counts: the suggestion, or the product that was chosen from its pallet. */
  infoProductLocation: ZoneRow
}

type Step =
  | { at: 'start' }
  | ({ at: 'take' | 'count' | 'choose' } & Work)
  | ({ at: 'put'; put: ZonePut } & Work)
  | ({ at: 'return'; rest: PalletReturn } & Work)

/** Refills one product at a time, as the server hands them out by zone and area, and brings the pallet back after each. */
export class AddProductLocationInventory_Alphabet_NewController extends Screen {
  step: Step = { at: 'start' }
  readonly gate: Gate
  readonly switches = new ZoneSwitches(this.app)
  readonly start: ZoneStart
  readonly helpers = new SupportUsers(this.app, ({ username }) =>
    String(username) === this.root.UserName
      ? 'Vui lòng không thêm chính mình vào nhân viên hỗ trợ, xin cảm ơn!'
      : undefined,
  )
  readonly pallet = new Pallet(this.app)
  readonly count = new ReserveCount(this.app, this.pallet, (booked) => this.#AcceptAfterStartStockCount(booked))
  readonly adjustment = new AdjustmentReasons(this.app, async () => {
    const goods = this.#inHand!
    await this.app.use(ClearedGoods).clear(goods)
    // The server clears all of the product, whatever its batch and status, and none of it can be returned.
    this.pallet.drop([{ PRODUCTID: goods.total.PRODUCTID }])
  })
  readonly #log = serverLog(this.app, 'AddProductLocationInventory_Alphabet_NewController')

  constructor(app: PageApp) {
    super(app)
    this.gate = new Gate(app, { unreadable: toldAndLogged(app, this.#log) })
    this.start = new ZoneStart(app, { gate: this.gate, switches: this.switches, reset: this.ReturnStep1 })
    void app.use(ClearedGoods).tellLeft()
  }

  /** Leaves the product, for the start buttons. */
  ReturnStep1(): Promise<void> {
    this.step = { at: 'start' }
    this.start.clear()
    this.helpers.ClearAllSupportUser()
    this.adjustment.nextProduct()
    return this.switches.GetConfig()
  }

  /** The arrow. */
  async leaveProduct(): Promise<void> {
    if (await this.mayLeave()) await this.ReturnStep1()
  }

  /** Whichever way the product is left, it asks before it gives up goods in hand or the way to a suggested shelf. */
  async mayLeave(): Promise<boolean> {
    if (this.#isOnlyInHand) {
      return this.app.confirm('Hệ thống đã ghi nhận kệ hết tồn, hàng bạn đang cầm chưa được châm. Bạn vẫn muốn thoát?')
    }
    if (this.#inHand) return mayLeaveGoods(this.app)
    if (this.step.at !== 'return' || !this.step.rest.isOnNewWay) return true
    const { take, rest } = this.step
    return mayLeaveRest(this.app, take.row.FROMLOCATIONSYMBOL, rest.shelf.symbol, rest.mayBeBooked)
  }

  /** What the worker has brought and not put yet. */
  get #inHand(): Take<ZoneRow> | undefined {
    const { step } = this
    return step.at === 'put' && !step.put.isBooked ? step.put.goods : undefined
  }

  /** The server has these goods nowhere: their shelf was reported as empty. */
  get #isOnlyInHand(): boolean {
    return this.#inHand !== undefined && this.adjustment.hasClearedShelf
  }

  /** "ĐI CHÂM HÀNG" */
  async StartStocking(): Promise<void> {
    if (this.start.selection.length === 0) return this.app.alert(noAreaTicked)
    const upToDate = await this.gate.open()
    const work = upToDate && (await this.start.nextWork(upToDate))
    if (!work || this.#isTooOld(work.row)) return
    const { app, gate, helpers, adjustment, pallet } = this
    this.step = {
      at: 'take',
      take: new ZoneTake(app, work.row, gate),
      booking: work.isOnline
        ? new DirectBooking(app, { gate, helpers, adjustment, pallet })
        : new QueuedBooking(app, { helpers, adjustment, log: this.#log }),
      infoProductLocation: work.row,
    }
  }

  /** A letter was chosen at the take or the put. */
  async CheckCharacter(isRight: boolean): Promise<void> {
    if (this.#expired() || !isRight) return
    if (this.step.at === 'put') this.step.put.shelfProved()
    else if (this.step.at === 'take') await this.step.take.shelfProved(this.switches.IsHardPalletCode)
  }

  scanProduct(code: string): void {
    if (!this.#expired() && this.step.at === 'take') this.step.take.scanProduct(code)
  }

  /** "CHÂM HÀNG". Nothing is taken until the pallet is read, so a further press only asks again. */
  async BeginAddProduct(): Promise<void> {
    if (this.step.at !== 'take') return
    const work = this.step
    const { goods, row } = work.take
    if (this.#expired() || !work.take.confirm()) return
    const upToDate = await this.gate.open()
    if (!upToDate || !(await this.pallet.load(row, 'WHSPutAwayProductByLocationID', upToDate))) return
    this.#beginPut(work, { ...goods, alias: bufferAlias(this.app.settings.bufferAreas, row) })
  }

  /** "BỎ QUA SẢN PHẨM NÀY" */
  async IgnoreProduct(): Promise<void> {
    if (this.step.at !== 'take') return
    const work = this.step
    const upToDate = await this.gate.open()
    if (!upToDate) return
    this.step = { ...work, at: 'count' }
    const { row } = work.take
    const skipped = { RequestStockProcessID: row.REQUESTSTOCKPROCESSID!, ConfirmQuantity: -1 }
    await this.count.begin(row, upToDate, { processes: [skipped] })
  }

  /** "BỎ QUA" under the count. */
  leaveCount(): void {
    if (this.step.at === 'count') this.step = { ...this.step, at: 'take' }
  }

  async #AcceptAfterStartStockCount(booked: BookedStock[]): Promise<void> {
    if (countedStock(booked) <= 0) return this.TakeReturnPallet()
    if (this.step.at === 'count') this.step.take.counted(booked)
    this.leaveCount()
  }

  /** "QUAY LẠI": what was to be put stays on the pallet. */
  async backToChoice(): Promise<void> {
    if (this.step.at !== 'put') return
    const { take, booking, infoProductLocation } = this.step
    if (this.#isOnlyInHand && !(await this.mayLeave())) return
    this.step = { at: 'choose', take, booking, infoProductLocation }
  }

  /** Here a product's id counts only where the server lists it among its codes. */
  scanProductChoicePickedProduct(code: string): void {
    if (this.step.at !== 'choose' || this.#expired()) return
    const index = this.pallet.ListProductInPallet.findIndex((row) => isOwnCode(code, { ...row, PRODUCTID: '' }))
    if (index < 0) return this.app.alert('Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm khác')
    const goods = this.pallet.choose(index)
    this.adjustment.discard()
    this.#beginPut({ ...this.step, infoProductLocation: goods.total }, goods)
  }

  /** "XÁC NHẬN CHÂM HÀNG". Once the put is booked, a further press only goes on to the return. */
  async Accept(): Promise<void> {
    if (this.step.at !== 'put' || !(await this.step.put.confirm())) return
    if (await this.gate.open()) await this.TakeReturnPallet()
  }

  /** Ends the work on the pallet; also "BỎ QUA" under its other products. An empty one has nowhere to go. */
  async TakeReturnPallet(): Promise<void> {
    if (this.step.at === 'start' || this.step.at === 'return') return
    const { take, booking, infoProductLocation } = this.step
    this.app.alert(allRefilled, 'success')
    const stock = this.pallet.ListPutawayProductSearch
    if (stock.length === 0) return this.start.restart()
    const { row, pallet } = take
    const rest = new PalletReturn(this.app, {
      from: { id: row.FROMLOCATIONID, symbol: row.FROMLOCATIONSYMBOL },
      stock,
      booking,
      gate: this.gate,
      hasFixedPallets: this.switches.IsHardPalletCode,
      fromPallet: pallet?.code,
      expired: () => this.#expired(),
      done: this.start.restart,
    })
    this.step = { at: 'return', take, booking, infoProductLocation, rest }
    await rest.SuggestReturnLocationAgain()
  }

  #beginPut({ take, booking, infoProductLocation }: Work, goods: Take<ZoneRow>): void {
    const put = new ZonePut(this.app, goods, {
      booking,
      adjustment: this.adjustment,
      pallet: this.pallet,
      fromPallet: take.pallet?.code,
      expired: () => this.#expired(),
    })
    this.step = { at: 'put', take, booking, infoProductLocation, put }
  }

  /** Goods that the server has nowhere are put however late. */
  #expired(): boolean {
    return this.step.at !== 'start' && !this.#isOnlyInHand && this.#isTooOld(this.step.infoProductLocation)
  }

  /** True, with a text and the areas loaded anew, when the suggestion has expired. */
  #isTooOld(row: ZoneRow): boolean {
    if (!suggestionExpired(row, Date.now())) return false
    const { step } = this
    const lines = ['Quá 30 phút gợi ý châm hàng. Vui lòng nhận gợi ý châm hàng mới']
    if (step.at === 'start') lines.push(clockAdvice(row))
    else if (this.#isInAisle) {
      // At the return what was put is booked.
      const goods = step.at === 'return' ? 'Hàng còn lại trên pallet' : 'Hàng chưa được ghi nhận châm'
      lines.push(`${goods}: trả về kệ ${step.take.row.FROMLOCATIONSYMBOL}.`)
    }
    this.app.alert(lines.join('\n'))
    void this.start.restart()
    return true
  }

  /** The pallet was taken down, and the server surely has what is on it on its shelf. */
  get #isInAisle(): boolean {
    const { step } = this
    if (step.at === 'return' && step.rest.mayBeBooked) return false
    return (step.at === 'put' || step.at === 'choose' || step.at === 'return') && !step.booking.mayBeBooked
  }
}
