import type { App } from '@/app/App'
import { Latest } from '@/lib/Latest'
import type { ProductERP } from '../../shared/ProductERP'
import { giftRequired } from '../../shared/promotions/PromotionChoices'
import { Promotions } from '../../shared/promotions/Promotions'
import { PromotionService } from '../../shared/servers/PromotionService'
import PromotionRetryDialog from './PromotionRetryDialog.vue'

/** Gifts of this main group are no goods: a group that has no others needs no choice. */
const virtualMainGroup = 704

/** The promotions of the colour or item that is being sold. */
export class ProductPromotions extends Promotions {
  protected readonly tapFailure = 'Lỗi khi xử lý thông tin khuyến mãi'
  iswating = false
  /** Name of the gift that a price war adds. */
  ProductPriceWar: string | null = null
  readonly #latest = new Latest()

  /** `retry`: "Thử lại" after they failed. */
  constructor(
    app: App,
    private readonly retry: () => void,
  ) {
    super(app)
  }

  /** What was chosen is forgotten. */
  async loadPromotion(product: ProductERP): Promise<void> {
    this.iswating = true
    this.ProductPriceWar = null
    this.show([])
    try {
      const reply = (await this.#latest.take(this.app.use(PromotionService).LoadPromotion(product))) ?? []
      this.show(reply)
      this.ProductPriceWar = reply[0]?.ProductPriceWar || null
    } catch (error) {
      this.app.questions.show(PromotionRetryDialog, { retry: this.retry })
      this.app.errorLog.AddErrorLocal('Lỗi khi lấy thông tin khuyến mãi', String(error), '')
    }
    this.iswating = false
  }

  /** Why the product can't go into the cart yet; empty when it can. */
  CheckRequirePromotion(): string {
    return this.choices.missingGifts().some(({ MAINGROUPID }) => MAINGROUPID !== virtualMainGroup) ? giftRequired : ''
  }
}
