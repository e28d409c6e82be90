import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { POSMService, type PosmCampaign } from '../shared/POSMService'

const anyPeriod = { dtmFromDate: '', dtmToDate: '' }

/** The user's first fifteen campaigns, searchable by name. */
export class POSMController extends Screen {
  /** All of the user's campaigns, whatever is searched for. */
  itemCount = 0
  showSearch = false
  readonly search = new DebouncedSearch<PosmCampaign>({ minimum: 0, find: (keyword) => this.#find(keyword) })
  readonly #strUserLogin = this.root.user?.username

  constructor(app: App) {
    super(app)
    void this.#count()
    this.search.typed()
    this.atEnd(this.search.close)
  }

  /** Only until the first list has come. */
  get showLoading(): boolean {
    return this.search.rows === null
  }

  async #count(): Promise<void> {
    const all = { strKeyword: '', ...anyPeriod, strUserLogin: this.#strUserLogin }
    this.itemCount = (await this.app.use(POSMService).countPosm(all)) ?? 0
  }

  /** A search without a match leaves the list as it is. */
  async #find(strKeyword: string): Promise<PosmCampaign[]> {
    const page = { strKeyword, ...anyPeriod, intPageIndex: 1, intPageSize: 15, strUserLogin: this.#strUserLogin }
    const rows = await this.app.use(POSMService).getListPosm(page)
    return rows?.length ? rows : (this.search.rows ?? [])
  }
}
