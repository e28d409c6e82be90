import { Deliveries } from '@practice/storeDelivery/Deliveries'
import type { Phone } from '@tests/support/Phone'

/** The steps of a store's delivery staff that several roads take. */
export class StorePhone {
  constructor(readonly phone: Phone) {}

  async openList(user: string): Promise<void> {
    const { phone } = this
    await phone.signIn({ user })
    await phone.press('Menu phải')
    await phone.press('Danh sách giao hàng')
    await phone.see('Mã ĐH:')
  }

  /** The page from which evidence is sent. */
  async openPhotos(): Promise<void> {
    await this.phone.press('Menu phải')
    await this.phone.press('Giao hàng')
  }

  /** An order's row of the list. */
  card(code: string) {
    return this.phone.page.getByRole('article', { name: code })
  }

  /** Presses what opens the camera, and waits until one more photo is drawn. */
  async addPhoto(button: string): Promise<void> {
    const drawn = this.phone.page.locator('img.photo').filter({ visible: true })
    const before = await drawn.count()
    await this.phone.press(button)
    await this.phone.takePhoto()
    await this.phone.until(async () => (await drawn.count()) > before)
  }

  /** After `skipped` good writes of a file the next one finds the disk full. */
  async failFileOnce(skipped: number): Promise<void> {
    await this.phone.page.evaluate((left) => {
      const { write } = FileSystemWritableFileStream.prototype
      FileSystemWritableFileStream.prototype.write = async function (content) {
        if (left-- !== 0) return write.call(this, content)
        await this.abort()
        throw new DOMException('disk full', 'QuotaExceededError')
      }
    }, skipped)
  }

  /** From the list or the offline page through the online half. Gives order, status and photo type of all that the server then has. */
  async upload(count: number) {
    const { phone } = this
    await phone.press('Cập nhật hình lên hệ thống')
    await phone.press('Gửi lên hệ thống')
    await phone.see(`Đã gửi ${count} bản ghi.`)
    await phone.reload()
    await phone.see('Trên máy có 0 bản ghi')
    return phone.world
      .use(Deliveries)
      .evidence.map(({ record }) => [String(record.SaleOrderID).trim(), record.StatusID, record.ImageBO?.TypeID])
  }
}
