import type { App } from '@/app/App'
import { Cache_ShoppingCart } from '@/app/storageKeys'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import type { SaleOrderInfo } from './SaleOrderInfo'

/** The user's one cart on this device. Whatever is done with it brings the count of its products, `totalproduct`, and `cartLines` up to date. */
export class CartStore {
  constructor(readonly app: App) {}

  /** A copy of the cart; null when it has no lines or can't be read. */
  LoadShoppingCart(): SaleOrderInfo | null {
    const order = readable(this.app.use(PersonalRecords).getObject<SaleOrderInfo>(Cache_ShoppingCart))
    this.#count(order)
    return order
  }

  /** The cart goes with its last line. */
  write(order: SaleOrderInfo): void {
    if (order.SALEDETAILBOLIST.length === 0) return this.remove()
    this.app.use(PersonalRecords).setObject(Cache_ShoppingCart, order)
    this.#count(order)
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
  const DISCOUNTBOLIST = stored.DISCOUNTBOLIST ?? []
  return areRecords(DISCOUNTBOLIST) ? { ...stored, DISCOUNTBOLIST } : null
}

function areRecords(list: unknown): boolean {
  return Array.isArray(list) && list.every((entry) => entry && typeof entry === 'object')
}
