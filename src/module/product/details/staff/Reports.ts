/*
 * Checks and sends two forms, `error` and `highPrice`, for the product that is chosen in
 * `ProductRecords`. Each report method refuses a form without its text or without a product,
 * builds its request from the form, the product and the sales session, and hands it to `send`. The
 * form is emptied and closed only when `send` resolves to true.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { submit } from '@/services/servers/submit'
import { withoutVat } from '../../shared/salesMoney'
import { SalesSession } from '../../shared/SalesSession'
import { ProductService } from '../../shared/servers/ProductService'
import { noItemPicked, type ProductRecords } from '../goods/ProductRecords'
import { blankPriceReport } from './blankPriceReport'

/**
 * What a seller reports about the chosen product: an error in its data, or a retailer who sells it for less. A report
 * that didn't arrive stays as it was typed.
 */
export class Reports extends Part {
  readonly error = { isOpen: false, text: '' }
  /** The price is with tax. */
  readonly highPrice = { isOpen: false, SalePrice: '' as number | '', Note: '' }

  constructor(
    app: App,
    private readonly goods: ProductRecords,
  ) {
    super(app)
  }

  async ReportError(): Promise<void> {
    const { app, error } = this
    const product = this.goods.objProductERP
    if (!error.text) return app.alert('Vui lòng nhập thông tin lỗi')
    if (!product) return app.alert(noItemPicked)
    const request = app.use(ProductService).ReportError({
      intBrandID: app.root.BRANDID,
      strUrl: 'MobileApp: productID:' + product.PRODUCTID,
      strContent: error.text,
      strStoreAddress: 'Mã kho: ' + app.use(SalesSession).store,
      strUsername: this.account,
    })
    // The form object is changed in place, since `error` is readonly and whoever holds it has to
    // see it close.
    if (await this.send(request, 'Đã gửi thông tin lỗi')) Object.assign(error, { isOpen: false, text: '' })
  }

  async ReportHighPrice(): Promise<void> {
    const { app } = this
    const { SalePrice, Note } = this.highPrice
    const product = this.goods.objProductERP
    if (!Note) return app.alert('Vui lòng nhập khuyến mãi hoăc tên nhà bán lẻ')
    if (!product) return app.alert(noItemPicked)
    // `Number('')` is 0, so an empty, zero or unreadable price falls back to the product's
    // standard price, which is before tax already; only a typed price goes through `withoutVat`.
    // The blank members all end in "Field", so none of them collides with those set here. The note
    // goes out twice, as `Note` and as `Description`.
    const objPriceOfStoreBO = {
      ...blankPriceReport,
      SalePrice: Number(SalePrice) ? withoutVat(Number(SalePrice), product) : product.STANDARDSALEPRICE,
      Note,
      ProductID: product.PRODUCTID,
      StoreID: app.use(SalesSession).store,
      StandardPrice: product.STANDARDSALEPRICE,
      Description: Note,
      CreatedUser: this.account,
    }
    const request = app.use(ProductService).ReportHighPrice({ objPriceOfStoreBO })
    if (await this.send(request, 'Đã gửi thông tin báo giá'))
      Object.assign(this.highPrice, { isOpen: false, SalePrice: '', Note: '' })
  }

  /** Who signed in, also while working under another's name. */
  private get account(): string | undefined {
    return this.app.root.user?.data?.UserName
  }

  /**
   * The request has been made by the time it gets here, so `send` hands `submit` that same promise
   * rather than calling the service again. The result tells the caller whether it may empty its
   * form.
   */
  private async send(request: Promise<unknown>, thanks: string): Promise<boolean> {
    const isSent = await submit(this.app, { send: () => request, cover: 'Đang gửi…', done: ['success'] })
    if (isSent) this.app.alert(thanks, 'success')
    return isSent
  }
}
