import { expect } from 'vitest'
import { SaleOrders } from '@practice/saleOrders/SaleOrders'
import type { Phone } from '@tests/support/Phone'
import { serverStock } from '@tests/support/serverStock'
import { textBox } from '@tests/support/textBox'

export const [porridge, biscuits, water, tea, tissues] = [
  'Cháo thịt bằm 50 g',
  'Bánh quy bơ 200 g',
  'Nước khoáng 350 ml',
  'Thùng 24 lon trà bí đao',
  'Khăn giấy rút 250 tờ',
] as const

/** The steps of a picker of sale orders, and what the server makes of them. */
export class SaleOrderPicker {
  constructor(readonly phone: Phone) {}

  /** From the orders to the areas. */
  async start(): Promise<void> {
    await this.phone.press('BẮT ĐẦU ĐI LẤY HÀNG')
    await this.phone.see('KHU VỰC')
  }

  async choose(...areas: string[]): Promise<void> {
    for (const area of areas) await this.phone.press(this.phone.page.getByRole('checkbox', { name: area }))
    await this.phone.press('CHỌN')
  }

  /** Without a `shelf` the picker stands there already. */
  async find(shelf: string | null, product: string): Promise<void> {
    if (shelf) await this.#scan(shelf, /vị trí/)
    await this.#scan(
      this.phone.world.warehouse.products.find(({ name }) => name === product)!.packs[0]!.lot,
      /sản phẩm/,
    )
  }

  /** With the code of the order or its bin. */
  async prove(code: string): Promise<void> {
    await this.#scan(code, /đơn hàng|thùng xanh/)
  }

  async take(shelf: string | null, product: string, into: string): Promise<void> {
    await this.find(shelf, product)
    await this.prove(into)
    const { page } = this.phone
    const shown = await page.getByRole('spinbutton', { name: 'Số lượng thực lấy:' }).inputValue()
    // Nothing was typed, so that is what will be booked.
    expect(await page.locator('.take').innerText()).toMatch(new RegExp(`[:=]\\s+${shown} `))
    await this.phone.press('Xác nhận')
  }

  /** A whole walk to the one product that waits in an area, until the picker has read `end` and the server has the pick. */
  async walk(area: string, stop: Parameters<SaleOrderPicker['take']>, end: string | RegExp): Promise<void> {
    await this.start()
    await this.choose(area)
    await this.take(...stop)
    await this.phone.closeAlert(end)
    await this.phone.sent()
  }

  /** For each order, what is picked of its lines. */
  picked(...codes: string[]): number[][] {
    const sales = this.phone.world.use(SaleOrders)
    return codes.flatMap((code) => sales.named(code)).map(({ lines }) => lines.map(({ picked }) => picked))
  }

  /** For each product, what is left on its shelf and what is at the output location. */
  stock(...products: string[]): number[][] {
    return products.map((product) => Object.values(serverStock(this.phone.world, product)))
  }

  /** The package lines after the one that was there from the start. */
  get packed(): unknown[][] {
    const lines = this.phone.world.use(SaleOrders).packed.slice(1)
    return lines.map(({ number, type, product, quantity }) => [number, type, product.name, quantity])
  }

  async #scan(code: string, box: RegExp): Promise<void> {
    await this.phone.see(textBox(this.phone.page, box))
    await this.phone.scan(code)
  }
}
