import { ReactiveState } from '@/app/ReactiveState'
import { failed, type Failed } from '@/services/servers/failed'

/** Asks for one page. `shown`: the rows that it will follow. */
export type FetchPage<Row> = (page: number, shown: Row[]) => Promise<Row[] | Failed>

/** `outdated`: another request counts in its place, and the caller has nothing to do. */
export type PageOutcome = 'shown' | 'failed' | 'outdated'

/** A list that grows by "Xem thêm". Only the latest request counts, and one that fails leaves the rows as they are. */
export class PagedList<Row> extends ReactiveState {
  rows: Row[] = []
  /** Which kind of page is on its way. */
  loading: 'first' | 'more' | null = null
  /** How many pages of the latest `load` are shown. */
  pages = 0
  /** The page that was asked for last didn't come. */
  hasFailed = false
  readonly #firstPage: number
  /** How many pages are to be shown. */
  #wanted = 1
  /** The rows of the pages that came; `rows` may show others in their place. */
  #received: Row[] = []
  #fetch: FetchPage<Row> | undefined
  #latest = 0

  /** `firstPage`: the number under which the server knows the page to begin with. */
  constructor(firstPage: number) {
    super()
    this.#firstPage = firstPage
  }

  /**
   * Starts anew, with so many pages one after another. The further ones come from the same `fetch`, so that they belong to
   * the same search.
   */
  load(fetch: FetchPage<Row>, pages = 1): Promise<PageOutcome> {
    this.#fetch = fetch
    this.pages = 0
    this.#wanted = pages
    return this.#request(fetch)
  }

  /** The next page, or those that failed once more. While a page is on its way no second one is asked for. */
  async more(): Promise<PageOutcome> {
    if (!this.#fetch || this.loading) return 'outdated'
    if (this.pages === this.#wanted) this.#wanted++
    return this.#request(this.#fetch)
  }

  async #request(fetch: FetchPage<Row>): Promise<PageOutcome> {
    const turn = ++this.#latest
    this.hasFailed = false
    try {
      while (this.pages < this.#wanted) {
        const before = this.pages === 0 ? [] : this.#received
        this.loading = this.pages === 0 ? 'first' : 'more'
        const rows = await fetch(this.#firstPage + this.pages, before)
        if (turn !== this.#latest) return 'outdated'
        this.hasFailed = rows === failed
        if (rows === failed) return 'failed'
        this.rows = this.#received = [...before, ...rows]
        this.pages++
        // Nothing is expected behind an empty page. A press asks there all the same.
        if (rows.length === 0) this.#wanted = this.pages
      }
      return 'shown'
    } finally {
      if (turn === this.#latest) this.loading = null
    }
  }
}
