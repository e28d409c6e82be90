import { expect, test } from 'vitest'
import { unit } from '@tests/support/pickLine'
import { boxQuantity, intoPackages } from './packedUnits'

test('a green box takes loose units; the others are packages themselves', () => {
  const units = [unit(24, 1), unit(12, 0), unit(1, 3, { BOXTYPE: 1 })]
  expect(intoPackages(units, () => 'BOX')!.map(({ QUANTITY, BOXID }) => [QUANTITY, BOXID])).toEqual([
    [1, 'LOT24'],
    [3, 'BOX'],
  ])
  expect(intoPackages(units, () => null)).toBeNull()
  expect(intoPackages(units.slice(0, 2), () => null)).toHaveLength(1)
  expect(units).toHaveLength(3)
})

test('the last unit in use decides how much goes into a green box', () => {
  const boxed = { BOXTYPE: 1, ISCHECK: true }
  expect(boxQuantity([unit(12, 2, boxed), unit(1, 3, boxed), unit(1, 9, { BOXTYPE: 1 })])).toBe(3)
  expect(boxQuantity([unit(12, 2, { ISCHECK: true })])).toBeUndefined()
})
