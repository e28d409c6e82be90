import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { detail, param, type Parameter } from '@/module/whs/data/pushMessages'

interface Prepared {
  request: number
  product: string
  /** In base units. */
  quantity: number
  userName: string
}

/** A request counts what was picked for it. `more` closes the parameters. */
export function preparedQuantity(
  action: string,
  { request, product, quantity, userName }: Prepared,
  more: Parameter[] = [],
): WorkMessageDetail {
  return detail('WHS.WHS_PICKINGDETAIL_PICKUPD', action, [
    param('I_PICKINGID', String(request), 'Mã Picking'),
    param('I_PRODUCTID', product, 'Mã sản phẩm'),
    param('I_QUANTITY', quantity, 'Số lượng thực lấy'),
    param('I_USERNAME', userName, 'nhân viên thao tác'),
    ...more,
  ])
}
