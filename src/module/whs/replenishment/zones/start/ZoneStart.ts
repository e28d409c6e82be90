import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { Id, ProcessRow } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { accepted, listOrNone } from '@/services/servers/listIn'
import { firstInShelfOrder } from '../../shared/rows/rowOrder'
import { decoded } from '../../shared/rows/suggestions'
import type { WorkArea } from '../../shared/rows/workAreas'
import { SavedSuggestions } from '../../shared/start/SavedSuggestions'
import { nothingSaved, nothingToRefill, startingOffline } from '../../shared/start/SuggestionLoader'
import { urgencyOf, type ZoneRow } from '../ZoneRow'
import type { ZoneSwitches } from './ZoneSwitches'

interface AreaRow {
  PARENTLOCATIONID: Id
  PARENTLOCATIONSYMBOL: string
  TOTALPRODUCT: number
  PRIORITY?: number
}

/** No zone type: the server is to work out suggestions for the shelves that come first. */
export const suggestPriority = 'SUGGESTPRIORITYLOCATION'

const loadingAreas = 'Đang tải khu cần châm hàng…'

interface StartRules {
  gate: Gate
  switches: ZoneSwitches
  /** Back to the start buttons. */
  reset: () => Promise<void>
}

/** The areas of a zone type that have work, and the user's work in one of them. `ReplenishFrame.vue` shows how it went. */
export class ZoneStart extends Part {
  /** A start button was pressed. */
  ShowData = false
  /** Of that button, for every later load. "6": the shelves that come first; "-1": all. */
  strZoneType?: string
  lstLocation: WorkArea[] = []
  /** Why no area is listed. */
  ErrorMessage = ''
  /** The area that was tapped last. */
  selection: Id[] = []
  /** The same, unless a second tap took its tick away: then the server is asked without an area. */
  ticked: Id[] = []
  readonly #rules: StartRules

  constructor(app: App, rules: StartRules) {
    super(app)
    this.#rules = rules
  }

  get #factory() {
    return this.app.use(AddProductLocationFactory)
  }

  /** There are areas to choose from. */
  get hasChoice(): boolean {
    return this.ShowData && this.lstLocation.length > 0
  }

  clear(): void {
    this.ShowData = false
    this.#nothing('')
    this.selection = []
    this.ticked = []
  }

  /** A start button. */
  async initialise(type?: string): Promise<void> {
    if (this.app.root.IsOnline && type !== suggestPriority) await this.#rules.switches.askUnlessAnswered()
    await this.#start(type)
  }

  async #start(type?: string): Promise<void> {
    this.clear()
    this.ShowData = true
    const store = oneWorkStore(this.app)
    if (!store) return
    if (!this.app.root.IsOnline) return this.#startOffline()
    if (type === suggestPriority) return this.#suggestPriority(String(store.StoreID))
    this.strZoneType = this.#rules.switches.IsMergeAddProductAlphabelt ? '-1' : type
    const unreadable = () => (this.ErrorMessage = queueUnreadable)
    const upToDate = await this.#rules.gate.open({ unreadable })
    if (upToDate) await this.app.busy(this.#loadAreas(String(store.StoreID), upToDate), loadingAreas)
    else if (!this.ErrorMessage) await this.#rules.reset()
  }

  /** Back to the start buttons, and on from there with the same one: only then is it known how the store works. */
  restart(): Promise<void> {
    return this.app.busy(async () => {
      await this.#rules.reset()
      await this.#start(this.strZoneType)
    }, loadingAreas)
  }

  SelectLocation(id: Id): void {
    this.selection = [id]
    this.ticked = this.ticked.includes(id) ? [] : [id]
  }

  /** The first row of the user's request process in the chosen area. Undefined, and a text for the worker, without one. */
  async nextWork(upToDate: UpToDate): Promise<{ row: ZoneRow; isOnline: boolean } | undefined> {
    const storeId = this.app.root.globals!.STOREINFO!.storeIDField
    const fields = {
      strUsername: this.app.root.UserName,
      strStoreIDs: String(storeId),
      listParentLocationID: this.ticked[0] ?? null,
      strZoneType: this.strZoneType,
    }
    const request = this.#factory.GetRequestStockProcessForUser(fields, upToDate)
    try {
      const reply = await this.app.busy(request, 'Đang tải gợi ý châm hàng…')
      if (reply?.IsError) return void this.app.alert(failureText(reply))
      const rows = listOrNone<ProcessRow>(reply, 't').map((row, at) => (at === 0 ? { ...row, PICKEDQUANTITY: 0 } : row))
      const first = firstInShelfOrder(rows, storeId)
      if (first) return { row: decoded(first), isOnline: Boolean(reply.isOnline) }
    } catch (failure) {
      return void this.#nothing(failureText(failure))
    }
    this.app.alert('Không có sản phẩm cần châm. Vui lòng chọn khu khác!', 'notice')
    await this.restart()
  }

  /** Each product has to come from the server, so saved suggestions start no work. */
  async #startOffline(): Promise<void> {
    this.app.alert(startingOffline, 'notice')
    const saved = this.app.use(SavedSuggestions).read()
    if (saved?.length) return this.#rules.reset()
    this.#nothing(saved ? nothingToRefill : nothingSaved)
    if (saved) this.app.alert(nothingToRefill, 'notice')
  }

  async #suggestPriority(strStoreIDs: string): Promise<void> {
    const upToDate = await this.#rules.gate.open()
    if (upToDate) {
      const fields = { strStoreIDs, strUsername: this.app.root.UserName }
      const request = this.#factory.SuggestPriorityLocation(fields, upToDate).then(accepted)
      if (await answerOf(this.app, request, 'Đang gợi ý châm hàng kệ ưu tiên…'))
        this.app.alert('Hoàn tất gợi ý châm hàng kệ ưu tiên!', 'success')
    }
    await this.#rules.reset()
  }

  async #loadAreas(strStoreIDs: string, upToDate: UpToDate): Promise<void> {
    try {
      const reply = await this.#factory.WHSRequestStockGetByStore(
        { strStoreIDs, strZoneType: this.strZoneType },
        upToDate,
      )
      this.lstLocation = listOrNone<AreaRow>(reply, 'Data').map((area) => ({
        id: area.PARENTLOCATIONID,
        name: area.PARENTLOCATIONSYMBOL,
        CountProduct: area.TOTALPRODUCT,
        WarningLevel: urgencyOf(area),
      }))
    } catch (failure) {
      return this.#nothing(failureText(failure))
    }
    if (this.lstLocation.length > 0) return
    this.#nothing(nothingToRefill)
    this.app.alert(nothingToRefill, 'notice')
  }

  #nothing(why: string): void {
    this.lstLocation = []
    this.ErrorMessage = why
  }
}
