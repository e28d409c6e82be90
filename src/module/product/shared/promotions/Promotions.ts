import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { reportFailure } from '../reportFailure'
import { PromotionService } from '../servers/PromotionService'
import { PromotionChoices } from './PromotionChoices'
import type { PromotionERP } from './PromotionERP'
import type { Choice, Group } from './promotionLists'

/** The promotions on a page, whatever they were asked for. */
export abstract class Promotions extends Part {
  readonly choices = new PromotionChoices()
  /** Caption of a tap that failed. */
  protected abstract readonly tapFailure: string
  readonly #exclusions = new Latest()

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

  /** The rows can be used before their exclusions have come. */
  protected show(reply: PromotionERP[]): void {
    this.choices.load(reply)
    const lstPromotionId = reply[0]?.lstPromotionId
    if (lstPromotionId) void this.loadExclusions(lstPromotionId)
  }

  private async loadExclusions(lstPromotionId: string): Promise<void> {
    const request = this.app.use(PromotionService).GetExcludePromotionProgram({ lstPromotionId })
    const pairs = await this.#exclusions.take(request)
    if (pairs !== undefined) this.choices.lstPromotionExclude = pairs ?? []
  }
}
