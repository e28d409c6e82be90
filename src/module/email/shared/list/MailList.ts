import { Part } from '@/app/Part'
import { PagedList, type PageOutcome } from '@/controls/lists/PagedList'
import { failed, type Failed } from '@/services/servers/failed'
import { EmailService } from '../EmailService'
import type { Figure, MailFilter } from '../mailOperations'
import type { MailListRow } from '../mailRecords'

const intTopRows = 10

/** Asks the server how many mails a filter has. */
type Count = () => Promise<Figure | null | undefined | Failed>

/** The mails of one filter, ten at a time, and how many more there are. Only the latest filter counts. */
export class MailList extends Part {
  TotalCount = 0
  /** The rows have come, but not how many more there are. */
  isUncounted = false
  readonly #list = new PagedList<MailListRow>(1)
  /** The filter, and the one whose rows came last, as text. */
  private asked = ''
  private shown = ''
  #count: Count | undefined

  /** Never those of another filter: they would be deleted by the rules of another folder. */
  get rows(): MailListRow[] {
    return this.shown === this.asked ? this.#list.rows : []
  }

  get loading() {
    return this.#list.loading
  }

  /** The rows that were asked for last did not come. */
  get hasFailed(): boolean {
    return this.#list.hasFailed
  }

  get remaining(): number {
    return this.#list.pages === 0 ? 0 : Math.max(0, this.TotalCount - this.rows.length)
  }

  /** Starts anew with so many pages at once. True when they have come, and `count` can follow. */
  async load(filter: MailFilter, pages: number, count: Count): Promise<boolean> {
    const app = this.app
    const service = app.use(EmailService)
    this.asked = JSON.stringify(filter)
    this.#count = count
    this.TotalCount = 0
    this.isUncounted = false
    const outcome = await app.loadingBar.during(app.life, () =>
      this.#list.load((page, shown) =>
        service.loadListEmail({
          strUsername: service.user,
          LastIDReport: shown.at(-1)?.IDReport ?? -1,
          intTopRows: page === 1 ? pages * intTopRows : intTopRows,
          ...filter,
        }),
      ),
    )
    return this.#take(outcome)
  }

  /** Takes the server's count for the filter that is loaded. */
  async count(): Promise<void> {
    const { asked } = this
    const count = await this.#count?.()
    if (asked !== this.asked) return
    this.isUncounted = count === failed && this.rows.length > 0
    this.TotalCount = Number.parseInt(String(count), 10) || 0
  }

  countAgain(): Promise<void> {
    return this.app.busy(this.count(), 'Đang tải mail…')
  }

  async more(): Promise<void> {
    const isFirst = this.#list.pages === 0
    if (this.#take(await this.#list.more()) && isFirst) await this.count()
  }

  #take(outcome: PageOutcome): boolean {
    if (outcome === 'shown') this.shown = this.asked
    return outcome === 'shown'
  }
}
