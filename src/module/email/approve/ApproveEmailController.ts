import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { Failed } from '@/services/servers/failed'
import { EmailService } from '../shared/EmailService'
import type { MailListRow } from '../shared/mailRecords'

/** The mails that wait for the user's approval. */
export class ApproveEmailController extends Screen {
  /** Undefined while they are on their way. */
  lstEmail: MailListRow[] | Failed | undefined = undefined

  constructor(app: PageApp) {
    super(app)
    this.root.showRootHeader = false
    void this.load()
  }

  /** Also once more after it failed. */
  async load(): Promise<void> {
    this.lstEmail = undefined
    this.lstEmail = await this.app.use(EmailService).waitingMails()
  }
}
