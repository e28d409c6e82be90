/*
 * Supplies the texts and reactions with which this screen fills in the shared rules for waiting
 * lines and standby moves. The line texts are fixed, while the move rules are built around an
 * order, its helpers and a log. They read the location, the user and the supporters when messages
 * are made, not when the rules are.
 */
import type { App } from '@/app/App'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { withRestartAdvice } from '@/module/whs/shared/withRestartAdvice'
import { boxResetMessage, standbyMessages } from '../../shared/output/standbyMessages'
import type { StandbyRules } from '../../shared/output/StandbyMove'
import type { WaitingLineRules } from '../../shared/output/WaitingLine'
import type { LetterOrder } from '../order/LetterOrder'

// How this screen words the way of goods to where they wait for the truck.

const unanswered = (failure: string) => () => `${failure}. Vui lòng kiểm tra lại kết nối mạng và thử lại, xin cảm ơn!`

export const lineTexts: Pick<WaitingLineRules, 'lookup' | 'unregistered'> = {
  lookup: {
    unknown: (symbol) => `Không tìm thấy vị trí ${symbol}. Vui lòng kiểm tra lại khai báo, xin cảm ơn!`,
    unanswered: unanswered('Lỗi lấy thông tin khai báo vị trí xuất hàng'),
  },
  unregistered: unanswered('Lỗi thêm đơn hàng vào Line'),
}

/**
 * The caller has to add notExecuted and moved, which the return type leaves out.
 */
export function moveRules(
  app: App,
  { job, helpers, log }: { job: LetterOrder; helpers: SupportUsers; log: ServerLog },
): Omit<StandbyRules, 'notExecuted' | 'moved'> {
  return {
    messages(rows, to) {
      const userName = app.root.UserName
      // The order must have its output location before messages are asked for; the assertion
      // checks nothing at run time.
      const from = job.OutputLocationID!
      const supporters = helpers.strUserSupListID
      const moves = standbyMessages(rows, { from, to, userName, userAsText: true, supporters, moves: 'packageDetail' })
      // One reset for the whole order, after its moves, however many rows there are.
      return [...moves, boxResetMessage(job.code, userName)]
    },
    unknownCode: 'clears',
    lookup: { unanswered: unanswered('Lỗi lấy thông tin vị trí') },
    // The picker gets only the advice; the failure itself goes to the log.
    unstored(failure) {
      app.alert(withRestartAdvice('Lỗi ghi nhận dữ liệu cần đồng bộ lên hệ thống'))
      log('Lỗi đồng bộ đưa sản phẩm ra line chờ', failure, 'PushMessageMulti')
    },
  }
}
