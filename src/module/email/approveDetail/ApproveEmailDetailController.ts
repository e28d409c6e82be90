import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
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

  constructor(app: App, emailId: number) {
    super(app)
    this.root.showRootHeader = false
    this.#intIDReport = emailId
    this.recipients = new Recipients(this.app, emailId)
    void this.#testApprover()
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
    this.#isDecided = Number(answer) > 0
    if (this.#isDecided) this.app.pages.replace('/email/approve')
    else this.app.alert('Duyệt không thành công.')
  }

  async #testApprover(): Promise<void> {
    const approvers = await this.#service.getListApproveder({ strKeyWordSearch: this.#service.user })
    this.showButtons = Boolean(approvers?.length)
  }

  async #load(): Promise<void> {
    this.objEmail = (await this.#service.GetDetailReoprtApproved({ intIDReport: this.#intIDReport }))?.[0]
    this.showLoading = false
  }
}
