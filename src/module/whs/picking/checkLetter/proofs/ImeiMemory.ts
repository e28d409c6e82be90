import type { App } from '@/app/App'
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

/** What the device remembers of serial numbers: those that were ever picked, and how far an order's scans are. */
export class ImeiMemory extends ReactiveState {
  /** Since the last output of an ICT store. */
  lstImeiScanned: ScannedImei[]
  /** Products of the order's lines that have a serial number, once for each line. */
  serialProducts: string[] = []
  readonly #storage: App['$localstorage']

  constructor({ $localstorage }: App) {
    super()
    this.#storage = $localstorage
    this.lstImeiScanned = $localstorage.getTwice<ScannedImei[]>(scannedKey) ?? []
  }

  wasPicked(productId: string, imei: string): boolean {
    return this.#picked(productId).includes(imei.trim())
  }

  rememberPicked(productId: string, imei: string): void {
    this.#storage.setTwice(pickedKey(productId), [...this.#picked(productId), imei.trim()])
  }

  /** The first lines of an order stay: a later load lacks what was picked since, and the counter needs it all. */
  keepOrderLines(order: string, lines: SuggestedProduct[]): void {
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
    return this.#storage.getTwice<string[]>(pickedKey(productId)) ?? []
  }
}
