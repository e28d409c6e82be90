import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { PagedList, type PageOutcome } from '@/controls/lists/PagedList'
import type { Failed } from '@/services/servers/failed'
import { OldProductService } from '../shared/OldProductService'
import type { OldProductRow } from '../shared/records'
import { storedPhoto } from '../shared/storedPhoto'
import { RememberedSearch } from './RememberedSearch'

const intRecordPerpage = 10

/** The returned devices of the user's store, ten at a time. */
export class OldProductController extends Screen {
  readonly #memory = this.app.use(RememberedSearch)
  strTextSearch = this.#memory.productOldKeyWork
  Status = this.#memory.status
  CatStatus = this.#memory.catStatus
  readonly list = new PagedList<OldProductRow>(0)
  /** The search that a filter started is running. */
  isDisabled = false
  /** The search with which the page opens doesn't say that it found nothing. */
  private hasAsked = false

  constructor(app: PageApp) {
    super(app)
    void this.#search()
  }

  /** How many devices "Xem thêm" can still bring. */
  get remaining(): number {
    const { rows, pages } = this.list
    return (rows[0]?.TOTALRECORD ?? 0) - pages * intRecordPerpage
  }

  get showNoResult(): boolean {
    const { loading, hasFailed, rows } = this.list
    return this.hasAsked && !loading && !hasFailed && rows.length === 0
  }

  async searchOldProduct(): Promise<void> {
    if (!this.strTextSearch.trim()) return
    this.hasAsked = true
    await this.#search()
  }

  async changeStatus(): Promise<void> {
    if (this.list.loading) return
    this.hasAsked = this.isDisabled = true
    await this.#search()
    this.isDisabled = false
  }

  async loadMoreOldProduct(): Promise<void> {
    await this.#remember(() => this.list.more())
  }

  /** Empty: no picture at all. */
  thumbnail({ REPRESENTIMAGE }: OldProductRow): string {
    if (typeof REPRESENTIMAGE !== 'string') return 'images/imagupload.png'
    return REPRESENTIMAGE && storedPhoto(this.app, 'Thumbnail', REPRESENTIMAGE)
  }

  async #search(): Promise<void> {
    this.list.rows = []
    await this.#remember(() => this.list.load((page) => this.#fetch(page)))
  }

  /** Once the first page has brought devices, be it at the second try. */
  async #remember(ask: () => Promise<PageOutcome>): Promise<void> {
    const asked = { productOldKeyWork: this.strTextSearch, status: this.Status, catStatus: this.CatStatus }
    const isShown = (await ask()) === 'shown'
    if (isShown && this.list.pages === 1 && this.list.rows.length > 0) Object.assign(this.#memory, asked)
  }

  /** Every page is asked for with what the box and the filters hold at that moment. */
  #fetch(intCurrentPage: number): Promise<OldProductRow[] | Failed> {
    const user = this.root.user
    return this.app.use(OldProductService).searchOldProduct({
      intStoreID: user?.storeid,
      strTextSearch: this.strTextSearch.trim(),
      intCategoryId: this.CatStatus,
      intCurrentPage,
      intRecordPerpage,
      strUserLogin: user?.username,
      intStatus: this.Status,
    })
  }
}
