import type { App } from '@/app/App'
import { isSame } from '@/lib/isSame'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { valuesOf } from '@/module/whs/data/pushMessages'
import { keepingRest } from '../rows/afterPut'
import { storedRows, storeRows } from '../rows/storedRows'
import type { Suggestion } from '../rows/suggestions'
import type { Share } from '../take/takes'

const key = 'lstProduct'
/** The store whose rows they are. Shelves of two stores bear the same labels, so no scan would tell. */
const storeKey = 'lstProductStoreID'

const sameWay = ['PRODUCTID', 'FROMLOCATIONID', 'TOLOCATIONID'] as const
const sameDate = [...sameWay, 'EXPIREDDATE'] as const

/** The suggestions that are worked on without a network. One screen saves them; several read them, and all lower them. */
export class SavedSuggestions {
  constructor(readonly app: App) {}

  /** Null when none were saved in this store. */
  read(): Suggestion[] | null {
    const savedIn = this.app.$localstorage.get(storeKey) ?? this.#storeId
    return savedIn === this.#storeId ? storedRows(this.app, key, 'lstProduct') : null
  }

  write(lstProduct: Suggestion[]): void {
    storeRows(this.app, key, { lstProduct })
    this.app.$localstorage.set(storeKey, this.#storeId)
  }

  /** What these messages move is not offered again. */
  lower(queued: WorkMessage[]): void {
    this.lowerBy(
      valuesOf(queued, 'WHS.WHS_PAPRODUCT_CHANGELOCATION').map((move) => ({
        row: {
          PRODUCTID: move.V_PRODUCTID,
          FROMLOCATIONID: move.V_FROMLOCATIONID,
          TOLOCATIONID: move.v_TOLOCATIONID,
          EXPIREDDATE: move.V_EXPIREDDATE,
        } as Suggestion,
        quantity: Number(move.V_QUANTITY),
      })),
    )
  }

  /** A put of a date that no row has counts against all dates. */
  lowerBy(puts: Share[]): void {
    if (puts.length === 0) return
    let rows = this.read()
    if (!rows?.length) return
    for (const { row: put, quantity } of puts) {
      const members: readonly (keyof Suggestion)[] = rows.some((row) => isSame(row, put, sameDate)) ? sameDate : sameWay
      rows = keepingRest(rows, put, quantity, members)
    }
    this.write(rows)
  }

  /** Those that agree with `gone` in these `members` are not offered again. */
  drop(gone: Suggestion, members: readonly (keyof Suggestion)[]): void {
    const rows = this.read()
    if (rows?.length) this.write(rows.filter((row) => !isSame(row, gone, members)))
  }

  get #storeId(): string {
    return String(this.app.root.globals!.STOREINFO!.storeIDField)
  }
}
