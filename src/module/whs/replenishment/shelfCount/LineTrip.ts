import { ReactiveState } from '@/app/ReactiveState'
import { isSame } from '@/lib/isSame'
import { bufferAlias, sameBuffer, type BufferAreas } from '../shared/line/bufferAlias'
import { groupOf } from '../shared/rows/groupOf'
import type { Suggestion } from '../shared/rows/suggestions'
import type { RemainingWork } from '../shared/start/RemainingWork'
import { groupKey, takeOf, type Take } from '../shared/take/takes'

/** The work on one line: what is still to be taken, and what the worker carries. */
export class LineTrip extends ReactiveState {
  /** In the order of taking. */
  lstPickedProduct: Take[] = []
  /** Heads the current group. */
  infoProductLocation: Suggestion
  /** The rows of the current group stay on its trip until they are taken or counted, so that a skip loses none. */
  readonly #work: RemainingWork
  readonly #areas: BufferAreas

  constructor(work: RemainingWork, areas: BufferAreas) {
    super()
    this.#work = work
    this.#areas = areas
    this.infoProductLocation = work.lstProductSeleted[0]!
  }

  /** Makes a row current, and gives what its group asks for. */
  FindSameProductForAdd(head: Suggestion): Take {
    this.infoProductLocation = head
    return takeOf(groupOf(head, this.#work.lstProductSeleted, groupKey))
  }

  /** Another product can be taken along. */
  get CheckExistProductNext(): boolean {
    return this.#sameBuffer(this.#others) !== undefined
  }

  /** The row to take along next; it may be one that was skipped. */
  get NextProductPickMore(): Suggestion | undefined {
    return this.#sameBuffer(this.#work.lstProductSeleted)
  }

  /** The current group goes into the worker's hands. */
  take(take: Take): void {
    this.lstPickedProduct.push({ ...take, alias: bufferAlias(this.#areas, this.infoProductLocation, this.#base) })
    this.dropCurrent()
  }

  dropCurrent(): void {
    this.#work.passed(() => this.#others)
  }

  /** It has left the worker's hands. */
  put({ total }: Take): void {
    this.lstPickedProduct = this.lstPickedProduct.filter((taken) => !isSame(taken.total, total, groupKey))
  }

  get #others(): Suggestion[] {
    return this.#work.lstProductSeleted.filter((row) => !isSame(row, this.infoProductLocation, groupKey))
  }

  get #base(): Suggestion | undefined {
    return this.lstPickedProduct[0]?.total
  }

  #sameBuffer(rows: Suggestion[]): Suggestion | undefined {
    return sameBuffer(rows, this.#areas, this.infoProductLocation, this.#base)
  }
}
