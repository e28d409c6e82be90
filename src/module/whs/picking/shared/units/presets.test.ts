/*
 * Checks how packing units are filled in for the picker, and what remains after a short pick. One
 * part feeds `preset` an amount with the server's units and reads back quantity, tick and
 * `ISDELETED` of each. The other runs `share` to spread a picked quantity over lines, gives the
 * result to `leftOver`, and in one case passes that on to `preset`, as a second round of picking
 * would need.
 */
import { describe, expect, test } from 'vitest'
import { share, type PackUnit } from '@/module/whs/shared/units/quantities'
import { pickLine, unit } from '@tests/support/pickLine'
import { leftOver } from './leftOver'
import { preset } from './presets'

const quantities = (units: PackUnit[]) => units.map(({ QUANTITY }) => QUANTITY)
const packs = (ExchangeQuantity: number, BasicQuantity: number, perPack: number | null) => ({
  ExchangeQuantity,
  BasicQuantity,
  ExchangeQuantityUnitName: 'Thùng',
  ExchangeQuantityRateDisplay: perPack === null ? null : `${perPack} Gói/Thùng`,
})

// The pack count goes to the unit whose size equals the rate, and the base unit takes what is
// still uncovered. With 30 asked for as 2 packs of 12, the unit of 24 already holds 1, so only 6
// remain: no pack of 12 fits and 6 are loose.
test.each([
  // asked for altogether, packs, units as the server sends them, packs then offered of each
  ['cartons and singles', 65, packs(2, 5, 30), [unit(1, 5), unit(30, 2)], [2, 5]],
  ['singles from a second line', 29, packs(1, 5, 24), [unit(24, 1), unit(1, 0)], [1, 5]],
  ['cartons of several lines', 72, packs(3, 0, 24), [unit(24, 1), unit(1, 0)], [3, 0]],
  ['no packs', 7, packs(0, 7, null), [unit(24, 0), unit(1, 2)], [0, 7]],
  ['a loose rest that fills a pack', 24, packs(0, 24, 24), [unit(24, 1), unit(1, 0)], [0, 24]],
  ['a larger unit without a quantity', 7, packs(0, 7, null), [unit(24, undefined!), unit(1, 2)], [undefined, 7]],
  ['a rest that fills a larger unit', 30, packs(2, 6, 12), [unit(24, 1), unit(12, 0), unit(1, 6)], [1, 0, 6]],
  ['a weighed pack beside a carton', 26.4, packs(1, 0, 2.4), [unit(24, 1), unit(2.4, 0), unit(1, 0)], [1, 1, 0]],
  ['a unit between', 14, packs(0, 14, 24), [unit(24, 0), unit(12, 1), unit(1, 2)], [0, 1, 2]],
] as const)('units preset: %s', (_, TotalQuantity, ConvertQuantityUnit, listExchangeQuantityUnit, expected) => {
  const units = preset({ TotalQuantity, ConvertQuantityUnit, listExchangeQuantityUnit: [...listExchangeQuantityUnit] })
  expect(quantities(units)).toEqual(expected)
  // The base unit stays ticked even at a quantity of 0; a larger unit needs at least something in
  // it.
  expect(units.map(({ ISCHECK }) => ISCHECK)).toEqual(
    units.map((unit) => unit.QUANTITY > 0 || unit.EXCHANGEQUANTITY === 1),
  )
})

test('only units before the first with a quantity are not offered', () => {
  const units = [unit(48, 0), unit(24, 1), unit(12, 0), unit(1, 0)]
  expect(
    preset({ TotalQuantity: 24, ConvertQuantityUnit: packs(1, 0, 24), listExchangeQuantityUnit: units }).map(
      ({ ISDELETED }) => Boolean(ISDELETED),
    ),
  ).toEqual([true, false, false, false])
  // `largestFirst` works on copies, so the mark must not show up on the units passed in.
  expect(units[0]!.ISDELETED).toBeUndefined()
})

describe('what a short pick leaves', () => {
  // Given smallest first, so the expected order, 24 before 1, also depends on the sorting.
  const units = [unit(1, 6, { BOXTYPE: 1 }), unit(24, 1)]
  const carton = pickLine('SC1', 30, { ConvertQuantityUnit: packs(1, 6, 24), listExchangeQuantityUnit: units })

  // Picking 2 of 30 leaves 28, which is 1 pack of 24 and 4 singles. Picking all 30 leaves no line
  // at all, hence the undefined expectations.
  test.each([
    // picked, left in packs and singles, of each unit
    [27, [0, 3], [0, 3]],
    [2, [1, 4], [1, 4]],
    [30, undefined, undefined],
  ])('%s of 30', (picked, inPacks, ofUnits) => {
    const [rest] = leftOver(share(picked, [carton], ({ InstockQuantity }) => InstockQuantity))
    expect(rest && [rest.ConvertQuantityUnit.ExchangeQuantity, rest.ConvertQuantityUnit.BasicQuantity]).toEqual(inPacks)
    expect(rest && quantities(rest.listExchangeQuantityUnit)).toEqual(ofUnits)
    expect(rest?.InstockQuantity ?? 0).toBe(30 - picked)
  })

  // The 7 picked are used up in line order, 6 for SC1 and 1 for SC2. SC1 drops out, SC2 lacks 3
  // and SC3 its whole 2.
  test('stays with the orders that are short', () => {
    const lines = [pickLine('SC1', 6), pickLine('SC2', 4), pickLine('SC3', 2)]
    const rest = leftOver(share(7, lines, ({ InstockQuantity }) => InstockQuantity))
    expect(
      rest.map(({ VoucherConcernList, InstockQuantity }) => [VoucherConcernList[0]!.VoucherConcern, InstockQuantity]),
    ).toEqual([
      ['SC2', 3],
      ['SC3', 2],
    ])
  })

  // The 26 left make 1 pack of 24 and 2 singles. `leftOver` must reset `ISDELETED`, because the
  // pack had no quantity before and `preset` would otherwise keep it hidden.
  test('is offered in packs that were not asked for before', () => {
    const line = pickLine('SC1', 50, { listExchangeQuantityUnit: [unit(24, 0), unit(1, 50)] })
    const [rest] = leftOver([{ line, share: 24 }])
    const units = preset({ ...rest!, TotalQuantity: 26 })
    expect(units.map(({ QUANTITY, ISDELETED }) => [QUANTITY, ISDELETED])).toEqual([
      [1, false],
      [2, false],
    ])
  })

  test('is counted in packs of 30 when nothing tells their size', () => {
    const [rest] = leftOver([
      { line: { ...carton, ConvertQuantityUnit: packs(2, 0, null), InstockQuantity: 70 }, share: 5 },
    ])
    // 70 less 5 leaves 65, which is 2 packs of 30 and 5 loose.
    expect(rest!.ConvertQuantityUnit).toMatchObject({ ExchangeQuantity: 2, BasicQuantity: 5 })
  })
})
