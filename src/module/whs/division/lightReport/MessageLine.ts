import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Failed } from '@/services/servers/failed'
import { answered, type DivisionReply } from '../shared/divisionOperation'

/** The line above the report's lists in which the server's last refusal stands. */
export class MessageLine extends Part {
  message = ''

  /** An answer that doesn't refuse. A refusal stands in the line. */
  async ask<Result>(
    request: Promise<DivisionReply<Result> | null | Failed>,
    waitText = 'Đang tải báo cáo…',
  ): Promise<DivisionReply<Result> | null | undefined> {
    this.message = ''
    const reply = await answerOf(this.app, answered(request), waitText)
    if (!reply?.IsError) return reply
    this.message = failureText(reply)
    return undefined
  }
}
