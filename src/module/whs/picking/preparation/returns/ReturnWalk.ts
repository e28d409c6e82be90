/*
 * Leads a worker through the shelves of the ticked return areas, one stop at a time. Starting asks
 * the server for the goods, turns its answer into counted lines and hands them to the run, which
 * then holds the current stop. Scanned serial numbers collect in that stop; confirming stores its
 * messages, skipping stores none, and both move on through the same step. When no stop is left,
 * the walk goes back to the areas and loads them again. Scanning, confirming and removing a serial
 * number need a started run with a current stop.
 */
import type { App } from '@/app/App'
import { failureText, wifiText } from '@/app/failures'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { ShortProduct } from '@/module/whs/data/picking/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { idsOf } from '../../shared/orders/AreaList'
import { AreaLocks } from '../../shared/orders/AreaLocks'
import NotEnoughDialog from '../../shared/orders/NotEnoughDialog.vue'
import { soloTerms } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { PickRun } from '../../shared/run/PickRun'
import { inWalkingOrder } from '../../shared/run/stops'
import { countedLine, type CountedLine } from '../countedLine'
import type { Preparation } from '../Preparation'
import type { ReturnAreas } from './ReturnAreas'
import { imeiRefusal, stopMessages, stopRefusal, stopRules, type ReturnStop } from './returnStops'

/**
 * The last character of `wifiText` is cut off so that the sentence can go on after it with a
 * comma.
 */
const notUnlocked = `Bị lỗi mở khóa khu vực lấy hàng vừa chọn. ${wifiText.slice(0, -1)}, xin cảm ơn!`

/** The walk through the ticked areas of a return. Its lines are kept nowhere but here. */
export class ReturnWalk extends Part {
  readonly run: PickRun<CountedLine, ReturnStop>
  readonly #model: Preparation
  readonly #areas: ReturnAreas
  readonly #locks: AreaLocks
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: App, model: Preparation, areas: ReturnAreas) {
    super(app)
    this.#model = model
    this.#areas = areas
    // The code is passed as a function because no order is chosen yet when this is built; reading
    // `areas.code` here would fail on the undefined `objPicking`.
    this.#locks = new AreaLocks(app, areas.list, () => [areas.code])
    this.run = new PickRun(app, stopRules)
  }

  /** "Lấy hàng": the server locks the areas and says what to take there. */
  readonly StartPickingByParentLocationIDs = joined(async (): Promise<void> => {
    const { list, inZone, gate } = this.#areas
    const upToDate = await gate.open({ repeated: true })
    if (!upToDate) return
    if (list.lstParentLocation.length === 0)
      return this.app.alert('Bị mất dữ liệu khu. Vui lòng thao tác đi lấy hàng lại, xin cảm ơn!')
    const ticked = list.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    if (ticked.length === 0)
      return this.app.alert('Bạn chưa chọn khu lấy hàng. Vui lòng chọn khu bạn muốn đi lấy hàng, xin cảm ơn!')
    const fields = { ...inZone, strUsername: this.app.root.UserName, listParentLocationID: idsOf(ticked) }
    const request = this.app.use(PickingProductFactory).StartPickingByParentLocationIDs(fields, upToDate)
    const reply = await answerOf(this.app, list.keepTicked(request), 'Đang tìm vị trí lấy hàng…')
    if (!reply) return
    // Either way the step stays as it was, so the worker can start again from the areas.
    if (reply.IsError) return reply.Message === 'NONEXEC' ? gate.notExecuted(null) : this.app.alert(failureText(reply))
    if (!reply.objLocation?.length) return this.#nothingToPick(reply.lstNotEnough ?? [])
    // Rows come in their own unit here, so the count is converted: a quantity of 2 with an
    // `ExchangeQuantity` of 12 makes 24.
    const lines = reply.objLocation.map((row) => countedLine(row, exact(row.Quantity * row.ExchangeQuantity)))
    // The run gets its lines before the step changes, since `#stop` relies on a current stop.
    this.run.start(inWalkingOrder(lines, this.#model.storeId))
    this.#model.Step = 'walk'
  })

  ScanIMEI(entry: string): void {
    const refusal = imeiRefusal(this.#stop, entry)
    if (refusal) this.app.alert(refusal)
    else this.#stop.ListIMEI.push(entry)
  }

  async RemoveIMEI(position: number): Promise<void> {
    const { ListIMEI } = this.#stop
    // The list was taken before the question, so the answer applies to the stop that was shown
    // when it was asked.
    if (await this.app.confirm(`Vui lòng xác nhận xóa IMEI ${ListIMEI[position]}`)) ListIMEI.splice(position, 1)
  }

  /** "Sản phẩm tiếp theo": the messages of all lines are stored together or not at all. */
  readonly ConfirmQuantity = joined(async (): Promise<void> => {
    const refusal = stopRefusal(this.#stop)
    if (refusal) return this.app.alert(refusal)
    const terms = soloTerms(this.app, this.#areas.OutputLocationID)
    const messages = stopMessages(this.#stop, this.#areas.objPicking!.PICKINGID, terms, this.app.root.UserName)
    try {
      await this.#recorder.record([], messages)
    } catch (failure) {
      // `#next` isn't reached after a failure, so the stop stays open with its counts and scans.
      // The text ends with what the recorder tells about the same messages, where 'lines' is shown
      // as 0.
      const refused = await this.#recorder.whatFailed([], messages)
      return this.app.alert(`Lỗi xác nhận lấy hàng ${failureText(failure)} ${refused === 'lines' ? 0 : refused}`)
    }
    await this.#next()
  })

  /** "Bỏ qua": the goods aren't on their shelf. Nothing is booked. */
  skip(): Promise<void> {
    // Set before moving on, because after the last stop `#next` reads it to choose between a
    // notice and a success.
    this.run.hasSkipped = true
    return this.#next()
  }

  /** Back to the areas, also when they can't be loaded again. They stay locked. */
  leave(): Promise<void> {
    this.run.leave()
    // `GetPickingArea` changes the step only when it has rows to show, so the step has to be set
    // here first.
    this.#model.Step = 'areas'
    return this.#areas.GetPickingArea()
  }

  async #next(): Promise<void> {
    this.run.next()
    if (this.run.infoProduct) return
    const walkDone = 'Không còn sản phẩm nào để lấy trong lượt này. Ứng dụng sẽ trở về màng hình chọn khu'
    this.app.alert(walkDone, this.run.hasSkipped ? 'notice' : 'success')
    await this.leave()
  }

  async #nothingToPick(short: ShortProduct[]): Promise<void> {
    if (short.length > 0) this.app.questions.show(NotEnoughDialog, { products: short })
    // The dialog isn't waited for. The areas are given back before the reload, so that the new
    // list is asked for after their release.
    await this.#locks.giveBackEmpty(short, () => notUnlocked)
    await this.#areas.GetPickingArea()
  }

  get #stop(): ReturnStop {
    return this.run.infoProduct!
  }
}
