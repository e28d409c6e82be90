import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { failed, type Failed } from '@/services/servers/failed'
import { POSMService, type PosmCampaign } from '../shared/POSMService'

const anyPeriod = { dtmFromDate: '', dtmToDate: '' }

/** The user's first fifteen campaigns, searchable by name. */
export class POSMController extends Screen {
  /** All of the user's campaigns, whatever is searched for. Undefined until they are counted. */
  itemCount: number | Failed | undefined = undefined
  showSearch = false
  readonly search = new DebouncedSearch<PosmCampaign>({
    minimum: 0,
    keepsRows: true,
    find: (strKeyword) => {
      const page = { strKeyword, ...anyPeriod, intPageIndex: 1, intPageSize: 15, strUserLogin: this.#strUserLogin }
      return this.app.use(POSMService).getListPosm(page)
    },
  })
  readonly #strUserLogin = this.root.user?.username

  constructor(app: PageApp) {
    super(app)
    void this.#count()
    this.search.typed()
    app.life.atEnd(this.search.close)
  }

  /** Only until the first list has come. */
  get showLoading(): boolean {
    return this.search.rows === null && !this.search.hasFailed
  }

  get hasFailed(): boolean {
    return this.search.hasFailed || this.itemCount === failed
  }

  /** Asks again for the list, its count or both. */
  async retry(): Promise<void> {
    const missing = [this.search.hasFailed && this.search.search(), this.itemCount === failed && this.#count()]
    await this.app.busy(Promise.all(missing), 'Đang tải chương trình…')
  }

  async #count(): Promise<void> {
    const all = { strKeyword: '', ...anyPeriod, strUserLogin: this.#strUserLogin }
    const count = await this.app.use(POSMService).countPosm(all)
    this.itemCount = count ?? 0
  }
}
