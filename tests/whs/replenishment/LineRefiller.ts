import { expect } from 'vitest'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { Refiller } from './Refiller'

/** What the screens that work line by line have a worker do. */
export class LineRefiller extends Refiller {
  async start(tool: string, area: string, line: string): Promise<void> {
    await this.phone.page.setViewportSize(handheldScreen)
    await this.phone.startTool(tool)
    await this.phone.press('BẮT ĐẦU CHÂM HÀNG')
    await this.choose(area)
    await this.choose(line)
  }

  /** Scans the pick shelf with the camera. */
  async showShelf(label: string): Promise<void> {
    await this.phone.press('Scan vị trí châm')
    await this.phone.showCamera(label)
  }

  async put(label: string): Promise<void> {
    await this.showShelf(label)
    await this.phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
    await this.phone.pressTwice('ĐÃ XONG')
  }

  async chooseGoods(name: string): Promise<void> {
    await this.phone.press(this.phone.page.getByRole('radio', { name }))
    await this.phone.press('ĐÃ CHỌN XONG')
  }

  /** Waits for the cards of this shelf, which may follow those of another. */
  async prove(symbol: string): Promise<void> {
    await this.phone.see(this.phone.page.getByRole('heading', { name: symbol }))
    await this.chooseLetter(symbol)
  }

  /** The page shows this, and nothing on it is cut off or unnamed. */
  async seeWell(text: string): Promise<void> {
    await this.phone.see(text)
    expect(await pageFlaws(this.phone.page)).toEqual([])
  }

  /** Where the server has a product: for each shelf its quantities, the nearest date first. */
  stock(name: string): Record<string, number[]> {
    const { stock } = this.phone.world.warehouse
    const goods = stock.filter(({ product }) => product.name === name)
    const dates = [...new Set(goods.map(({ expires }) => expires))].sort()
    const shelves: Record<string, number[]> = {}
    for (const { location, expires, quantity } of goods.filter((row) => row.quantity !== 0)) {
      shelves[location.symbol] ??= dates.map(() => 0)
      shelves[location.symbol]![dates.indexOf(expires)]! += quantity
    }
    return shelves
  }
}
