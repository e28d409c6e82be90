/*
 * Checks which package each picked unit ends up in, and how many packs count for a green box.
 */
import { expect, test } from 'vitest'
import { unit } from '@tests/support/pickLine'
import { boxedPacks, intoPackages } from './packedUnits'

test('a green box takes loose units; the others are packages themselves', () => {
  const units = [unit(24, 1), unit(12, 0), unit(1, 3, { BOXTYPE: 1 })]
  expect(intoPackages(units, () => 'BOX')!.map(({ QUANTITY, BOXID }) => [QUANTITY, BOXID])).toEqual([
    [1, 'LOT24'],
    [3, 'BOX'],
  ])
  // The loose unit needs a green box, so a null from the callback voids the whole result.
  expect(intoPackages(units, () => null)).toBeNull()
  // Without the loose unit the callback is never asked; the unit of quantity 0 still drops out.
  expect(intoPackages(units.slice(0, 2), () => null)).toHaveLength(1)
  expect(units).toHaveLength(3)
})

const boxed = { BOXTYPE: 1 }

// The last boxed unit with a quantity decides, without adding up: 2 cartons and 3 loose give 3,
// not 5.
test.each([
  ['loose goods beside cartons', [unit(12, 2, boxed), unit(1, 3, boxed)], 3],
  ['cartons alone', [unit(12, 2, boxed), unit(1, 0, boxed)], 2],
  ['cartons beside loose goods that travel otherwise', [unit(12, 2, boxed), unit(1, 3)], 2],
  ['nothing', [unit(12, 2), unit(1, 0, boxed)], 0],
])('into a green box go %s', (_, units, packs) => {
  expect(boxedPacks(units)).toBe(packs)
})
