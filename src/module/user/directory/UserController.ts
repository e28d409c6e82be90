/*
 * Searches the staff directory and holds what its screen shows. A change of the keyword waits for
 * a pause in typing, while a new search type, store or choice of departments leads straight to the
 * test whether there is anything to narrow the search by. If there is, the request is built from
 * the fields of the current type alone and its pages go into the list; if not, the results are
 * hidden.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import type { StoreInfo } from '@/app/SessionRecord'
import { PagedList } from '@/controls/lists/PagedList'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { DepartmentChoice, searchedDepartments } from '@/controls/search/DepartmentChoice'
import { StoreService } from '@/module/common/shared/lookups'
import { UserService, type UserRecord } from '@/services/servers/UserService'

export const byKeyword = 1
export const byStore = 0
const RowspPage = 10

/** The staff directory: people by keyword and departments, or by store. */
export class UserController extends Screen {
  searchtype: typeof byKeyword | typeof byStore = byKeyword
  keyword = ''
  store: StoreInfo | undefined = undefined
  /** How many departments the last search named. */
  totalDep = 0
  showListResult = false
  readonly list = new PagedList<UserRecord>(1)
  readonly departments = new DepartmentChoice(this.app, searchedDepartments)
  readonly stores = new DebouncedSearch<StoreInfo>({
    minimum: 1,
    find: (strKeyword) => this.app.use(StoreService).Search({ strKeyword }),
  })
  #cancelPause = () => {}

  constructor(app: PageApp) {
    super(app)
    this.departments.clear()
  }

  /** The last page was a full one. */
  get showLoadMore(): boolean {
    // With ten rows a page, 20 rows at two pages may have more behind them, while 17 can't.
    return this.list.rows.length === this.list.pages * RowspPage
  }

  /** For every change of the keyword. */
  searchUser(): void {
    this.#cancelPause()
    // A further change drops the pause before it, so the search runs only after 500 ms without
    // one.
    this.#cancelPause = this.app.life.after(500, this.searchIfNarrowed)
  }

  chooseType(searchtype: typeof this.searchtype): Promise<void> {
    this.searchtype = searchtype
    return this.searchIfNarrowed()
  }

  chooseStore(store: StoreInfo): Promise<void> {
    this.store = store
    this.stores.clear()
    return this.searchIfNarrowed()
  }

  async chooseDepartments(): Promise<void> {
    if (await this.departments.ask()) await this.searchIfNarrowed()
  }

  /** With nothing to search by, nobody is listed. */
  async searchIfNarrowed(): Promise<void> {
    // A keyword of mere spaces trims to an empty text, which leaves the decision to the
    // departments. The store counts only in a search by store.
    const narrowing =
      this.searchtype === byStore ? this.store?.storeIDField : this.keyword.trim() || this.departments.text
    if (narrowing) return this.GetUserTimeKeeping()
    this.totalDep = 0
    this.showListResult = false
  }

  /** Searches at once; with nothing to search by, that lists everyone. */
  async GetUserTimeKeeping(): Promise<void> {
    const isByKeyword = this.searchtype === byKeyword
    // Taken before the request, so each page that the callback below asks for belongs to the same
    // search, even if the fields change meanwhile.
    const search = isByKeyword
      ? { strSearchString: this.keyword.trim(), intDepartmentID: this.departments.text, strStoreList: '' }
      : { strSearchString: '', intDepartmentID: '', strStoreList: this.store?.storeIDField ?? '' }
    // A search that is still waiting would only repeat this one a moment later.
    this.#cancelPause()
    this.stores.close()
    this.totalDep = isByKeyword ? this.departments.departments.length : 0
    this.showListResult = true
    const service = this.app.use(UserService)
    await this.list.load((PageNumber) => service.searchUser({ ...search, PageNumber, RowspPage }))
  }
}
