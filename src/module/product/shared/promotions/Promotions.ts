import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { failed } from '@/services/servers/failed'
import { reportFailure } from '../reportFailure'
import { PromotionService } from '../servers/PromotionService'
import { PromotionChoices } from './PromotionChoices'
import type { GiftRow, PromotionERP } from './PromotionERP'
import type { Choice, Group } from './promotionLists'

export const promotionsMissing = 'Lỗi khi lấy thông tin khuyến mãi, vui lòng thử lại'
const giftRequired = 'Vui lòng chọn khuyến mãi tặng quà'

/** The promotions on a page, whatever they were asked for. */
export abstract class Promotions extends Part {
  readonly choices = new PromotionChoices()
  /** They came above what the seller was at, or had to be asked for again, and haven't been seen yet. */
  areLate = false
  /** Counts the times that the seller is led to them. */
  reminders = 0
  /** Caption of a tap that failed. */
  protected abstract readonly tapFailure: string
  readonly #latest = new Latest()

  /** False when the rules could not be applied. */
  CheckPromotion(choice: Choice, group: Group): boolean {
    try {
      this.choices.CheckPromotion(choice, group)
      return true
    } catch (error) {
      reportFailure(this.app, error, { caption: this.tapFailure, parameter: 'CheckPromotion' })
      return false
    }
  }

  /** The free gifts whose group still needs a choice. */
  missingGifts(): GiftRow[] {
    return this.choices.missingGifts()
  }

  /** Why nothing can be sold yet, and leads the seller to what is missing; empty when it can. */
  CheckRequirePromotion(): string {
    if (this.missingGifts().length === 0) return ''
    this.reminders++
    return giftRequired
  }

  /**
   * Leads the seller, once, to promotions that came late, or anew without what was chosen, unless something is chosen there.
   * False: the sale may go on. Where nothing is on offer, a lost choice is not forgotten yet.
   */
  remindOfLate(): boolean {
    const { choices } = this
    const areUnseen = (this.areLate || choices.hasLostChoice) && choices.isUntouched
    this.areLate = false
    choices.hasLostChoice &&= choices.isEmpty
    if (areUnseen) this.reminders++
    return areUnseen
  }

  /** The same answer, but silent once other promotions were asked for. */
  protected latest<Answer>(request: Promise<Answer>): Promise<Answer> {
    return this.#latest.take(request)
  }

  /**
   * The rows appear once it is known which exclude each other: two that do could both be chosen before. False: that didn't
   * come, and what is chosen now counts only if the seller goes on without it.
   */
  protected async show(reply: PromotionERP[]): Promise<boolean> {
    const lstPromotionId = reply[0]?.lstPromotionId
    const pairs = lstPromotionId
      ? await this.latest(this.app.use(PromotionService).GetExcludePromotionProgram({ lstPromotionId }))
      : []
    this.choices.load(reply)
    this.choices.lstPromotionExclude = pairs === failed ? [] : pairs
    return pairs !== failed
  }
}
