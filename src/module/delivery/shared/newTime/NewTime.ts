import { ReactiveState } from '@/app/ReactiveState'
import { addDays, atTime } from '@/lib/dates'

export const offeredHours = Array.from({ length: 15 }, (_, index) => 8 + index)
export const offeredMinutes = [0, 15, 30, 45]

/** The time to which a delivery is moved. Each of its three choices starts on the first that is offered. */
export class NewTime extends ReactiveState {
  readonly lstDate: Date[]
  /** Counts within `lstDate`. */
  day = 0
  hour = offeredHours[0]!
  minute = offeredMinutes[0]!

  /** From the day on which the delivery is due, or from today where that has passed. */
  constructor(due: Date, days: number) {
    super()
    const today = new Date()
    const firstDay = due > today ? due : today
    this.lstDate = Array.from({ length: days }, (_, ahead) => addDays(firstDay, ahead))
  }

  /** Null for a time that has passed. */
  get date(): Date | null {
    const date = atTime(this.lstDate[this.day]!, this.hour, this.minute)
    return date > new Date() ? date : null
  }
}
