import type { MenuRight } from './MenuRight'
import { ReactiveState } from './ReactiveState'
import type { CurrentUser, SessionRecord, StoreInfo } from './SessionRecord'

/** The local databases: of the warehouse, and of a driver's run. */
export type DatabaseName = 'OfflineApp.db' | 'DeliveryApp.db'

/** A store that the user works for. Rows from the server keep their own two fields beside ours. */
export interface WorkStore {
  StoreID: number
  StoreName: string
  Checked: boolean
  STOREID?: number
  STORENAME?: string
}

export interface MenuItem {
  MenuID: number
  MenuName: string
  /** Route without "#/". */
  URL: string
  /** True for a tool of this app, false for a page of the online half. */
  IsOffline: boolean
  /** Icon. */
  CSSClass: string
  Color: string
  /** Visits of its page, once the menu-use history is known. */
  ViewCount?: number
}

export interface MenuProject {
  MenuList: MenuItem[]
}

/** What every screen shares: one record, each field under the name that the whole system uses. */
export class RootState extends ReactiveState {
  /** A network is present. */
  IsOnline = false
  /** 1 iOS, 2 Android, 3 other; 0 until the device is known. */
  OSId = 0
  IsIOS = false
  IsAndroid = false
  /** Name of the device data folder. */
  kaltudata = ''

  /** Local database of the latest page that works on one. */
  dbName: DatabaseName = 'OfflineApp.db'
  /** Database whose full start-up check was made last. */
  dbNameOld = ''
  /** The content update is settled: the sync engine may start. */
  AppReadyForSync = false
  /** A complete database file is being fetched. */
  IsDownLoadingDB = false

  /** The start page covers itself until its first route is shown. Everyone else calls `busy`. */
  loading = false

  globals: SessionRecord | null = null
  /**
   * The store that the user sells for (`SellingStore`). Most warehouse requests name that of `globals`, and some rules go
   * by it (counts, seals); whose goods are picked, `WorkStores.checked()` tells.
   */
  STOREINFO: StoreInfo | null = null
  lstAddProductLocation: unknown = ''

  ListWorkStore: WorkStore[] = []
  /** Work stores as the header shows them. */
  StoreName = ''
  FullName = ''
  /** Set while the session's store is not a work store. */
  StoreMessageError = ''

  /** Capacity of one green box. */
  objPropertiesPackage = { WEIGHT: 50, VOLUME: 0.08 }
  /** Destination stores whose orders travel in green boxes. This and the next lists are framed by commas. */
  lstStorePackageDelivery = ''
  lstStorePackageTool = ''
  lstStoreTestLine = ''
  strStoreTestSeal = ''
  strActiveSealPackageStore = ''
  /** Users and stores whose queue is pushed ten messages at a time. */
  UserPushMessageByList = ''
  StorePushMessageByList = ''
  lstStoreNewTool = ''
  lstStoreNewToolAddProduct = ''
  isOffOldTool: unknown = undefined

  /** Another person is being impersonated. */
  Imposibled = false
  Imposible_Fullname = ''
  ShowImposible = false

  /** Path of the current route, without "#". */
  currentpath = ''
  showRootHeader = true
  /** Back presses within the running three seconds. */
  backbuttoncount = 0
  /** The next resume comes from the scanner. */
  IsOpenCamera = false
  /** Unread notifications. */
  totalnotify = 0
  /** Token of this device at the push service; "ERROR" when it refused to register, empty until it has answered. */
  global_device_token = ''
  /** Lines of the sales counter's cart. */
  totalproduct = 0
  /** Ids of its lines: another order has others. */
  cartLines = ''
  /** The user may sell; undefined while nobody knows. */
  isPosRight: boolean | undefined = undefined
  /** Menus of the acting user, once they were loaded: ERP and report portal. */
  lstERPMenu: MenuRight[] = []
  lstQOMBMenu: MenuRight[] = []

  /** The delivery pages show the manager's view. */
  ismanager = false
  /** The delivery list shows the finished ones. */
  isfinish = false

  /** Last device position. */
  myLatLng: { lat: number | string; lng: number | string; createdate?: Date } = { lat: 0, lng: 0 }

  /** Lines and spinner of the database dialog. */
  AlertLoadingDB = ''
  AlertInitDB = ''
  AlertInitDBError = ''
  ProcessRunnig = 'Ứng dụng bắt đầu khởi tạo dữ liệu'
  isLoadingInitDBError = false

  IsChooseWorkStore = false
  lstMenuModel: MenuItem[] = []

  globalProperties: {
    /** The code-type chooser of the scan controls is open. */
    showBarcodeOptions?: boolean
    /** Several scan results to choose from. */
    lstBarcodeResult?: unknown[]
    /** Every project of the warehouse menu. */
    lstMenu?: MenuProject[]
  } = {}

  /** Undefined while nobody is signed in. */
  get user(): CurrentUser | undefined {
    return this.globals?.currentUser
  }

  /** Company of the selling store. */
  get BRANDID(): number | undefined {
    return this.STOREINFO?.siteIDField
  }

  /** Of the user who is signed in. */
  get UserName(): string {
    return this.globals!.currentUser!.UserName
  }

  /** The scan panel is shown. */
  checkShowBarcode(): boolean {
    return Boolean(this.globalProperties.lstBarcodeResult?.length || this.globalProperties.showBarcodeOptions)
  }
}
