import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { takeStorePhoto } from '@/services/phone/takeStorePhoto'
import { EvidenceStore, notWrittenText } from '../../shared/evidence/EvidenceStore'
import { newShot, photoTypeOf } from '../../shared/evidence/records'
import { Status, type DeliveryRow, type OtherStatus, type StatusRow } from '../../shared/portal/rows'
import { StatusLists } from '../../shared/StatusLists'
import { StatusRecorder } from '../../shared/StatusRecorder'
import StatusDialog from './StatusDialog.vue'
import { StatusForm } from './StatusForm'

const photoFailure = { caption: 'Error DetailController.TakePhoto' }
const savingText = 'Đang lưu hình…'

/** The order on the page. A notification may bring its news while a form is open. */
export interface ShownOrder {
  readonly delivery: DeliveryRow | null
  LoadDataDetail(): Promise<void>
}

/** A driver's steps on one order. Each becomes evidence on the device; no status is sent from here. */
export class StatusUpdate extends Part {
  /** The stages of a finished order are offered for further photos. */
  showsTakeMore = false
  /** A dialog lies above the cover, so its buttons have to know. */
  saving = false
  /** The form that finishes the delivery. Closed without "Cập nhật", it comes back with its photos. */
  #finishing: StatusForm | null = null
  #closeForm = () => {}

  constructor(
    app: App,
    readonly shown: ShownOrder,
  ) {
    super(app)
  }

  get hasUnsavedPhotos(): boolean {
    return this.#finishing !== null && this.#finishing.lstImageOnStatus.length > 0
  }

  GetAllStatusForDetail(): StatusRow[] | null {
    return this.app.use(StatusLists).all(() => this.app.alert('Vui lòng kết nối mạng', 'notice'))
  }

  /** The next step: one photo, or the form when it finishes the delivery. */
  async UpdateMainStatus(order: DeliveryRow): Promise<void> {
    const { app } = this
    if (order.NEXTSTATUSID === Status.delivered)
      return this.#open((this.#finishing ??= new StatusForm(true, Status.delivered, order.NEXTSTATUSNAME)))
    const failure = {
      caption: 'Error DetailController.UpdateMainStatus',
      text: 'Lỗi khi cập nhật trạng thái giao hàng',
    }
    const picture = await takeStorePhoto(app, failure)
    if (!picture) return
    const step = () => app.use(StatusRecorder).nextStep(order, picture, this.GetAllStatusForDetail())
    await this.#record(step, failure.caption + '-getPicture', failure.text + ' (getPicture)')
  }

  ShowUpdateForm({ STATUSID, STATUSNAME }: OtherStatus): void {
    this.#open(new StatusForm(false, String(STATUSID), STATUSNAME))
  }

  /** A photo for the form; it becomes evidence with "Cập nhật". */
  async TakePhoto({ DELIVERYID }: DeliveryRow, form: StatusForm): Promise<void> {
    const picture = await takeStorePhoto(this.app, photoFailure)
    if (!picture) return
    const shot = newShot(DELIVERYID, photoTypeOf(Number(form.StatusID)))
    const photo = await this.#save(() => this.app.use(EvidenceStore).MoveOrCopyFile(picture, shot))
    if (photo) form.add(photo)
    else this.app.alert(notWrittenText)
  }

  async TakeExtraPhoto(code: string, { DELIVERYID }: DeliveryRow, TypeID: number): Promise<void> {
    const picture = await takeStorePhoto(this.app, photoFailure)
    if (!picture) return
    const isWritten = await this.#save(() => this.app.use(StatusRecorder).extraPhoto(code, DELIVERYID, TypeID, picture))
    if (!isWritten) this.app.alert(notWrittenText)
  }

  /** When a write fails the form stays, and the next press writes the rest. */
  async UpdateDeliveryStatus(order: DeliveryRow, form: StatusForm): Promise<void> {
    if (this.saving) return
    if (form.refusal) return this.app.alert(form.refusal)
    const step = () =>
      this.app.use(StatusRecorder).report(order, form.report, this.GetAllStatusForDetail(), form.written)
    await this.#record(step, 'Error DetailController.UpdateDeliveryStatus', 'Lỗi khi cập nhật trạng thái')
  }

  #open(form: StatusForm): void {
    this.#closeForm = this.app.questions.show(StatusDialog, { update: this, form })
  }

  /** `caption` and `text` report a step that throws. */
  async #record(step: () => Promise<boolean>, caption: string, text: string): Promise<void> {
    const { app } = this
    try {
      if (!(await this.#save(step))) return app.alert(notWrittenText)
    } catch (error) {
      app.errorLog.AddErrorLocal(caption, String(error), '')
      return app.alert(text)
    }
    app.alert('Cập nhật thành công', 'success')
    this.#finishing = null
    this.#closeForm()
    await this.shown.LoadDataDetail()
  }

  async #save<Result>(work: () => Promise<Result>): Promise<Result> {
    this.saving = true
    try {
      return await this.app.busy(work, savingText)
    } finally {
      this.saving = false
    }
  }
}
