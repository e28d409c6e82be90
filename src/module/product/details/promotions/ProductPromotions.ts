import type { App } from '@/app/App'
import { failed } from '@/services/servers/failed'
import type { ProductERP } from '../../shared/ProductERP'
import type { GiftRow } from '../../shared/promotions/PromotionERP'
import { Promotions, promotionsMissing } from '../../shared/promotions/Promotions'
import RetryDialog from '../../shared/promotions/RetryDialog.vue'
import { PromotionService } from '../../shared/servers/PromotionService'

/** Gifts of this main group are no goods: a group that has no others needs no choice. */
const virtualMainGroup = 704

/** The promotions of the colour or item that is being sold. */
export class ProductPromotions extends Promotions {
  protected readonly tapFailure = 'Lỗi khi xử lý thông tin khuyến mãi'
  /** Until exclusions have come too. */
  iswating = false
  /** Promotions or exclusions did not come. Nothing is sold then, unless the seller goes on without them. */
  hasFailed = false
  private failures = 0
  /** Name of the gift that a price war adds. */
  ProductPriceWar: string | null = null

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
    this.hasFailed = false
    this.ProductPriceWar = null
    this.choices.load([])
    try {
      const reply = await this.latest(this.app.use(PromotionService).LoadPromotion(product))
      if (reply !== failed) this.ProductPriceWar = reply[0]?.ProductPriceWar || null
      this.hasFailed = reply === failed || !(await this.show(reply))
    } catch (error) {
      this.hasFailed = true
      this.app.errorLog.AddErrorLocal('Lỗi khi lấy thông tin khuyến mãi', String(error), '')
    }
    this.iswating = false
    this.failures = this.hasFailed ? this.failures + 1 : 0
    if (this.hasFailed) this.askAgain()
  }

  askAgain(): void {
    const { retry, failures } = this
    const goOn = () => void (this.hasFailed = false)
    this.app.questions.show(RetryDialog, { text: promotionsMissing, retry, failures, goOn })
  }

  override missingGifts(): GiftRow[] {
    return super.missingGifts().filter(({ MAINGROUPID }) => MAINGROUPID !== virtualMainGroup)
  }
}
