import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { ReactiveState } from '@/app/ReactiveState'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { DivisionReply } from '../shared/divisionOperation'

/** The line above the report's lists in which the server's last refusal stands. */
export class MessageLine extends ReactiveState {
  message = ''
  readonly #app: App

  constructor(app: App) {
    super()
    this.#app = app
  }

  /** An answer that doesn't refuse. A refusal stands in the line. */
  async ask<Result>(
    request: Promise<DivisionReply<Result> | null | undefined>,
    waitText = 'Đang tải báo cáo…',
  ): Promise<DivisionReply<Result> | null | undefined> {
    this.message = ''
    const reply = await answerOf(this.#app, request, waitText)
    if (!reply?.IsError) return reply
    this.message = failureText(reply)
    return undefined
  }
}
