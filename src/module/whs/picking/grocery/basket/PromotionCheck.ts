import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import type { Shortfall } from '@/module/whs/data/picking/operations/weighing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { GroceryOrder } from '../GroceryOrder'
import type { BasketLine } from './basketLines'

export const callCenterDialog = 'modalSendCallCenter'

/** An order that shrank or was weighed may have lost its promotion. Then the call centre has to talk to the customer. */
export class PromotionCheck extends Part {
  /** The server's last answer. Shown by `CallCenterDialog.vue`. */
  DebtGROVIOnline: Shortfall | undefined

  /** False, with the dialog or a text for the picker, when the order can't be completed as it is. */
  async allowCompletion({ isSOReduceQuantity, lstRequestProduct, RequestPickupID }: GroceryOrder): Promise<boolean> {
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
    this.DebtGROVIOnline = reply.Data
    if (reply.Data?.ISCALLCENTER) this.app.popups.turnOn(callCenterDialog)
    return !reply.Data?.ISCALLCENTER
  }

  /** The picker will pick or weigh again. */
  close(): void {
    this.app.popups.turnOff(callCenterDialog)
  }

  /** True when the call centre has the order. */
  async SendCallCenter({ named, PackageNumberID, strStoreIDs }: GroceryOrder): Promise<boolean> {
    const request = this.app.use(PickingProductFactory).DebtGROVIOnlinePushSendCallCenterQueue({
      ...named,
      strPackageNumber: PackageNumberID,
      Note: '',
      strStoreIDs,
      objDebtGROVI: this.DebtGROVIOnline!,
    })
    if (!(await consentOf(this.app, request, 'Đang chuyển Call Center…'))) return false
    this.close()
    this.app.alert('Chuyển Call Center thành công!', 'success')
    return true
  }
}

function isShortOrWeighed({ Quantity, PickedQuantity, RequestQuantity, requestWeighing }: BasketLine): boolean {
  return exact(Quantity + PickedQuantity) < RequestQuantity || Boolean(requestWeighing)
}
