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
  /** The lines had been output already. Absent: the worker only reads the refusal. */
  existed?: (refusal: string) => unknown
}

/** unanswered: the server may have made the voucher all the same. */
export type VoucherOutcome = 'made' | 'notExecuted' | 'existed' | 'refused' | 'unanswered'

/** Has the server put lines on a voucher, and empties the output. */
export async function createVoucher(
  app: App,
  output: OutputRun,
  { listOutputProduct, ...further }: VoucherFields & { listOutputProduct: OutputLine[] },
  { notExecuted, existed }: VoucherRefusals,
): Promise<{ outcome: VoucherOutcome; DevisionCode?: string }> {
  const request = app.use(PickingProductFactory).CreateOutputVoucher({
    strLocationSymbol: output.outputLocation,
    listOutputProduct,
    strUsername: app.root.UserName,
    ...further,
  })
  const reply = await answerOf(app, request, 'Đang chờ máy chủ xuất hàng…')
  if (!reply) return { outcome: 'unanswered' }
  if (!reply.IsError) {
    output.clear()
    return { outcome: 'made', DevisionCode: reply.DevisionCode }
  }
  if (reply.Message === 'NONEXEC') {
    notExecuted()
    return { outcome: 'notExecuted' }
  }
  if (existed && reply.Message?.includes('[EXISTED]')) {
    await existed(reply.Message)
    return { outcome: 'existed' }
  }
  app.alert(failureText(reply))
  return { outcome: 'refused' }
}
