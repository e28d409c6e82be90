/*
 * Looks up the deals for one product in one group and puts the one settled on into the shared
 * choices. The number of rows decides the way: none is reported, a single one is added directly,
 * and several go to a dialog. The boolean result tells whether rows were found, not whether a deal
 * was added.
 */
import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { failed } from '@/services/servers/failed'
import type { PromotionChoices } from '../../shared/promotions/PromotionChoices'
import { isAvailable, type PromotionERP } from '../../shared/promotions/PromotionERP'
import { PromotionService } from '../../shared/servers/PromotionService'
import type { ProductRecords } from '../goods/ProductRecords'
import DealVariantsDialog from './DealVariantsDialog.vue'

/** Adds a product that was searched for to a group with too many deals to list. */
export class DealsSearch extends Part {
  constructor(
    app: App,
    private readonly goods: ProductRecords,
    private readonly choices: PromotionChoices,
  ) {
    super(app)
  }

  /** Asks before another page takes the choices away. */
  async mayLeave(): Promise<boolean> {
    // With no gift and no discount selected there is nothing to lose, so the answer is true
    // without a question.
    const { lstPromotionGift, lstPromotionDiscount } = this.choices.GetAllPromotionSelected()
    return (
      lstPromotionGift.length + lstPromotionDiscount.length === 0 ||
      this.app.confirm('Các khuyến mãi đã chọn sẽ mất. Bạn vẫn muốn tìm tất cả sản phẩm?')
    )
  }

  /** A suggestion was tapped. False when the group has no such product. */
  async SelectedPromotion(productId: number | string, groupId: number): Promise<boolean> {
    const { app, choices } = this
    // Kept from before the wait, since the comparison afterwards goes by identity: a replaced
    // `deals` makes the answer stale, and it is dropped without a message.
    const { deals } = choices
    // A product must be picked before this is called; the `!` only silences the type check.
    const request = app.use(PromotionService).GetProductPromotion(this.goods.objProductERP!, productId, groupId)
    const rows = await app.busy(request, 'Đang tìm khuyến mãi…')
    // Another colour's promotions stand there by now.
    if (choices.deals !== deals) return false
    if (rows === failed) {
      app.alert(networkText)
      return false
    }
    if (rows.length === 0) app.alert('Không tồn tại sản phẩm khuyến mãi này, vui lòng kiểm tra lại.')
    else if (rows.length === 1) this.addOnly(rows[0]!)
    else void this.chooseVariant(rows)
    return rows.length > 0
  }

  private async chooseVariant(lstProductSearch: PromotionERP[]): Promise<void> {
    const row = await this.app.questions.ask(DealVariantsDialog, { lstProductSearch })
    // Leaving the dialog without a row changes nothing.
    if (row) this.choices.addDeal(row, true)
  }

  private addOnly(row: PromotionERP): void {
    // A deal that is already there is neither added twice nor reported again as out of stock.
    if (this.choices.hasDeal(row)) return
    if (!isAvailable(row)) this.app.alert('Sản phẩm khuyến mãi này đã hết tồn kho, vui lòng chọn sản phẩm khác')
    // A deal without stock is still added after the alert, with false as the second argument.
    this.choices.addDeal(row, isAvailable(row))
  }
}
