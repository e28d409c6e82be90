import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { OnlineApp } from '@/services/session/OnlineApp'
import { reopenWhenOld } from '../shared/run/reopenWhenOld'
import { CheckReduceQuantity, type BasketLine } from './basket/basketLines'
import { CompeltePickToBasket } from './basket/CompeltePickToBasket'
import { PromotionCheck } from './basket/PromotionCheck'
import type { GroceryOrder } from './GroceryOrder'
import { NextOrder } from './NextOrder'
import { ScaleChoice } from './weighing/ScaleChoice'
import { Weighings } from './weighing/Weighings'

/** Picks online grocery orders, one basket at a time, in the order in which the server hands them out. */
export class GROVIOnlineController extends Screen {
  /** The order whose list is shown; null at the start button. */
  order: GroceryOrder | null = null
  readonly gate: Gate
  readonly scales = new ScaleChoice(this.app, (scale) => this.weighings.useScale(scale))
  readonly weighings: Weighings = new Weighings(this.app, () => this.scales.objectScale)
  readonly #promotions = new PromotionCheck(this.app, this.Reset)
  readonly #next = new NextOrder(this.app, () => this.#CheckSynComplete())

  constructor(app: PageApp) {
    super(app)
    this.gate = new Gate(app, {
      pending: {
        form: 'list',
        warning: () =>
          'Dữ liệu lấy hàng chưa được đồng bộ. Vui lòng di chuyển ra khu vực có mạng và thử lại sau ít phút.',
      },
    })
    if (this.#next.strStoreList) void this.scales.findBox()
    reopenWhenOld(app, () => (this.order?.isLowered ? undefined : this.order?.takenAt))
  }

  /** "BẮT ĐẦU LẤY HÀNG" */
  readonly SuggestPickingSO = joined(async (): Promise<void> => {
    const order = await this.#next.take()
    if (order) await this.weighings.recall(order)
    this.order = order ?? null
  })

  /** After every change of a quantity box. */
  CheckReduceQuantity(line: BasketLine): void {
    const refusal = CheckReduceQuantity(line)
    if (refusal) this.app.alert(refusal)
  }

  readonly ConfirmCompletePick = joined(async (): Promise<void> => {
    const { order } = this
    if (!order || order.IsInvalid || !(await this.app.confirm(completionQuestion(order)))) return
    if (!(await this.#promotions.allowCompletion(order))) return
    if (!(await CompeltePickToBasket(this.app, order))) return
    if (order.isPackageNow) await this.#handToPacking(order)
    else this.Reset()
  })

  /** The arrow. */
  async leaveOrder(): Promise<void> {
    if (await this.mayLeave()) this.Reset()
  }

  async mayLeave(): Promise<boolean> {
    const question = 'Nếu thoát, số lượng đã giảm phải nhập lại. Bạn vẫn muốn thoát?'
    return !this.order?.isLowered || this.app.confirm(question)
  }

  /** Drops the order from the screen; the server isn't told. */
  Reset(): void {
    this.order = null
    this.weighings.close()
    this.scales.objectScale = null
  }

  /** It is tried once: a basket that the gate holds back isn't handed over later, so the picker has to bring it. */
  async #handToPacking({ PackageNumberID }: GroceryOrder): Promise<void> {
    this.order = null
    const text = `Rổ ${PackageNumberID} chưa được đóng gói. Vui lòng chuyển rổ này đi đóng gói.`
    const tellUnpacked = () => this.app.alert(text, 'notice')
    // Whoever leaves the page ends the wait too.
    const takeBack = this.app.life.atEnd(tellUnpacked)
    const upToDate = await this.#CheckSynComplete()
    takeBack()
    if (upToDate) this.app.use(OnlineApp).open(`/#/packinggrovionline/${PackageNumberID}`)
    else tellUnpacked()
  }

  /** Nothing is taken up again after a wait: the picker repeats the step. */
  async #CheckSynComplete(): Promise<UpToDate | undefined> {
    const untold = 'Lỗi kết nối đến máy chủ. Vui lòng di chuyển ra khu vực có mạng và thử lại'
    return this.gate.open({ repeated: true, refusal: (answer) => failureText(answer) || untold })
  }
}

function completionQuestion({ unweighed }: GroceryOrder): string {
  const question = 'Bạn xác nhận muốn hoàn tất lấy hàng?'
  return unweighed.length > 0
    ? `Chưa cân xong: ${unweighed.join(', ')}. Hàng sẽ được ghi nhận mà không có khối lượng.\n${question}`
    : question
}
