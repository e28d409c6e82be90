import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { keepAfterBooking } from '@/module/whs/shared/keepAfterBooking'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { notQueued, withRestartAdvice } from '@/module/whs/shared/withRestartAdvice'
import { SavedSuggestions } from '../start/SavedSuggestions'
import type { Share } from '../take/takes'

/** What some screens say in place of the storage's own text. */
export const notRecorded = withRestartAdvice(notQueued)

/** Tells the worker why a confirmation could not be stored. */
type Wording = (reason: unknown) => string

/** The worker reads `text`, and the reason goes to the server's log. */
export function logged(log: ServerLog, text: string): Wording {
  return (reason) => {
    log(notQueued, reason, 'PushMessage')
    return text
  }
}

/** Queues confirmations for the server: one at a time, and of each all messages or none. */
export class WorkRecorder extends Part {
  readonly #failure: Wording
  #isRecording = false

  constructor(app: App, failure: Wording = failureText) {
    super(app)
    this.#failure = failure
  }

  /**
   * True once the messages are stored; only then may the screen change its lists. False for a second tap, and, with a
   * text for the worker, when nothing was stored. `keep` brings the stored keys up to date: it runs right after the
   * storing, also when the page was left meanwhile. `puts`: what the messages move, where they may name other dates than
   * the suggestions; none where `keep` writes the saved suggestions itself.
   */
  async record(messages: WorkMessage[], keep?: () => void, puts?: Share[]): Promise<boolean> {
    if (this.#isRecording) return false
    this.#isRecording = true
    try {
      const stored = this.app.use(OfflineAppService).PushMessageMulti(messages, () => {
        const saved = this.app.use(SavedSuggestions)
        keepAfterBooking(() => (puts ? saved.lowerBy(puts) : saved.lower(messages)))
        keepAfterBooking(keep)
      })
      await this.app.busy(stored, 'Đang ghi nhận…')
      return true
    } catch (reason) {
      this.app.alert(this.#failure(reason))
      return false
    } finally {
      this.#isRecording = false
    }
  }
}
