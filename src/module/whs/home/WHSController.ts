import { watch } from 'vue'
import type { PageApp } from '@/app/App'
import { failureText, unreadableText } from '@/app/failures'
import type { MenuItem, MenuProject, WorkStore } from '@/app/RootState'
import { Screen } from '@/app/Screen'
import { NormaliseString } from '@/lib/text'
import { listIn, readList } from '@/services/servers/listIn'
import type { LogisticApiResponse } from '@/services/servers/logisticsApi'
import { WHSService } from '@/services/servers/WHSService'
import { LastAnswers, type Answered } from '@/services/session/LastAnswers'
import { MenuHistory } from '@/services/session/MenuHistory'
import { OnlineApp } from '@/services/session/OnlineApp'
import { WorkStores } from '@/services/session/WorkStores'

/** The distribution centre whose users choose the stores that they work for, and the stores that they choose from. */
const storeWithChoice = 1488
const storesToChoose = [1488, 1522]

/** Missing tools are asked for again by themselves. */
const retryAfter = 10_000

/** The entry to the warehouse tools: the stores that the user works for, and the tools that they may use. */
export class WHSController extends Screen {
  /** The checked work stores, "1488-Kho Bình Dương", joined. */
  WorkStore = ''
  /** Tools as shown: most used first, or those that the filter finds. */
  lstMenuFilter: MenuItem[] = []
  /** The stores or their menu are on the way. */
  IsLoadMenu = false
  /** Never: the built-in stores stand in. */
  stores: Answered = 'now'
  menu: Answered = 'now'
  /** Why there is none, for the worker. */
  menuFailure = ''
  filtertext = ''

  constructor(app: PageApp) {
    super(app)
    this.root.IsChooseWorkStore = false
    void this.Initialize()
    const retryOnline = (isOnline: boolean) => void (isOnline && this.#lacks(['before', 'never']) && this.retry())
    app.life.atEnd(watch(() => this.root.IsOnline, retryOnline))
    const lacksTools = () => this.hasFailed && !this.isChoosing && !this.hasTools
    const retryWhileLacking = watch(lacksTools, (lacks, _, onCleanup) => {
      if (lacks) onCleanup(app.life.after(retryAfter, () => void this.retry()))
    })
    app.life.atEnd(retryWhileLacking)
  }

  async Initialize(): Promise<void> {
    const stores = this.app.use(WorkStores)
    // Meanwhile the last answer goes on serving.
    this.IsLoadMenu = this.stores !== 'before'
    this.stores = await stores.loadOrBuiltIn()
    this.IsLoadMenu = false
    stores.mark()
    stores.save()
    await this.StartWHS(false)
  }

  /** Something is missing that the page has asked for. */
  get hasFailed(): boolean {
    return this.#lacks(['never'])
  }

  /** They are shown, unless they are on the way. */
  get hasTools(): boolean {
    return this.root.IsChooseWorkStore && this.menu !== 'never'
  }

  /** While stores are being chosen no menu is missing. */
  #lacks(answered: Answered[]): boolean {
    if (this.IsLoadMenu) return false
    return answered.includes(this.stores) || (answered.includes(this.menu) && this.root.IsChooseWorkStore)
  }

  /** Loads what the server hasn't given. Chosen stores stay so, unless their list itself is loaded. */
  retry(): Promise<void> {
    if (this.stores !== 'now') return this.Initialize()
    this.#markUnlessChosen()
    return this.StartWHS(false)
  }

  get canChoose(): boolean {
    return this.root.globals?.STOREINFO?.storeIDField === storeWithChoice
  }

  get isChoosing(): boolean {
    return this.canChoose && !this.root.IsChooseWorkStore
  }

  get choices(): WorkStore[] {
    return this.root.ListWorkStore.filter(({ StoreID }) => storesToChoose.includes(StoreID))
  }

  ChangeStore(): void {
    this.#markUnlessChosen()
    this.root.IsChooseWorkStore = !this.root.IsChooseWorkStore
  }

  ChooseWorkStore(store: WorkStore): void {
    store.Checked = !store.Checked
    this.app.$localstorage.setTwice('ListWorkStoreChoose', this.root.ListWorkStore)
  }

  /** Takes the checked stores and loads the menu. */
  async StartWHS(isShowAlert: boolean): Promise<void> {
    const stores = this.app.use(WorkStores)
    this.root.IsChooseWorkStore = this.root.ListWorkStore.some((store) => store.Checked)
    if (!this.root.IsChooseWorkStore) {
      if (isShowAlert) this.app.alert('Vui lòng chọn kho làm việc để tiếp tục.')
      return
    }
    this.root.StoreName = stores.names(', ')
    this.WorkStore = stores.names(',')
    await this.#loadMenu()
  }

  /** The sync engine loads the list too, and leaves it without a check. */
  #markUnlessChosen(): void {
    if (!this.root.ListWorkStore.some(({ Checked }) => Checked)) this.app.use(WorkStores).mark()
  }

  async #loadMenu(): Promise<void> {
    if (this.menu !== 'before') {
      this.root.lstMenuModel = this.lstMenuFilter = []
      this.IsLoadMenu = true
    }
    this.menuFailure = ''
    const { currentUser, STOREINFO } = this.root.globals ?? {}
    const fields = { strUsername: currentUser!.UserName, strStoreIDs: STOREINFO!.storeIDField }
    const request = this.app.use(WHSService).LoadMenuMobileApp(fields)
    this.menu = await this.app
      .use(LastAnswers)
      .ask('Cache_LoadMenuMobileApp', request, (reply) => this.#show(listIn(reply, 'lstMenuModel')))
      .catch((failure: LogisticApiResponse) => {
        console.warn('Lỗi lấy danh sách menu ' + (failure.MessageDetail ?? failure.Message))
        this.menuFailure = failureText(failure) || unreadableText
        return 'never'
      })
    this.IsLoadMenu = false
  }

  #show(projects: MenuProject[]): void {
    this.root.globalProperties.lstMenu = projects
    this.root.lstMenuModel = readList(projects[0]?.MenuList)
    const visits = this.app.use(MenuHistory).read()
    this.lstMenuFilter = this.root.lstMenuModel
      .map((item) => ({ ...item, ViewCount: visits.find(({ MenuID }) => MenuID === item.MenuID)?.ViewCount ?? 0 }))
      .sort((one, other) => other.ViewCount - one.ViewCount)
    if (this.filtertext) this.FilterMenu()
  }

  /** For every change of the filter text. Accents and blanks don't count. */
  FilterMenu(): void {
    const wanted = NormaliseString(this.filtertext)
    this.lstMenuFilter = this.root.lstMenuModel.filter(({ MenuName }) => NormaliseString(MenuName).includes(wanted))
  }

  /** Opens a tool of this app, in the history place of this page. One that works for a single store sees to that itself. */
  goWHSByPageUrl(url: string): void {
    if (this.app.use(WorkStores).checked().length > 0) return this.app.pages.replace(url.toLowerCase())
    this.app.alert('Vui lòng chọn kho làm việc để tiếp tục.')
    this.root.IsChooseWorkStore = false
  }

  /** Opens a page of the online half. */
  RetunToOnlineApp(url: string): void {
    this.app.use(OnlineApp).openWhenOnline(url)
  }
}
