import { ReactiveState } from '@/app/ReactiveState'
import { isSame } from '@/lib/isSame'
import { share, type Share } from '@/module/whs/shared/units/quantities'
import { groupOf, type Group } from '../shared/rows/groupOf'
import { inTextOrder } from '../shared/rows/rowOrder'
import { remainder, type Suggestion } from '../shared/rows/suggestions'

/** Goods in hand for one row. */
export type InHand = Share<Suggestion>

/** What is taken in one go. */
const sameGroup = ['FROMLOCATIONID', 'PRODUCTID'] as const

/** The rows of one trip: which are still to be taken, and which wait to be put away. */
export class Trip extends ReactiveState {
  /** All that are not put away yet. */
  lstProductSeleted: Suggestion[] = []
  /** Still to be taken, in the order of the walk. */
  lstProductPick: Suggestion[] = []
  /** Taken, in the order of the trip's rows. */
  lstAddProduct: InHand[] = []
  /** The pass along the pick shelves, the current one first. */
  lsttempAddProduct: InHand[] = []

  begin(rows: Suggestion[]): void {
    this.resume(rows, [])
    this.lstProductPick = inTextOrder(rows, (row) => row.FROMLOCATIONSYMBOL)
  }

  /** What was not taken comes up again only after the rest is put away. */
  resume(rows: Suggestion[], takes: InHand[]): void {
    this.lstProductSeleted = rows
    this.lstProductPick = []
    this.lstAddProduct = takes
  }

  /** What is to be taken next. */
  get group(): Group | undefined {
    const [head] = this.lstProductPick
    return head && groupOf(head, this.lstProductPick, sameGroup)
  }

  /** Deals `quantity` out to the rows of the group. One that gets nothing stays open, unless it is put away `evenEmpty`. */
  take(quantity: number, evenEmpty: boolean): void {
    const { lines } = this.group!
    const inOrder = this.lstProductSeleted.filter((row) => lines.includes(row))
    const takes = share(quantity, inOrder, remainder).filter((take) => evenEmpty || take.share > 0)
    const byRow = new Map([...this.lstAddProduct, ...takes].map((take) => [take.line, take]))
    this.lstAddProduct = this.lstProductSeleted.flatMap((row) => byRow.get(row) ?? [])
    this.skip()
  }

  /** The group leaves the walk; its rows stay in the trip. */
  skip(): void {
    this.lstProductPick = this.group!.others
  }

  /** All that is in hand, pick shelf by pick shelf. */
  beginPass(): void {
    this.lsttempAddProduct = inTextOrder(this.lstAddProduct, ({ line }) => line.TOLOCATIONSYMBOL)
  }

  /** What was not put stays in hand, for another pass. */
  passOn(): void {
    this.lsttempAddProduct = this.lsttempAddProduct.slice(1)
  }

  /**
   * What still waits once `row` is put away. Every row of its product for its pick shelf goes with it, but for those whose
   * goods are in hand.
   */
  takesAfter(row: Suggestion): InHand[] {
    return this.lstAddProduct.filter(({ line, share }) => line !== row && (share > 0 || !isSamePut(line, row)))
  }

  putAway(row: Suggestion): void {
    this.lstAddProduct = this.takesAfter(row)
    const inHand = this.lstAddProduct.map(({ line }) => line)
    const stays = (other: Suggestion) => inHand.includes(other) || !isSamePut(other, row)
    this.lstProductSeleted = this.lstProductSeleted.filter(stays)
    this.lstProductPick = this.lstProductPick.filter(stays)
  }

  /** With nothing in hand, all rows that are left are to be taken. */
  pickAgain(): void {
    this.lstProductPick = [...this.lstProductSeleted]
  }
}

function isSamePut(one: Suggestion, other: Suggestion): boolean {
  return isSame(one, other, ['PRODUCTID', 'TOLOCATIONID'])
}
