import type { App } from '@/app/App'
import { Cache_ShoppingCart } from '@/app/storageKeys'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import type { SaleDetailBO, SaleOrderInfo } from './SaleOrderInfo'
import { withoutLine } from './saleOrderLines'

/**
 * The user's one cart on this device. Whatever is done with it brings the count of its products, `totalproduct`, and
 * `cartLines` up to date.
 */
export class CartStore {
  constructor(readonly app: App) {}

  /** A copy of the cart; null when it has no lines or can't be read. */
  LoadShoppingCart(): SaleOrderInfo | null {
    const order = readable(this.app.use(PersonalRecords).getObject<SaleOrderInfo>(Cache_ShoppingCart))
    this.#count(order)
    return order
  }

  /** Adds to the cart, if there still is one. */
  note(members: Partial<SaleOrderInfo>): void {
    const order = this.LoadShoppingCart()
    if (order) this.write({ ...order, ...members })
  }

  /** The cart goes with its last line. */
  write(order: SaleOrderInfo): void {
    if (order.SALEDETAILBOLIST.length === 0) return this.remove()
    this.app.use(PersonalRecords).setObject(Cache_ShoppingCart, order)
    this.#count(order)
  }

  /** Whatever else the cart holds by now stays in it. */
  takeOut(lines: SaleDetailBO[]): void {
    const order = this.LoadShoppingCart()
    if (order) this.write(lines.reduce(withoutLine, order))
  }

  remove(): void {
    this.app.use(PersonalRecords).remove(Cache_ShoppingCart)
    this.#count(null)
  }

  #count(order: SaleOrderInfo | null): void {
    const products = order?.SALEDETAILBOLIST.filter((line) => !String(line.APPLYPRODUCTID ?? '').trim())
    this.app.root.totalproduct = products?.length ?? 0
    this.app.root.cartLines = order?.SALEDETAILBOLIST.map(({ SALEDETAILID }) => SALEDETAILID).join() ?? ''
  }
}

function readable(stored: SaleOrderInfo | null): SaleOrderInfo | null {
  if (!stored || !areRecords(stored.SALEDETAILBOLIST) || stored.SALEDETAILBOLIST.length === 0) return null
  // An earlier release kept the day of its last change with it, which is nothing for the server.
  const order = { ...stored, DISCOUNTBOLIST: stored.DISCOUNTBOLIST ?? [], changedOn: undefined }
  return areRecords(order.DISCOUNTBOLIST) ? order : null
}

function areRecords(list: unknown): boolean {
  return Array.isArray(list) && list.every((entry) => entry && typeof entry === 'object')
}
