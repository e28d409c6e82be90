import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { failed } from '@/services/servers/failed'
import { EmailService } from '../shared/EmailService'
import type { PassedMail } from '../shared/MailMemory'
import { recordingFailure } from '../shared/stepFailures'
import { asHtml, asTyped, fromLines, inLines, withoutScripts, withoutTags } from './mailText'
import { quotedBlock } from './quotedBlock'

/** Title and content of the mail that is being written, with the quotation of the one that it answers or forwards. */
export class WrittenMail extends Part {
  strTitle = ''
  /** Plain text, unless a draft came with other markup. */
  strContent = ''
  #isMarkup = false
  /** Title and content as they stood when the page or its draft was opened. */
  #opened = this.#typed
  /** Names of the answered mail's first recipients. */
  listReceive: string[] = []

  constructor(
    app: App,
    private readonly passed: PassedMail | null,
  ) {
    super(app)
    if (!passed) return
    this.strTitle = `${this.#CommandTile}: ${passed.objMail.Title ?? ''}`
    this.#opened = this.#typed
    void this.#loadListReceive(passed.objMail.IDReport)
  }

  get isChanged(): boolean {
    return this.#typed !== this.#opened
  }

  /** HTML; empty when nothing is answered or forwarded. */
  get quotation(): string {
    return this.passed ? quotedBlock(this.#CommandTile, this.passed.objMail, this.listReceive) : ''
  }

  /** A draft keeps all that was typed. */
  get asDraft(): { strTitle: string; strContent: string } {
    const content = this.#isMarkup ? fromLines(this.strContent) : asHtml(this.strContent)
    return { strTitle: this.strTitle, strContent: content + this.quotation }
  }

  get asSent(): { strTitle: string; strContent: string } {
    const { strTitle, strContent } = this.asDraft
    return { strTitle: withoutTags(strTitle), strContent: withoutScripts(strContent) }
  }

  loadDraft(intIDReport: number): Promise<void> {
    const { app } = this
    const service = app.use(EmailService)
    return recordingFailure(app, 'Lỗi lấy chi tiết mail - NewEmailController.getEmailDetail()', async () => {
      const found = await service.getEmailDetail({ intIDReport, strUsername: service.user })
      if (found === failed) {
        app.alert(networkText)
        // Whatever is written here would replace the draft.
        return app.pages.replace('/email')
      }
      const [draft] = found
      if (!draft) return app.alert('Nội dung không tồn tại.')
      this.strTitle = draft.Title ?? ''
      const html = draft.Contents ?? ''
      const typed = asTyped(html)
      this.strContent = typed ?? inLines(html)
      this.#isMarkup = typed === undefined
      this.#opened = this.#typed
    })
  }

  get #typed(): string {
    return [this.strTitle, this.strContent].join('\n')
  }

  get #CommandTile(): 'Re' | 'Fwd' {
    return this.passed?.Command === 'forward' ? 'Fwd' : 'Re'
  }

  async #loadListReceive(IDReport: number): Promise<void> {
    const service = this.app.use(EmailService)
    const page = { strSearchText: '', intPageIndex: 1, intPageSize: 5, IDReport, strUserName: service.user }
    const recipients = await service.getListUserReceiveEmail(page)
    // Without them the quotation still tells how many there are.
    if (recipients !== failed) this.listReceive = recipients.map(({ Fullname }) => Fullname)
  }
}
