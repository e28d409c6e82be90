import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'

type Asked = Parameters<PickingProductFactory['CheckPackageStatusNew']>[0]

/** The orders that a green box or a fixed pallet serves. Undefined, and a text for the picker, when the server can't tell. */
export async function ordersServedBy(app: App, asked: Asked, waitText: string): Promise<string[] | undefined> {
  const reply = await consentOf(app, app.use(PickingProductFactory).CheckPackageStatusNew(asked), waitText)
  return reply && (reply.Result ?? []).map(({ VOUCHERCONCERN }) => VOUCHERCONCERN.trim())
}

/** True when it serves none of them; false, and a text for the picker, when it does. */
export function isFree(app: App, kind: 'Thùng' | 'Pallet', code: string, orders: string[]): boolean {
  if (orders.length > 0)
    app.alert(
      `${kind} ${code} đang lấy hàng cho đơn hàng ${orders[0]}, không phải ${kind.toLowerCase()} trống. ` +
        'Vui lòng quét mã thùng trống để tiếp tục lấy hàng.',
    )
  return orders.length === 0
}
