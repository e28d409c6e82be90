import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { ErrorLogFactory, type FreshRow } from './ErrorLogFactory'
import type { MessageLine } from './MessageLine'

const pageSize = 20

/** The fresh goods that were divided on one day, page by page. Shown by `FreshDivisions.vue`. */
export class FreshReport extends Part {
  inputDate: Date | null = new Date()
  /** Rows of the current page; null until some were asked for. */
  Result: FreshRow[] | null = null
  currentPage = 1
  /** The day of the rows. */
  #shownDate: Date | null = null
  readonly #line: MessageLine

  constructor(app: App, line: MessageLine) {
    super(app)
    this.#line = line
  }

  get pageCount(): number {
    return Math.ceil((this.Result?.[0]?.TOTALNUMBERCOUNT ?? 0) / pageSize)
  }

  /** The pager moves with the rows, so it never names a page that isn't shown. */
  async GetFreshDivisionData(pageIndex: number): Promise<void> {
    const { inputDate } = this
    if (!inputDate) return
    const fields = { inputDate: inputDate.toISOString(), pageIndex, pageSize }
    const reply = await this.#line.ask(this.app.use(ErrorLogFactory).GetFreshDivisionData(fields))
    if (reply) {
      this.Result = reply.Result ?? []
      this.currentPage = pageIndex
      this.#shownDate = inputDate
    } else if (!this.#line.message && inputDate !== this.#shownDate) this.Result = null
  }
}
