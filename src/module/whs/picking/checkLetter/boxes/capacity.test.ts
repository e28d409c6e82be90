/*
 * Pins down how much of a pick a box takes and what a pick weighs. A table drives `roomFor`
 * against one box at different fills, and a second test takes `loadOf` through its three sources
 * in turn.
 */
import { expect, test } from 'vitest'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import { filledWith } from '../../shared/boxes/boxFill'
import { loadOf, roomFor } from './capacity'

const empty = { weight: 50, volume: 0.08, weightused: 0, volumeused: 0, percentused: 0 }
/**
 * Rows carry only the fields that a case needs; the cast stands in for the rest.
 */
const units = (...rows: Partial<ExchangeQuantityUnit>[]) => rows as ExchangeQuantityUnit[]

test.for([
  ['all of it fits a box at 95 %', 2, [1, 0.001], [1], [47.5, 0], 'all'],
  ['it fills the box to the brim', 2, [0, 0.002], [1], [0, 0.076], 'all'],
  ['16 fit, which is one pack', 20, [3, 0.002], [12, 1], [0, 0], 12],
  ['8 fit, and only the largest unit counts', 20, [3, 0.002], [12, 6, 1], [25, 0], 6],
  ['23 fit, which are nine packs of 2.4', 25, [1, 0], [2.4, 1], [27, 0], 21.6],
  ['12.5 fit, which is one pack', 25, [1, 0], [12.5, 1], [37.5, 0], 12.5],
  ['the size decides where the weight is missing', 30, [undefined, 0.004], [1], [0, 0], 20],
  ['a box at exactly 80 % still takes a part', 20, [3, 0], [1], [40, 0], 3],
  ['one above it takes none', 20, [1, 0], [1], [41, 0], 'full'],
  ['not one more fits', 2, [25, 0], [1], [30, 0], 'full'],
  ['one is more than an empty box holds', 2, [51, 0], [1], [0, 0], 'tooLarge'],
  ['goods without measures fit any box', 99, [undefined, undefined], [1], [60, 0], 'all'],
] as const)('%s', ([, TotalQuantity, [ProductWeight, ProductSize], rates, [weight, volume], room]) => {
  // Rates are listed from the largest down, as the first one that fits is taken.
  const listExchangeQuantityUnit = units(...rates.map((EXCHANGEQUANTITY) => ({ EXCHANGEQUANTITY })))
  const goods = { TotalQuantity, ProductWeight, ProductSize, listExchangeQuantityUnit }
  expect(roomFor(goods, filledWith(empty, { weight, volume }))).toBe(room)
})

test('a pick weighs what its packs weigh, else what its base units do, else nothing', () => {
  const carton = { QUANTITY: 1, PRODUCTWEIGHT: 13, PRODUCTSIZE: 0.03 }
  const loose = { QUANTITY: 2, PRODUCTWEIGHT: 1, PRODUCTSIZE: 0.002 }
  const goods = { TotalQuantity: 14, ProductWeight: 1, ProductSize: 0.002 }
  const unmeasured = units({ QUANTITY: 1 }, loose)
  // One carton of 13 and two loose units of 1 make 15.
  expect(loadOf({ ...goods, listExchangeQuantityUnit: units(carton, loose) })).toEqual({ weight: 15, volume: 0.034 })
  // A single pack without measures rules out the sum by packs, so 14 base units of 1 count, not
  // the 2 loose ones.
  expect(loadOf({ ...goods, listExchangeQuantityUnit: unmeasured })).toEqual({ weight: 14, volume: 0.028 })
  expect(loadOf({ TotalQuantity: 14, listExchangeQuantityUnit: unmeasured })).toEqual({ weight: 0, volume: 0 })
})
