import type { App } from '@/app/App'
import { LocalStorage } from '@/app/LocalStorage'
import { OverflowingStore } from '@/app/OverflowingStore'
import { RoomForWork } from '@/app/RoomForWork'
import type { SessionRecord } from '@/app/SessionRecord'
import { Cache_CurrentUser } from '@/app/storageKeys'
import { PersonalStore, waitingKey } from './PersonalStore'

const formerUserKey = 'records_without_owner_of'

/**
 * What belongs to a person. Phones pass from hand to hand: nobody sees another's records, and everyone finds their own
 * again. A record that names no owner comes from a release that knew none, and is whose the session was then.
 */
export class PersonalRecords extends LocalStorage {
  /** For what must not be lost with the app: a write without room throws. */
  readonly saved: LocalStorage
  readonly #app: App
  readonly #formerUser: string
  readonly #storeOf: (named: () => string | undefined) => PersonalStore

  constructor(app: App) {
    const { root } = app
    const formerUser = formerUserOf(app)
    const user = () => root.user?.UserName
    const plain = new RoomForWork(app, app.device.localStorage)
    const storeOf = (named: () => string | undefined) => new PersonalStore(plain, named, formerUser)
    const store = storeOf(user)
    super(new OverflowingStore(store, (key) => waitingKey(key, user() ?? '')))
    this.saved = new LocalStorage(store)
    this.#app = app
    this.#storeOf = storeOf
    this.#formerUser = formerUser
  }

  /** Those of somebody who isn't signed in yet. */
  of(user: string): LocalStorage {
    return new LocalStorage(this.#storeOf(() => user))
  }

  /** For what is kept elsewhere and names its owner itself: is it this user's? */
  isOwn(owner = this.#formerUser): boolean {
    return owner !== '' && owner === this.#app.root.user?.UserName
  }
}

/** Asked once for all, before the next session replaces the record. Empty when nobody was signed in. */
function formerUserOf(app: App): string {
  const { $localstorage } = app
  const known = $localstorage.get(formerUserKey)
  if (known !== null) return known
  const name = $localstorage.getObject<SessionRecord>(Cache_CurrentUser)?.currentUser?.UserName ?? ''
  $localstorage.set(formerUserKey, name)
  return name
}
