import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { AskedVouchers } from './AskedVouchers'
import type { OutputRun } from './OutputRun'
import type { WordedMove } from './StandbyMove'

/** What a voucher's request may hold beside the goods' place and the user. */
export type VoucherFields = Partial<Parameters<PickingProductFactory['CreateOutputVoucher']>[0]>

export interface VoucherSteps {
  /** The server has to catch up first. */
  notExecuted: () => unknown
  /** The lines on the page had been output already. */
  listAgain: () => unknown
  /** For the caller to queue once the voucher is made; see `AskedVoucher`. */
  move?: WordedMove
}

/**
 * Has the server put lines on a voucher, and empties the output. Undefined when this request made none. An earlier one
 * without an answer may have: the list that comes then finds out, and `OutputRules.vouched` does what follows.
 */
export async function createVoucher(
  app: App,
  output: OutputRun,
  { listOutputProduct, ...further }: VoucherFields & { listOutputProduct: OutputLine[] },
  { notExecuted, listAgain, move }: VoucherSteps,
): Promise<{ DevisionCode?: string } | undefined> {
  const vouchers = app.use(AskedVouchers)
  // Before it leaves: the page or the app may be closed before the answer comes.
  const takeBack = vouchers.keep({ lines: listOutputProduct, move })
  const request = app.use(PickingProductFactory).CreateOutputVoucher({
    strLocationSymbol: output.outputLocation,
    listOutputProduct,
    strUsername: app.root.UserName,
    ...further,
  })
  const reply = await answerOf(app, request, 'Đang chờ máy chủ xuất hàng…')
  if (!reply) return undefined
  const { IsError, Message, DevisionCode } = reply
  if (!IsError) {
    if (!move) vouchers.forget(listOutputProduct)
    output.left()
    return { DevisionCode }
  }
  takeBack()
  if (Message === 'NONEXEC') notExecuted()
  else if (Message?.includes('[EXISTED]')) {
    await listAgain()
    if (output.isLoaded) app.alert(Message + '. App tự load lại dữ liệu vui lòng xuất lại!')
    // Why the goods are gone. Without warnings the list has said that nothing is left.
    else if (output.listWarning.length > 0) app.alert(Message)
  } else app.alert(failureText(reply))
  return undefined
}
