import type { App } from '@/app/App'
import { DatabaseFile } from '@/module/offlineapp/database/DatabaseFile'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { ContentUpdate } from '@/services/phone/ContentUpdate'

export interface RecoveryRules {
  /** Names what failed. */
  question: string
  /** Says nothing about the outcome. */
  quiet?: boolean
  /** What the worker reads when the server doesn't answer at all. */
  noAnswer: 'silent' | 'text'
}

/** The way out when the pick lines on the device can't be read or written: `app.use(DatabaseRecovery).offer({ … })`. */
export class DatabaseRecovery {
  #running: Promise<void> | undefined

  constructor(readonly app: App) {}

  /**
   * Asks `question` and fetches the whole database anew when the worker agrees. Work that waits to be sent moves along.
   * What fails meanwhile has the same cause and asks nothing.
   */
  offer(rules: RecoveryRules): Promise<void> {
    return (this.#running ??= this.#offer(rules).finally(() => (this.#running = undefined)))
  }

  async #offer({ question, quiet = false, noAnswer }: RecoveryRules): Promise<void> {
    if (!(await this.app.confirm(question))) return
    const text = await this.app.busy(this.#renew(noAnswer), 'Đang tải lại dữ liệu…')
    void this.app.use(ContentUpdate).checkPutOff()
    if (text && !quiet) this.app.alert(text, text === ready ? 'success' : 'refusal')
  }

  /** The text for the worker; empty when there is nothing to say. */
  async #renew(noAnswer: RecoveryRules['noAnswer']): Promise<string> {
    const file = this.app.use(DatabaseFile)
    const reply = await file.askForWhole()
    if (!reply && noAnswer === 'silent') return ''
    if (reply?.result !== 0) return 'Ứng dụng không gọi lên Server để kiểm tra phiên bản DB được.'
    if (!reply.t.isUpdateVersion) return ''
    return file.marked(async () => {
      try {
        await file.DownloadSqlLite(reply.t.downloadLink)
        await this.app.use(SQLiteHelperService).initDB('', 'OfflineApp.db')
        return ready
      } catch {
        return 'Không tải được DB từ phía Server'
      }
    })
  }
}

const ready = 'Ứng dụng đã sẵn sàng! Hãy thao tác lại chức năng vừa rồi.'
