import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import { sameCode, type ProductERP } from '../../shared/ProductERP'
import type { ProductColor, ProductWeb } from '../../shared/servers/productReplies'
import { ProductService, type ProductAtStore } from '../../shared/servers/ProductService'

/** The two sheets of technical data of a product, by the operation that gives each. */
export type FeatureSheet = 'GetFeatureShortHtml' | 'GetFeatureProductHtml'

/** What the web catalogue tells of a product: name, pictures, colours, technical data. */
export class Catalogue extends Part {
  ProductWeb: ProductWeb | null = null
  /** Name or colours did not come. */
  hasFailed = false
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
    this.hasFailed = false
    const product = await service.GetProductWeb({ iProd: this.query.intProductIDRef })
    const colors = product && product !== failed ? await service.GetListProductColor(this.query) : []
    this.hasFailed = product === failed || colors === failed
    if (product !== failed) this.ProductWeb = product
    if (colors !== failed) this.lstProductColor = colors
  }

  /** A colour without a picture of its own leaves the one that is shown, and so does one whose picture isn't known. */
  async showColor({ PRODUCTID, PRODUCTIDREF }: ProductERP): Promise<void> {
    const rows = await this.#color.take(
      this.app.use(ProductService).GetProductColorByProductID({ iProd: PRODUCTIDREF }),
    )
    const row = rows !== failed && rows.findLast((row) => row.pictureField && sameCode(row.productCodeField, PRODUCTID))
    const { images } = this.app.settings.servers
    if (row && images) this.colorPicture = `${images}/productcolor/${PRODUCTID.trim()}/${row.pictureField}`
  }

  /** Opens or shuts a sheet, and fetches it anew either way. */
  async ShowFeature(which: FeatureSheet): Promise<void> {
    this.openSheet = this.openSheet === which ? null : which
    const markup = await this.app.use(ProductService)[which]({ ProductIdWeb: this.query.intProductIDRef })
    if (markup === failed) this.app.alert(networkText)
    else if (markup) this.sheets[which] = markup
  }
}
