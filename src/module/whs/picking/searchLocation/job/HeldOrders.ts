import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'

/** An order whose goods go into green bins. */
export interface OrderEntry {
  SaleOrderID: string
  /** Letters of its zones, joined by ","; -1 for an order that was found by its bin. */
  listParentLocationID: string | -1
  /** -1 for an order that was found by its bin; null when the barcode named none. */
  printType: number | null
  /** Its bins as they were added: the last one is being filled. */
  listPackageNumber: string[]
}

/** Screens without bins hold bare codes. */
export type HeldOrder = string | OrderEntry

interface Stored {
  listSO: HeldOrder[]
  OutputLocationID?: number
}

export function codeOf(order: HeldOrder): string {
  return (typeof order === 'string' ? order : order.SaleOrderID).trim()
}

/** An order's barcode is its code, which "-" and more may follow. */
export function codeInBarcode(barcode: string): string {
  return barcode.split('-')[0]!
}

/** The sale orders that are being picked. The device remembers them, for all of these screens together. */
export class HeldOrders extends ReactiveState {
  listSO: HeldOrder[]
  /** Where the goods are brought, as the latest order says. */
  OutputLocationID: number | undefined
  readonly #storage: App['$localstorage']

  constructor({ $localstorage }: App) {
    super()
    this.#storage = $localstorage
    const stored = this.#stored()
    this.listSO = stored?.listSO ?? []
    this.OutputLocationID = stored?.OutputLocationID
  }

  get codes(): string[] {
    return this.listSO.map(codeOf)
  }

  get entries(): OrderEntry[] {
    return this.listSO.filter((order) => typeof order !== 'string')
  }

  entryOf(code: string): OrderEntry | undefined {
    return this.entries.find((entry) => codeOf(entry) === code.trim())
  }

  store(): void {
    this.#storage.setTwice('listSO', { listSO: this.listSO, OutputLocationID: this.OutputLocationID })
  }

  /** Shelves were suggested for all of them. */
  markPicking(): void {
    this.#storage.setTwice('picking', { listSO: this.listSO })
  }

  /** Orders that were never stored, because their lines didn't come, go along. */
  drop(code: string): void {
    this.listSO = (this.#stored()?.listSO ?? this.listSO).filter((order) => codeOf(order) !== code.trim())
    this.store()
    this.#storage.setTwice('picking', { listSO: [] })
  }

  clear(): void {
    this.listSO = []
    for (const key of ['listSO', 'picking']) this.#storage.setTwice(key, { listSO: [] })
  }

  #stored(): Stored | null {
    return this.#storage.getTwice<Stored>('listSO')
  }
}
