/*
 * Builds a warehouse area with one shelf, product and stock for each order line, then drives a
 * picker through it and times the steps. open() goes as far as the scanned order, timeStart()
 * begins the walk, and timeScan() and timeConfirmation() alternate from stop to stop. The stops
 * list ties them together: it tells which shelf, check letter and barcode the screen expects next.
 */
import { checkLetter, parse } from '@/lib/locationCode'
import { newProduct, type Stock } from '@practice/common/Warehouse'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { World } from '@practice/World'
import type { Phone } from '@tests/support/Phone'
import { LetterPicker } from '../whs/picking/LetterPicker'
import { timedPhone, timeLoad, timePress, timeScan } from './timedPhone'

/** Check-letter picking of an order in which every line is a carton from a shelf of its own, proved by its barcode. */
export class LongPick {
  static async open(lines: number): Promise<LongPick> {
    const world = new World()
    const { warehouse } = world
    const goods = world.use(LetterGoods)
    // Rows times 4 tiers times 5 slots gives the number of lines, such as 25 * 4 * 5 = 500, so
    // lines should be a multiple of 20.
    const area = warehouse.addArea({
      id: 9000,
      letter: 'ZL',
      name: 'Khu dài',
      kind: 'pick',
      rows: lines / 20,
      tiers: 4,
      slots: 5,
    })
    const subgroup = { id: area.id, name: area.name, maingroup: area }
    const stops = warehouse.locations
      .filter((location) => location.area === area)
      .map((location, index): Stock => {
        const product = newProduct(9_000_000 + index, [`Bánh gạo loại ${index}`, 'Gói', ['Thùng', 24]], subgroup)
        goods.productFacts.set(product.id, { weight: 0.1, size: 0.0002, needsBarcode: true })
        return { location, product, quantity: 48, expires: '2099-01-01', batch: 'L1' }
      })
    warehouse.products.push(...stops.map(({ product }) => product))
    warehouse.stock.push(...stops)
    // One carton of 24 from each shelf, which holds 48, so no stop runs short.
    const order = goods.order('009000', {}, ...stops.map(({ product }): [Stock['product'], number] => [product, 24]))

    const picker = new LetterPicker(await timedPhone(world))
    await picker.start('barcodes')
    await picker.scanOrders(order.code)
    return new LongPick(picker.phone, stops)
  }

  private constructor(
    readonly phone: Phone,
    /** In walking order. */
    readonly stops: Stock[],
  ) {}

  /** From "ĐI LẤY HÀNG" to the first stop. */
  async timeStart(): Promise<number> {
    const { phone } = this
    const all = phone.page.getByLabel('TẤT CẢ')
    await phone.see(all)
    await phone.seeNo(phone.page.locator('.cover'))
    await all.check()
    return timeLoad(phone, 'ĐI LẤY HÀNG', this.stops[0]!.location.symbol)
  }

  /**
   * Leaves the walk so that timeStart() can be measured again on the same order.
   */
  async leaveWalk(): Promise<void> {
    await this.phone.press('Quay lại')
  }

  barcode(stop: number): string {
    return this.stops[stop]!.product.packs[1]!.lot
  }

  /** Proves the shelf; then from the product's barcode to its quantity. */
  async timeScan(stop: number): Promise<number> {
    const { phone } = this
    await phone.press(checkLetter(parse(this.stops[stop]!.location.symbol, 1488)!)!)
    // The scan needs a focused box to arrive in, and the wait for it stays out of the measured
    // time.
    await phone.see(phone.page.locator('input:focus'))
    return timeScan(phone, this.barcode(stop), 'bỏ vào thùng xanh')
  }

  /** From "Xác nhận" to the next shelf. */
  timeConfirmation(stop: number): Promise<number> {
    // Needs a following stop, so the last one can't be timed this way.
    return timePress(this.phone, 'Xác nhận', this.stops[stop + 1]!.location.symbol)
  }
}
