import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { numberOf } from '../quantity/quantityChecks'
import { QuantityEntry } from '../quantity/QuantityEntry'
import type { Suggestion } from '../rows/suggestions'
import { countOf, emptyBoxes, type Countable } from './shelfCounts'

type Counted = Countable & Pick<Suggestion, 'FROMLOCATIONSYMBOL' | 'FROMLOCATIONINSTOCKQUANTITY'>

interface Taken {
  quantity: number
  /** Of what stays behind. */
  count: number
}

/** How much was taken, and the count of what stays behind, which travels with the move. See `TakeAndCount.vue`. */
export class CountedTake extends Part {
  readonly entry = new QuantityEntry(this.app)
  /** Absent where nothing is counted. */
  units?: CountUnit[]
  #goods?: Counted
  /** The quantity as it stood when the count was last typed. */
  #countedBeside = 0

  /** `counted`: the goods, where those that stay behind are counted. */
  begin(quantity: number, counted: Counted | undefined): void {
    this.entry.begin(quantity, quantity)
    this.units = counted && emptyBoxes(counted)
    this.#goods = counted
    this.#countedBeside = 0
  }

  /** For every key in a box of the count. */
  countTyped(): void {
    this.#countedBeside = numberOf(this.entry.Quantity)
  }

  /** Null, and a text for the worker, while either is missing. Where nothing is counted the count is 0. */
  confirmed(): Taken | null {
    const quantity = this.entry.confirmed()
    if (quantity === null) return null
    const count = this.units ? countOf(this.units) : 0
    if (count !== undefined) return { quantity, count }
    this.app.alert('Vui lòng nhập số lượng kiểm kê!')
    return null
  }

  /**
   * What didn't fit on the pick shelf may be back where it was counted before: the worker says whether the count lacks it.
   * Null when they close the question.
   */
  async withRest(taken: Taken): Promise<Taken | null> {
    const rest = exact(this.#countedBeside - taken.quantity)
    if (!this.#goods || !(rest > 0)) return taken
    const { QUANTITYUNIT: unit, FROMLOCATIONSYMBOL: shelf, FROMLOCATIONINSTOCKQUANTITY: stock } = this.#goods
    // Then the count lacks nothing. Goods were there, so a stock of 0 is one that the server doesn't know.
    if (stock && exact(taken.quantity + taken.count) === stock) return taken
    const count = exact(taken.count + rest)
    const isBack = await this.app.choose(
      `Bạn trả ${rest} ${unit} còn dư về kệ ${shelf}? Nếu đồng ý, tồn kệ sẽ là ${count} ${unit}.`,
    )
    if (isBack === null) return null
    return isBack ? { ...taken, count } : taken
  }
}
