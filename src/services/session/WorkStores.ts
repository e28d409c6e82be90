import type { App } from '@/app/App'
import type { WorkStore } from '@/app/RootState'
import { Cache_CurrentUser } from '@/app/storageKeys'
import { readJson } from '@/lib/readJson'
import { accepted, readList } from '../servers/listIn'
import { WHSService, type StoreSettingsReply } from '../servers/WHSService'
import { LastAnswers, type Answered } from './LastAnswers'
import { nameOf, SellingStore } from './SellingStore'
import { Session } from './Session'

const question = 'Cache_WHSStoreGROVIGet'

/** Distribution centres to fall back on when the server can't name them. */
const builtInStores = [1488, 1522, 3240, 3241, 3242, 3838, 4173, 4100, 4089, 4174]

/** The distribution centres that the user works for, and what is switched on for them. */
export class WorkStores {
  constructor(readonly app: App) {}

  /** At start: loads behind the database dialog, falls back on the built-in list, marks and keeps it. */
  async InitWorkStore(): Promise<void> {
    const { root, popups, $localstorage } = this.app
    root.globals = $localstorage.getObject(Cache_CurrentUser)
    this.app.use(Session).applyChoices()
    popups.turnOn('modalInitDB')
    await this.loadOrBuiltIn()
    popups.turnOff('modalInitDB')
    this.mark()
    if (root.globals?.STOREINFO) this.save()
  }

  /** Loads the list. When the server has never given one, the built-in one stands in. No row is checked. */
  async loadOrBuiltIn(): Promise<Answered> {
    try {
      return await this.InitStoreGROVIOffline()
    } catch {
      this.app.root.ListWorkStore = this.builtIn()
      return 'never'
    }
  }

  /** Waits for a new list, however slow the server is; rejects when none comes. */
  async loadAnew(): Promise<void> {
    this.app.$localstorage.remove('lstStoreGROVIOffline')
    if ((await this.InitStoreGROVIOffline(120_000)) !== 'now') throw new Error('no new list')
  }

  /** Loads the work stores and the per-store settings; rejects when there is no list to take. */
  async InitStoreGROVIOffline(wait?: number): Promise<'now' | 'before'> {
    const { root, config } = this.app
    const session = root.globals
    config.objUser = session?.currentUser ?? {}
    config.storeIDField = String(session?.STOREINFO?.storeIDField ?? '')
    if (session?.currentUser?.BearerToken) config.LogisticAPIAuthenKey = session.currentUser.BearerToken

    root.isLoadingInitDBError = true
    const last = this.app.use(LastAnswers).last<StoreSettingsReply>(question)
    if (last) this.#applySettings(last)
    else {
      this.#resetSettings()
      this.app.$localstorage.remove('lstStorePackageDelivery')
    }
    root.ProcessRunnig = 'Đang khởi tạo danh sách siêu thị dưới Offline'
    const request = this.app.use(WHSService).WHSStoreGROVIGet({ strStoreIDs: config.storeIDField || '-1' })
    let isLate = false
    const take = (reply: StoreSettingsReply) => {
      this.#applySettings(accepted(reply))
      // The user may have chosen stores by then.
      const chosen = isLate ? root.ListWorkStore.filter(({ Checked }) => Checked) : []
      this.#list(reply.lstGROVIOfflineStoreBO, chosen)
    }
    try {
      return await this.app.use(LastAnswers).ask(question, request, take, wait)
    } finally {
      isLate = true
      root.isLoadingInitDBError = false
    }
  }

  #list(stores: { STOREID: number; STORENAME: string }[], chosen: WorkStore[]): void {
    if (stores.length === 0) throw new Error('Danh sách trả về rỗng. Hãy kiểm tra lại dữ liệu!')
    const { root, $localstorage } = this.app
    root.ListWorkStore = stores.map((row) => ({
      ...row,
      StoreID: row.STOREID,
      StoreName: row.STORENAME,
      Checked: chosen.some(({ StoreID }) => StoreID === row.STOREID),
    }))
    $localstorage.setTwice('lstStoreGROVIOffline', root.ListWorkStore)
  }

  #resetSettings(): void {
    const { root } = this.app
    root.lstStorePackageDelivery = root.lstStoreNewTool = root.lstStoreNewToolAddProduct = ''
    root.UserPushMessageByList = root.StorePushMessageByList = root.strActiveSealPackageStore = ''
    root.objPropertiesPackage = { WEIGHT: 50, VOLUME: 0.08 }
  }

  #applySettings(reply: StoreSettingsReply): void {
    const { root } = this.app
    this.#resetSettings()
    Object.assign(root.objPropertiesPackage, readJson(reply.objPropertiesPackage || 'null'))
    root.lstStorePackageTool = reply.lstStorePackageTool ?? ''
    root.lstStoreTestLine = reply.lstStoreTestLine ?? ''
    root.strStoreTestSeal = reply.strStoreTestSeal ?? ''
    root.isOffOldTool = reply.isOffOldTool
    root.strActiveSealPackageStore = reply.strActiveSealPackageStore ?? ''
    root.UserPushMessageByList = reply.lstUserPushMessageByList ?? ''
    root.StorePushMessageByList = reply.lstStorePushMessageByList ?? ''
    root.lstStoreNewTool = reply.lstStoreNewTool || ',,'
    root.lstStoreNewToolAddProduct = reply.lstStoreNewToolAddProduct || ',,'
    const [delivery] = readList<{ LSTSTOREID: string }>(reply.lstStorePackageDelivery)
    if (delivery) {
      root.lstStorePackageDelivery = `,${delivery.LSTSTOREID},`
      this.app.$localstorage.setObject('lstStorePackageDelivery', root.lstStorePackageDelivery)
    }
  }

  /** Takes the shops that get green boxes as they were kept last: a list that comes empty doesn't end them. */
  restorePackageDelivery(): void {
    const { root } = this.app
    root.lstStorePackageDelivery = this.app.$localstorage.getObject<string>('lstStorePackageDelivery') ?? ',,'
  }

  builtIn(): WorkStore[] {
    return builtInStores.map((StoreID) => ({
      StoreID,
      StoreName: this.app.settings.storeNames[StoreID] ?? '',
      Checked: false,
    }))
  }

  /** Checks the session's own store in the list and writes the header's texts: the work stores, or else the selling store. */
  mark(): void {
    const { root } = this.app
    const store = root.globals?.STOREINFO
    root.FullName = root.Imposible_Fullname || (root.globals?.currentUser?.FullName ?? '')
    for (const row of root.ListWorkStore) row.Checked ||= row.StoreID === store?.storeIDField
    const workStores = this.names(', ')
    root.StoreName = workStores || this.app.use(SellingStore).name
    root.StoreMessageError =
      store && !workStores
        ? `Kho ${nameOf(store)} không thuộc kho khai báo trong chức năng KALTU - OfflineApp. ` +
          'Vui lòng chuyển Online và đổi lại kho'
        : ''
  }

  /** The checked stores of the list, "1488-Kho Bình Dương", joined. */
  names(separator: string): string {
    return this.app.root.ListWorkStore.filter((row) => row.Checked)
      .map((row) => `${row.StoreID}-${row.StoreName}`)
      .join(separator)
  }

  /** Keeps the list for the warehouse tools. */
  save(): void {
    this.app.$localstorage.setTwice('ListWorkStore', this.app.root.ListWorkStore)
  }

  /** The device keeps a list of them, with or without a checked one. */
  get isListed(): boolean {
    return this.app.$localstorage.get('ListWorkStore') !== null
  }

  /** The stores that the warehouse tools work for, as they were kept last. Throws when the list can't be read. */
  checked(): WorkStore[] {
    const text = this.app.$localstorage.getObject<unknown>('ListWorkStore')
    return (JSON.parse(typeof text === 'string' ? text : '[]') as WorkStore[]).filter((row) => row.Checked === true)
  }
}
