import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import type { StoreInStock } from './servers/productReplies'

/** What the pages of a sale hand to each other while the app runs. */
export class SalesSession extends Part {
  /** Another store that the goods leave from, its name and its stock. */
  outputStoreId: number | null = null
  outputStoreName: string | null = null
  OtherQuantity: number | null = null
  /** Catalogue ids of the products that the user chose promotions for, and then left without putting them into the cart. */
  readonly leftChoices = belongingTo(
    () => this.app.root.user?.UserName,
    () => new Set<number>(),
  )

  /** The store that sells. */
  get store(): number {
    return this.app.root.STOREINFO?.storeIDField ?? 0
  }

  get outputStore(): number {
    return this.outputStoreId || this.store
  }

  /** The limit of a sale from another store; null: the product's own stock counts. */
  get stockElsewhere(): number | null {
    const isElsewhere = this.outputStoreId !== Number(this.app.root.user?.storeid)
    return (isElsewhere && this.OtherQuantity) || null
  }

  /** Stores of this company send goods from each other's stock, and may leave a delivery to the after-sales service. */
  get isChainStore(): boolean {
    return this.app.root.BRANDID === chainCompany
  }

  setOutputStore(store: StoreInStock | null): void {
    this.outputStoreId = store?.STOREID ?? null
    this.outputStoreName = store?.STORENAME ?? null
    this.OtherQuantity = store?.QUANTITY ?? null
  }

  /** After an order was created. */
  ClearDataRootScope(): void {
    this.setOutputStore(null)
    this.leftChoices.clear()
  }
}

export const chainCompany = 2
