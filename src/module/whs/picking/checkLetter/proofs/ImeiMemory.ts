import type { App } from '@/app/App'
import type { LocalStorage } from '@/app/LocalStorage'
import { ReactiveState } from '@/app/ReactiveState'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import type { LetterStop } from '../walk/letterStop'

interface ScannedImei {
  ProductID: string
  ImeiScan: string
  LocationSymbol: string | null
}

/** What is kept of a line. Whole lines of a long order would not fit into local storage. */
type OrderLine = Pick<SuggestedProduct, 'VoucherConcernList' | 'ProductID' | 'IMEI'>

const scannedKey = 'lstImeiScanned'
const orderLinesKey = 'LstProductByLocation'
const pickedKey = (productId: string) => 'ImeiCache_' + productId.trim()
/** The order of which numbers were picked, and its products that have such a list. */
const pickedOrderKey = 'imeiOrder'

/** What the device remembers of an order's serial numbers: those that were picked, and how far its scans are. */
export class ImeiMemory extends ReactiveState {
  /** Since the last output of an ICT store. */
  lstImeiScanned: ScannedImei[]
  /** Products of the order's lines that have a serial number, once for each line. */
  serialProducts: string[] = []
  readonly #storage: LocalStorage

  constructor(app: App) {
    super()
    this.#storage = app.$localstorage
    this.lstImeiScanned = this.#storage.getTwice<ScannedImei[]>(scannedKey) ?? []
  }

  wasPicked(productId: string, imei: string): boolean {
    return this.#picked(productId).includes(imei.trim())
  }

  rememberPicked(productId: string, imei: string): void {
    const picked = [...this.#picked(productId), imei.trim()]
    const { order, products } = this.#pickedOrder
    this.#storage.setObject(pickedOrderKey, { order, products: [...new Set([...products, productId.trim()])] })
    this.#storage.setTwice(pickedKey(productId), picked)
  }

  /** A device that comes back to its shelf can be picked for another order, or when this one is taken up again. */
  endOrder(next = ''): void {
    for (const product of this.#pickedOrder.products) this.#storage.remove(pickedKey(product))
    this.#storage.setObject(pickedOrderKey, { order: next, products: [] })
  }

  /** The first lines of an order stay: a later load lacks what was picked since, and the counter needs it all. */
  keepOrderLines(order: string, lines: SuggestedProduct[]): void {
    if (this.#pickedOrder.order !== order.trim()) this.endOrder(order.trim())
    const isOfOrder = (line: OrderLine) => line.VoucherConcernList[0]?.VoucherConcern.trim() === order.trim()
    const kept = (this.#storage.getTwice<OrderLine[]>(orderLinesKey) ?? []).filter(isOfOrder)
    const toKeep = ({ VoucherConcernList, ProductID, IMEI }: OrderLine) => ({ VoucherConcernList, ProductID, IMEI })
    if (kept.length === 0) this.#storage.setTwice(orderLinesKey, lines.map(toKeep))
    this.serialProducts = (kept.length > 0 ? kept : lines).flatMap((line) => (line.IMEI ? line.ProductID.trim() : []))
  }

  countScan({ ProductID, LocationSymbol }: LetterStop, ImeiScan: string): void {
    this.lstImeiScanned.push({ ProductID, ImeiScan, LocationSymbol })
    this.#storage.setTwice(scannedKey, this.lstImeiScanned)
  }

  /** The counters begin anew. */
  forgetScans(): void {
    this.lstImeiScanned = []
    this.#storage.remove(scannedKey)
  }

  /** The counter of a stop: what was scanned of its product at its shelf, and how many the whole order needs. */
  GetListImeiScannedByProductAndLocationSymbol({ ProductID, LocationSymbol, IsRequestImei }: LetterStop) {
    const isHere = (scan: ScannedImei) =>
      scan.ProductID.trim() === ProductID && scan.LocationSymbol?.trim() === LocationSymbol?.trim()
    return {
      LstImeiScanned: IsRequestImei === 1 ? this.lstImeiScanned.filter(isHere).map(({ ImeiScan }) => ImeiScan) : [],
      TotalImei: this.serialProducts.filter((product) => product === ProductID).length,
    }
  }

  #picked(productId: string): string[] {
    const isOfOrder = this.#pickedOrder.products.includes(productId.trim())
    return (isOfOrder && this.#storage.getTwice<string[]>(pickedKey(productId))) || []
  }

  get #pickedOrder(): { order: string; products: string[] } {
    return this.#storage.getObject(pickedOrderKey) ?? { order: '', products: [] }
  }
}
