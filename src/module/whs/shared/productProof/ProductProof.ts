import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingTables, type ProductLot } from '@/module/whs/data/picking/PickingTables'

/** Those of the products that a lot belongs to. */
export function ownersOf({ PRODUCTID, BASICPRODUCTID }: ProductLot, productIds: string[]): string[] {
  const owners = [PRODUCTID, BASICPRODUCTID].map((id) => String(id).trim())
  return productIds.filter((id) => owners.includes(id.trim()))
}

export function wrongProduct(productId: string): string {
  return 'Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm: ' + productId
}

/** Has the picker prove a product by a scan. Where a code has several lots, `ProductChooser.vue` shows them. */
export class ProductProof extends Part {
  /** To choose from. */
  listBarcodeProduct: ProductLot[] = []
  readonly #refuse: (text: string) => void
  #chosen: (lot: ProductLot) => void = () => {}

  /** `refuse` tells the picker that it is another product. */
  constructor(app: App, refuse: (text: string) => void) {
    super(app)
    this.#refuse = refuse
  }

  /** True for the right product. Never resolves when the picker closes the chooser: the next scan decides. */
  async scanProduct(code: string, productId: string): Promise<boolean> {
    return (await this.scanAnyOf(code, [productId], wrongProduct(productId))).length > 0
  }

  /** The same where any of several products will do: gives those that the code proves. */
  async scanAnyOf(code: string, productIds: string[], refusal: string): Promise<string[]> {
    const { data: lots } = await this.app.use(PickingTables).ExChangeLOT(code)
    let proved = lots[0] ? ownersOf(lots[0], productIds) : productIds.filter((id) => id.trim() === code)
    if (proved.length === 0 && lots.length > 1) proved = ownersOf(await this.#choice(lots), productIds)
    if (proved.length === 0) this.#refuse(refusal)
    return proved
  }

  /** What a code stands for, where nothing in particular is awaited. Undefined when the phone doesn't know it. */
  async lotOf(code: string): Promise<ProductLot | undefined> {
    const { data: lots } = await this.app.use(PickingTables).ExChangeLOT(code)
    return lots.length > 1 ? this.#choice(lots) : lots[0]
  }

  #choice(lots: ProductLot[]): Promise<ProductLot> {
    this.listBarcodeProduct = lots
    this.app.popups.turnOn('modalBarcodeProduct')
    return new Promise((resolve) => (this.#chosen = resolve))
  }

  /** "Xác nhận"; without a choice it only closes. */
  choose(lot?: ProductLot): void {
    this.app.popups.turnOff('modalBarcodeProduct')
    if (lot) this.#chosen(lot)
  }
}
