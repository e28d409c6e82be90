import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { day } from '@/lib/dates'
import { EmailService } from '../shared/EmailService'
import { MailMemory } from '../shared/MailMemory'
import type { MailRecord } from '../shared/mailRecords'
import { recordingFailure } from '../shared/stepFailures'
import { Approval } from './approval/Approval'
import { Attachments } from './Attachments'
import { withLineBreaks, withoutScripts, withoutTags } from './mailText'
import { quotedBlock } from './quotedBlock'
import { Addressees } from './recipients/Addressees'
import { Exclusions } from './recipients/Exclusions'

const needsApprover = -2

/** Writes a new mail, goes on with a draft, or answers or forwards the mail that was passed to it. */
export class NewEmailController extends Screen {
  strTitle = ''
  /** Plain text. */
  strContent = ''
  /** Names of the answered mail's first recipients. */
  listReceive: string[] = []
  readonly addressees: Addressees
  readonly attachments: Attachments
  /** Only an answer to all has them. */
  readonly exclusions: Exclusions | undefined
  readonly approval = new Approval(this.app)
  readonly #service = this.app.use(EmailService)
  readonly #passed = this.app.use(MailMemory).emailPassedObj
  /** The draft, or the mail that is answered to all; else 0. */
  readonly #intReportID: number = 0
  /** The mail is on its way to the server, or has arrived there. */
  #isHandedIn = false

  constructor(app: App, draftId?: number) {
    super(app)
    this.root.showRootHeader = false
    this.atEnd(() => (this.app.use(MailMemory).emailPassedObj = null))
    const { Command, objMail } = this.#passed ?? {}
    this.addressees = new Addressees(this.app, Command === 'reply' ? objMail : undefined)
    this.attachments = new Attachments(this.app, Command === 'forward' ? objMail : undefined)
    if (objMail) {
      this.strTitle = `${this.#CommandTile}: ${objMail.Title ?? ''}`
      void this.#loadListReceive(objMail)
      if (Command === 'replyAll') {
        this.#intReportID = objMail.IDReport
        this.exclusions = new Exclusions(this.app, objMail)
      }
    } else if (draftId) {
      this.#intReportID = draftId
      void this.app.busy(this.#loadDraft(), 'Đang tải mail nháp…')
    }
  }

  /** HTML; empty when nothing is answered or forwarded. */
  get quotation(): string {
    return this.#passed ? quotedBlock(this.#CommandTile, this.#passed.objMail, this.listReceive) : ''
  }

  /** Keeps title and content; recipients and attachments are not saved. */
  async save2Draf(): Promise<void> {
    const { app, strTitle } = this
    const strContent = this.#content
    if (!strTitle && !strContent) return app.alert('Chưa nhập tiêu đề, nội dung.')
    await this.#handIn('Lỗi khi lưu mail nháp - NewEmailController.save2Draf()', 'Đang lưu nháp…', async () => {
      const draft = { ReportID: this.#intReportID, strTitle, strContent, strUsername: this.#service.user }
      const answer = await this.#service.DrafReport(draft)
      const isSaved = Boolean(answer) && Number(answer) !== 0
      if (isSaved) app.alert('Lưu nháp thành công.', 'success')
      else app.alert('save lỗi')
      return isSaved
    })
  }

  send(): Promise<void> {
    return this.exclusions ? this.#ReplyAll() : this.#SendMail()
  }

  /** With its approver every kind of mail goes as an answer to all. */
  async reSendMail(): Promise<void> {
    const { approval } = this
    if (!approval.accept()) return
    await this.#send('Lỗi khi gửi mail - chờ approve - NewEmailController.reSendMail()', () =>
      this.#toAll(approval.strUserApp, approval.dtmApproveDate),
    )
  }

  async #SendMail(): Promise<void> {
    const { app, addressees } = this
    if (addressees.chips.length === 0) return app.alert('Bạn chưa chọn người gửi.')
    await this.#send('Lỗi khi gửi mail - NewEmailController.SendMail()', () =>
      app.loadingBar.during(app.life, () =>
        this.#service.SendReport({
          ...this.#text,
          strListReceive: addressees.ids,
          ...this.attachments.fields,
          strUserApp: '',
          dtmApproveDate: day(new Date()),
          strUserLogin: this.#service.user,
          intNumberUserRecceive: 0,
        }),
      ),
    )
  }

  #ReplyAll(): Promise<void> {
    return this.#send('Lỗi khi gửi mail - trả lời tất cả - NewEmailController.ReplyAll()', () =>
      this.#toAll('', day(new Date())),
    )
  }

  #toAll(strUserApp: string, dtmApproveDate: string): Promise<unknown> {
    return this.#service.ReplyAll({
      ...this.#text,
      strListRemoveUser: this.exclusions?.strListRemoveUser ?? '',
      strListAddUser: this.addressees.ids,
      ...this.attachments.fields,
      strUserApp,
      dtmApproveDate,
      strUserLogin: this.#service.user,
    })
  }

  #send(caption: string, request: () => Promise<unknown>): Promise<void> {
    return this.#handIn(caption, 'Đang gửi mail…', async () => {
      const answer = Number(await request())
      if (answer > 1) return true
      if (answer === needsApprover) await this.approval.ask()
      else this.app.alert('gửi email lỗi.')
      return false
    })
  }

  /** One attempt at a time, and none after the one that the server took. Until then all stays as it was typed. */
  async #handIn(caption: string, waitText: string, attempt: () => Promise<boolean>): Promise<void> {
    if (this.#isHandedIn) return
    this.#isHandedIn = true
    this.#isHandedIn = (await this.app.busy(recordingFailure(this.app, caption, attempt), waitText)) ?? false
    if (this.#isHandedIn) this.app.pages.replace('/email')
  }

  get #CommandTile(): 'Re' | 'Fwd' {
    return this.#passed?.Command === 'forward' ? 'Fwd' : 'Re'
  }

  get #content(): string {
    return withLineBreaks(this.strContent) + this.quotation
  }

  get #text() {
    return {
      intReportID: this.#intReportID,
      strTitle: withoutTags(this.strTitle),
      strContent: withoutScripts(this.#content),
    }
  }

  async #loadListReceive({ IDReport }: MailRecord): Promise<void> {
    const page = { strSearchText: '', intPageIndex: 1, intPageSize: 5, IDReport, strUserName: this.#service.user }
    this.listReceive = (await this.#service.getListUserReceiveEmail(page))?.map(({ Fullname }) => Fullname) ?? []
  }

  #loadDraft(): Promise<void> {
    return recordingFailure(this.app, 'Lỗi lấy chi tiết mail - NewEmailController.getEmailDetail()', async () => {
      const asked = { intIDReport: this.#intReportID, strUsername: this.#service.user }
      const draft = (await this.#service.getEmailDetail(asked))?.[0]
      if (!draft) return this.app.alert('Nội dung không tồn tại.')
      this.strTitle = draft.Title ?? ''
      this.strContent = draft.Contents ?? ''
    })
  }
}
