/*
 * Builds a server row, counts it and checks where the quantity lands, through the same sum that
 * reads a booked count. The date rows each hold 12 in one carton, while the row's own boxes say 2
 * cartons and 6 loose, or 30.
 */
import { expect, test } from 'vitest'
import { day } from '@/lib/dates'
import type { ShelfRow } from '@/module/whs/data/replenishment/countRecords'
import { bookedStock, countedStock } from './bookedStock'
import { counted, countRow, typedCount } from './countRows'

const units = (cartons: number, loose: number) => [
  { EXCHANGEPRODUCTID: 'T ', EXCHANGEQUANTITY: 12, QUANTITYUNIT: 'Thùng', EDITQUANTITY: cartons },
  { EXCHANGEPRODUCTID: 'G', EXCHANGEQUANTITY: 1, QUANTITYUNIT: 'Gói', EDITQUANTITY: loose },
]
const nearest = '2026-05-31T00:00:00'

/** 12 at each of these dates. */
function shelf(dates: (string | null)[], more: Partial<ShelfRow> = {}) {
  const known = { MINEXPIREDATE: nearest, QUANTITY: 12, EDITQUANTITY: 12, LISTEXCHANGEUNITBO: units(1, 0) }
  return countRow({
    QUANTITYUNIT: 'Gói',
    ITEMID: '7 ',
    MINEXPIREDATE: nearest,
    EXCHANGEQUANTITYUNIT: JSON.stringify(units(2, 6)),
    LISTEXCHANGEUNITBO: units(1, 0),
    listPutAwayProductDetailBO: dates.map((EXPIREDDATE) => ({ ...known, EXPIREDDATE })),
    ...more,
  } as ShelfRow)
}

test.each([
  ['on the nearest date', ['2026-07-31T00:00:00', nearest, null], [0, 30, 0]],
  ['on the first row of that day', [nearest, '2026-05-31T08:00:00'], [30, 0]],
  ['on a date of its own where none is the nearest', ['không rõ'], [0, 30]],
  ['on a first date', [], [30]],
])('a count lands whole %s, also when it is repeated, and names its day at noon', (_, dates, booked) => {
  // Counting twice shows that a date row added by the first count is replaced: kept, it would give
  // a third row for the unreadable date. The sum of 30 comes from the units inside the date row,
  // so the typed boxes must have reached them too.
  const row = counted(counted(shelf(dates), 30, []), 30, [])
  expect(row.listPutAwayProductDetailBO!.map(({ EDITQUANTITY }) => EDITQUANTITY)).toEqual(booked)
  expect(countedStock(bookedStock([row]))).toBe(30)
  const noon = new Date('2026-05-31T12:00')
  expect(row).toMatchObject({ MINEXPIREDATE: noon, EXPIREDDATEEDIT: noon })
})

test('a minus counts as 0, and the total is told in the store’s own pack for the item', () => {
  // Only the 2 cartons count, which makes 24: in packs of 10 that is 2 and 4 loose. The item
  // numbers match although one ends in a blank.
  const typed = shelf([nearest], { EXCHANGEQUANTITYUNIT: units(2, -6) })
  const row = counted(typed, typedCount(typed), [
    { ItemId: '8', ExchangeQuantity: 6, ExchangeQuantityUnitName: 'Lốc' },
    { ItemId: '7', ExchangeQuantity: 10, ExchangeQuantityUnitName: 'Bao' },
  ])
  expect(countedStock(bookedStock([row]))).toBe(24)
  expect(row).toMatchObject({
    EXCHANGEDTOTALQUANTITY: 2,
    BASICTOTALQUANTITY: 4,
    EXCHANGEDQUANTITYUNITRATE: '10 Gói/Bao',
  })
})

// Type 2 counts in months: three back from 31 May is 31 February, which rolls over to 3 March.
// Otherwise the life is in days.
test.each([
  [2, 3, '03/03/2026'],
  [1, 90, '02/03/2026'],
])('goods dated by manufacture go back by their shelf life (type %i, %i)', (LIFECYCLETYPE, NUMBEREXPIRYDATE, made) => {
  expect(day(shelf([], { EXPDATETYPE: 2, LIFECYCLETYPE, NUMBEREXPIRYDATE }).MINEXPIREDATE!)).toBe(made)
})
