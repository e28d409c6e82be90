import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { knowsOutputLocation } from '../../shared/orders/knowsOutputLocation'
import { tellToScanAgain } from '../../shared/orders/tellToScanAgain'
import { orderOf } from '../../shared/run/pickDetails'
import { reopenWhenOld } from '../../shared/run/reopenWhenOld'
import { pickable } from '../../shared/run/stops'
import type { JobProfile } from '../profiles'
import { EarlierOrders } from './EarlierOrders'
import { HeldOrders } from './HeldOrders'
import { JobAreas } from './JobAreas'
import { inAreas, withoutTakenPacks } from './lineRules'
import { OrderLines } from './OrderLines'
import { OrderLookup, type OrderReply } from './OrderLookup'
import { suggesting, Suggestions } from './Suggestions'

const noAreas = 'Không khởi tạo được khu vực'
const areaDone = 'Đã hoàn tất lấy hàng trong khu vừa chọn'
const allDone = 'Đã hoàn tất lấy hàng'

/** Sale orders from their intake to their end, without the walk itself. */
export class SaleOrderJob extends Part {
  /** 0: what a screen shows before the orders; 1: the orders; 2: their areas; 3: the walk. */
  step: 0 | 1 | 2 | 3 = 1
  /** The job can be finished. */
  ispicked = false
  readonly gate = new Gate(this.app)
  readonly helpers = new SupportUsers(this.app, undefined, 'adding')
  readonly held = new HeldOrders(this.app)
  readonly areas = new JobAreas(this.app)
  readonly lines: OrderLines
  readonly lookup: OrderLookup
  readonly #earlier: EarlierOrders
  readonly #suggestions: Suggestions
  readonly #announce: (text: string, kind: 'success' | 'notice') => void
  /** When a walk was last prepared or ended. */
  #areasMadeAt = 0

  /** `announce` tells the picker that a walk is over. */
  constructor(
    app: App,
    readonly profile: JobProfile,
    announce: (text: string, kind: 'success' | 'notice') => void = app.alert,
  ) {
    super(app)
    this.#announce = announce
    this.lines = new OrderLines(app, this.held, this.areas)
    this.lookup = new OrderLookup(app, this.gate, this.held, profile)
    this.#earlier = new EarlierOrders(app, this.lines, this.lookup)
    this.#suggestions = new Suggestions(app, this.lines, profile.suggestions)
    // The next walk takes the lines that the phone keeps. During a walk its stop tells how old they are.
    reopenWhenOld(app, () => (this.step === 2 ? this.#areasMadeAt : undefined))
  }

  /** Goes on with the orders that the device remembers, once `prepare` has seen to them. */
  async Initialize(prepare?: () => Promise<void>): Promise<void> {
    if (!getWorkStore(this.app)) return void this.app.pages.replace('/whs')
    await this.app.use(SQLiteHelperService).databaseOpen()
    await this.lookup.inTurn(async () => {
      const before = this.held.codes
      await prepare?.()
      this.ispicked = this.held.listSO.length > 0
      if (!this.ispicked) await this.app.use(PickingTables).ClearAllSO().then(this.held.clear, console.warn)
      else if (!(await this.lines.GetListProductByListSO())) return
      // A walk of any other picking screen clears all lines, and the job would end without these orders.
      tellToScanAgain(this.app, await this.lines.missing(before))
    })
  }

  /**
   * Takes in what the server answered for a scanned `code`, which stands for `orders`; those `added` join the list with it.
   * False only when the lines can't be stored: orders without any are dropped, and it is true all the same.
   */
  async accept(code: string, reply: OrderReply, added: string[] = [], orders = [code]): Promise<boolean> {
    const { Result, intOutputLocationID } = reply
    const lines = Result ?? []
    this.held.OutputLocationID = this.profile.target === 'order' ? intOutputLocationID : undefined
    if (!(await this.lines.store(lines))) return false
    this.#earlier.know(lines.map(orderOf))
    this.held.listSO.push(...added)
    this.held.bringTo(intOutputLocationID, lines.map(orderOf))
    this.held.store()
    const withLines = new Set(lines.map((line) => orderOf(line).trim()))
    const empty = await this.lines.missing(orders.filter((order) => !withLines.has(order)))
    for (const order of empty) await this.drop(order)
    if (empty.length > 0) {
      // Only by light does one scan take in all orders of a common code.
      const others = [...withLines].filter((order) => !orders.includes(order))
      this.app.alert(
        others.length > 0
          ? `Mã ${code} gồm nhiều đơn hàng, vui lòng quét từng đơn: ${others.join(', ')}`
          : `Đơn hàng ${empty.join(', ')} không có sản phẩm cần lấy, vui lòng kiểm tra lại!`,
      )
    }
    if (empty.length < orders.length) this.lookup.warn(code, reply)
    tellToScanAgain(this.app, await this.lines.lostOrders())
    await this.lines.GetListProductByListSO()
    return true
  }

  /** "BẮT ĐẦU ĐI LẤY HÀNG" */
  readonly SuggestedLocation = joined(() => this.app.busy(this.#start(), suggesting))

  async #start(): Promise<void> {
    if (!this.helpers.ConfirmSupportUser()) return
    if (!this.app.root.IsOnline) return this.app.alert('Cần online để thao tác chức năng này!')
    const upToDate = await this.gate.open()
    if (!upToDate || !(await this.lines.readAll())) return
    if (!(await this.#earlier.compare(upToDate)) || (await this.#isNothingLeft())) return
    if (!(await this.#haveTargets(upToDate)) || !(await this.#suggestions.fetch(upToDate))) return
    this.held.markPicking()
    if ((await this.#refreshAreas(noAreas)) && !(await this.#isNothingLeft())) this.step = 2
  }

  /** "CHỌN": what is left to pick in the ticked areas. Null when there is no walk to begin. */
  async chosenLines(): Promise<RequestProduct[] | null> {
    if (!(await this.gate.queueEmpty()) || (await this.#haveLostLines())) return null
    const lines = await this.#linesLeft()
    if (lines?.length) return lines.map(withoutTakenPacks)
    const { ticked, areFinished } = this.areas
    // With all areas finished there is none to choose.
    if (ticked.length === 0 && !areFinished) this.app.alert('Vui lòng chọn khu vực trước khi đi lấy hàng')
    else if (!lines) this.app.alert('Load danh sách sản phẩm để đi lấy thất bại')
    else await this.complete(noAreas + ' (Không tìm thấy location gợi ý)')
    return null
  }

  /** Of the ticked areas; null when they can't be read. */
  async #linesLeft(): Promise<RequestProduct[] | null> {
    const { ticked } = this.areas
    const read = await this.lines.ofAreas(ticked)
    return read && pickable(inAreas(read, ticked, this.profile.areaNamedBy))
  }

  /** After a walk: on to the areas that are left, or back to the orders. */
  async complete(refusal = noAreas): Promise<void> {
    if (await this.#haveLostLines()) return
    if (!(await this.#refreshAreas(refusal))) return
    if (!this.areas.areFinished) {
      // An area also stays unfinished for goods that are taken in another one.
      const left = await this.#linesLeft()
      this.step = 2
      if (!left) return
      return left.length > 0
        ? this.#announce(`${areaDone}, nhưng còn hàng chưa lấy. Nếu kệ còn hàng, bấm CHỌN để lấy tiếp!`, 'notice')
        : this.#announce(areaDone, 'success')
    }
    this.step = 1
    this.ispicked = true
    this.lines.lstRequestProduct = []
    this.#announce(allDone, 'success')
    this.app.life.after(1_000, () => void this.lines.GetListProductByListSO())
    // Of an order that couldn't be read, or wasn't read again after newer data, nothing was picked.
    tellToScanAgain(this.app, await this.lines.missing(this.held.codes))
  }

  /** "TRỞ VỀ" */
  async ReturnStep1(): Promise<void> {
    this.step = 1
    this.ispicked = true
    await this.lines.GetListProductByListSO()
  }

  /** The remove mark of an order. True when it is gone. */
  async ClearAllByVoucherConcern(code: string): Promise<boolean> {
    return (await this.#agrees(`Bạn muốn xóa đơn hàng ${code}?`)) && this.drop(code)
  }

  async drop(code: string): Promise<boolean> {
    const isGone = await this.lines.remove(code)
    if (isGone) this.held.drop(code)
    return isGone
  }

  /** "HOÀN TẤT LẤY HÀNG". True when the job is over. */
  async ClearAll(): Promise<boolean> {
    const { length } = this.lines.unfinished
    const left = length > 0 ? `Trên máy còn ${length} đơn hàng chưa lấy đủ. ` : ''
    return (await this.#agrees(left + 'Bạn có chắc muốn hoàn tất việc lấy hàng?')) && this.dropAll()
  }

  async dropAll(): Promise<boolean> {
    const areGone = await this.lines.clear()
    if (areGone) this.held.clear()
    return areGone
  }

  async #agrees(question: string): Promise<boolean> {
    return (await this.gate.queueEmpty()) && this.app.confirm(question)
  }

  /** Earlier releases held orders that came in by light without their output location: no walk begins before it is known. */
  async #haveTargets(upToDate: UpToDate): Promise<boolean> {
    const { held, lines } = this
    if (this.profile.target === 'fixed') return true
    for (const order of new Set(lines.lstRequestProduct.map(orderOf))) {
      if (held.outputLocationOf(order)) continue
      const reply = await this.lookup.ask(order, upToDate)
      if (!reply || !knowsOutputLocation(this.app, reply.intOutputLocationID)) return false
      held.OutputLocationID ??= reply.intOutputLocationID
      held.bringTo(reply.intOutputLocationID, [order])
      held.store()
    }
    return true
  }

  /** No walk can begin: the picker reads that all is picked, or which orders to scan again. */
  async #isNothingLeft(): Promise<boolean> {
    if (this.lines.unfinished.length > 0) return false
    if (await this.#scanAgain(await this.lines.missing(this.held.codes))) return true
    this.ispicked = true
    this.#announce(allDone, 'success')
    return true
  }

  /** Without its lines an order would look finished. */
  async #haveLostLines(): Promise<boolean> {
    return this.#scanAgain(await this.lines.lostOrders())
  }

  /** The picker reads which orders to scan again, and stands at the orders. False when there are none. */
  async #scanAgain(lost: string[]): Promise<boolean> {
    if (lost.length === 0) return false
    tellToScanAgain(this.app, lost)
    await this.ReturnStep1()
    return true
  }

  async #refreshAreas(refusal: string): Promise<boolean> {
    this.#areasMadeAt = Date.now()
    const areJudged = await this.lines.judgeAreas()
    if (!areJudged) this.app.alert(refusal)
    else if (this.profile.ticks === 'zones')
      this.areas.tickZones(this.held.entries.flatMap((entry) => String(entry.listParentLocationID).split(',')))
    return areJudged
  }
}
