import type { App } from '@/app/App'
import type { StoreInfo } from '@/app/SessionRecord'
import { Cache_StoreID, Cache_StoreInfo } from '@/app/storageKeys'
import { PersonalRecords } from './PersonalRecords'

/** The store that the user sells for: the one chosen on this device, else the session's. The warehouse works by the session's. */
export class SellingStore {
  readonly #records: PersonalRecords
  /** Of the session that the online half gave; a sign-in on this device names no store. */
  #given: StoreInfo | null = null

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /** What the user chose on this device. */
  get chosen(): StoreInfo | null {
    return this.#records.getObject<StoreInfo>(Cache_StoreInfo)
  }

  get name(): string {
    return nameOf(this.app.root.STOREINFO)
  }

  choose(store: StoreInfo): void {
    this.#records.set(Cache_StoreID, store.storeIDField)
    this.#records.setObject(Cache_StoreInfo, store)
    this.restore()
  }

  /** Brings it into the session, where every request finds its number and company. */
  restore(): void {
    const { root } = this.app
    this.#given = root.globals?.STOREINFO ?? this.#given
    const store = (root.STOREINFO = this.chosen ?? this.#given)
    root.StoreName ||= this.name
    if (store && root.user) root.user.storeid = store.storeIDField
  }
}

export function nameOf(store: StoreInfo | null): string {
  return store ? `${store.storeIDField}-${store.storeShortNameField}` : ''
}
