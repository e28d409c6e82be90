import type { Locator } from 'playwright-core'
import { SalesCounter } from '@practice/sales/SalesCounter'
import type { Phone } from '@tests/support/Phone'

/** What a seller does on the pages of the sales counter. */
export class Seller {
  readonly counter: SalesCounter

  constructor(readonly phone: Phone) {
    this.counter = phone.world.use(SalesCounter)
  }

  async start(): Promise<void> {
    await this.phone.signIn({ user: '2101' })
    await this.phone.press('Menu phải')
    await this.phone.press('Bán hàng')
    await this.phone.see('Giỏ hàng chưa có sản phẩm nào')
  }

  /** The bar's box, or one further down the page. */
  async type(text: string, box = 0): Promise<Locator> {
    const input = this.phone.page.getByPlaceholder('Tìm sản phẩm').nth(box)
    await this.phone.see(input)
    await input.fill(text)
    return input
  }

  /** Opens a product by the bar's suggestion. */
  async find(name: string): Promise<void> {
    await this.type(name)
    await this.phone.press(new RegExp('^' + name))
    await this.phone.see('Đã sử dụng')
  }

  /** A radio or a tick box by its words. */
  choice(words: string | RegExp): Locator {
    return this.phone.page.locator('label.choice', { hasText: words }).locator('input')
  }

  tick(words: string | RegExp): Promise<void> {
    return this.phone.press(this.choice(words))
  }

  async select(list: string, label: string): Promise<void> {
    const select = this.phone.page.getByLabel(list)
    await this.phone.see(select.filter({ hasText: label }))
    await select.selectOption({ label })
  }

  /** Fills a box and leaves it. */
  async fill(label: string, text: string): Promise<void> {
    const box = this.phone.page.getByLabel(label)
    await box.fill(text)
    await box.press('End')
    await box.blur()
  }

  async seeValue(label: string, value: string): Promise<void> {
    await this.phone.until(async () => (await this.phone.page.getByLabel(label).inputValue()) === value, value)
  }

  seeTotal(caption: string, amount: string): Promise<void> {
    return this.phone.see(this.phone.page.locator('.total', { hasText: caption }).getByText(amount))
  }
}
