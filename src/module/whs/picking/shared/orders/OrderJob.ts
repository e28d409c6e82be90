import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { ByUser, ForOrders, InAreas, InStores } from '@/module/whs/data/picking/operations/fields'
import type { AreasReply } from '@/module/whs/data/picking/operations/orders'
import type { AreaRow, OrderRecord } from '@/module/whs/data/picking/records'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { AreaList, idsOf } from './AreaList'
import { forgetLines } from './forgetLines'
import { knowsOutputLocation } from './knowsOutputLocation'
import { tellToScanAgain } from './tellToScanAgain'

/** Where a job is kept. Screens with the same key find each other's orders. */
export type JobKey = 'listVourcher' | 'listVourcherV2' | 'listVourcherMultiV2'

/** The job as it survives a restart. */
export interface StoredJob {
  listSO: OrderRecord[]
  lstParentLocation?: AreaRow[]
  OutputLocationID?: number
}

/** The orders of a job, and the areas in which they are to be picked now. */
export type AreaRequest = ForOrders & InStores & ByUser & InAreas

export const loadingOrders = 'Đang tải lệnh chia…'
export const offlineStep = 'Vui lòng kiểm tra kết nối trước khi thao tác!'
export const suggestedAgain = 'Ứng dụng sẽ gợi ý lại những sản phẩm bạn vừa báo hết hàng!'
/** When the server can't tell how far it is with the picker's work. */
export function countRefusal({ root }: App): string {
  const { UserName, FullName } = root.globals!.currentUser!
  return `Bị lỗi khi kiểm tra đồng bộ dữ liệu cho nhân viên ${UserName} - ${FullName}`
}

/**
 * The orders that a picker works on, with their areas: on the screen and on the device. How orders come in and how the
 * job ends differs between `SingleOrder` and `SeveralOrders`.
 */
export abstract class OrderJob extends Part {
  listSO: OrderRecord[] = []
  /** Where the server wants the picked goods. */
  OutputLocationID: number | undefined
  readonly areas = new AreaList(this.app)
  /** How often an order came or went. What was entered for those on the screen ends with the next time. */
  orderChanges = 0
  #orders = ''
  readonly #key: JobKey

  constructor(app: App, key: JobKey) {
    super(app)
    this.#key = key
  }

  get codes(): string[] {
    return this.listSO.map(({ VoucherConcern }) => VoucherConcern)
  }

  /** The orders on the screen, or one that still has to come. */
  get codesOrAwaited(): string[] {
    return this.codes
  }

  /** What to ask the server for; null, and a text for the picker, when the ticked areas won't do. */
  tickedAreas(): AreaRequest | null {
    const strStoreIDs = getWorkStore(this.app)
    const areas = strStoreIDs && this.areas.chosen(strStoreIDs)
    if (!strStoreIDs || !areas) return null
    return {
      strVoucherConcern: this.codes.join(','),
      strStoreIDs,
      strUsername: this.app.root.UserName,
      listParentLocationID: idsOf(areas),
    }
  }

  knowsOutputLocation(): boolean {
    return knowsOutputLocation(this.app, this.OutputLocationID)
  }

  /** Empties the screen. What is stored stays. */
  clear(): void {
    this.show({ listSO: [], OutputLocationID: this.OutputLocationID })
  }

  protected show({ listSO, lstParentLocation = [], OutputLocationID }: StoredJob, lockedFor?: string): void {
    this.listSO = listSO
    this.areas.load(lstParentLocation, lockedFor)
    this.OutputLocationID = OutputLocationID
    const orders = this.codesOrAwaited.map((code) => code.trim()).join()
    if (orders !== this.#orders) this.orderChanges++
    this.#orders = orders
  }

  /** The server's answer becomes the job. */
  protected accept({ objStoreCageBO, Result, intOutputLocationID }: AreasReply, lockedFor?: string): void {
    const job = { listSO: objStoreCageBO ?? [], lstParentLocation: Result ?? [], OutputLocationID: intOutputLocationID }
    this.show(job, lockedFor)
    this.storeOver({ ...job, lstParentLocation: this.areas.lstParentLocation })
  }

  protected stored(key = this.#key): StoredJob {
    const job = this.app.$localstorage.getTwice<StoredJob>(key)
    return { ...job, listSO: job?.listSO ?? [] }
  }

  protected store(job: StoredJob | null, key = this.#key): void {
    this.app.$localstorage.setTwice(key, job)
  }

  /** In the place of what another screen or visit has left. Orders that go with that unseen are named: their goods wait. */
  protected storeOver(job: StoredJob, key = this.#key): void {
    const shown = this.codes.map((code) => code.trim())
    const before = this.stored(key).listSO.map(({ VoucherConcern }) => VoucherConcern.trim())
    this.store(job, key)
    tellToScanAgain(
      this.app,
      before.filter((code) => !shown.includes(code)),
    )
  }

  /** Asks, then lets the device forget the job and its pick lines. The server has got the picks already. */
  protected async forget(): Promise<boolean> {
    if (!(await this.agreesToFinish()) || !(await forgetLines(this.app))) return false
    this.store({ listSO: [] })
    return true
  }

  agreesToFinish(): Promise<boolean> {
    return this.app.confirm('Bạn có chắc muốn hoàn tất việc lấy hàng?')
  }
}
