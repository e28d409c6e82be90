import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PagedList } from '@/controls/lists/PagedList'
import { failed, type Failed } from '@/services/servers/failed'
import { EmailService } from '../EmailService'
import type { Figure, MailFilter } from '../mailOperations'
import type { MailListRow } from '../mailRecords'

const intTopRows = 10

/** The mails of one filter, ten at a time, and how many more there are. Only the latest filter counts. */
export class MailList extends Part {
  TotalCount = 0
  readonly #list = new PagedList<MailListRow>(1)
  /** The filter, and the one whose rows came last, as text. */
  private asked = ''
  private shown = ''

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

  /** Starts anew with so many pages at once. False when another filter has come meanwhile. */
  async load(filter: MailFilter, pages: number): Promise<boolean> {
    const app = this.app
    const service = app.use(EmailService)
    this.asked = JSON.stringify(filter)
    this.TotalCount = 0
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
    if (outcome === 'shown') this.shown = this.asked
    return outcome !== 'outdated'
  }

  /** Takes the server's count for the filter that is loaded. */
  async count(answer: Promise<Figure | null | Failed>): Promise<void> {
    const { asked } = this
    const count = await answer
    if (asked !== this.asked) return
    if (count === failed) this.app.alert(networkText)
    else this.TotalCount = Number.parseInt(String(count), 10) || 0
  }

  async more(): Promise<void> {
    if ((await this.#list.more()) === 'shown') this.shown = this.asked
  }
}
