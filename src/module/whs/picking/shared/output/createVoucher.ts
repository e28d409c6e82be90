import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { OutputRun } from './OutputRun'

/** What a voucher's request may hold beside the goods' place and the user. */
export type VoucherFields = Partial<Parameters<PickingProductFactory['CreateOutputVoucher']>[0]>

export interface VoucherRefusals {
  /** The server has to catch up first. */
  notExecuted: () => unknown
  /** Loads the list again when its lines had been output already. Absent: the worker only reads the refusal. */
  existed?: () => unknown
}

/** Has the server put lines on a voucher, and empties the output. Undefined when there is no voucher. */
export async function createVoucher(
  app: App,
  output: OutputRun,
  { listOutputProduct, ...further }: VoucherFields & { listOutputProduct: OutputLine[] },
  { notExecuted, existed }: VoucherRefusals,
): Promise<{ DevisionCode?: string } | undefined> {
  const request = app.use(PickingProductFactory).CreateOutputVoucher({
    strLocationSymbol: output.outputLocation,
    listOutputProduct,
    strUsername: app.root.UserName,
    ...further,
  })
  const reply = await answerOf(app, request, 'Đang chờ máy chủ xuất hàng…')
  if (!reply) return undefined
  if (!reply.IsError) {
    output.clear()
    return reply
  }
  if (reply.Message === 'NONEXEC') notExecuted()
  else if (existed && reply.Message?.includes('[EXISTED]')) {
    app.alert(reply.Message + '. App tự load lại dữ liệu vui lòng xuất lại!')
    await existed()
  } else app.alert(failureText(reply))
  return undefined
}
