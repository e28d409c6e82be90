import { ReactiveState } from '@/app/ReactiveState'
import type { Suggestion } from '../rows/suggestions'

/** What a list of suggestions becomes. */
export type ListChange = (rows: Suggestion[]) => Suggestion[]

/**
 * What is still to do: of all that was loaded, in the area where the worker is, and on the trip. Work is recorded here once
 * for all three, by two rules: what a short put leaves is gone from the trip, but may be offered again later.
 */
export class RemainingWork extends ReactiveState {
  lstProduct: Suggestion[] = []
  /** Empty where no area is worked line by line, or when that area is done. */
  lstProductSeletedForLine: Suggestion[] = []
  /** In the order of the walk. */
  lstProductSeleted: Suggestion[] = []

  recorded(onTrip: ListChange, later = onTrip): void {
    this.lstProductSeleted = onTrip(this.lstProductSeleted)
    this.lstProductSeletedForLine = onTrip(this.lstProductSeletedForLine)
    this.lstProduct = later(this.lstProduct)
  }

  /** Nothing is recorded yet: the worker has taken some rows into their hands, or skips them. */
  passed(onTrip: ListChange): void {
    this.lstProductSeleted = onTrip(this.lstProductSeleted)
  }
}
