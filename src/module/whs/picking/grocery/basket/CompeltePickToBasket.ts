/*
 * Checks a basket as a whole, has basketMessages turn it into queue messages and pushes them in
 * one call.
 */
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { soloTerms } from '../../shared/run/pickDetails'
import type { GroceryOrder } from '../GroceryOrder'
import { agreesWithBasket } from './basketLines'
import { basketMessages } from './basketMessages'

/** Queues all picks of the basket, or none. False when it is none: the picker has read why. */
export async function CompeltePickToBasket(app: App, order: GroceryOrder): Promise<boolean> {
  // Compared in base units before anything is queued: a take of 2 at rate 6 is 12.00, which a
  // basket unit of 12 at rate 1 matches.
  if (!agreesWithBasket(order.lstRequestProduct)) {
    app.alert('Số lượng lấy khác với số lượng có trong rỗ. Vui lòng kiểm tra lại')
    return false
  }
  const messages = basketMessages(order, soloTerms(app, order.OutputLocationID), app.root.UserName)
  try {
    await app.busy(app.use(OfflineAppService).PushMessageMulti(messages), 'Đang lưu rổ hàng…')
    return true
  } catch (failure) {
    // The caller stops on false and keeps the order on screen, so the picker can confirm again.
    app.alert(
      `Lỗi ghi nhận dữ liệu lấy hàng vào thiết bị. Vui lòng liên hệ IT để được hỗ trợ. (${failureText(failure)})`,
    )
    return false
  }
}
