/*
 * Pins how lists of suggestions are decoded, ordered, counted, grouped and reduced after a put.
 * Rows come from the `suggestion` fixture, and each test overrides just the members its case turns
 * on. Many expected figures follow from the fixture's 29 units, packs of 12 and reserve stock of
 * 50.
 */
import { expect, test } from 'vitest'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { keepingRest, loweringStock } from './afterPut'
import { groupOf } from './groupOf'
import { firstInShelfOrder, inShelfOrder, inTextOrder } from './rowOrder'
import { decoded } from './suggestions'
import { areaOf, workAreas } from './workAreas'

/**
 * With no packs of its own, such a row gets its pack size from the rate text alone.
 */
const loose = (QUANTITY: number, more = {}) =>
  suggestion({ QUANTITY, EXCHANGEDQUANTITY: 0, BASICQUANTITY: QUANTITY, ...more })

test.each([undefined, null, '', 'null', '[]'])('a row whose packing units are %j has none', (LSTEXCHANGEQUANTITY) => {
  const row: SuggestionRow = { ...suggestion(), LSTEXCHANGEQUANTITY }
  expect(decoded(row).LSTEXCHANGEQUANTITY).toEqual([])
})

test('shelves are walked by their numbers, a row without a symbol last; texts are sorted as texts', () => {
  const symbols = ['B1-1-1', null, '1488-A10-1-1/1488', 'a2-1-2', 'A2-1-1', 'A2-1-1']
  const rows = symbols.map((symbol, index) => suggestion({ TOLOCATIONSYMBOL: symbol!, QUANTITY: index }))
  const walked = inShelfOrder(rows, 1488)
  // QUANTITY doubles as the row's index. The two equal shelves tie, so the row leaving 50 - 5 = 45
  // precedes the one leaving 46.
  expect(walked.map(({ QUANTITY }) => QUANTITY)).toEqual([5, 4, 3, 2, 0, 1])
  expect(walked[0]).toMatchObject({ QUANTITYINDEX: 45, CharSymbol: 'A', CharSymbolFrom: 'R', LastNumberSymbolFrom: 1 })
  expect([firstInShelfOrder(rows, 1488), firstInShelfOrder([], 1488)]).toEqual([walked[0], undefined])
  expect(inTextOrder(['B-2', undefined, 'a-9', 'A-10'], (text) => text)).toEqual(['A-10', 'a-9', 'B-2', undefined])
})

test('a product counts again only behind another one of its own area', () => {
  const rows = ['2P', '1P', '2Q', '1P ', '2P'].map(([area, ...id]) =>
    suggestion({ PARENTLOCATIONID: area, PRODUCTID: id.join('') }),
  )
  // The extra row in front puts area 1 first without raising its count, since products are counted
  // in the second list. '1P ' is trimmed to the same product, while P, Q, P in area 2 makes 3.
  const areas = workAreas([rows[1]!, ...rows], rows, areaOf)
  expect(areas.map(({ id, CountProduct }) => [id, CountProduct])).toEqual([
    ['1', 1],
    ['2', 3],
  ])
})

test('a group sums what is left of its rows, and makes packs of what was loose in each', () => {
  const rows = [
    loose(10, { EXCHANGEDQUANTITYUNIT: null, EXCHANGEDQUANTITYUNITRATE: null }),
    loose(7, { FROMLOCATIONID: 9 }),
    loose(10, { PRODUCTID: 'P', FROMLOCATIONID: '1' }),
    loose(10, { PICKEDQUANTITY: 3 }),
  ]
  const { lines, total, others } = groupOf(rows[0]!, rows, ['PRODUCTID', 'FROMLOCATIONID'])
  expect([lines, others]).toEqual([[rows[0], rows[3], rows[2]], [rows[1]]])
  // The head has no rate, so a later line supplies 12. What is left is 10 + 7 + 10 = 27, hence 2
  // packs and 3 loose.
  expect(total).toMatchObject({
    QUANTITY: 30,
    PICKEDQUANTITY: 3,
    EXCHANGEDQUANTITY: 2,
    EXCHANGEDQUANTITYUNIT: 'Thùng',
    BASICQUANTITY: 3,
  })
})

test('after a put a row keeps its rest in packs anew, or leaves when it is covered', () => {
  const rows = [suggestion(), loose(10), loose(40), suggestion({ PRODUCTID: 'Q' })]
  // 29 - 10 = 19 gives 1 pack and 7 loose. The row of 10 is covered and leaves; the 30 left of 40
  // stay loose because that row had no packs.
  expect(keepingRest(rows, rows[0]!, 10, ['PRODUCTID'])).toMatchObject([
    { PICKEDQUANTITY: 10, EXCHANGEDQUANTITY: 1, BASICQUANTITY: 7 },
    { PICKEDQUANTITY: 10, EXCHANGEDQUANTITY: 0, BASICQUANTITY: 30 },
    { PICKEDQUANTITY: 0 },
  ])
})

test('or it leaves, and the rows for other shelves lose the stock', () => {
  const rows = [
    suggestion(),
    suggestion({ TOLOCATIONID: 3 }),
    suggestion({ TOLOCATIONID: 4, FROMLOCATIONINSTOCKQUANTITY: 4 }),
    suggestion({ FROMLOCATIONID: 9 }),
  ]
  // The put row leaves whatever its rest. Shelf 3 draws on the same stock, now 50 - 4 = 46; shelf
  // 4 had just 4, so it goes too.
  expect(loweringStock(rows, rows[0]!, 4, ['FROMLOCATIONID', 'TOLOCATIONID'])).toMatchObject([
    { TOLOCATIONID: 3, FROMLOCATIONINSTOCKQUANTITY: 46 },
    { FROMLOCATIONID: 9, FROMLOCATIONINSTOCKQUANTITY: 50 },
  ])
})
