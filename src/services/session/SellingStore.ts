import type { App } from '@/app/App'
import type { StoreInfo } from '@/app/SessionRecord'
import { Cache_StoreID, Cache_StoreInfo } from '@/app/storageKeys'
import { PersonalRecords } from './PersonalRecords'

interface ChosenStore extends StoreInfo {
  /** The session's store when this one was chosen. Earlier releases didn't keep it. */
  sessionStoreID?: number
}

/**
 * The store that the user sells for: the session's, or one chosen on this device, which holds until a session names another
 * store than at that time. The warehouse works by the session's.
 */
export class SellingStore {
  readonly #records: PersonalRecords
  /** Of the session that the online half gave; a sign-in on this device names no store. */
  #given: StoreInfo | null = null

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /** What the user chose on this device. */
  get chosen(): ChosenStore | null {
    return this.#records.getObject<ChosenStore>(Cache_StoreInfo)
  }

  get name(): string {
    return nameOf(this.app.root.STOREINFO)
  }

  choose(store: StoreInfo): void {
    const choice: ChosenStore = { ...store, sessionStoreID: this.#given?.storeIDField }
    this.#records.set(Cache_StoreID, store.storeIDField)
    this.#records.setObject(Cache_StoreInfo, choice)
    this.restore()
  }

  /** Brings it into the session, where every request finds its number and company. */
  restore(): void {
    const { root } = this.app
    const { chosen } = this
    const named = root.globals?.STOREINFO
    this.#given = named ?? this.#given
    // Who was moved to another shop sells for that one, also in a tool that demands a choice.
    if (chosen && named && chosen.sessionStoreID !== named.storeIDField) return this.choose(named)
    // Of the session's own store the choice may be an old copy.
    const isElsewhere = chosen && chosen.storeIDField !== this.#given?.storeIDField
    const store = (root.STOREINFO = isElsewhere ? chosen : this.#given)
    root.StoreName ||= this.name
    if (store && root.user) root.user.storeid = store.storeIDField
  }
}

export function nameOf(store: StoreInfo | null): string {
  return store ? `${store.storeIDField}-${store.storeShortNameField}` : ''
}
