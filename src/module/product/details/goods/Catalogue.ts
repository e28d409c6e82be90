import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { sameCode, type ProductERP } from '../../shared/ProductERP'
import type { ProductColor, ProductWeb } from '../../shared/servers/productReplies'
import { ProductService, type ProductAtStore } from '../../shared/servers/ProductService'

/** The two sheets of technical data of a product, by the operation that gives each. */
export type FeatureSheet = 'GetFeatureShortHtml' | 'GetFeatureProductHtml'

/** What the web catalogue tells of a product: name, pictures, colours, technical data. */
export class Catalogue extends Part {
  ProductWeb: ProductWeb | null = null
  lstProductColor: ProductColor[] = []
  /** One is open at most. */
  openSheet: FeatureSheet | null = null
  readonly sheets: Partial<Record<FeatureSheet, string>> = {}
  private colorPicture = ''
  readonly #color = new Latest()

  constructor(
    app: App,
    private readonly query: ProductAtStore,
  ) {
    super(app)
  }

  get picture(): string | undefined {
    return this.colorPicture || this.ProductWeb?.bimageUrlField
  }

  async load(): Promise<void> {
    const service = this.app.use(ProductService)
    this.ProductWeb = (await service.GetProductWeb({ iProd: this.query.intProductIDRef })) ?? null
    if (this.ProductWeb) this.lstProductColor = (await service.GetListProductColor(this.query)) ?? []
  }

  /** A colour without a picture of its own leaves the one that is shown. */
  async showColor({ PRODUCTID, PRODUCTIDREF }: ProductERP): Promise<void> {
    const rows = await this.#color.take(
      this.app.use(ProductService).GetProductColorByProductID({ iProd: PRODUCTIDREF }),
    )
    const row = rows?.findLast((row) => row.pictureField && sameCode(row.productCodeField, PRODUCTID))
    const { images } = this.app.settings.servers
    if (row && images) this.colorPicture = `${images}/productcolor/${PRODUCTID.trim()}/${row.pictureField}`
  }

  /** Opens or shuts a sheet, and fetches it anew either way. */
  async ShowFeature(which: FeatureSheet): Promise<void> {
    this.openSheet = this.openSheet === which ? null : which
    const markup = await this.app.use(ProductService)[which]({ ProductIdWeb: this.query.intProductIDRef })
    if (markup) this.sheets[which] = markup
  }
}
