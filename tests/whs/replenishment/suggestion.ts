/*
 * Builds a complete suggestion row for tests, so that a case names just the fields it depends on.
 */
import type { Suggestion } from '@/module/whs/replenishment/shared/rows/suggestions'

/** 29 packets, 2 cartons of 12 and 5 loose, from a reserve shelf that holds 50. */
export function suggestion(given: Partial<Suggestion> = {}): Suggestion {
  // The given fields are spread last and win, but nothing is recalculated: a QUANTITY of 30 still
  // comes with 2 cartons and 5 loose packets.
  return {
    PRODUCTID: 'P ',
    PRODUCTNAME: 'Bánh',
    INVENTORYSTATUSID: 1,
    QUANTITY: 29,
    PICKEDQUANTITY: 0,
    QUANTITYUNIT: 'Gói',
    EXCHANGEDQUANTITY: 2,
    BASICQUANTITY: 5,
    EXCHANGEDQUANTITYUNIT: 'Thùng',
    EXCHANGEDQUANTITYUNITRATE: '12 Gói/Thùng',
    LSTEXCHANGEQUANTITY: [],
    FROMLOCATIONID: 1,
    FROMLOCATIONSYMBOL: 'R01-01-01',
    FROMSTOREID: 1488,
    FROMLOCATIONINSTOCKQUANTITY: 50,
    TOLOCATIONID: 2,
    TOLOCATIONSYMBOL: 'A01-01-01',
    TOSTOREID: 1522,
    PARENTLOCATIONID: 10,
    PARENTLOCATIONNAME: 'A',
    ...given,
  }
}
