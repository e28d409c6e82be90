import type { App } from '@/app/App'
import { Cache_ShoppingCart } from '@/app/storageKeys'
import { dashedDay } from '@/lib/dates'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import type { SaleDetailBO, SaleOrderInfo } from './SaleOrderInfo'
import { withoutLine } from './saleOrderLines'

/** The cart as it lies on the phone. Whoever reads it gets the order alone. */
interface StoredCart extends SaleOrderInfo {
  /** The day on which it last changed. */
  changedOn?: string
}

/**
 * The user's one cart on this device, for the day on which it last changed. Whatever is done with it brings the count of its
 * products, `totalproduct`, and `cartLines` up to date.
 */
export class CartStore {
  constructor(readonly app: App) {}

  /** A copy of the cart; null when it has no lines, is of another day or can't be read. */
  LoadShoppingCart(): SaleOrderInfo | null {
    const order = this.#read()
    this.#count(order)
    return order
  }

  /** Adds to the cart, if there still is one. A page with yesterday's stays until it has told that this has ended. */
  note(members: Partial<SaleOrderInfo>): void {
    const order = this.#read()
    if (order) this.write({ ...order, ...members })
  }

  /** The cart goes with its last line. */
  write(order: SaleOrderInfo): void {
    if (order.SALEDETAILBOLIST.length === 0) return this.remove()
    this.app.use(PersonalRecords).setObject(Cache_ShoppingCart, asStored(order))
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

  #read(): SaleOrderInfo | null {
    return readable(this.app.use(PersonalRecords).getObject<StoredCart>(Cache_ShoppingCart))
  }

  #count(order: SaleOrderInfo | null): void {
    const products = order?.SALEDETAILBOLIST.filter((line) => !String(line.APPLYPRODUCTID ?? '').trim())
    this.app.root.totalproduct = products?.length ?? 0
    this.app.root.cartLines = order?.SALEDETAILBOLIST.map(({ SALEDETAILID }) => SALEDETAILID).join() ?? ''
  }
}

export function asStored(order: SaleOrderInfo): StoredCart {
  return { ...order, changedOn: dashedDay(new Date()) }
}

function readable(stored: StoredCart | null): SaleOrderInfo | null {
  if (!stored) return null
  const { changedOn, ...order } = stored
  if (changedOn !== dashedDay(new Date())) return null
  if (!areRecords(order.SALEDETAILBOLIST) || order.SALEDETAILBOLIST.length === 0) return null
  const DISCOUNTBOLIST = order.DISCOUNTBOLIST ?? []
  return areRecords(DISCOUNTBOLIST) ? { ...order, DISCOUNTBOLIST } : null
}

function areRecords(list: unknown): boolean {
  return Array.isArray(list) && list.every((entry) => entry && typeof entry === 'object')
}
