import { Picker } from './Picker'

/** The steps of the screens that pick by voice. */
export class VoicePicker extends Picker {
  async scanOrders(...codes: string[]): Promise<void> {
    for (const code of codes) {
      await this.phone.scan(code, 'Scan mã lệnh chia')
      await this.phone.see(this.phone.button('Xóa ' + code))
    }
  }

  /** Hears the shelf and taps it. */
  async goTo(shelf: string): Promise<void> {
    await this.phone.hear('Đến kệ ' + shelf.toLowerCase().replaceAll('-', ' '))
    await this.phone.press(new RegExp('^' + shelf))
  }

  /** Takes what is asked for there. */
  async takeAt(shelf: string): Promise<void> {
    await this.goTo(shelf)
    await this.phone.press('Xác nhận')
  }

  /** With the output list on the page: makes the voucher and prints it. */
  async printVoucher(place: string): Promise<void> {
    await this.phone.scan(place, 'Scan vị trí chờ lên xe')
    await this.phone.press('TẠO PHIẾU XUẤT')
    await this.phone.answer(`Xác nhận tạo phiếu xuất hàng? Vị trí chờ lên xe: ${place}`)
    await this.print()
  }

  async print(): Promise<void> {
    await this.phone.press(this.phone.page.getByLabel('Máy in kho A'))
    await this.phone.press('Xác nhận')
    await this.phone.closeAlert('In phiếu xuất thành công')
  }

  /** Of each line of the order: picked, and gone from the output location. */
  booked(code: string): number[][] {
    return this.phone.world.orders.find((order) => order.code === code)!.lines.map((line) => [line.picked, line.output])
  }
}
