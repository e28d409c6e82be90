import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import type { PickingType } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { ComboEntry } from './kits/ComboEntry'
import { KitPicking } from './kits/KitPicking'
import { KitRequests } from './kits/KitRequests'
import { LabelPrinter } from './LabelPrinter'
import { Preparation } from './Preparation'
import { ReturnAreas } from './returns/ReturnAreas'
import { ReturnOrders } from './returns/ReturnOrders'
import { ReturnWalk } from './returns/ReturnWalk'

/** Prepares goods for the types of requests that the server declares: materials for kits, or returns to a supplier. */
export class Product_PreparationController extends Screen {
  listpickingtype: PickingType[] = []
  /** The types got no answer. */
  hasFailed = false
  /** Combos and materials stand side by side, not one below the other. */
  isGrid = false
  readonly model = new Preparation(this.app)
  readonly printers = new LabelPrinter(this.app)
  readonly gate = new Gate(this.app, { pending: { form: 'progress' } })

  requests = new KitRequests(this.app, this.model)
  readonly kit: KitPicking
  readonly combos: ComboEntry

  orders = new ReturnOrders(this.app, this.model, this.printers)
  readonly areas: ReturnAreas
  readonly walk: ReturnWalk

  constructor(app: PageApp) {
    super(app)
    this.kit = new KitPicking(app, this.model, this.gate)
    this.combos = new ComboEntry(app, this.model, (id) => this.kit.StartPicking(id))
    this.areas = new ReturnAreas(app, this.model, this.gate, () => this.orders)
    this.walk = new ReturnWalk(app, this.model, this.areas)
    void this.GetPickingType()
  }

  /** Also the way back to a type's list, which is loaded anew. */
  ChoicePickingType(type = this.model.objpickingtype!): Promise<unknown> {
    this.model.objpickingtype = type
    return type.GETDATA === 'REPAYSUPPLIER' ? this.orders.GetSOPicking() : this.requests.GetPicking()
  }

  /** Also in the middle of a return's walk, which ends with it. */
  showTypes(): void {
    this.walk.run.leave()
    this.model.Step = 'types'
  }

  /** A kit is picked: the screen begins again, without its filters and its printer. */
  DonePicking(): Promise<void> {
    this.showTypes()
    this.requests = new KitRequests(this.app, this.model)
    this.orders = new ReturnOrders(this.app, this.model, this.printers)
    this.printers.printer = undefined
    return this.GetPickingType()
  }

  /** Also once more after it failed. */
  async GetPickingType(): Promise<void> {
    this.listpickingtype = []
    this.hasFailed = false
    const request = this.app.use(PickingProductFactory).GetPickingType({})
    const reply = await answerOf(this.app, request, 'Đang tải loại lấy hàng…')
    this.hasFailed = !reply
    if (!reply) return
    if (reply.IsError) return this.app.alert(failureText(reply))
    this.listpickingtype = reply.dtPickingType
    if (this.listpickingtype.length === 0)
      this.app.alert('Chưa khai báo loại lấy hàng. Vui lòng báo IT hỗ trợ khai báo, xin cảm ơn!')
  }
}
