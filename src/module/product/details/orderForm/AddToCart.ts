import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { failed, type Failed } from '@/services/servers/failed'
import { fullAddress } from '../../shared/delivery/fullAddress'
import { CartStore } from '../../shared/order/CartStore'
import type { CustomerInfo } from '../../shared/order/CustomerInfo'
import { LastCustomer } from '../../shared/order/LastCustomer'
import { newSaleOrder, type SaleOrderInfo } from '../../shared/order/SaleOrderInfo'
import { withFirstProduct, withFurtherProduct, type Sale } from '../../shared/order/saleOrderLines'
import { sameCode, type ProductERP } from '../../shared/ProductERP'
import { reportFailure, type FailureWording } from '../../shared/reportFailure'
import { SalesSession } from '../../shared/SalesSession'
import type { NearbyStores } from '../goods/NearbyStores'
import type { PriceSupportChoice } from '../goods/PriceSupportChoice'
import { noItemPicked, type ProductRecords } from '../goods/ProductRecords'
import type { ProductPromotions } from '../promotions/ProductPromotions'
import { CheckValidCustomerInfo, shortStock } from './customerRules'
import type { FormOrderController } from './FormOrderController'

interface SetUp {
  goods: ProductRecords
  support: PriceSupportChoice
  promotions: ProductPromotions
  nearby: NearbyStores
  form: FormOrderController
}

/** The cart with the product in it, or why it stays as it is. */
type Outcome = SaleOrderInfo | string

const failure = 'Lỗi khi thêm sảm phẩm vào giỏ hàng'
const promotionsUnseen = 'Sản phẩm có khuyến mãi. Vui lòng xem trước khi thêm vào đơn hàng.'
const customerUnknown = 'Chưa tra được thông tin khách hàng. Vui lòng xem lại tên và địa chỉ rồi bấm Lưu lần nữa.'

/** Turns what the seller has set up on the product page into lines of the cart. */
export class AddToCart extends Part {
  /** Stays on once the product is in the cart: the page is being left. */
  issavecart = false

  constructor(
    app: App,
    private readonly page: SetUp,
  ) {
    super(app)
    // The seller comes back from a look at other products: what was chosen here before is gone, as with another colour.
    const { choices } = page.promotions
    const { intProductIDRef } = page.goods.query
    const { leftChoices } = app.use(SalesSession)
    choices.hasLostChoice = leftChoices.delete(intProductIDRef)
    app.life.atEnd(() => {
      if (choices.hasChoice && !this.issavecart) leftChoices.add(intProductIDRef)
    })
  }

  /** Until promotions and stock have come, nobody knows which gifts are required or how much there is. */
  get mustWait(): boolean {
    return this.issavecart || this.page.promotions.iswating || this.page.nearby.isAwaited
  }

  /**
   * The first product, with the customer. The answer about a number that was just typed may make it another one. Whatever
   * keeps the product from the cart, "Lấy lại khách hàng cũ" finds the customer.
   */
  AddToShoppingCart(): void {
    const { goods, form } = this.page
    if (goods.objProductERP) this.app.use(LastCustomer).write(form.CustomerInfo)
    const { awaited } = form.lookups
    if (awaited) void this.addAfter(awaited)
    else this.add(this.first, { caption: failure, parameter: 'AddToShoppingCart' })
  }

  /** The cart may have become an order since the page opened. Then the page asks for the customer. */
  AddMoreShoppingCart(): void {
    this.page.form.isHashProduct = this.app.use(CartStore).LoadShoppingCart() !== null
    if (!this.page.form.isHashProduct) return
    this.add(this.further, {
      caption: failure + ' (AddMoreShoppingCart)',
      parameter: 'AddMoreShoppingCart',
      text: failure + ', vui lòng thử lại (AddMoreShoppingCart)',
    })
  }

  /** Without an answer the seller looks whose name stands there, and presses again. */
  private async addAfter(awaited: Promise<boolean | Failed>): Promise<void> {
    const mayGoOn = await this.app.busy(awaited)
    if (mayGoOn === failed) this.app.alert(customerUnknown)
    else if (mayGoOn) this.AddToShoppingCart()
  }

  private add(put: (sale: Sale, order: SaleOrderInfo) => Outcome, wording: FailureWording): void {
    const { app } = this
    const product = this.page.goods.objProductERP
    if (this.mustWait) return
    if (!product) return app.alert(noItemPicked)
    if (this.page.promotions.hasFailed) return this.page.promotions.askAgain()
    try {
      if (this.page.promotions.remindOfLate()) return app.alert(promotionsUnseen)
      const outcome = put(this.saleOf(product), app.use(CartStore).LoadShoppingCart() ?? newSaleOrder())
      if (typeof outcome === 'string') return app.alert(outcome)
      app.use(CartStore).write(outcome)
      this.issavecart = true
      app.pages.open('/shoppingcart')
    } catch (error) {
      reportFailure(app, error, wording)
    }
  }

  private first(sale: Sale, order: SaleOrderInfo): Outcome {
    const { form } = this.page
    const { CustomerInfo: customer } = form
    const stock = this.app.use(SalesSession).stockElsewhere ?? sale.product.QUANTITY
    const findings = { stock, isValidTax: form.lookups.isValidTax, deliveryRefusal: form.check() }
    const refusal = CheckValidCustomerInfo(customer, findings) || this.page.promotions.CheckRequirePromotion()
    return refusal || withFirstProduct({ ...order, ...this.masterFields(customer) }, sale)
  }

  private further(sale: Sale, order: SaleOrderInfo): Outcome {
    const refusal = this.page.promotions.CheckRequirePromotion() || this.checkStock(sale, order)
    if (refusal) return refusal
    if (this.app.use(SalesSession).outputStore !== order.OUTPUTSTOREID)
      return 'Không thể tạo đơn hàng ở 2 kho xuất khác nhau, vui lòng kiểm tra lại'
    return withFurtherProduct(order, sale)
  }

  /**
   * What the cart holds of the product, as a gift too, counts against the store's own stock. An item with an IMEI is a
   * stock of its own.
   */
  private checkStock({ product, quantity }: Sale, { SALEDETAILBOLIST }: SaleOrderInfo): string {
    const { stockElsewhere } = this.app.use(SalesSession)
    if (stockElsewhere !== null) return stockElsewhere < quantity ? shortStock : ''
    if (SALEDETAILBOLIST.length === 0) return ''
    const same = SALEDETAILBOLIST.filter(
      (line) =>
        sameCode(line.PRODUCTID, product.PRODUCTID) &&
        line.INVENTORYSTATUSID === product.INVENTORYSTATUSID &&
        (!product.IMEI?.trim() || sameCode(line.IMEI, product.IMEI)),
    )
    const wanted = quantity + sum(same, (line) => Number(line.QUANTITY))
    return wanted > product.QUANTITY ? `Tồn kho ${product.PRODUCTNAME} không đủ để bán.` : ''
  }

  private saleOf(product: ProductERP): Sale {
    const { form, support, promotions } = this.page
    return {
      product,
      quantity: form.CustomerInfo.Quantity,
      support: support.objPriceSupport,
      priceWar: promotions.ProductPriceWar,
      ...promotions.choices.GetAllPromotionSelected(),
    }
  }

  /** The hours may come only once the seller is in the cart: until then an hour that nobody has chosen stays open. */
  private timeFields({ DELIVERYDATE, TimeTo, Minute }: CustomerInfo): Partial<SaleOrderInfo> {
    const { isHourChosen, time, hour, minute } = this.page.form
    return isHourChosen
      ? { DELIVERYDATE: time.toISOString(), TIMETO: hour, MINUTE: minute }
      : { DELIVERYDATE, TIMETO: TimeTo, MINUTE: Minute }
  }

  private masterFields(customer: CustomerInfo): Partial<SaleOrderInfo> {
    const { root } = this.app
    const session = this.app.use(SalesSession)
    return {
      FULLNAME: customer.FullName,
      OUTPUTSTOREID: session.outputStore,
      PHONENUMBER: customer.PhoneNumber,
      GENDER: customer.Gender,
      ISCOMPANY: customer.IsCompany,
      NOTE: customer.Note,
      STOREID: session.store,
      COMPANYNAME: customer.CompanyName,
      COMPANYADDRESS: customer.CompanyAddress,
      TAXNO: customer.Taxid,
      USERNAME: root.user?.data?.UserName,
      BRANDID: root.BRANDID,
      // What was set in the cart before was for another customer.
      delivery: undefined,
      DELIVERYTYPE: customer.DeliveryType,
      ...this.timeFields(customer),
      ADDRESS: customer.Address,
      DELIVERYADRRESS: customer.DeliveryAdrress ? fullAddress(customer) : '',
      DELIVERYVEHICLES: customer.VehiclesType,
      PROVINCEID: customer.ProvinceBO?.PROVINCEID ?? -1,
      DISTRICTID: customer.DistrictBO?.DISTRICTID ?? -1,
    }
  }
}
