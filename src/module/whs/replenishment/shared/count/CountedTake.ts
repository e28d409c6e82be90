import { Part } from '@/app/Part'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { QuantityEntry } from '../quantity/QuantityEntry'
import { countOf, emptyBoxes, type Countable } from './shelfCounts'

/** How much was taken, and the count of what stays behind, which travels with the move. See `TakeAndCount.vue`. */
export class CountedTake extends Part {
  readonly entry = new QuantityEntry(this.app)
  /** Absent where nothing is counted. */
  units?: CountUnit[]

  /** `counted`: the goods, where those that stay behind are counted. */
  begin(quantity: number, counted: Countable | undefined): void {
    this.entry.begin(quantity, quantity)
    this.units = counted && emptyBoxes(counted)
  }

  /** Null, and a text for the worker, while either is missing. Where nothing is counted the count is 0. */
  confirmed(): { quantity: number; count: number } | null {
    const quantity = this.entry.confirmed()
    if (quantity === null) return null
    const count = this.units ? countOf(this.units) : 0
    if (count !== undefined) return { quantity, count }
    this.app.alert('Vui lòng nhập số lượng kiểm kê!')
    return null
  }
}
