import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { reopenWhen } from '@/app/reopenWhen'
import { Screen } from '@/app/Screen'
import { isToday } from '@/lib/dates'
import { failed } from '@/services/servers/failed'
import { newGoods, type ProductERP } from '../shared/ProductERP'
import { SalesSession } from '../shared/SalesSession'
import type { StoreInStock } from '../shared/servers/productReplies'
import { Catalogue } from './goods/Catalogue'
import { NearbyStores } from './goods/NearbyStores'
import { PriceSupportChoice } from './goods/PriceSupportChoice'
import { ProductRecords, type ProductRoute } from './goods/ProductRecords'
import { AddToCart } from './orderForm/AddToCart'
import { FormOrderController } from './orderForm/FormOrderController'
import { DealsSearch } from './promotions/DealsSearch'
import { ProductPromotions } from './promotions/ProductPromotions'
import { Reports } from './staff/Reports'
import { StockDialogs } from './staff/StockDialogs'

/** One product in one state: new, used or on display. The seller sets its sale up here and puts it into the cart. */
export class ProductController extends Screen {
  readonly goods: ProductRecords
  readonly catalogue: Catalogue
  readonly support = new PriceSupportChoice(this.app)
  readonly nearby = new NearbyStores(this.app)
  readonly promotions = new ProductPromotions(this.app, this.ReloadForm)
  readonly deals: DealsSearch
  readonly form: FormOrderController
  readonly cart: AddToCart
  readonly reports: Reports
  readonly dialogs = new StockDialogs(this.app)

  constructor(app: PageApp, route: ProductRoute) {
    super(app)
    this.goods = new ProductRecords(app, route)
    this.catalogue = new Catalogue(app, this.goods.query)
    this.deals = new DealsSearch(app, this.goods, this.promotions.choices)
    this.form = new FormOrderController(app, this.goods)
    this.cart = new AddToCart(app, this)
    this.reports = new Reports(app, this.goods)
    // Prices and promotions are those of the day.
    const openedOn = new Date()
    reopenWhen(app, () => !isToday(openedOn))
    void this.catalogue.load()
    void this.open()
  }

  ChangeTab(inventorystatusid: number): void {
    this.app.pages.replace(`/product/${this.goods.query.intProductIDRef}/inventorystatus/${inventorystatusid}`)
  }

  /** The chosen price support and output store stay. */
  ChangeColor(code: string): void {
    const record = this.goods.chooseColor(code)
    if (!record) return
    void this.catalogue.showColor(record)
    this.reload(record)
  }

  /** A used or display item. The levels of price support stay those of the first. */
  AddProductIMEI(item: ProductERP): void {
    this.goods.objProductERP = item
    void this.promotions.loadPromotion(item)
  }

  AddStoreOutPut(store: StoreInStock): void {
    this.changeOutputStore(store)
  }

  RemoveStoreOutPut(): void {
    this.changeOutputStore(null)
  }

  /** "Thử lại" after the promotions failed. */
  ReloadForm(): void {
    this.promotions.areLate = true
    if (this.goods.objProductERP) this.reload(this.goods.objProductERP)
  }

  /** "Thử lại" after the product itself failed; its name and colours may have failed with it. */
  retry(): void {
    if (this.catalogue.hasFailed) void this.catalogue.load()
    void this.open()
  }

  private async open(): Promise<void> {
    const record = await this.goods.load()
    if (!record) return
    this.form.CustomerInfo.VehiclesType = record.DELIVERYVEHICLES
    void this.support.loadPriceSupport(record)
    if (this.goods.inventorystatusid !== newGoods) return
    void this.promotions.loadPromotion(record)
    void this.catalogue.showColor(record)
  }

  private reload(record: ProductERP): void {
    void this.support.loadPriceSupport(record)
    void this.promotions.loadPromotion(record)
    void this.followStock(record)
  }

  /** The store that the goods leave from stays as long as it has the new colour. */
  private async followStock(record: ProductERP): Promise<void> {
    const session = this.app.use(SalesSession)
    await this.nearby.loadProductInStock(record)
    if (!session.outputStoreId) return
    const store = this.nearby.stockOf(session.outputStoreId)
    if (store) return session.setOutputStore(store)
    this.changeOutputStore(null)
    const hasFailed = this.nearby.lstProductInStock === failed
    const reason = hasFailed ? `. ${networkText}` : ': không tìm thấy tồn kho của màu này.'
    this.app.alert('Đã bỏ chọn siêu thị xuất hàng' + reason)
  }

  private changeOutputStore(store: StoreInStock | null): void {
    this.app.use(SalesSession).setOutputStore(store)
    void this.form.GetSuggestTimeDelivery()
    if (this.goods.objProductERP) void this.promotions.loadPromotion(this.goods.objProductERP)
  }
}
