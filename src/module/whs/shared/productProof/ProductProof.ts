import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingTables, type ProductLot } from '@/module/whs/data/picking/PickingTables'
import ProductChooser from './ProductChooser.vue'

/** Those of the products that a lot belongs to. */
export function ownersOf({ PRODUCTID, BASICPRODUCTID }: ProductLot, productIds: string[]): string[] {
  const owners = [PRODUCTID, BASICPRODUCTID].map((id) => String(id).trim())
  return productIds.filter((id) => owners.includes(id.trim()))
}

export function wrongProduct(productId: string): string {
  return 'Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm: ' + productId
}

/** Has the picker prove a product by a scan. Where a code has several lots, they choose one. */
export class ProductProof extends Part {
  readonly #refuse: (text: string) => void

  /** `refuse` tells the picker that it is another product. */
  constructor(app: App, refuse: (text: string) => void = app.alert) {
    super(app)
    this.#refuse = refuse
  }

  /** True for the right product. Closing the choice is no wrong scan: nothing is said, and the next one decides. */
  async scanProduct(code: string, productId: string): Promise<boolean> {
    return (await this.scanAnyOf(code, [productId], wrongProduct(productId))).length > 0
  }

  /** The same where any of several products will do: gives those that the code proves. */
  async scanAnyOf(code: string, productIds: string[], refusal: string): Promise<string[]> {
    const { data: lots } = await this.app.use(PickingTables).ExChangeLOT(code)
    let proved = lots[0] ? ownersOf(lots[0], productIds) : productIds.filter((id) => id.trim() === code)
    if (proved.length === 0 && lots.length > 1) {
      const chosen = await this.app.questions.ask(ProductChooser, { lots })
      if (!chosen) return []
      proved = ownersOf(chosen, productIds)
    }
    if (proved.length === 0) this.#refuse(refusal)
    return proved
  }

  /** What a code stands for, where nothing in particular is awaited. */
  async lotOf(code: string): Promise<ProductLot | 'unknown' | 'closed'> {
    const { data: lots } = await this.app.use(PickingTables).ExChangeLOT(code)
    if (lots.length > 1) return (await this.app.questions.ask(ProductChooser, { lots })) ?? 'closed'
    return lots[0] ?? 'unknown'
  }
}
