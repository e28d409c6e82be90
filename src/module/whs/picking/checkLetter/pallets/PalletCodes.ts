import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import type { LineOutputReply } from '@/module/whs/data/picking/operations/output'
import type { LetterOrder } from '../order/LetterOrder'

const storedPallets = 'lstPalletCode'
const claimOf = (order: string) => 'claimedPallet ' + order.trim()

/** A pallet of an order, as the device remembers it while the picker is on the QC page. */
export interface PalletEntry {
  voucherconcern: string
  PalletCode: string
  /** It was handed to QC. */
  isQC: boolean
  /** The order's output when the pallet was handed over. */
  responsecache?: LineOutputReply
}

/** The pallet that the goods of the order on the screen stand on, and those that the device remembers. */
export class PalletCodes extends Part {
  /** Empty while the order has none. */
  PalletCode = ''
  /** The code was taken again from those that the order had before. */
  isReused = belongingTo(
    () => this.PalletCode,
    () => false,
  )
  readonly #job: LetterOrder

  constructor(app: App, job: LetterOrder) {
    super(app)
    this.#job = job
  }

  /**
   * The fixed pallet that the server was asked to give the order, and may have given it also without an answer. It stays
   * noted, past the end of the page, until goods are handed over on it.
   */
  get claimed(): string | null {
    return this.app.$localstorage.get(claimOf(this.#job.code))
  }

  noteClaim(code: string | null): void {
    const key = claimOf(this.#job.code)
    if (code === null) this.app.$localstorage.remove(key)
    else this.app.$localstorage.set(key, code)
  }

  lastOf(order: string): PalletEntry | undefined {
    return this.#stored().findLast((entry) => isOf(entry, order))
  }

  /** The order has been loaded: its last pallet is the current one. */
  recall(): PalletEntry | undefined {
    const entry = this.lastOf(this.#job.code)
    this.PalletCode = entry?.PalletCode ?? ''
    return entry
  }

  CachePalletCode(PalletCode: string, { isQC = false, isReused = false } = {}): void {
    Object.assign(this, { PalletCode, isReused })
    this.#store([...this.#stored(), { voucherconcern: this.#job.code, PalletCode, isQC }])
  }

  /** The record of the current pallet is queued. */
  handedOver(isQC: boolean, responsecache: LineOutputReply | undefined): void {
    const isCurrent = (entry: PalletEntry) => isOf(entry, this.#job.code) && entry.PalletCode === this.PalletCode
    this.#store(this.#stored().map((entry) => (isCurrent(entry) ? { ...entry, isQC, responsecache } : entry)))
    this.isReused = false
    if (this.claimed === this.PalletCode) this.noteClaim(null)
  }

  /** The order's pallets have left. */
  ClearPalletCode(): void {
    this.#store(this.#stored().filter((entry) => !isOf(entry, this.#job.code)))
    this.PalletCode = ''
  }

  #stored(): PalletEntry[] {
    return this.app.$localstorage.getTwice<PalletEntry[]>(storedPallets) ?? []
  }

  #store(entries: PalletEntry[]): void {
    this.app.$localstorage.setTwice(storedPallets, entries)
  }
}

function isOf({ voucherconcern }: PalletEntry, order: string): boolean {
  return voucherconcern.trim() === order.trim()
}
