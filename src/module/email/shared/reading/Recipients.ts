import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PagedList } from '@/controls/lists/PagedList'
import { failed, type Failed } from '@/services/servers/failed'
import { EmailService } from '../EmailService'
import type { Recipient } from '../mailRecords'
import RecipientDialog from './RecipientDialog.vue'

/** Who got a mail and who has read it, thirty at a time. */
export class Recipients extends Part {
  readonly list = new PagedList<Recipient>(0)
  /** The last page that came. */
  pageIndex = 1
  readonly #IDReport: number

  constructor(app: App, IDReport: number) {
    super(app)
    this.#IDReport = IDReport
  }

  /** Opens the dialog with this page alone, if it holds anyone. `total`: how many got the mail. */
  async open(firstPage: number, total: number): Promise<void> {
    const loaded = this.list.load((further) => this.#page(firstPage + further))
    const outcome = await this.app.busy(loaded, 'Đang tải người nhận…')
    if (outcome === 'failed') this.app.alert(networkText)
    else if (outcome === 'shown' && this.list.rows.length > 0)
      this.app.questions.show(RecipientDialog, { recipients: this, total })
  }

  async #page(intPageIndex: number): Promise<Recipient[] | Failed> {
    const service = this.app.use(EmailService)
    const rows = await service.getListUserReceiveEmail({
      strSearchText: '',
      intPageIndex,
      intPageSize: 30,
      IDReport: this.#IDReport,
      strUserName: service.user,
    })
    if (rows !== failed && rows.length > 0) this.pageIndex = intPageIndex
    return rows
  }
}
