import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { day } from '@/lib/dates'
import type { Failed } from '@/services/servers/failed'
import { submit } from '@/services/servers/submit'
import { EmailService } from '../shared/EmailService'
import { MailMemory, type PassedMail } from '../shared/MailMemory'
import type { Figure } from '../shared/mailOperations'
import { recordingFailure } from '../shared/stepFailures'
import { Approval } from './approval/Approval'
import { Attachments } from './Attachments'
import { Addressees } from './recipients/Addressees'
import { Exclusions } from './recipients/Exclusions'
import { WrittenMail } from './WrittenMail'

const needsApprover = -2
type Sent = Figure | null | Failed

/** Writes a new mail, goes on with a draft, or answers or forwards the mail that was passed to it. */
export class NewEmailController extends Screen {
  readonly written: WrittenMail
  readonly addressees: Addressees
  readonly attachments: Attachments
  /** Only an answer to all has them. */
  readonly exclusions: Exclusions | undefined
  readonly approval = new Approval(this.app)
  readonly #service = this.app.use(EmailService)
  /** The draft that is gone on with; else 0. Saving replaces the mail of this id, so it is never that of another. */
  readonly #draftId: number
  /** What is sent names its draft, or the mail that it answers to all. */
  readonly #intReportID: number
  /** What became of the mail. */
  #state: 'written' | 'on its way' | 'arrived' = 'written'

  constructor(app: PageApp, draftId?: number) {
    super(app)
    this.root.showRootHeader = false
    app.life.atEnd(() => (app.use(MailMemory).emailPassedObj = null))
    const passed = app.use(MailMemory).emailPassedObj
    const passedTo = (Command: PassedMail['Command']) => (passed?.Command === Command ? passed.objMail : undefined)
    const answeredToAll = passedTo('replyAll')
    this.written = new WrittenMail(app, passed)
    this.addressees = new Addressees(app, passedTo('reply'))
    this.attachments = new Attachments(app, passedTo('forward'))
    this.exclusions = answeredToAll && new Exclusions(app, answeredToAll)
    this.#draftId = (!passed && draftId) || 0
    this.#intReportID = answeredToAll?.IDReport ?? this.#draftId
    if (this.#draftId) void app.busy(this.written.loadDraft(this.#draftId), 'Đang tải mail nháp…')
  }

  /** Whichever way the page is left, it asks before it drops what was begun. */
  async mayLeave(): Promise<boolean> {
    const { app, written, addressees, attachments, exclusions } = this
    // The server may still refuse it, and then it would be lost unseen.
    if (this.#state === 'on its way') return false
    const isBegun =
      written.isChanged ||
      addressees.chips.some(({ isFixed }) => !isFixed) ||
      attachments.pictures.length > 0 ||
      Boolean(exclusions?.excluded.length)
    return !isBegun || this.#state === 'arrived' || app.confirm('Mail đang soạn sẽ mất. Bạn vẫn muốn thoát?')
  }

  /** Keeps title and content; recipients and attachments are not saved. */
  async save2Draf(): Promise<void> {
    const { app, addressees, attachments, exclusions } = this
    const { strTitle, strContent } = this.written.asDraft
    if (!strTitle && !strContent) return app.alert('Chưa nhập tiêu đề, nội dung.')
    const isCut = exclusions || [...addressees.chips, ...attachments.forwarded, ...attachments.pictures].length > 0
    const strUsername = this.#service.user
    await this.#handIn('Lỗi khi lưu mail nháp - NewEmailController.save2Draf()', async () => {
      const isSaved = await submit(app, {
        question: isCut ? 'Nháp không giữ người nhận và tệp đính kèm. Bạn vẫn muốn lưu?' : undefined,
        send: () => this.#service.DrafReport({ ReportID: this.#draftId, strTitle, strContent, strUsername }),
        cover: 'Đang lưu nháp…',
        done: (answer) => Number(answer) !== 0,
        failure: 'save lỗi',
        // A draft that is gone on with replaces itself.
        once: this.#draftId ? undefined : `drafts of ${strUsername}`,
        about: strTitle,
      })
      if (isSaved) app.alert('Lưu nháp thành công.', 'success')
      return isSaved
    })
  }

  async send(): Promise<void> {
    const { app, addressees, exclusions } = this
    if (!exclusions && addressees.chips.length === 0) return app.alert('Bạn chưa chọn người gửi.')
    const typed = addressees.suggestions.text.trim()
    if (typed) return app.alert(`"${typed}" chưa được chọn. Vui lòng chọn trong danh sách gợi ý.`)
    await (exclusions ? this.#ReplyAll() : this.#SendMail())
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
    await this.#send('Lỗi khi gửi mail - NewEmailController.SendMail()', () =>
      app.loadingBar.during(app.life, () =>
        this.#service.SendReport({
          intReportID: this.#intReportID,
          ...this.written.asSent,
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
      this.#toAll('', new Date()),
    )
  }

  #toAll(strUserApp: string, approvalDay: Date): Promise<Sent> {
    return this.#service.ReplyAll({
      intReportID: this.#intReportID,
      ...this.written.asSent,
      strListRemoveUser: this.exclusions?.strListRemoveUser ?? '',
      strListAddUser: this.addressees.ids,
      ...this.attachments.fields,
      strUserApp,
      dtmApproveDate: day(approvalDay),
      strUserLogin: this.#service.user,
    })
  }

  #send(caption: string, request: () => Promise<Sent>): Promise<void> {
    const { app } = this
    return this.#handIn(caption, async () => {
      let isArrived = false
      const isAccepted = await submit(app, {
        send: request,
        cover: 'Đang gửi mail…',
        done: (answer) => (isArrived = Number(answer) > 1) || Number(answer) === needsApprover,
        failure: 'gửi email lỗi.',
        once: `mails of ${this.#service.user}`,
        about: this.written.strTitle,
      })
      if (isAccepted && !isArrived) await app.busy(this.approval.ask(this.reSendMail), 'Đang tải người duyệt…')
      return isArrived
    })
  }

  /** One attempt at a time, and none after the one that the server took. Until then all stays as it was typed. */
  async #handIn(caption: string, attempt: () => Promise<boolean>): Promise<void> {
    if (this.#state !== 'written') return
    this.#state = 'on its way'
    const hasArrived = await recordingFailure(this.app, caption, attempt)
    this.#state = hasArrived ? 'arrived' : 'written'
    if (hasArrived) this.app.pages.replace('/email')
  }
}
