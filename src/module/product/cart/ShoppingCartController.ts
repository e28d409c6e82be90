import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { CartStore } from '../shared/order/CartStore'
import {
  isMainLine,
  newSaleOrder,
  type DiscountBO,
  type SaleDetailBO,
  type SaleOrderInfo,
} from '../shared/order/SaleOrderInfo'
import { withOrderPromotions, withoutLine } from '../shared/order/saleOrderLines'
import { reportFailure } from '../shared/reportFailure'
import { discountsIn } from '../shared/salesMoney'
import { ShoppingCartService } from '../shared/servers/ShoppingCartService'
import { CartDelivery } from './CartDelivery'
import { giftsIn, needsWarrantyAdvice, withListMarks } from './cartRules'
import { CartTotals } from './CartTotals'
import { MainGroupList } from './MainGroupList'
import { OrderCreation } from './OrderCreation'
import { OrderPromotions } from './OrderPromotions'
import { StampStaff } from './StampStaff'

const warrantyQuestion =
  'Tài khoản iCloud và chính sách bảo hành của Apple rất quan trọng với khách hàng, hãy tư vấn điều này trước khi ' +
  'hoàn tất. Bạn đã tư vấn cho khách hàng điều này chưa?'

/** One opening of the cart. Its order never changes: when the stored cart does, the page opens it anew. */
export class ShoppingCartController extends Screen {
  readonly order = withListMarks(this.app.use(CartStore).LoadShoppingCart() ?? newSaleOrder())
  readonly totals = new CartTotals(this.app, this.order)
  readonly promotions = new OrderPromotions(this.app, this.totals)
  readonly delivery = new CartDelivery(this.app, this.order)
  /** The products, each with what goes with it. */
  readonly lstProduct: { line: SaleDetailBO; gifts: SaleDetailBO[]; discounts: DiscountBO[]; stamp: StampStaff }[]
  /** Names of the store's counters, and the one at which the customer pays. */
  lstcheckout: string[] = []
  Checkout = ''
  /** From "Tạo đơn hàng" until the order is created or stopped. */
  dataLoading = false
  /** Until then nobody knows whether a counter or a gift has to be chosen. */
  readonly #opened: Promise<unknown>

  constructor(app: App) {
    super(app)
    const stampGroups = new MainGroupList(this.app, 'stamps')
    const lines = this.order.SALEDETAILBOLIST.filter(isMainLine)
    const [giftsOf, discountsOf] = [giftsIn(this.order), discountsIn(this.order)]
    this.lstProduct = lines.map((line) => ({
      line,
      gifts: giftsOf(line),
      discounts: discountsOf(line),
      stamp: new StampStaff(this.app, line, stampGroups),
    }))
    this.#opened = Promise.all([this.price(), this.loadCounters()])
    void this.delivery.GetSuggestTimeDelivery()
  }

  async DelDetailCart(line: SaleDetailBO): Promise<void> {
    if (await this.app.confirm('Bạn muốn xóa sản phẩm này?'))
      this.app.use(CartStore).write(withoutLine(this.order, line))
  }

  async RemoveShopCart(): Promise<void> {
    if (await this.app.confirm('Bạn muốn hủy giỏ hàng ?')) this.app.use(CartStore).remove()
  }

  async CreateOrderErp(): Promise<void> {
    const { app } = this
    if (this.dataLoading) return
    this.dataLoading = true
    try {
      await app.busy(this.#opened.then(this.totals.settled), 'Đang tính tiền…')
      if (this.lstcheckout.length > 0 && !this.Checkout) app.alert('Vui lòng chọn quầy thanh toán')
      else if (!needsWarrantyAdvice(this.order) || (await app.confirm(warrantyQuestion))) await this.SaveData()
    } catch (error) {
      const text = 'Lỗi khi tạo đơn hàng, vui lòng thử lại (js)'
      reportFailure(app, error, { caption: 'Lỗi khi tạo đơn hàng CreateOrderErp', text })
    }
    this.dataLoading = false
  }

  private async SaveData(): Promise<void> {
    const refusal = [
      this.totals.TotalAmount ? '' : 'Số tiền đơn hàng không hợp lệ !',
      this.promotions.CheckRequirePromotion(),
      ...this.lstProduct.map(({ stamp }) => stamp.check()),
      this.delivery.check(),
    ].find(Boolean)
    if (refusal) this.app.alert(refusal)
    else await this.app.use(OrderCreation).send(this.orderToSend())
  }

  /** A copy, so that an attempt that is refused leaves nothing behind for the next. */
  private orderToSend(): SaleOrderInfo {
    return {
      ...withOrderPromotions(this.order, this.promotions.choices.GetAllPromotionSelected()),
      ...this.delivery.orderFields(),
      SALEORDERPROCESSBOLIST: this.lstProduct.flatMap(({ stamp }) => stamp.processes()),
      TOTALAMOUNT: this.totals.TOTALAMOUNT,
      CHECKOUTID: this.Checkout.replace('Quầy số ', '') || undefined,
    }
  }

  /** Which promotions an order gets depends on its total. */
  private async price(): Promise<void> {
    await this.totals.priceLines()
    await this.promotions.GetPromotionByOrder({ ...this.order, TOTALAMOUNT: this.totals.TOTALAMOUNT })
  }

  private async loadCounters(): Promise<void> {
    const StoreId = this.root.user?.storeid
    const counters = await this.app.use(ShoppingCartService).GetNewStoreCounterCache({ StoreId })
    this.lstcheckout = counters?.map(({ COUNTERNAME }) => String(COUNTERNAME)) ?? []
  }
}
