import { ReactiveState } from '@/app/ReactiveState'
import { dashedDay } from '@/lib/dates'
import type { Photo } from '../../shared/evidence/records'
import { NewTime } from '../../shared/newTime/NewTime'
import { Status } from '../../shared/portal/rows'
import type { StatusReport, Written } from '../../shared/StatusRecorder'

/** What the choosers of the time back at the store offer. */
export const choices = {
  hoursBack: [0, 1, 2, 3, 4, 5, 6],
  minutesBack: Array.from({ length: 12 }, (_, index) => index * 5),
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
  readonly newTime = new NewTime(new Date(), 6)
  readonly written: Written = { photos: new Set(), status: false, ids: new Map() }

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
    if (this.asksNewTime && !this.newTime.date) return 'Vui lòng nhập thời gian giao'
    return this.note === '' ? 'Vui lòng nhập ghi chú' : ''
  }

  get report(): StatusReport {
    const { lstDate, day, hour, minute } = this.newTime
    return {
      StatusID: this.StatusID,
      statusName: this.statusName,
      Note: this.note,
      DeliveryTime: this.asksNewTime ? `${hour}:${minute} ${dashedDay(lstDate[day]!)}` : '',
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
