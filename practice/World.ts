import { foldVietnamese } from '@/lib/text'
import type { PulledRow } from '@/module/offlineapp/OfflineBusinessApi'
import type { StoreSettingsReply } from '@/services/servers/WHSService'
import { sampleOrders } from './common/orders'
import { samplePeople, sampleStores, type Person } from './common/people'
import { ReceivedWork } from './common/ReceivedWork'
import { remember } from './common/remember'
import { sampleWarehouse } from './common/sampleWarehouse'
import { newSession, type Session } from './common/session'
import { stockStatements } from './common/stockStatements'

/**
 * What the practice servers know and remember: one object for a run, lost when it ends. Its fields are what all areas
 * share; what one area knows is a class of that area, which `use` gives.
 */
export class World {
  /** People who can sign in, by user name. */
  users = samplePeople()

  stores = sampleStores()

  /** What is switched on for which stores and users, as it is sent: ids framed by commas, ",-1," for all. */
  storeSettings: Partial<StoreSettingsReply> = {
    objPropertiesPackage: JSON.stringify({ WEIGHT: 50, VOLUME: 0.08 }),
    /** Shops whose orders travel in green boxes. */
    lstStorePackageDelivery: JSON.stringify([{ LSTSTOREID: '501' }]),
    lstStorePackageTool: ',1488,',
    lstStoreTestLine: '',
    strStoreTestSeal: '',
    strActiveSealPackageStore: '',
    lstUserPushMessageByList: '',
    lstStorePushMessageByList: ',1522,',
  }

  /** Places, products and stock of store 1488. */
  warehouse = sampleWarehouse()

  /** What the shops have ordered. */
  orders = sampleOrders(this.warehouse)

  /** Version of the data; a device with another one is offered a whole new database. */
  dataVersion = 1
  /** Last change that came before that version: who stands behind it needs the whole database. */
  dataVersionStart = 0

  /** Changes of the warehouse data since that version, which the devices pull. */
  published: PulledRow[] = []

  /** What the devices have sent, and what goes wrong with it next. */
  received = new ReceivedWork((step) => this.change(step))

  /** Everyone who signed in during this run. */
  sessions: Session[] = []

  /** Keys agreed on with the app, by the id of their exchange. */
  keys = new Map<string, string>()

  readonly #states = new Map<unknown, unknown>()
  #isChanging = false

  /** The one instance of an area's state, made when it is first asked for. */
  use<State>(State: new (world: World) => State): State {
    if (!this.#states.has(State)) this.#states.set(State, new State(this))
    return this.#states.get(State) as State
  }

  /** Makes a new version of the warehouse data, which every device is offered as a whole. */
  renewData(): void {
    this.dataVersion++
    this.dataVersionStart = this.published.at(-1)?.PULLDETAILID ?? 0
  }

  /**
   * Runs a step, all of it or nothing, and tells the phones what lies where then. When it throws, the warehouse, the
   * orders and the state of every area are as before, except for `#private` fields.
   */
  change(step: () => void): void {
    const restore = remember([this.warehouse, this.orders, this.#states], [this, this.received])
    const stock = this.warehouse.stock.map((row) => ({ ...row }))
    const isInner = this.#isChanging
    this.#isChanging = true
    try {
      step()
    } catch (error) {
      restore()
      throw error
    } finally {
      this.#isChanging = isInner
    }
    if (!isInner) this.#publish(stockStatements(stock, this.warehouse.stock))
  }

  #publish(statements: string[]): void {
    const PULLID = (this.published.at(-1)?.PULLID ?? 0) + 1
    for (const SQLSTATEMENT of statements) {
      const PULLDETAILID = (this.published.at(-1)?.PULLDETAILID ?? 0) + 1
      this.published.push({ PULLDETAILID, PULLID, CREATEDDATE: new Date().toISOString(), SQLSTATEMENT })
    }
  }

  /** People whose user name or name holds the keyword, whatever its accents. */
  findPeople(keyword: string): Person[] {
    return [...this.users.values()].filter(({ UserName, FullName }) =>
      foldVietnamese(`${UserName} ${FullName}`).includes(foldVietnamese(keyword)),
    )
  }

  signIn(person: Person, storeID = person.StoreID): Session {
    const session = newSession(person, storeID, this.stores.get(storeID))
    const { guid1, k1, guid2, k2 } = session.currentUser
    this.keys.set(guid1, k1).set(guid2, k2)
    this.sessions.push(session)
    return session
  }
}
