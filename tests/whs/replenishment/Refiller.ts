import { checkLetter, parse } from '@/lib/locationCode'
import type { Phone } from '@tests/support/Phone'

/** What the replenishment screens have a worker do. */
export class Refiller {
  constructor(readonly phone: Phone) {}

  /** Loads the suggestions and starts a trip through one area. */
  async goTo(area: string): Promise<void> {
    await this.phone.press('TẢI DỮ LIỆU CHÂM HÀNG')
    await this.choose(area)
  }

  async choose(area: string): Promise<void> {
    await this.tick(area)
    await this.phone.press('ĐI CHÂM HÀNG')
  }

  tick(name: string): Promise<void> {
    return this.phone.press(this.phone.page.getByRole('checkbox', { name }))
  }

  scanFrom(label: string): Promise<void> {
    return this.phone.scan(label, 'Scan vị trí đến')
  }

  /** `pack`: 0 is the base unit. */
  scanProduct(name: string, pack = 0): Promise<void> {
    return this.phone.scan(this.barcode(name, pack), 'Scan mã sản phẩm')
  }

  scanTo(label: string): Promise<void> {
    return this.phone.scan(label, 'Scan vị trí châm')
  }

  /** The card with the letter that hangs at this shelf. */
  chooseLetter(symbol: string): Promise<void> {
    return this.phone.press(checkLetter(parse(symbol, 0)!)!)
  }

  barcode(name: string, pack = 0): string {
    return this.phone.world.warehouse.products.find((product) => product.name === name)!.packs[pack]!.lot
  }
}
