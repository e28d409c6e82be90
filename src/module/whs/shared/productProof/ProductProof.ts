import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { PickingTables, type ProductLot } from '@/module/whs/data/picking/PickingTables'

/** Is a scanned code, known under these lots, the product? 'choose': the picker has to say which lot it is. */
export function matchProduct(code: string, lots: ProductLot[], productId: string): 'right' | 'wrong' | 'choose' {
  const [first] = lots
  if (first ? isOf(first, productId) : code === productId.trim()) return 'right'
  return lots.length > 1 ? 'choose' : 'wrong'
}

function isOf({ PRODUCTID, BASICPRODUCTID }: ProductLot, productId: string): boolean {
  return [PRODUCTID, BASICPRODUCTID].some((id) => String(id).trim() === productId.trim())
}

/** Has the picker prove a product by a scan. Where a code has several lots, `ProductChooser.vue` shows them. */
export class ProductProof extends ReactiveState {
  /** To choose from. */
  listBarcodeProduct: ProductLot[] = []
  readonly #app: App
  readonly #refuse: (text: string) => void
  #chosen: (lot: ProductLot) => void = () => {}

  /** `refuse` tells the picker that it is another product. */
  constructor(app: App, refuse: (text: string) => void) {
    super()
    this.#app = app
    this.#refuse = refuse
  }

  /** True for the right product. Never resolves when the picker closes the chooser: the next scan decides. */
  async scanProduct(code: string, productId: string): Promise<boolean> {
    const { data } = await this.#app.use(PickingTables).ExChangeLOT(code)
    const match = matchProduct(code, data, productId)
    const isRight = match === 'choose' ? isOf(await this.#choice(data), productId) : match === 'right'
    if (!isRight) this.#refuse('Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm: ' + productId)
    return isRight
  }

  #choice(lots: ProductLot[]): Promise<ProductLot> {
    this.listBarcodeProduct = lots
    this.#app.popups.turnOn('modalBarcodeProduct')
    return new Promise((resolve) => (this.#chosen = resolve))
  }

  /** "Xác nhận"; without a choice it only closes. */
  choose(lot?: ProductLot): void {
    this.#app.popups.turnOff('modalBarcodeProduct')
    if (lot) this.#chosen(lot)
  }
}
