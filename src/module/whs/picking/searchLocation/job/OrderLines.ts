import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { AllocatedProduct, ParentLocation, RequestProduct } from '@/module/whs/data/picking/records'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'
import { orderOf } from '../../shared/run/pickDetails'
import type { HeldOrders } from './HeldOrders'
import type { JobAreas } from './JobAreas'
import { arePicked, RemoveDuplicateLocation } from './lineRules'
import { allAreas } from './pickAreas'

const reading = 'Đang tải danh sách sản phẩm…'
const deleting = 'Đang xóa đơn hàng…'

/** The pick lines of the held orders on this device. Where the database fails, it is offered to be renewed. */
export class OrderLines extends Part {
  /** Of all areas, as they were last read. */
  lstRequestProduct: RequestProduct[] = []
  readonly #held: HeldOrders
  readonly #areas: JobAreas

  constructor(app: App, held: HeldOrders, areas: JobAreas) {
    super(app)
    this.#held = held
    this.#areas = areas
  }

  /** Reads all of them and makes the areas anew. `failed`: what could not be done when that fails, in the step's own words. */
  async GetListProductByListSO(failed?: string): Promise<boolean> {
    if (!(await this.readAll(failed))) return false
    this.#areas.build(this.lstRequestProduct)
    return true
  }

  /** The same without the areas: those of some lines are known only by the suggested shelves. */
  async readAll(failed?: string): Promise<boolean> {
    const lines = await this.#read([], failed)
    if (lines) this.lstRequestProduct = lines
    return lines !== null
  }

  /** Those of the areas that aren't finished; null when they can't be read. */
  async ofAreas(areas: ParentLocation[]): Promise<RequestProduct[] | null> {
    // The tables take "nothing read" for a failure.
    return areas.every(({ Status }) => Status) ? [] : this.#read(areas)
  }

  /** Finds out which areas are finished. False when there are no areas to judge. */
  judgeAreas(): Promise<boolean> {
    const read = (areaId: string) => this.#tables.GetListProductByListSO(this.#orders, areaId)
    return this.app.busy(this.#areas.SelectLocation(read), reading)
  }

  /** False for an order that isn't held, or has lost its lines: to another screen, or with the database. */
  async areThere(code: string): Promise<boolean> {
    if (!this.#held.codes.includes(code)) return false
    const lines = await this.#tables.GetListProductByListSO(`,${code},`, allAreas.ParentLocationID).catch(() => [])
    return lines.length > 0
  }

  /** Orders of which something is left to pick. */
  get unfinished(): string[] {
    return [...new Set(this.lstRequestProduct.filter(({ Quantity }) => Quantity > 0).map(orderOf))]
  }

  /** Nothing of the order is left to pick. False for one that has lost its lines. */
  arePicked(code: string): boolean {
    return arePicked(this.lstRequestProduct.filter((line) => orderOf(line) === code))
  }

  /** Those of these orders that are not there. */
  async missing(orders: string[]): Promise<string[]> {
    const areThere = await Promise.all(orders.map(this.areThere))
    return orders.filter((_, index) => !areThere[index])
  }

  /** Orders that have lost their lines since those were last read: with the database, when a newer one came. */
  async lostOrders(): Promise<string[]> {
    const rows = this.#tables.GetListProductByListSO(this.#orders, allAreas.ParentLocationID)
    const left = await this.app.busy(rows, reading).catch(() => this.lstRequestProduct)
    const orders = new Set(this.lstRequestProduct.map(orderOf))
    return [...orders].filter((order) => !left.some((line) => orderOf(line) === order))
  }

  /** In the place of what the device has of their orders: a second set of lines would be picked a second time. */
  async store(lines: AllocatedProduct[]): Promise<boolean> {
    try {
      for (const order of new Set(lines.map(orderOf))) await this.#tables.ClearAllByVoucherConcern(order)
      await this.#tables.InsertAllocatedProduct(lines)
      return true
    } catch {
      this.#offerRecovery('Lỗi thêm đơn hàng vào thiết bị!')
      return false
    }
  }

  /** Deletes those of one order. */
  async remove(code: string): Promise<boolean> {
    try {
      await this.app.busy(this.#tables.ClearAllByVoucherConcern(code), deleting)
    } catch (failure) {
      this.app.alert(failureText(failure))
      return false
    }
    this.lstRequestProduct = this.lstRequestProduct.filter((line) => orderOf(line) !== code.trim())
    return true
  }

  /** Deletes those of all sale orders, whichever screen stored them. */
  async clear(): Promise<boolean> {
    try {
      await this.app.busy(this.#tables.ClearAllSO(), deleting)
    } catch {
      this.#offerRecovery('Lỗi xóa đơn hàng!')
      return false
    }
    this.lstRequestProduct = []
    return true
  }

  async #read(areas: ParentLocation[], failed?: string): Promise<RequestProduct[] | null> {
    try {
      const rows = this.#tables.GetListProductByListSO(this.#orders, allAreas.ParentLocationID, areas)
      return RemoveDuplicateLocation(await this.app.busy(rows, reading))
    } catch {
      const question = 'Lỗi DB nên không đi lấy hàng được! Xác nhận khởi động lại dữ liệu'
      if (failed) this.#offerRecovery(failed)
      else void this.app.use(DatabaseRecovery).offer({ question, noAnswer: 'silent' })
      return null
    }
  }

  #offerRecovery(failed: string): void {
    const question = failed + ' Xác nhận khởi động dữ liệu và quét lệnh chia lại'
    void this.app.use(DatabaseRecovery).offer({ question, quiet: true, noAnswer: 'silent' })
  }

  get #orders(): string {
    return `,${this.#held.codes.join(',')},`
  }

  get #tables(): PickingTables {
    return this.app.use(PickingTables)
  }
}
