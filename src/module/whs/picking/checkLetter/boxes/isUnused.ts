import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'

type Asked = Parameters<PickingProductFactory['CheckPackageStatusNew']>[0]

/** False, and a text for the picker, when a green box or a fixed pallet serves another order, or the server can't tell. */
export async function isUnused(app: App, kind: 'Thùng' | 'Pallet', asked: Asked, waitText: string): Promise<boolean> {
  const reply = await consentOf(app, app.use(PickingProductFactory).CheckPackageStatusNew(asked), waitText)
  const use = reply?.Result?.[0]
  if (use)
    app.alert(
      `${kind} ${asked.strPackageNumber} đang lấy hàng cho đơn hàng ${use.VOUCHERCONCERN}, không phải ${kind.toLowerCase()} trống. ` +
        'Vui lòng quét mã thùng trống để tiếp tục lấy hàng.',
    )
  return reply !== undefined && !use
}
