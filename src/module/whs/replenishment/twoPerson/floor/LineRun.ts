import { ReactiveState } from '@/app/ReactiveState'
import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import { share } from '@/module/whs/shared/units/quantities'
import type { LineChoice } from '../../shared/line/LineChoice'
import { keepingRest, restOf } from '../../shared/rows/afterPut'
import { groupOf, type Group } from '../../shared/rows/groupOf'
import { productOf, remainder, type Suggestion } from '../../shared/rows/suggestions'
import type { Confirmed } from '../handover/payloads'
import { taskKey, type Load } from './spreadPallet'

const dateKey = [...taskKey, 'EXPIREDDATE'] as const

function without(rows: Suggestion[], { lines }: Load): Suggestion[] {
  return rows.filter((row) => !lines.some((line) => isSame(row, line, dateKey)))
}

/**
 * The pick shelf needs so much less of the product, by default all that the load asks for: first the load's own rows,
 * then others from its reserve shelf, then any. Of equals the last comes first.
 */
function lessFor(rows: Suggestion[], { total, lines }: Load, quantity = sum(lines, remainder)): Suggestion[] {
  const distance = (row: Suggestion) =>
    lines.some((line) => isSame(row, line, dateKey)) ? 0 : isSame(row, total, ['FROMLOCATIONID']) ? 1 : 2
  const served = rows
    .filter((row) => isSame(row, total, ['PRODUCTID', 'TOLOCATIONID']))
    .reverse()
    .sort((one, another) => distance(one) - distance(another))
  const parts = new Map(share(quantity, served, remainder).map(({ line, share: part }) => [line, part]))
  return rows.flatMap((row) => {
    const part = parts.get(row)
    return part ? (restOf(row, part) ?? []) : row
  })
}

/** The tasks of the chosen lines. The rows of one stay on the trip until their put is stored. */
export class LineRun extends ReactiveState {
  readonly #lines: LineChoice
  readonly #names: { lines?: string; area?: string }

  /** Without rows on the trip it serves one pallet that was asked for from another phone. */
  constructor(lines: LineChoice) {
    super()
    const { lstProductSeleted, lstProductSeletedForLine } = lines.work
    this.#lines = lines
    this.#names = {
      lines: lstProductSeleted.length > 0 ? lines.selectionLine.join() : undefined,
      area: lstProductSeletedForLine[0]?.PARENTLOCATIONNAME,
    }
  }

  /** The next task, with all its dates. */
  FindSameProductForAdd(): Group | undefined {
    const { lstProductSeleted: trip } = this.#lines.work
    return trip[0] && groupOf(trip[0], trip, taskKey)
  }

  /**
   * For a load that was chosen from the pallet and put. `came`: without the dates that weren't there, which are still to be
   * fetched. Of the task nothing is left on this trip: what is missing is offered when its line is chosen again.
   */
  served(load: Load, came: Load): void {
    const onTrip = (rows: Suggestion[]) => lessFor(rows, came)
    if (!load.isHandedBack) return this.#lines.work.recorded(onTrip)
    this.#lines.work.recorded(
      (rows) => without(onTrip(rows), load),
      (rows) =>
        load.shares.reduce((left, { row, quantity }) => lessFor(left, { ...load, lines: [row] }, quantity), rows),
    )
  }

  /** For a load that went straight to its end. What its shares leave is offered again when its line is chosen anew. */
  settled(load: Load): void {
    this.#lines.work.recorded(
      (rows) => without(rows, load),
      (rows) => load.shares.reduce((left, { row, quantity }) => keepingRest(left, row, quantity, dateKey), rows),
    )
  }

  /** A task ends here when the driver found none of its product on the reserve shelf, or took none. */
  handedBack(task: Load, confirmed: Confirmed[]): void {
    const brought = confirmed.find((product) => productOf(product) === productOf(task.total))
    if (!brought) this.#lines.work.recorded((rows) => without(rows, task))
    else if (brought.QUANTITY === 0) this.settled({ ...task, shares: [] })
  }

  /** On to the area's other lines, or to a new load of suggestions. */
  end(): Promise<void> {
    return this.#lines.linesDone(this.#names.lines, this.#names.area)
  }
}
