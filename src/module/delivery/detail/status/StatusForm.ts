import { ReactiveState } from '@/app/ReactiveState'
import { addDays, dashedDay } from '@/lib/dates'
import type { Photo } from '../../shared/evidence/records'
import { Status } from '../../shared/portal/rows'
import type { StatusReport, Written } from '../../shared/StatusRecorder'

const steps = (first: number, last: number, step = 1) =>
  Array.from({ length: (last - first) / step + 1 }, (_, index) => first + index * step)

/** What the form's choosers offer. */
export const choices = {
  hoursBack: steps(0, 6),
  minutesBack: steps(0, 55, 5),
  hour: steps(8, 22),
  minute: steps(0, 45, 15),
}

/** What a driver enters for one status: photos for a finished delivery, a note for any other. */
export class StatusForm extends ReactiveState {
  lstImageOnStatus: Photo[] = []
  /** A photo was taken, though it may have been deleted since. */
  hasShot = false
  note = ''
  hoursBack = 0
  minutesBack = 0
  /** Today and the five days after it. */
  readonly days = steps(0, 5).map((ahead) => dashedDay(addDays(new Date(), ahead)))
  day = this.days[0]!
  hour = 8
  minute = 0
  readonly written: Written = { photos: new Set(), status: false }

  constructor(
    readonly takesPhotos: boolean,
    readonly StatusID: number | string,
    readonly statusName: string,
  ) {
    super()
  }

  get asksReturn(): boolean {
    return Number(this.StatusID) === Status.delivered
  }

  get asksNewTime(): boolean {
    return Number(this.StatusID) === Status.postponed
  }

  /** Why it can't be recorded yet; empty when it can. */
  get refusal(): string {
    if (this.asksReturn && this.hoursBack + this.minutesBack === 0) return 'Vui lòng chọn thời gian về tới siêu thị'
    if (this.takesPhotos) return this.lstImageOnStatus.length === 0 ? 'Vui lòng chụp hình' : ''
    return this.note === '' ? 'Vui lòng nhập ghi chú' : ''
  }

  get report(): StatusReport {
    return {
      StatusID: this.StatusID,
      statusName: this.statusName,
      Note: this.note,
      DeliveryTime: this.asksNewTime ? `${this.hour}:${this.minute} ${this.day}` : '',
      photos: this.lstImageOnStatus,
      backAtStore: this.asksReturn ? { HourComeStore: this.hoursBack, MinuteComteStore: this.minutesBack } : null,
    }
  }

  add(photo: Photo): void {
    this.lstImageOnStatus.push(photo)
    this.hasShot = true
  }

  DeleteImage(Filename: string): void {
    this.lstImageOnStatus = this.lstImageOnStatus.filter((photo) => photo.Filename !== Filename)
  }
}
