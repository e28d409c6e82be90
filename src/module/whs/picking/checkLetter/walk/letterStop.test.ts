/*
 * Checks how `letterStop` spreads a stop's quantity over its packs before the picker changes
 * anything. The suggested pack and the base unit share the whole amount, and other packs stay at
 * 0.
 */
import { expect, test } from 'vitest'
import { pickLine, unit } from '@tests/support/pickLine'
import { leftOver } from '../../shared/units/leftOver'
import { letterStop } from './letterStop'

/** Suggested as so many packs of 6 and loose ones, beside cartons of 24. */
function line(packs: number, loose: number, cartons = 0) {
  // Cartons don't add to the quantity: `line(5, 1, 1)` is still 5 * 6 + 1 = 31.
  return pickLine('SC1', packs * 6 + loose, {
    ConvertQuantityUnit: {
      ExchangeQuantity: packs,
      BasicQuantity: loose,
      ExchangeQuantityUnitName: 'Lốc',
      ExchangeQuantityRateDisplay: '6 Gói/Lốc',
    },
    listExchangeQuantityUnit: [unit(1, loose), unit(24, cartons), unit(6, packs)],
  })
}

// Expected amounts run from the largest pack down: cartons of 24, packs of 6, loose ones. Of 3 * 6
// + 2 = 20, a share of 6 leaves 14, which is 2 packs and 2 loose ones, or 14 loose ones if only
// whole packs may stay packs.
test.for([
  ['whole packs', [line(2, 0)], [0, 2, 0]],
  ['packs and loose ones of two lines', [line(2, 1), line(1, 2)], [0, 3, 3]],
  ['a carton that was not suggested', [line(5, 1, 1)], [0, 5, 1]],
  ['the rest of a short pick', leftOver([{ line: line(3, 2), share: 6 }]), [0, 2, 2]],
  [
    'the rest of a split, which is no whole packs',
    leftOver([{ line: line(3, 2), share: 6 }], { wholePacksOnly: true }),
    [0, 0, 14],
  ],
] as const)('a stop of %s is offered in the suggested pack and the base unit', ([, lines, quantities]) => {
  const units = letterStop([...lines]).listExchangeQuantityUnit
  expect(units.map(({ QUANTITY }) => QUANTITY)).toEqual(quantities)
  // The suggested pack is the default only while some of it is offered.
  expect(units.map(({ ISDEFAULT }) => ISDEFAULT)).toEqual([false, quantities[1] > 0, false])
})

test('sacks that hold a part of a unit are offered as sacks', () => {
  const sacks = pickLine('SC1', 25, {
    ConvertQuantityUnit: {
      ExchangeQuantity: 2,
      BasicQuantity: 0,
      ExchangeQuantityUnitName: 'Bao',
      ExchangeQuantityRateDisplay: '12.5 Kg/Bao',
    },
    listExchangeQuantityUnit: [unit(1, 0), unit(12.5, 2)],
  })
  expect(letterStop([sacks]).listExchangeQuantityUnit.map(({ QUANTITY }) => QUANTITY)).toEqual([2, 0])
})
