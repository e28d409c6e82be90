import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import ProductDialog from './ProductDialog.vue'
import { areAllGivenBack, reduction, type ChosenLine } from './reduction'

/**
 * What the customer keeps of each order. As long as they keep something, it changes what the page shows, and nothing that
 * is stored or sent.
 */
export class ProductChoice extends Part {
  objSaleOrderSelect: DeliverySaleOrder | null = null
  /** Of the selected order. */
  lines: ChosenLine[] = []
  /** Of the orders from which the customer gives something back. */
  private readonly confirmed = new WeakMap<
    DeliverySaleOrder,
    { lines: ChosenLine[]; priceChange: number; isGivenBack: boolean }
  >()
  #closeDialog = () => {}

  priceChange(order: DeliverySaleOrder): number {
    return this.confirmed.get(order)?.priceChange ?? 0
  }

  /** The customer keeps nothing of it. */
  isGivenBack(order: DeliverySaleOrder): boolean {
    return this.confirmed.get(order)?.isGivenBack ?? false
  }

  forget(order: DeliverySaleOrder): void {
    this.confirmed.delete(order)
  }

  /** Counts that were changed and not confirmed are forgotten, unless something of the order is given back already. */
  PopuplstProduct(order: DeliverySaleOrder): void {
    if (!order.saleOrderDetails?.length) return this.app.alert('Không có sản phẩm trong đơn hàng này')
    this.objSaleOrderSelect = order
    this.lines =
      this.confirmed.get(order)?.lines ??
      order.saleOrderDetails.map((line) => ({ ...line, quantityBuy: line.quantity }))
    this.#closeDialog = this.app.questions.show(ProductDialog, { products: this })
  }

  /** `action` 1: one more; 0: one less. */
  changeQuanity(line: ChosenLine, action: 0 | 1): void {
    line.quantityBuy = Math.min(line.quantity, Math.max(0, exact(line.quantityBuy + (action === 1 ? 1 : -1))))
  }

  confirmQuanlityBuy(): void {
    const { lines } = this
    const order = this.objSaleOrderSelect!
    if (lines.every(({ quantity, quantityBuy }) => quantityBuy === quantity)) this.forget(order)
    else
      this.confirmed.set(order, {
        lines,
        priceChange: reduction(lines, order.totalAmount),
        isGivenBack: areAllGivenBack(lines),
      })
    this.#closeDialog()
  }
}
