import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { failed } from '@/services/servers/failed'
import { CartStore } from '../shared/order/CartStore'
import {
  isMainLine,
  newSaleOrder,
  type DiscountBO,
  type SaleDetailBO,
  type SaleOrderInfo,
} from '../shared/order/SaleOrderInfo'
import { withOrderPromotions } from '../shared/order/saleOrderLines'
import { promotionsMissing } from '../shared/promotions/Promotions'
import RetryDialog from '../shared/promotions/RetryDialog.vue'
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

const promotionsUnseen = 'Đơn hàng có khuyến mãi. Vui lòng xem trước khi tạo đơn hàng.'

/** One opening of the cart. Its order never changes: when the stored cart does, the page opens it anew. */
export class ShoppingCartController extends Screen {
  private readonly stored = this.app.use(CartStore).LoadShoppingCart() ?? newSaleOrder()
  readonly order = withListMarks(this.stored)
  readonly totals = new CartTotals(this.app, this.order)
  readonly promotions = new OrderPromotions(this.app, this.totals)
  readonly delivery = new CartDelivery(this.app, this.stored)
  /** The products, each with what goes with it. */
  readonly lstProduct: { line: SaleDetailBO; gifts: SaleDetailBO[]; discounts: DiscountBO[]; stamp: StampStaff }[]
  /** Names of the store's counters, once they are known, and the one at which the customer pays. */
  lstcheckout: string[] | undefined = undefined
  Checkout = ''
  /** From "Tạo đơn hàng" until the order is created or stopped. */
  dataLoading = false
  private failures = 0

  constructor(app: PageApp) {
    super(app)
    const stampGroups = new MainGroupList(app, 'stamps')
    const lines = this.order.SALEDETAILBOLIST.filter(isMainLine)
    const [giftsOf, discountsOf] = [giftsIn(this.order), discountsIn(this.order)]
    this.lstProduct = lines.map((line) => ({
      line,
      gifts: giftsOf(line),
      discounts: discountsOf(line),
      stamp: new StampStaff(app, line, stampGroups),
    }))
    void this.load()
    void this.delivery.GetSuggestTimeDelivery()
  }

  async DelDetailCart(line: SaleDetailBO): Promise<void> {
    if (await this.app.confirm('Bạn muốn xóa sản phẩm này?')) this.app.use(CartStore).takeOut([line])
  }

  async RemoveShopCart(): Promise<void> {
    if (await this.app.confirm('Bạn muốn hủy giỏ hàng ?')) this.app.use(CartStore).remove()
  }

  async CreateOrderErp(): Promise<void> {
    const { app } = this
    if (this.dataLoading) return
    this.dataLoading = true
    try {
      const wereOffered = this.promotions.isKnown
      const isKnown = await app.busy(this.loadAgain(), 'Đang tính tiền…')
      await app.busy(this.totals.settled(), 'Đang tính tiền…')
      if (!isKnown) return
      // Nothing could be chosen yet from what came during this wait, in sight or not.
      this.promotions.areLate ||= !wereOffered
      if (this.promotions.remindOfLate()) app.alert(promotionsUnseen)
      else if (this.lstcheckout!.length > 0 && !this.Checkout) app.alert('Vui lòng chọn quầy thanh toán')
      else if (!needsWarrantyAdvice(this.order) || (await app.confirm(warrantyQuestion))) await this.SaveData()
    } catch (error) {
      const text = 'Lỗi khi tạo đơn hàng, vui lòng thử lại (js)'
      reportFailure(app, error, { caption: 'Lỗi khi tạo đơn hàng CreateOrderErp', text })
    } finally {
      this.dataLoading = false
    }
  }

  private async SaveData(): Promise<void> {
    const refusal =
      (this.totals.TotalAmount ? '' : 'Số tiền đơn hàng không hợp lệ !') ||
      this.promotions.CheckRequirePromotion() ||
      this.lstProduct.map(({ stamp }) => stamp.check()).find(Boolean) ||
      this.delivery.check()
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

  /**
   * Until all of this has come nobody knows whether a counter or a gift has to be chosen. What failed is asked for once
   * more with every call. False: a part is still missing, and the seller is told.
   */
  private readonly load = joined(async () => {
    await Promise.all([this.promotions.isKnown || this.price(), this.lstcheckout ?? this.loadCounters()])
    if (this.promotions.isKnown && this.lstcheckout) return true
    const text = this.promotions.isKnown ? 'Lỗi khi lấy quầy thanh toán, vui lòng thử lại' : promotionsMissing
    const goOn = () => {
      this.promotions.isKnown = true
      this.lstcheckout ??= []
    }
    this.app.questions.show(RetryDialog, { text, retry: this.loadAgain, failures: ++this.failures, goOn })
    return false
  })

  /** For a press. Promotions that haven't come before it are late, until the seller has seen them. */
  private readonly loadAgain = () => {
    this.promotions.areLate ||= !this.promotions.isKnown
    return this.load()
  }

  /** Which promotions an order gets depends on its total. */
  private async price(): Promise<void> {
    this.promotions.choices.load([])
    await this.totals.priceLines()
    await this.promotions.GetPromotionByOrder({ ...this.order, TOTALAMOUNT: this.totals.TOTALAMOUNT })
  }

  private async loadCounters(): Promise<void> {
    const StoreId = this.root.user?.storeid
    const counters = await this.app.use(ShoppingCartService).GetNewStoreCounterCache({ StoreId })
    if (counters !== failed) this.lstcheckout = counters.map(({ COUNTERNAME }) => String(COUNTERNAME))
  }
}
