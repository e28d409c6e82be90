import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { PalletRow } from '../../shared/pallet/palletStock'
import type { Take } from '../../shared/take/takes'
import type { ZoneRow } from '../ZoneRow'

export interface Shelf {
  id: number
  symbol: string
}

/** All that is left on a reserve shelf goes to another. The codes are those of fixed pallets. */
export interface RestMove {
  from: Shelf
  to: Shelf
  fromPallet?: string | null
  toPallet?: string | null
  /** An earlier try got no answer: the server has booked it if the old shelf is empty. */
  mayBeBooked: boolean
}

/**
 * How a move of the rest ended. stay: the worker was told why not, and may try again. unknown: the same, but it may be
 * booked. oldShelf: they gave up on the new shelf. `trouble`: they are to choose between the old shelf and another
 * suggestion.
 */
export type MoveOutcome = 'moved' | 'stay' | 'unknown' | 'oldShelf' | { trouble: string }

export const noStockList = { trouble: 'Không có dữ liệu tồn kệ!' } satisfies MoveOutcome

/** How a product's work reaches the server. The server chooses one way or the other with each request process. */
export interface Booking {
  /** Where shelves hold fixed pallets, that of the return shelf is scanned too. */
  readonly namesPallets: boolean
  /** Gives what is booked, or null, and a text for the worker, when nothing is. `pallet` is the code of a fixed one. */
  put(put: Take<ZoneRow>, pallet?: string | null): Promise<Take<ZoneRow> | null>
  /** A put got no answer: the server may have booked it. */
  readonly mayBeBooked: boolean
  moveRest(move: RestMove, upToDate: UpToDate): Promise<MoveOutcome>
}

/** A row of the old shelf as it moves. The server takes a rest as new goods, whatever their batch. */
export function movedRest(row: PalletRow, { from, to }: RestMove) {
  return {
    ...row,
    EXPIREDDATE: row.dteEXPIREDDATE,
    INVENTORYSTATUSID: 1,
    FROMLOCATIONID: from.id,
    TOLOCATIONID: to.id,
    EXCHANGEQUANTITY: 1,
    IMEI: null,
    BATCHNO: null,
  }
}
