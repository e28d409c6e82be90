import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import type { PriceSupport, ProductERP } from '../../shared/ProductERP'
import { SalesSession } from '../../shared/SalesSession'
import { ProductService } from '../../shared/servers/ProductService'

/** The levels of price support of a product, and the one that the seller grants. */
export class PriceSupportChoice extends Part {
  /** Undefined while none was chosen, null once a choice was taken back: the order tells the two apart. */
  objPriceSupport: PriceSupport | null | undefined = undefined
  /** The levels did not come. */
  hasFailed = false
  private lstPriceSupport: PriceSupport[] = []
  readonly #latest = new Latest()

  /** A level that was chosen with another colour still counts, so it stays among them. */
  get levels(): PriceSupport[] {
    const chosen = this.objPriceSupport
    if (!chosen) return this.lstPriceSupport
    const place = this.lstPriceSupport.findIndex(
      ({ PRICESUPPORT, PRICESUPPORTPROGRAMID }) =>
        PRICESUPPORT === chosen.PRICESUPPORT && PRICESUPPORTPROGRAMID === chosen.PRICESUPPORTPROGRAMID,
    )
    return place < 0 ? [chosen, ...this.lstPriceSupport] : this.lstPriceSupport.with(place, chosen)
  }

  SelectPriceSupport(level: PriceSupport | undefined): void {
    this.objPriceSupport = level ?? null
  }

  async loadPriceSupport(record: ProductERP): Promise<void> {
    this.lstPriceSupport = []
    this.hasFailed = false
    const request = this.app.use(ProductService).LoadPriceSupport({
      StoreId: this.app.use(SalesSession).store,
      ProductId: record.PRODUCTID,
      InventoryStatusId: record.INVENTORYSTATUSID,
      SalePrice: record.SALEPRICE,
    })
    const levels = await this.#latest.take(request)
    this.hasFailed = levels === failed
    if (levels !== failed) this.lstPriceSupport = levels
  }
}
