import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AllocatedProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { tellToScanAgain } from '../../shared/orders/tellToScanAgain'
import { orderOf } from '../../shared/run/pickDetails'
import { hasLessLeft } from './lineRules'
import type { OrderLines } from './OrderLines'
import type { OrderLookup } from './OrderLookup'

/** The orders that an earlier visit has left: the picker may have gone on with them on another phone. */
export class EarlierOrders extends Part {
  /** Orders of which the server has told in this visit what is left. */
  readonly #known = new Set<string>()
  readonly #lines: OrderLines
  readonly #lookup: OrderLookup

  constructor(app: App, lines: OrderLines, lookup: OrderLookup) {
    super(app)
    this.#lines = lines
    this.#lookup = lookup
  }

  know(orders: string[]): void {
    for (const order of orders) this.#known.add(order.trim())
  }

  /**
   * Lets go of the lines of those that were picked elsewhere, and names them: a new scan brings all that belongs to them.
   * False when no walk can begin: the picker has read why.
   */
  async compare(upToDate: UpToDate): Promise<boolean> {
    const orders = this.#lines.unfinished.filter((order) => !this.#known.has(order))
    const replies = await this.#lookup.askAll(orders, upToDate)
    if (!replies) return false
    const held = this.#lines.lstRequestProduct
    const changed = orders.filter((order, index) => {
      const { IsError, Result } = replies[index]!
      const ofOrder = (line: AllocatedProduct) => orderOf(line).trim() === order
      return IsError || hasLessLeft((Result ?? []).filter(ofOrder), held.filter(ofOrder))
    })
    for (const order of changed) if (!(await this.#lines.remove(order))) return false
    this.know(orders)
    tellToScanAgain(this.app, changed)
    return changed.length === 0 || this.#lines.unfinished.length > 0
  }
}
