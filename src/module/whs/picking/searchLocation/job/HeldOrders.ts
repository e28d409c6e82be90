import type { App } from '@/app/App'
import type { LocalStorage } from '@/app/LocalStorage'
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
  /** The latest order's. Earlier releases knew no other. */
  OutputLocationID?: number
  /** Each order's own, by its code. */
  OutputLocations?: Partial<Record<string, number>>
}

export function codeOf(order: HeldOrder): string {
  return (typeof order === 'string' ? order : order.SaleOrderID).trim()
}

/** An order's barcode is its code, which "-" and more may follow. */
export function codeInBarcode(barcode: string): string {
  return barcode.split('-')[0]!.trim()
}

/** The sale orders that are being picked. The device remembers them, for all of these screens together. */
export class HeldOrders extends ReactiveState {
  listSO: HeldOrder[]
  /** Where the latest order's goods are brought. */
  OutputLocationID: number | undefined
  #outputLocations: Partial<Record<string, number>>
  readonly #storage: LocalStorage

  constructor(app: App) {
    super()
    this.#storage = app.$localstorage
    const stored = this.#stored()
    this.listSO = stored?.listSO ?? []
    this.OutputLocationID = stored?.OutputLocationID
    this.#outputLocations =
      stored?.OutputLocations ?? Object.fromEntries(this.codes.map((code) => [code, this.OutputLocationID]))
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

  /** As the server is told them: none for an order that was found by its bin. */
  zonesOf(code: string): string {
    const zones = this.entryOf(code)?.listParentLocationID
    return typeof zones === 'string' ? zones : ''
  }

  /** Where this order's goods are brought. */
  outputLocationOf(order: string): number | undefined {
    return this.#outputLocations[order.trim()]
  }

  bringTo(location: number | undefined, orders: string[]): void {
    for (const order of orders) this.#outputLocations[order.trim()] = location
  }

  store(): void {
    const { listSO, OutputLocationID } = this
    this.#storage.setTwice('listSO', { listSO, OutputLocationID, OutputLocations: this.#outputLocations })
  }

  /** Shelves were suggested for all of them. */
  markPicking(): void {
    this.#storage.setTwice('picking', { listSO: this.listSO })
  }

  /** Orders that were never stored, because their lines didn't come, go along. */
  drop(code: string): void {
    this.listSO = (this.#stored()?.listSO ?? this.listSO).filter((order) => codeOf(order) !== code.trim())
    delete this.#outputLocations[code.trim()]
    this.store()
    this.#storage.setTwice('picking', { listSO: [] })
  }

  clear(): void {
    this.listSO = []
    this.#outputLocations = {}
    for (const key of ['listSO', 'picking']) this.#storage.setTwice(key, { listSO: [] })
  }

  #stored(): Stored | null {
    return this.#storage.getTwice<Stored>('listSO')
  }
}
