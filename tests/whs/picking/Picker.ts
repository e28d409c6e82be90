import type { Phone } from '@tests/support/Phone'

/** The steps of the screen that picks by scanner. */
export class Picker {
  constructor(readonly phone: Phone) {}

  /** In all areas of the order. */
  async goPicking(): Promise<void> {
    const all = this.phone.page.getByLabel('TẤT CẢ')
    await this.phone.see(all)
    if (!(await all.isChecked())) await this.phone.press(all)
    await this.phone.press('ĐI LẤY HÀNG')
  }

  /** The shelf that the screen sends the picker to. */
  async shelf(): Promise<string> {
    await this.phone.see('Đến vị trí:')
    return /Đến vị trí:\s*([^/]+)/.exec((await this.phone.page.getByRole('main').textContent())!)![1]!
  }

  /** Goes to the shelf and proves it, then scans the product there: the code on its smallest unit, or a larger one. */
  async scanAt(shelf: string, name: string, unit = 0): Promise<void> {
    const { phone } = this
    await phone.see(`Đến vị trí: ${shelf}/1488`)
    await phone.scan(shelf)
    await phone.see(name)
    await phone.scan(phone.world.warehouse.products.find((product) => product.name === name)!.packs[unit]!.lot)
  }

  async find(shelf: string, name: string): Promise<void> {
    await this.scanAt(shelf, name)
    await this.phone.see(this.phone.page.getByLabel('Đúng sản phẩm'))
  }

  async take(shelf: string, name: string): Promise<void> {
    await this.find(shelf, name)
    await this.phone.press('Xác nhận')
  }
}
