import { DayRecords } from './DayRecords'

/** Writes that left the phone and got no answer, so that the server may have booked them. */
export class UnansweredWrites extends DayRecords<true> {
  protected readonly storageKey = 'unanswered_writes'
}
