import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { failed } from '@/services/servers/failed'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { EmailService, mostWaiting } from '../shared/EmailService'
import type { MailRecord } from '../shared/mailRecords'
import { Recipients } from '../shared/reading/Recipients'

/** One mail that waits for approval, and an approver's decision on it. */
export class ApproveEmailDetailController extends Screen {
  objEmail: MailRecord | undefined = undefined
  showLoading = true
  showButtons = false
  /** The mail, or whether the user may decide on it, is still to be asked for. */
  hasFailed = false
  readonly recipients: Recipients
  readonly #intIDReport: number
  readonly #service = this.app.use(EmailService)
  readonly #decision = new SingleWrite(this.app)

  constructor(app: PageApp, emailId: number) {
    super(app)
    this.root.showRootHeader = false
    this.#intIDReport = emailId
    this.recipients = new Recipients(app, emailId)
    void this.load()
  }

  async showRecipients(): Promise<void> {
    if (this.objEmail) await this.recipients.open(1, this.objEmail.TotalReceive)
  }

  async decide(isApproved: boolean): Promise<void> {
    if (!this.showButtons) return
    const intIDReport = this.#intIDReport
    const isDecided = await this.#decision.submit({
      cover: 'Đang gửi kết quả duyệt…',
      send: () => this.#service.ReportApproved({ intIDReport, intStatus: isApproved ? 1 : 0, strNote: '' }),
      done: (answer) => Number(answer) > 0,
      failure: 'Duyệt không thành công.',
      once: `${isApproved ? 'approval' : 'refusal'} of mail ${intIDReport}`,
      isDone: () => this.#isSettled(),
    })
    if (!isDecided) return
    this.showButtons = false
    this.app.pages.back('/email/approve')
  }

  /** The mail doesn't wait for a decision any more. */
  async #isSettled(): Promise<boolean | undefined> {
    const waiting = await this.#service.waitingMails()
    if (waiting === failed) return void this.app.alert(networkText)
    // It may wait behind those of a full list.
    this.showButtons = waiting.length >= mostWaiting || waiting.some(({ IDReport }) => IDReport === this.#intIDReport)
    return !this.showButtons
  }

  /** Only an approver gets the buttons; without an answer about that, the mail can be read all the same. */
  async load(): Promise<void> {
    this.showLoading = true
    const [approvers, mails] = await Promise.all([
      this.#service.getListApproveder({ strKeyWordSearch: this.#service.user }),
      this.#service.GetDetailReoprtApproved({ intIDReport: this.#intIDReport }),
    ])
    this.showLoading = false
    this.hasFailed = approvers === failed || mails === failed
    if (mails !== failed) this.objEmail = mails[0]
    this.showButtons = approvers !== failed && mails !== failed && approvers.length > 0
  }
}
