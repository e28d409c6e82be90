import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { listOrNone } from '@/services/servers/listIn'
import { decoded, isFinished, type Suggestion } from '../rows/suggestions'
import { RemainingWork } from './RemainingWork'
import { SavedSuggestions } from './SavedSuggestions'

export const nothingToRefill = 'Không có sản phẩm cần châm hàng!'
export const startingOffline = 'Không có kết nối wifi. Hệ thống sẽ khởi tạo dữ liệu châm hàng trước đó cho bạn!'
export const nothingSaved = 'Không có sản phẩm cần châm hàng. Vui lòng kiểm tra kết nối mạng và thử lại!'
export const allRefilled = 'Hoàn tất châm hàng!'

export interface LoadRules {
  /** The rows for the work store; `listIn` and `listOrNone` read them from a reply. It rejects with what `failureText` reads. */
  request: (strStoreIDs: string, upToDate: UpToDate) => Promise<SuggestionRow[]>
  /** For rows of the server; saved ones stay in their order. */
  order: (rows: Suggestion[]) => Suggestion[]
  /** Without a network. saved: the saved suggestions serve. nothingSaved: as if there were none. refuse: no load. */
  offline: 'saved' | 'nothingSaved' | 'refuse'
  /** Who may help: those whom the server names for the first row's sub-group, or anyone. */
  helpers: 'subGroup' | 'anyone'
  /** Runs when a load has brought work. */
  loaded?: () => void
  /** Hears why the phone's queue can't be read; the worker is told anyway. */
  unreadable?: (reason: unknown) => void
}

/** Loads a screen's suggestions, once the server has all that was moved before. `ReplenishFrame.vue` shows how it went. */
export class SuggestionLoader extends Part {
  readonly work = new RemainingWork()
  /** The rows as they were loaded, in the order in which they came. */
  lsttempProduct: Suggestion[] = []
  /** A load was asked for. A screen turns it off where a return to its start needs a new one. */
  ShowData = false
  /** Why there is nothing to do. */
  ErrorMessage = ''
  readonly gate: Gate
  readonly helpers: SupportUsers
  readonly #rules: LoadRules
  #listSupportUserName: string[] = []

  constructor(app: App, rules: LoadRules) {
    super(app)
    this.#rules = rules
    this.gate = new Gate(app, {
      unreadable: (reason) => {
        this.#nothing(queueUnreadable)
        rules.unreadable?.(reason)
      },
    })
    this.helpers = new SupportUsers(app, ({ username }) =>
      rules.helpers === 'anyone' || this.#listSupportUserName.includes(String(username))
        ? undefined
        : 'User bạn chọn không có trong danh sách user hỗ trợ. Vui lòng chọn lại.',
    )
  }

  /** What is still to do. */
  get lstProduct(): Suggestion[] {
    return this.work.lstProduct
  }

  /** There is work to choose from. */
  get hasChoice(): boolean {
    return this.ShowData && this.lstProduct.length > 0
  }

  /** The load that the worker asks for. */
  initialise(): Promise<void> {
    return this.#load('first')
  }

  /** The load that follows when the chosen work is done. */
  reload(): Promise<void> {
    return this.#load('again')
  }

  async #load(turn: 'first' | 'again'): Promise<void> {
    this.ShowData = true
    const store = oneWorkStore(this.app)
    if (!store) return
    if (!this.app.root.IsOnline) return this.#loadOffline(turn)
    await this.app.busy(() => this.#loadOnline(String(store.StoreID)), 'Đang tải gợi ý châm hàng…')
  }

  #loadOffline(turn: 'first' | 'again'): void {
    const { offline } = this.#rules
    if (offline === 'refuse') {
      this.#nothing('')
      return this.app.alert('Bị rớt mạng, vui lòng kiểm tra lại đường truyền kết nối và thử lại!')
    }
    if (turn === 'first') this.app.alert(startingOffline, 'notice')
    const saved = offline === 'saved' ? this.app.use(SavedSuggestions).read() : null
    if (!saved) this.#nothing(nothingSaved)
    else if (saved.length === 0 && turn === 'again') this.#nothing(allRefilled)
    else this.#offer(saved, (rows) => rows)
  }

  async #loadOnline(strStoreIDs: string): Promise<void> {
    // Whatever comes of it, the old rows are not offered again: they may have been moved.
    this.#nothing('')
    const upToDate = await this.gate.open()
    if (!upToDate) return
    let rows: Suggestion[]
    try {
      rows = (await this.#rules.request(strStoreIDs, upToDate)).map(decoded)
    } catch (failure) {
      return this.#nothing(failureText(failure))
    }
    this.#offer(rows, this.#rules.order)
    const [first] = this.lstProduct
    if (first && this.#rules.helpers === 'subGroup') await this.#loadHelpers(first)
  }

  #offer(rows: Suggestion[], order: LoadRules['order']): void {
    const open = rows.filter((row) => !isFinished(row))
    if (open.length === 0) return this.#nothing(nothingToRefill)
    this.lsttempProduct = open
    this.work.lstProduct = order([...open])
    this.ErrorMessage = ''
    this.#rules.loaded?.()
  }

  #nothing(why: string): void {
    this.work.lstProduct = []
    this.lsttempProduct = []
    this.ErrorMessage = why
  }

  async #loadHelpers({ SUBGROUPID }: Suggestion): Promise<void> {
    try {
      const reply = await this.app.use(AddProductLocationFactory).GetUserSuppor({ strSubGroupID: SUBGROUPID })
      this.#listSupportUserName = listOrNone<{ USERNAME: unknown }>(reply, 'ListUser').map((row) =>
        String(row.USERNAME),
      )
    } catch (failure) {
      this.app.alert(failureText(failure))
    }
  }
}
