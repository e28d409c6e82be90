import type { App } from '@/app/App'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { storedRows, storeRows } from '../shared/rows/storedRows'
import type { Suggestion } from '../shared/rows/suggestions'
import type { InHand } from './Trip'

interface SavedRow extends SuggestionRow {
  /** The row's goods are in hand, so many of them. */
  STATUSID?: boolean
  SUGGESTQUANTITY?: number
}

const whileTaking = 'lstProductPick'
const whilePutting = 'lstProduct2'
const leftOver = 'lstProductLeft'

const inHand = (line: Suggestion<SavedRow>): InHand => ({ line, share: line.SUGGESTQUANTITY ?? 0 })
const taken = ({ line, share }: InHand): SavedRow => ({ ...line, STATUSID: true, SUGGESTQUANTITY: share })

/** The goods that a worker has in hand, kept for whoever opens the screen next on this device. */
export class SavedTrip {
  constructor(readonly app: App) {}

  /** Null when nothing is in hand. */
  read(): { rows: Suggestion[]; takes: InHand[] } | null {
    const saved = [whilePutting, whileTaking].map((key) => this.#rowsOf(key)).find((rows) => rows?.length)
    const takes = saved?.filter((row) => row.STATUSID).map(inHand)
    return saved && takes?.length ? { rows: saved, takes } : null
  }

  /** All rows of the trip, with what was taken for them so far. */
  writeTaken(rows: Suggestion[], takes: InHand[]): void {
    const shares = new Map(takes.map(({ line, share }) => [line, share]))
    this.#write(
      whileTaking,
      rows.map((row) => ({ ...row, STATUSID: shares.has(row), SUGGESTQUANTITY: shares.get(row) ?? 0 })),
    )
    // Goods that a pass has left in hand are read first, and would hide the new ones.
    if (this.#rowsOf(whilePutting)?.length) this.writeToPut(takes)
  }

  writeToPut(takes: InHand[]): void {
    this.#write(whilePutting, takes.map(taken))
  }

  /** What the pick shelves have left of the goods that were brought for them, as `toReturn` reads it. */
  get rests(): InHand[] {
    return (this.#rowsOf(leftOver) ?? []).map(inHand)
  }

  writeRests(rests: InHand[]): void {
    this.#write(leftOver, rests.map(taken))
  }

  /** From here on only what is in hand is kept. */
  endTaking(takes: InHand[]): void {
    this.writeToPut(takes)
    this.app.$localstorage.setObject(whileTaking, null)
  }

  forget(): void {
    for (const key of [whileTaking, whilePutting, leftOver]) this.app.$localstorage.setObject(key, null)
  }

  #rowsOf(key: string): Suggestion<SavedRow>[] | null {
    return storedRows<SavedRow>(this.app, key, 'lstProduct')
  }

  #write(key: string, lstProduct: SavedRow[]): void {
    storeRows(this.app, key, { lstProduct })
  }
}
