import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { EmailService } from '../../shared/EmailService'
import type { MailPerson } from '../../shared/mailRecords'
import ApprovalDialog from './ApprovalDialog.vue'

/** Who is to approve a mail, and on which day. */
export class Approval extends Part {
  /** User name of the approver. */
  strUserApp = ''
  dtmApproveDate = new Date()
  /** The candidates. */
  readonly search = new DebouncedSearch<MailPerson>({
    minimum: 0,
    keepsRows: true,
    find: (strKeyWordSearch) => this.app.use(EmailService).getListApproveder({ strKeyWordSearch }),
  })
  #close = () => {}

  constructor(app: App) {
    super(app)
    app.life.atEnd(this.search.close)
  }

  /** Opens the dialog, with nobody chosen and today's date. Its "Đồng ý" is `send`. */
  async ask(send: () => unknown): Promise<void> {
    this.search.text = ''
    await this.search.search()
    this.strUserApp = ''
    this.dtmApproveDate = new Date()
    this.#close = this.app.questions.show(ApprovalDialog, { approval: this, send })
  }

  /** Closes the dialog if one of the candidates that it shows is chosen, and says so if not. */
  accept(): boolean {
    const isChosen = this.search.rows?.some(({ username }) => username === this.strUserApp) ?? false
    if (isChosen) this.#close()
    else this.app.alert('Bạn chưa chọn người duyệt')
    return isChosen
  }
}
