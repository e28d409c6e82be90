/*
 * Loads one mail as soon as it is constructed and carries out what the reader does with it.
 * `objEmail` is the shared state: the load and the check after a deletion both set it from the
 * same read, and most actions do nothing while it is absent. Changes on the server go through
 * `submit`, which gets the request, the cover text, the answers that count as done and the failure
 * text, and whose result decides what happens to the page. An answer to the mail is composed on
 * another page, which finds the mail in `MailMemory`.
 */
import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { failed, type Failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { attachmentsOf, type Attachment } from '../shared/attachmentFiles'
import { EmailService } from '../shared/EmailService'
import { MailMemory, type PassedMail } from '../shared/MailMemory'
import type { CustomFolder, MailRecord } from '../shared/mailRecords'
import { Recipients } from '../shared/reading/Recipients'
import { openAttachment } from './openAttachment'

/** One mail, and all that its reader can do with it. */
export class EmailDetailController extends Screen {
  /** Still absent after loading: there is no such mail. */
  objEmail: MailRecord | undefined = undefined
  /**
   * True from the start, since the constructor begins the load at once.
   */
  showLoading = true
  /** The mail could not be had. */
  hasFailed = false
  isMoveMenuOpen = false
  listCustomFolder: CustomFolder[] = []
  readonly recipients: Recipients
  readonly #emailId: number
  readonly #service = this.app.use(EmailService)

  constructor(app: PageApp, emailId: number) {
    super(app)
    this.root.showRootHeader = false
    this.#emailId = emailId
    this.recipients = new Recipients(app, emailId)
    // Not awaited, as a constructor cannot wait: the fields hold their first values until the
    // answer comes.
    void this.load()
  }

  get trustedHtml(): string {
    return (this.objEmail?.Contents ?? '').replaceAll('↵', '')
  }

  get attachments(): Attachment[] {
    // Empty before the mail has come: an absent list splits into one empty name, and
    // `attachmentsOf` drops empty names.
    return attachmentsOf(this.objEmail ?? {})
  }

  /** Opens at the page that was shown last. */
  async showRecipients(): Promise<void> {
    if (this.objEmail) await this.recipients.open(this.recipients.pageIndex, this.objEmail.TotalReceive)
  }

  DownloadFile(attachment: Attachment): Promise<void> {
    return openAttachment(this.app, attachment)
  }

  async markHandled(): Promise<void> {
    const { app, objEmail } = this
    if (!objEmail || objEmail.IsResponse) return
    // The mail was taken out of `this` before the wait, so the result goes to the mail the request
    // was about, even if a reload has replaced `objEmail` meanwhile.
    objEmail.IsResponse = await submit(app, {
      send: () => this.#service.setEmailIsResponce({ IDReport: this.#emailId, user: this.#service.user }),
      cover: 'Đang đánh dấu đã xử lý…',
      done: [1, '1'],
      failure: 'xử lý không thành công.',
    })
    if (objEmail.IsResponse) app.alert('đã xử lý thành công.', 'success')
  }

  async toggleMoveMenu(): Promise<void> {
    this.isMoveMenuOpen = !this.isMoveMenuOpen
    // A list once fetched is kept. While it is empty, each toggle asks for it again.
    if (this.listCustomFolder.length > 0) return
    const folders = await this.#service.getUserGroup({ strUserName: this.#service.user })
    if (folders === failed) this.app.alert(networkText)
    else this.listCustomFolder = folders
  }

  move2Inbox(): Promise<void> {
    return this.#move(() =>
      this.#service.move2Inbox({ strReportID: String(this.#emailId), strUsername: this.#service.user }),
    )
  }

  moveFolder({ ReportsGroupID: GroupID }: CustomFolder): Promise<void> {
    // Handed over as a function, so that the request starts when `submit` sends and not before.
    return this.#move(() =>
      this.#service.moveFolder({ ReportID: this.#emailId, GroupID, strUsername: this.#service.user }),
    )
  }

  async deleteEmail(): Promise<void> {
    const { app, objEmail } = this
    if (!objEmail) return
    let isAccepted = false
    const isDeleted = await submit(app, {
      question: 'Bạn có chắc muốn xóa email?',
      send: () =>
        this.#service.deleteEmails({
          strListReportID: String(this.#emailId),
          strUser: this.#service.user,
          isDeleteDraft: objEmail.IsDraft,
        }),
      cover: 'Đang xóa mail…',
      // Notes the answer as well as judging it, because `isDone` below needs it: after an accepted
      // deletion the mail is not read again.
      done: (answer) => (isAccepted = Boolean(answer)),
      failure: 'Xóa không thành công',
      once: `deletion of mail ${this.#emailId}`,
      // About a mail that is gone the server may have no answer.
      isDone: async () => isAccepted || this.#isGone(),
    })
    if (isDeleted) app.pages.replace('/email')
  }

  answer(Command: PassedMail['Command']): void {
    if (!this.objEmail) return
    // Must be set before the page opens, since the path carries neither the mail nor the command.
    this.app.use(MailMemory).emailPassedObj = { Command, objMail: this.objEmail }
    this.app.pages.open('/email/new-email')
  }

  /**
   * Has three results: true when the read brings no mail, false when it still does, and undefined
   * when the read failed, which the user has then been told.
   */
  async #isGone(): Promise<boolean | undefined> {
    const found = await this.#read()
    if (found === failed) return void this.app.alert(networkText)
    this.objEmail = found[0]
    return !this.objEmail
  }

  #read() {
    // The answer is a list. Both callers take its first entry, which is undefined when the list is
    // empty.
    return this.#service.getEmailDetail({ intIDReport: this.#emailId, strUsername: this.#service.user })
  }

  /** Also once more after it failed. */
  async load(): Promise<void> {
    this.showLoading = true
    const found = await this.app.loadingBar.during(this.app.life, () => this.#read())
    this.hasFailed = found === failed
    // A failed read and a missing mail both leave this undefined; `hasFailed` tells them apart and
    // is therefore set with it.
    this.objEmail = found === failed ? undefined : found[0]
    this.showLoading = false
  }

  async #move(moving: () => Promise<string | null | Failed>): Promise<void> {
    // A null answer becomes an empty text, which `Boolean` turns into a failure; a text with
    // content counts as moved.
    const isMoved = await submit(this.app, {
      cover: 'Đang di chuyển mail…',
      // With an empty text the server refuses.
      send: async () => (await moving()) ?? '',
      done: Boolean,
      failure: 'di chuyển không thành công.',
    })
    if (isMoved) this.app.alert('di chuyển thành công.', 'success')
    // Closes the menu after a refusal too, so another try begins with opening it.
    this.isMoveMenuOpen = false
  }
}
