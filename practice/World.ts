import type { CurrentUser, Permission, SessionRecord, StoreInfo } from '@/app/SessionRecord'
import { foldVietnamese } from '@/lib/text'
import type { PulledRow } from '@/module/offlineapp/OfflineBusinessApi'
import type { StoreSettingsReply } from '@/services/servers/WHSService'
import { sampleOrders } from './orders'
import { Printers } from './printing'
import { ReceivedWork } from './ReceivedWork'
import { Services } from './services'
import { Warehouse, type Product, type Stock } from './warehouse'

/** What the practice servers know and remember: one object for a run, lost when it ends. */
export class World {
  /** People who can sign in, by user name. */
  users = new Map<string, Person>([
    ['1001', { UserName: '1001', FullName: 'Phạm Văn An', password: '1', StoreID: 1488 }],
    [
      '1002',
      {
        UserName: '1002',
        FullName: 'Đỗ Thị Bích Ngọc',
        password: '1',
        StoreID: 1488,
        rights: [{ ProjectID: 1, FunctionIDs: ',MA_Imposible,MA_Delivery_Manager,' }],
      },
    ],
    ['2001', { UserName: '2001', FullName: 'Lê Minh Khoa', password: '1', StoreID: 501 }],
  ])

  stores = new Map<number, Store>([
    [1488, { name: 'Kho Bình Dương', isWarehouse: true }],
    [1522, { name: 'Kho Sóng Thần', isWarehouse: true }],
    [3240, { name: 'Kho Long An', isWarehouse: true }],
    [3241, { name: 'Kho Đồng Nai', isWarehouse: true }],
    [3242, { name: 'Kho Củ Chi', isWarehouse: true }],
    [3838, { name: 'Kho Vĩnh Lộc', isWarehouse: true }],
    [4173, { name: 'Kho Cần Thơ', isWarehouse: true }],
    [4100, { name: 'Kho Đà Nẵng', isWarehouse: true }],
    [4089, { name: 'Kho Bắc Ninh', isWarehouse: true }],
    [4174, { name: 'Kho Hải Phòng', isWarehouse: true }],
    [501, { name: 'Siêu thị Nguyễn Trãi' }],
    [502, { name: 'Siêu thị Lê Văn Sỹ' }],
  ])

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
  warehouse = new Warehouse()

  /** What the shops have ordered. */
  orders = sampleOrders(this.warehouse)

  /** What has left the warehouse. */
  vouchers: Voucher[] = []

  printers = new Printers()

  /** Version of the data; a device with another one is offered a whole new database. */
  dataVersion = 1
  /** Last change that came before that version: who stands behind it needs the whole database. */
  dataVersionStart = 0

  /** Changes of the warehouse data since that version, which the devices pull. */
  published: PulledRow[] = []

  services = new Services()

  /** What the devices have sent, and what goes wrong with it next. */
  received = new ReceivedWork()

  /** Everyone who signed in during this run. */
  sessions: Session[] = []

  /** Keys agreed on with the app, by the id of their exchange. */
  keys = new Map<string, string>()

  /** Makes a new version of the warehouse data, which every device is offered as a whole. */
  renewData(): void {
    this.dataVersion++
    this.dataVersionStart = this.published.at(-1)?.PULLDETAILID ?? 0
  }

  /** Runs a step that changes stock or orders, all of it or nothing, and tells the phones what lies where then. */
  change(step: () => void): void {
    const stock = this.warehouse.stock.map((row) => ({ ...row }))
    const lines = this.orders.flatMap(({ lines }) => lines).map((line) => ({ line, before: { ...line } }))
    try {
      step()
    } catch (error) {
      this.warehouse.stock = stock
      for (const { line, before } of lines) Object.assign(line, before)
      throw error
    }
    this.#publishSince(stock)
  }

  /** The statements say by how much, so none may run twice. */
  #publishSince(before: Stock[]): void {
    const PULLID = (this.published.at(-1)?.PULLID ?? 0) + 1
    for (const { location, product, quantity, expires, batch } of this.warehouse.stock) {
      const old = before.find((row) => row.location === location && row.product === product && row.batch === batch)
      if (old?.quantity === quantity) continue
      this.published.push({
        PULLDETAILID: (this.published.at(-1)?.PULLDETAILID ?? 0) + 1,
        PULLID,
        CREATEDDATE: new Date().toISOString(),
        SQLSTATEMENT: old
          ? `UPDATE WHS_LOCATION_INSTOCK SET QUANTITY = QUANTITY + ${quantity - old.quantity} WHERE LOCATIONID = ${location.id} AND PRODUCTID = '${product.id}' AND BATCHNO = '${batch}'`
          : `INSERT INTO WHS_LOCATION_INSTOCK VALUES (${location.id}, '${product.id}', ${quantity}, '${expires}', '${batch}')`,
      })
    }
  }

  /** People whose user name or name holds the keyword, whatever its accents. */
  findPeople(keyword: string): Person[] {
    return [...this.users.values()].filter(({ UserName, FullName }) =>
      foldVietnamese(`${UserName} ${FullName}`).includes(foldVietnamese(keyword)),
    )
  }

  signIn(person: Person, storeID = person.StoreID): Session {
    const name = this.stores.get(storeID)?.name ?? ''
    const session: Session = {
      currentUser: {
        UserName: person.UserName,
        username: person.UserName,
        FullName: person.FullName,
        Token: `${person.UserName}.${crypto.randomUUID()}`,
        TokenString: crypto.randomUUID(),
        BearerToken: crypto.randomUUID(),
        Guidgateway: crypto.randomUUID(),
        k1: exchangeKey(),
        guid1: crypto.randomUUID(),
        k2: exchangeKey(),
        guid2: crypto.randomUUID(),
        Permission: person.rights ?? [],
        data: { UserName: person.UserName, FullName: person.FullName, PhoneNumber: '0900000000' },
      },
      STOREINFO: {
        storeIDField: storeID,
        storeShortNameField: name,
        storeNameField: name,
        siteIDField: 3,
        BrandID: 3,
        CompanyID: 2,
      },
    }
    const { guid1, k1, guid2, k2 } = session.currentUser
    this.keys.set(guid1, k1).set(guid2, k2)
    this.sessions.push(session)
    return session
  }
}

export interface Person {
  UserName: string
  FullName: string
  password: string
  /** Store that the person works in. */
  StoreID: number
  rights?: Permission[]
}

/** Goods that wait for the truck. */
export interface Voucher {
  code: string
  userName: string
  /** Code of the place where they stand. */
  place: string
  lines: { order: string; product: Product; quantity: number }[]
}

export interface Store {
  name: string
  /** A distribution centre, where the warehouse tools work. */
  isWarehouse?: true
}

/** The session record with all that a sign-in gives. */
export interface Session extends SessionRecord {
  currentUser: CurrentUser &
    Required<
      Pick<CurrentUser, 'Token' | 'TokenString' | 'BearerToken' | 'Guidgateway' | 'k1' | 'guid1' | 'k2' | 'guid2'>
    >
  STOREINFO: StoreInfo
}

/** Base 36 of a number below 2^64, as a key exchange leaves it. */
function exchangeKey(): string {
  return crypto.getRandomValues(new BigUint64Array(1))[0]!.toString(36).toUpperCase()
}
