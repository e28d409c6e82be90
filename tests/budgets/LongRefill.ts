import { newProduct } from '@practice/common/Warehouse'
import { World } from '@practice/World'
import { Zones, type Process } from '@practice/zoneRefill/Zones'
import type { Phone } from '@tests/support/Phone'
import { Refiller } from '../whs/replenishment/Refiller'
import { timedPhone, timeLoad, timePress, timeScan } from './timedPhone'

const areaName = 'Khu dài'
/** Suggestions that can be worked off. The rest are copies for other shelves, or the practice server would take minutes. */
const workable = 40

/** Zone replenishment of an area in which every suggestion empties a reserve shelf of its own. */
export class LongRefill {
  static async open(suggestions: number): Promise<LongRefill> {
    const world = new World()
    const { warehouse } = world
    const zones = world.use(Zones)
    const area = warehouse.addArea({
      id: 9000,
      letter: 'ZL',
      name: areaName,
      kind: 'pick',
      rows: 2,
      tiers: 4,
      slots: 5,
    })
    const subgroup = { id: area.id, name: area.name, maingroup: area }
    const processes = warehouse.locations
      .filter((shelf) => shelf.area === area)
      .map((shelf, index): Process => {
        const product = newProduct(9_000_000 + index, [`Bánh gạo loại ${index}`, 'Gói', ['Thùng', 24]], subgroup)
        warehouse.products.push(product)
        warehouse.locations.push({ id: 950_000 + index, symbol: reserveOf(shelf.symbol), area: zones.reserve })
        warehouse.put(reserveOf(shelf.symbol), product, 24)
        return { id: 90_000 + index, shelf, product, target: 24 }
      })
    zones.processes.splice(0, Infinity, ...processes)

    const open = zones.rows.bind(zones)
    const last = open(warehouse.storeId, '-1').at(-1)!
    const copies = Array.from({ length: suggestions - workable }, (_, index) => ({
      ...last,
      // Out of order, and behind the workable ones.
      TOLOCATIONSYMBOL: `ZL${3 + ((index * 37) % 250)}-0${1 + (index % 4)}-0${1 + (index % 5)}`,
    }))
    zones.rows = (...asked) => [...copies, ...open(...asked)]

    const phone = await timedPhone(world)
    await phone.startTool('Châm hàng Alphabet mới')
    await phone.press('BẮT ĐẦU CHÂM HÀNG')
    return new LongRefill(phone, processes)
  }

  readonly #worker: Refiller

  private constructor(
    readonly phone: Phone,
    /** In the order in which they are handed out. */
    readonly processes: Process[],
  ) {
    this.#worker = new Refiller(phone)
  }

  /** From "ĐI CHÂM HÀNG" to the reserve shelf of a suggestion. */
  async timeStart(turn: number): Promise<number> {
    await this.#worker.tick(areaName)
    return timeLoad(this.phone, 'ĐI CHÂM HÀNG', reserveOf(this.processes[turn]!.shelf.symbol))
  }

  async leaveProduct(): Promise<void> {
    await this.phone.press('Quay lại')
    await this.phone.press('BẮT ĐẦU CHÂM HÀNG')
  }

  barcode(turn: number): string {
    return this.processes[turn]!.product.packs[1]!.lot
  }

  /** Proves the reserve shelf; then from the product's barcode to its quantity. */
  async timeScan(turn: number): Promise<number> {
    const { phone } = this
    await this.#worker.chooseLetter(reserveOf(this.processes[turn]!.shelf.symbol))
    await phone.see(phone.page.locator('input:focus'))
    return timeScan(phone, this.barcode(turn), 'Số lượng thực lấy')
  }

  /** Goes to the pick shelf; then from "XÁC NHẬN CHÂM HÀNG" to the dialog that asks to send the put. */
  async timeConfirmation(turn: number): Promise<number> {
    const { phone } = this
    await phone.press('CHÂM HÀNG')
    await this.#worker.chooseLetter(this.processes[turn]!.shelf.symbol)
    await phone.see(phone.button('XÁC NHẬN CHÂM HÀNG'))
    // Or the put might be sent before the page has asked for that.
    await phone.loseNetwork()
    await phone.see('Vui lòng kiểm tra lại kết nối mạng')
    return timePress(phone, 'XÁC NHẬN CHÂM HÀNG', 'ĐỒNG BỘ NGAY')
  }

  /** Back to the areas. */
  async send(): Promise<void> {
    const { phone } = this
    await phone.findNetwork()
    await phone.closeAlert('Hoàn tất châm hàng!')
  }
}

function reserveOf(pickShelf: string): string {
  return pickShelf.replace('ZL', 'ZR')
}
