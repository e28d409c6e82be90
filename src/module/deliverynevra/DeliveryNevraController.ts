import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import CallFirstDialog from './current/CallFirstDialog.vue'
import { CurrentOrder } from './current/CurrentOrder'
import { HouseGuides } from './guides/HouseGuides'
import RegularCustomerDialog from './guides/RegularCustomerDialog.vue'
import { SavedPoint } from './guides/SavedPoint'
import { Intake } from './intake/Intake'
import { RunOrders } from './list/RunOrders'
import { CardPayment } from './payment/CardPayment'
import { ProductChoice } from './payment/ProductChoice'
import { RefusedOrders } from './refused/RefusedOrders'
import { told } from './run/attempt'
import { DriverPosition } from './run/DriverPosition'
import { RunLedger } from './run/RunLedger'
import type { StatusChoice } from './status/statusAction'
import { StatusForm } from './status/StatusForm'
import { StatusRecorder } from './status/StatusRecorder'
import { RunSummary } from './summary/RunSummary'

const noOrder =
  'prepareDelivery: Bạn không có đơn hàng hoặc đã hoàn tất giao hàng rồi. Vui lòng nhận đơn hàng trước khi đi giao!'

/** A driver's run, from the scanned box to the money handed in. */
export class DeliveryNevraController extends Screen {
  /** 1 intake and list; 2 lasts only while an order is prepared; 3 the current order; 4 the summary; 5 finished orders. */
  step = 1

  readonly #position = new DriverPosition(this.app)
  readonly run = new RunOrders(this.app)
  readonly products = new ProductChoice(this.app)
  readonly current = new CurrentOrder(this.app, this.run, this.#position, this.products, () => this.step === 3)
  readonly refused = new RefusedOrders(this.app, this.run)
  readonly intake = new Intake(this.app, this.run, this.current, this.#position, this.refused)
  readonly guides = new HouseGuides(this.app, this.current)
  readonly savedPoint = new SavedPoint(this.app, this.current, this.#position)
  readonly #recorder = new StatusRecorder(this.app, this.run, this.current, this.#position, (choice) =>
    this.#moveOn(choice),
  )
  readonly status = new StatusForm(this.app, this.current, this.#recorder.record)
  readonly payment = new CardPayment(this.app, this.current)
  readonly summary = new RunSummary(this.app, this.refused, this.#position)

  constructor(app: PageApp) {
    super(app)
    void app
      .use(SQLiteHelperService)
      .databaseOpen()
      .then(() => this.#init())
  }

  /** On to the next step; with an order, to its delivery. */
  nextstep(saleOrder?: DeliverySaleOrder): void {
    if (saleOrder) this.step = 2
    if (this.step !== 2 || this.current.prepareDelivery(saleOrder)) return this.#show(this.step + 1)
    this.app.alert(noOrder)
    this.#show(1)
  }

  /** A tab names the step before its own. */
  changeStep(step: 0 | 2 | 4): void {
    const { underWay, objSaleOrder } = this.current
    // An order that is open stays as the driver has left it.
    if (step === 2 && (this.step === 3 || (underWay && underWay === objSaleOrder))) return this.#show(3)
    this.step = step
    this.nextstep(step === 2 ? underWay : undefined)
  }

  prestep(): void {
    const step = this.step - 1
    if (step === 0) return this.app.pages.open('/')
    if (step === 4 && this.app.root.IsOnline) void this.summary.findStores()
    this.#show(step === 2 || (step === 3 && !this.current.objSaleOrder) ? 1 : step)
  }

  async #init(): Promise<void> {
    if (!(await this.#position.isSwitchedOn())) return
    void this.payment.GetNewPosMachines()
    await this.run.load()
    await told(this.app, this.app.use(RunLedger).bookDeliveries())
    await this.refused.watch()
  }

  #show(step: number): void {
    if (step === 4) this.summary.count()
    this.step = step
  }

  #moveOn({ statusID, where }: StatusChoice): void {
    const { current } = this
    // An order that is put off comes again with all its goods.
    current.together.forEach(this.products.forget)
    if (statusID === Status.setOff) {
      const guide = current.objSaleOrder!.tutorials?.[0]
      current.hasSetOff()
      if (guide && (guide.distance ?? Infinity) < 1) this.app.questions.show(RegularCustomerDialog, { guide })
      if (current.together.some(({ isCallBeforeDelivery }) => isCallBeforeDelivery))
        this.app.questions.show(CallFirstDialog, { current })
    } else if (statusID === Status.arrived) {
      current.hasArrived()
      this.savedPoint.offer()
    } else if (!current.prepareDelivery()) {
      void this.summary.findStores(where)
      this.#show(4)
    }
  }
}
