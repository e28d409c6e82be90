import type { App } from '@/app/App'
import { failed } from '@/services/servers/failed'
import { CartStore } from '../shared/order/CartStore'
import type { SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import type { Choice, Group } from '../shared/promotions/promotionLists'
import { Promotions } from '../shared/promotions/Promotions'
import { reportFailure } from '../shared/reportFailure'
import { PromotionService } from '../shared/servers/PromotionService'
import { newTotalFailure, type CartTotals } from './CartTotals'

/** The promotions that the server grants to the order as a whole. */
export class OrderPromotions extends Promotions {
  protected readonly tapFailure = 'Lỗi xử lý khuyến mãi tại giỏ hàng'
  /** Promotions and exclusions have come, or the seller goes on without them. No order is sent before. */
  isKnown = false
  private ProductIDList: string | string[] | undefined

  constructor(
    app: App,
    private readonly totals: CartTotals,
  ) {
    super(app)
    const store = app.use(CartStore)
    this.choices.hasLostChoice = store.LoadShoppingCart()?.hasChosenPromotions ?? false
    const keep = () => store.note({ hasChosenPromotions: this.choices.hasChoice })
    app.life.atEnd(keep)
    app.life.atEnd(app.device.events.on('pause', keep))
  }

  async GetPromotionByOrder(objSaleInfoBO: SaleOrderInfo): Promise<void> {
    try {
      const reply = await this.app.use(PromotionService).LoadPromotionByOrder({ objSaleInfoBO })
      if (reply === failed) return
      this.ProductIDList = reply[0]?.ProductIDList
      this.isKnown = await this.show(reply)
    } catch (error) {
      const caption = 'Lỗi khi nạp khuyến mãi theo đơn hàng'
      reportFailure(this.app, error, { caption, parameter: 'GetPromotionByOrder' })
    }
  }

  /** Every tap changes the total to collect, "Bỏ chọn" too. One that takes a percentage of unknown products is undone. */
  override CheckPromotion(choice: Choice, group: Group): boolean {
    const undo = this.choices.restorePoint()
    if (!super.CheckPromotion(choice, group)) return false
    const selection = this.choices.GetAllPromotionSelected()
    const hasPercentage = selection.lstPromotionDiscount.some(({ ISPERCENTDISCOUNT }) => ISPERCENTDISCOUNT > 0)
    if (hasPercentage && !this.ProductIDList && this.ProductIDList !== '') {
      undo()
      reportFailure(this.app, 'the promotions name no products', newTotalFailure)
      return false
    }
    void this.totals.SetTotalAmountNew(selection, this.ProductIDList ?? '')
    return true
  }
}
