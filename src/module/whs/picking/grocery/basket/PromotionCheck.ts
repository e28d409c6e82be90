import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import { joined } from '@/lib/joined'
import type { Shortfall } from '@/module/whs/data/picking/operations/weighing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { GroceryOrder } from '../GroceryOrder'
import type { BasketLine } from './basketLines'
import CallCenterDialog from './CallCenterDialog.vue'

/** An order that shrank or was weighed may have lost its promotion. Then the call centre has to talk to the customer. */
export class PromotionCheck extends Part {
  /** What was checked last, and the server's answer. */
  order!: GroceryOrder
  DebtGROVIOnline: Shortfall | undefined
  readonly #sent: () => void
  #closeDialog = () => {}

  /** `sent`: the call centre has the order now. */
  constructor(app: App, sent: () => void) {
    super(app)
    this.#sent = sent
  }

  /** False, with the dialog or a text for the picker, when the order can't be completed as it is. */
  async allowCompletion(order: GroceryOrder): Promise<boolean> {
    const { isSOReduceQuantity, lstRequestProduct, RequestPickupID } = order
    if (!isSOReduceQuantity || !lstRequestProduct.some(isShortOrWeighed)) return true
    const request = this.app.use(PickingProductFactory).CheckAndCalculatorGROVIDebtSaleOrderDetailBySO({
      listAllocatedProductBO: lstRequestProduct.map((line) => ({
        VOUCHERCONCERN: RequestPickupID,
        PRODUCTID: line.ProductID,
        INVENTORYSTATUSID: line.InventoryStatusID,
        QUANTITY: line.RequestQuantity,
        PICKEDQUANTITY: line.Quantity,
        STATUSID: 2,
      })),
      strRequestPickupID: RequestPickupID,
    })
    const reply = await consentOf(this.app, request, 'Đang kiểm tra khuyến mãi…')
    if (!reply) return false
    this.order = order
    this.DebtGROVIOnline = reply.Data
    if (reply.Data?.ISCALLCENTER) this.#closeDialog = this.app.questions.show(CallCenterDialog, { check: this })
    return !reply.Data?.ISCALLCENTER
  }

  /** "Xác nhận chuyển Call Center". When it fails the dialog stays, to try again. */
  readonly SendCallCenter = joined(async (): Promise<void> => {
    const { named, PackageNumberID, strStoreIDs } = this.order
    const request = this.app.use(PickingProductFactory).DebtGROVIOnlinePushSendCallCenterQueue({
      ...named,
      strPackageNumber: PackageNumberID,
      Note: '',
      strStoreIDs,
      objDebtGROVI: this.DebtGROVIOnline!,
    })
    if (!(await consentOf(this.app, request, 'Đang chuyển Call Center…'))) return
    this.#closeDialog()
    this.app.alert('Chuyển Call Center thành công!', 'success')
    this.#sent()
  })
}

function isShortOrWeighed({ Quantity, PickedQuantity, RequestQuantity, requestWeighing }: BasketLine): boolean {
  return exact(Quantity + PickedQuantity) < RequestQuantity || Boolean(requestWeighing)
}
