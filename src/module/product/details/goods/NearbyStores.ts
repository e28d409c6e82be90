import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { failed, type Failed } from '@/services/servers/failed'
import type { ProductERP } from '../../shared/ProductERP'
import { chainCompany, SalesSession } from '../../shared/SalesSession'
import type { StoreInStock } from '../../shared/servers/productReplies'
import { ProductService } from '../../shared/servers/ProductService'

/** The nearest stores that have a colour in stock. */
export class NearbyStores extends Part {
  isOpen = false
  /** Null while they are asked for, undefined before. */
  lstProductInStock: StoreInStock[] | Failed | null | undefined = undefined
  /** A store to output from was on offer on this page, so there may be a choice to take back. */
  IsViewCancelOtherOutputStore = false
  readonly #latest = new Latest()

  /** Stock that is on its way isn't asked for again: after a new colour, the chosen store waits for that answer. */
  async ShowFancy(record: ProductERP): Promise<void> {
    this.isOpen = !this.isOpen
    if (this.lstProductInStock !== null) await this.loadProductInStock(record)
  }

  mayOutput(store: StoreInStock): boolean {
    return this.app.use(SalesSession).isChainStore && store.BRANDID === chainCompany
  }

  /** The chosen store's stock of another colour is still on its way. */
  get isAwaited(): boolean {
    return this.lstProductInStock === null && this.app.use(SalesSession).outputStoreId !== null
  }

  /** A store that is known to have the colour. */
  stockOf(storeId: number): StoreInStock | undefined {
    const stores = this.lstProductInStock
    return stores && stores !== failed
      ? stores.find(({ STOREID, QUANTITY }) => STOREID === storeId && QUANTITY > 0)
      : undefined
  }

  async loadProductInStock({ PRODUCTID, INVENTORYSTATUSID }: ProductERP): Promise<void> {
    this.lstProductInStock = null
    const request = this.app.use(ProductService).GetProductInStock({
      ProductId: PRODUCTID,
      StoreId: this.app.use(SalesSession).store,
      InventoryStatusId: INVENTORYSTATUSID,
    })
    const stores = await this.#latest.take(request)
    this.lstProductInStock = stores
    if (stores !== failed) this.IsViewCancelOtherOutputStore ||= stores.some(this.mayOutput)
  }
}
