import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { failed } from '@/services/servers/failed'
import { EmailService } from '../shared/EmailService'
import type { MailRecord } from '../shared/mailRecords'
import { Recipients } from '../shared/reading/Recipients'

/** One mail that waits for approval, and an approver's decision on it. */
export class ApproveEmailDetailController extends Screen {
  objEmail: MailRecord | undefined = undefined
  showLoading = true
  showButtons = false
  readonly recipients: Recipients
  readonly #intIDReport: number
  readonly #service = this.app.use(EmailService)
  /** A decision is on its way, or recorded. */
  #isDecided = false

  constructor(app: PageApp, emailId: number) {
    super(app)
    this.root.showRootHeader = false
    this.#intIDReport = emailId
    this.recipients = new Recipients(app, emailId)
    void this.#load()
  }

  async showRecipients(): Promise<void> {
    if (this.objEmail) await this.recipients.open(1, this.objEmail.TotalReceive)
  }

  async decide(isApproved: boolean): Promise<void> {
    if (this.#isDecided) return
    this.#isDecided = true
    const answer = await this.app.busy(
      this.#service.ReportApproved({ intIDReport: this.#intIDReport, intStatus: isApproved ? 1 : 0, strNote: '' }),
      'Đang gửi kết quả duyệt…',
    )
    this.#isDecided = answer !== failed && Number(answer) > 0
    if (this.#isDecided) this.app.pages.replace('/email/approve')
    else this.app.alert('Duyệt không thành công.')
  }

  /** Only an approver gets the buttons. */
  async #load(): Promise<void> {
    const [approvers, mails] = await Promise.all([
      this.#service.getListApproveder({ strKeyWordSearch: this.#service.user }),
      this.#service.GetDetailReoprtApproved({ intIDReport: this.#intIDReport }),
    ])
    this.showLoading = false
    if (approvers === failed || mails === failed) return this.app.alert(networkText)
    this.showButtons = approvers.length > 0
    this.objEmail = mails[0]
  }
}
