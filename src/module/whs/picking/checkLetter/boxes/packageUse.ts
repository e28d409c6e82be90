import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'

type Asked = Parameters<PickingProductFactory['CheckPackageStatusNew']>[0]

/**
 * What a green box or a fixed pallet is used for: for nothing, or, where that is `mayBeOwn`, for the order that asks.
 * Undefined, and a text for the picker, when it can't be taken, or the server can't tell.
 */
export async function packageUse(
  app: App,
  kind: 'Thùng' | 'Pallet',
  asked: Asked,
  waitText: string,
  mayBeOwn = false,
): Promise<'none' | 'own' | undefined> {
  const reply = await consentOf(app, app.use(PickingProductFactory).CheckPackageStatusNew(asked), waitText)
  const use = reply?.Result?.[0]
  if (!use) return reply && 'none'
  if (mayBeOwn && use.VOUCHERCONCERN.trim() === asked.strVoucherConcern.trim()) return 'own'
  app.alert(
    `${kind} ${asked.strPackageNumber} đang lấy hàng cho đơn hàng ${use.VOUCHERCONCERN}, không phải ${kind.toLowerCase()} trống. ` +
      'Vui lòng quét mã thùng trống để tiếp tục lấy hàng.',
  )
  return undefined
}
