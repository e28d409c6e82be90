import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AllocatedProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { tellToScanAgain } from '../../shared/orders/tellToScanAgain'
import { orderOf } from '../../shared/run/pickDetails'
import { isOld } from '../../shared/run/reopenWhenOld'
import { arePicked, hasLessLeft } from './lineRules'
import type { OrderLines } from './OrderLines'
import type { OrderLookup } from './OrderLookup'

/**
 * The orders that an earlier visit has left, or that came in hours ago: the picker may have gone on with them on another
 * phone.
 */
export class EarlierOrders extends Part {
  /** When the server last told in this visit what is left of an order. */
  readonly #known = new Map<string, number>()
  readonly #lines: OrderLines
  readonly #lookup: OrderLookup

  constructor(app: App, lines: OrderLines, lookup: OrderLookup) {
    super(app)
    this.#lines = lines
    this.#lookup = lookup
  }

  know(orders: string[]): void {
    for (const order of orders) this.#known.set(order.trim(), Date.now())
  }

  /**
   * Those that were finished elsewhere are finished here too. Lets go of the lines of others that were picked elsewhere,
   * and names them: a new scan brings all that belongs to them. False when no walk can begin: the picker has read why.
   */
  async compare(upToDate: UpToDate): Promise<boolean> {
    const orders = this.#lines.unfinished.filter((order) => isOld(this.#known.get(order) ?? 0))
    const replies = await this.#lookup.askAll(orders, upToDate)
    if (!replies) return false
    const held = this.#lines.lstRequestProduct
    const changed: string[] = []
    const finished: AllocatedProduct[] = []
    for (const [index, order] of orders.entries()) {
      const { IsError, Result } = replies[index]!
      const ofOrder = (line: AllocatedProduct) => orderOf(line).trim() === order
      const onServer = IsError ? [] : (Result ?? []).filter(ofOrder)
      if (arePicked(onServer)) finished.push(...onServer)
      else if (IsError || hasLessLeft(onServer, held.filter(ofOrder))) changed.push(order)
    }
    if (finished.length > 0 && !((await this.#lines.store(finished)) && (await this.#lines.readAll()))) return false
    for (const order of changed) if (!(await this.#lines.remove(order))) return false
    this.know(orders)
    tellToScanAgain(this.app, changed)
    return changed.length === 0 || this.#lines.unfinished.length > 0
  }
}
