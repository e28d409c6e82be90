import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import {
  countIn,
  dateWithinSuggestion,
  numberOf,
  refusalOf,
  withinSuggestion,
  type QuantityCheck,
  type Typed,
} from '../quantity/quantityChecks'
import { expiryOf, remainder, type Suggestion } from '../rows/suggestions'
import { entryUnits, type UnitBox } from './entryUnits'
import type { Share, Take } from './takes'

export interface EntryRules {
  /** What the worker is doing, as the texts say it: taking or putting. */
  work: 'lấy' | 'châm'
  /**
   * When a box is held to what its line asks for. datesFilled: never, but as with onConfirming, each of several dates needs
   * a number.
   */
  cap: 'never' | 'onLeaving' | 'onConfirming' | 'datesFilled'
  /** For the sum of all lines, in this order. */
  checks: QuantityCheck[]
  /** A line that has packing units gets a box for each. */
  byUnit?: boolean
  /** Unit boxes that say more than the line asks for are set back at once. */
  capsUnits?: boolean
}

export interface EntryLine<Row extends Suggestion = Suggestion> {
  row: Row
  /** The line's only box, unless it has `units`. */
  INPUTEDQUANTITY: Typed
  units: UnitBox[]
}

/** What tells goods of one date apart, and how it is called. */
const marks = [
  ['IMEI', 'IMEI'],
  ['MFBATCHNO', 'lô'],
  ['BATCHNO', 'lô'],
] as const

export const dateMissing = (work: EntryRules['work']) => 'Vui lòng nhập đầy đủ số lượng sản phẩm đang ' + work

/** How much of a group was really taken or put, date by date. `PutBoxes.vue` shows it; each take gets a new one. */
export class PutEntry<Row extends Suggestion = Suggestion> extends Part {
  readonly lines: EntryLine<Row>[]
  /** What the boxes began with. */
  readonly take: Take<Row>
  readonly #rules: EntryRules

  constructor(app: App, take: Take<Row>, rules: EntryRules) {
    super(app)
    this.#rules = rules
    this.take = take
    this.lines = take.shares.map((share) => ({
      row: share.row,
      INPUTEDQUANTITY: share.quantity,
      units: rules.byUnit ? entryUnits(share) : [],
    }))
  }

  get hasDates(): boolean {
    return this.lines.length > 1
  }

  /** The date of a line, with its serial number or batch where another line has the same date. */
  nameOf({ row }: EntryLine): string {
    const expiry = expiryOf(row)
    const others = this.lines.filter((line) => line.row !== row && expiryOf(line.row) === expiry)
    const mark = marks.find(([member]) => row[member] && others.every((other) => other.row[member] !== row[member]))
    return others.length > 0 && mark ? `${expiry} ${mark[1]} ${row[mark[0]]}`.trim() : expiry
  }

  /** Always from the boxes as they stand, so that what is checked is what is booked. An empty box is 0. */
  quantityOf({ INPUTEDQUANTITY, units }: EntryLine): number {
    if (units.length === 0) return numberOf(INPUTEDQUANTITY) || 0
    return sum(units, (unit) => countIn(unit.QUANTITY) * unit.EXCHANGEQUANTITY)
  }

  /** A typed 0 says that there is none of a date; an empty box says nothing. */
  isFilled(line: EntryLine): boolean {
    const boxes = line.units.length > 0 ? line.units.map(({ QUANTITY }) => QUANTITY) : [line.INPUTEDQUANTITY]
    return this.quantityOf(line) > 0 || boxes.every((typed) => typed === 0)
  }

  /** What a count names in place of this take: the boxes of several dates, and 0 for a single one. */
  get skippedShares(): Share<Row>[] {
    return this.lines.map((line) => ({
      row: line.row,
      quantity: this.hasDates ? Math.max(0, this.quantityOf(line)) : 0,
    }))
  }

  /** For a line's only box, when the worker leaves it changed. */
  SetQuantity(line: EntryLine): void {
    const { cap } = this.#rules
    if (cap === 'onConfirming' || cap === 'datesFilled') return
    if (this.hasDates && !this.isFilled(line)) this.app.alert(dateMissing(this.#rules.work))
    else if (cap === 'onLeaving') this.#holds(line)
  }

  /** For every change of a unit's box. */
  ChangeQuantityAddProduct(line: EntryLine): void {
    const { units, row } = line
    if (this.take.total.ISSINGLEEXCHANGE && units.filter((unit) => countIn(unit.QUANTITY) > 0).length > 1) {
      for (const unit of units) unit.QUANTITY = ''
      this.app.alert('Vị trí bạn đang châm thuộc khu vực tồn 1 quy cách. Vui lòng chỉ châm 1 quy cách !')
    } else if (this.#rules.capsUnits && this.quantityOf(line) > row.QUANTITY) {
      line.units = entryUnits(this.take.shares.find((share) => share.row === row)!)
      this.app.alert('Số lượng thực tế lớn hơn số lượng ứng dụng gợi ý, vui lòng kiểm tra lại!')
    }
  }

  /** What the boxes say; a date of which there is none has a share of 0. Null, and a text for the worker, when it is refused. */
  confirmed(): Take<Row> | null {
    const { cap } = this.#rules
    if ((cap === 'onConfirming' || cap === 'datesFilled') && !this.lines.every(this.#holds, this)) return null
    const shares = this.lines.map((line, index) => ({
      ...this.take.shares[index]!,
      quantity: this.quantityOf(line),
      units: line.units.map((unit) => ({ ...unit, QUANTITY: countIn(unit.QUANTITY) })),
    }))
    const total = sum(shares, ({ quantity }) => quantity)
    const refusal =
      this.hasDates && shares.some(({ quantity }) => quantity < 0)
        ? dateMissing(this.#rules.work)
        : refusalOf(total, this.take.total, this.#rules.checks)
    if (refusal) this.app.alert(refusal)
    return refusal ? null : { ...this.take, shares }
  }

  /**
   * False, with a text, unless the line is filled and within the suggestion. Its only box is then emptied or set back; unit
   * boxes stay as typed.
   */
  #holds(line: EntryLine): boolean {
    const { work, cap } = this.#rules
    const isFilled = !this.hasDates || this.isFilled(line)
    const check = this.hasDates ? dateWithinSuggestion : withinSuggestion
    const excess = cap === 'datesFilled' ? undefined : check(this.quantityOf(line), line.row)
    const refusal = isFilled ? excess : dateMissing(work)
    if (!refusal) return true
    this.app.alert(refusal)
    // An empty box stays so: a further press would book what was suggested.
    line.INPUTEDQUANTITY = isFilled ? remainder(line.row) : ''
    return false
  }
}
