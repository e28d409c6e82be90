import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { failed } from '@/services/servers/failed'
import { displayGoods, newGoods, sameCode, type ProductERP } from '../../shared/ProductERP'
import { reportFailure } from '../../shared/reportFailure'
import { SalesSession } from '../../shared/SalesSession'
import { ProductService, type ProductAtStore } from '../../shared/servers/ProductService'

export interface ProductRoute {
  /** In the catalogue. */
  productid: number
  inventorystatusid: number
  /** The colour to start with. */
  productcode?: string
}

/** Display goods of this main group are sold whatever new stock there is. */
const alwaysForSale = 244
export const noItemPicked = 'Vui lòng chọn sản phẩm .'
const unreadable = 'Lỗi khi lấy thông tin sản phẩm'

/** What the store has of a product, its colours or its items, and which of them is being sold. */
export class ProductRecords extends Part {
  readonly query: ProductAtStore
  readonly inventorystatusid: number
  lstProductERP: ProductERP[] = []
  /** The product's new goods at this store. Only display goods depend on them. */
  private newRecords: ProductERP[] = []
  /** Of used and display goods none until the seller picks one. */
  objProductERP: ProductERP | null = null
  /** Speaks for the product as a whole: the chosen colour, or the first item. */
  PRODUCTERP: ProductERP | null = null
  isLoading = true
  /** The server gave no answer. */
  hasFailed = false
  /** Why there are no records. */
  ErrorMessage = ''

  constructor(
    app: App,
    private readonly route: ProductRoute,
  ) {
    super(app)
    const { productid, inventorystatusid } = route
    this.inventorystatusid = inventorystatusid
    this.query = {
      intProductIDRef: productid,
      StoreId: app.use(SalesSession).store,
      intInventoryStatusId: inventorystatusid,
    }
  }

  /** There is something to sell. */
  get showbuttonorder(): boolean {
    return this.lstProductERP.length > 0
  }

  /** An item with an IMEI of its own is sold singly. */
  get ishowquantity(): boolean {
    return this.inventorystatusid === newGoods || this.PRODUCTERP?.ISREQUESTIMEI === 0
  }

  /** Gives the record to start with; null when there is none. Also once more after it failed. */
  async load(): Promise<ProductERP | null> {
    this.isLoading = true
    const service = this.app.use(ProductService)
    const isOnDisplay = this.inventorystatusid === displayGoods
    const [answer, newAnswer] = await Promise.all([
      service.GetProductERP(this.query),
      isOnDisplay ? service.GetProductERP({ ...this.query, intInventoryStatusId: newGoods }) : null,
    ])
    this.isLoading = false
    this.hasFailed = answer === failed || newAnswer === failed
    if (answer === failed || newAnswer === failed) return null
    // A text says why there are none.
    this.newRecords = Array.isArray(newAnswer) ? newAnswer : []
    if (typeof answer === 'string') {
      this.ErrorMessage = answer.replace('"', '')
      return null
    }
    try {
      if (!answer) throw new Error('an empty reply')
      this.take(answer)
    } catch (error) {
      this.ErrorMessage = unreadable
      reportFailure(this.app, error, { caption: unreadable, text: unreadable, parameter: 'GetProductERP' })
    }
    return this.PRODUCTERP
  }

  recordOf(code: string): ProductERP | undefined {
    return this.lstProductERP.findLast(({ PRODUCTID }) => sameCode(PRODUCTID, code))
  }

  chooseColor(code: string): ProductERP | undefined {
    const record = this.recordOf(code)
    if (record) this.objProductERP = this.PRODUCTERP = record
    return record
  }

  /** A display item is not for sale while the store has new goods of its code. */
  CheckBuyProductOld({ MAINGROUPID, PRODUCTID }: ProductERP): boolean {
    if (MAINGROUPID === alwaysForSale) return true
    return !this.newRecords.some((record) => sameCode(record.PRODUCTID, PRODUCTID) && record.QUANTITY > 0)
  }

  private take(records: ProductERP[]): void {
    const { productcode } = this.route
    const first = productcode ? records.findLast(({ PRODUCTID }) => sameCode(PRODUCTID, productcode)) : records[0]
    if (!first?.PRODUCTID) throw new Error(`no record of ${productcode ?? this.route.productid}`)
    this.app.use(SalesSession).setOutputStore(null)
    this.PRODUCTERP = first
    if (this.inventorystatusid === newGoods) {
      this.lstProductERP = records
      this.objProductERP = first
    } else {
      this.lstProductERP = records.filter(({ QUANTITY }) => QUANTITY > 0)
    }
  }
}
