import { describe, expect, test } from 'vitest'
import { pickLine, unit } from '@tests/support/pickLine'
import { boxQuantity, leftOver, preset, quantityRefusal, rate, share, split, total, type PackUnit } from './quantities'

const quantities = (units: PackUnit[]) => units.map(({ QUANTITY }) => QUANTITY)
const packs = (ExchangeQuantity: number, BasicQuantity: number, perPack: number | null) => ({
  ExchangeQuantity,
  BasicQuantity,
  ExchangeQuantityUnitName: 'Thùng',
  ExchangeQuantityRateDisplay: perPack === null ? null : `${perPack} Gói/Thùng`,
})

test.each([
  // quantity, units with the ticked ones marked, packs of each, what they hold
  [25, '24+ 12+ 1+', [1, 0, 1], 25],
  [25, '24 12+ 1+', [0, 2, 1], 25],
  [25, '24 12+ 1', [0, 2, 0], 24],
  [11, '24+ 12+ 1+', [0, 0, 11], 11],
  [7, '0+ 1+', [0, 7], 7],
  [12.3, '10+ 1+', [1, 2.3], 12.3],
  [1.2, '0.4+', [3], 1.2],
])('%s spread over %s', (quantity, units, expected, held) => {
  const rows = units.split(' ').map((text) => unit(Number.parseFloat(text), 99, { ISCHECK: text.endsWith('+') }))
  const spread = split(quantity, rows, ({ ISCHECK }) => ISCHECK)
  expect([quantities(spread), total(spread)]).toEqual([expected, held])
})

test.each(['', -5])('a number box with "%s" takes nothing from the other packs', (typed) => {
  expect(total([unit(24, 1), unit(1, typed as number)])).toBe(24)
})

test.each([
  [8, [5, 3]],
  [6, [5, 1]],
  [4, [4, 0]],
  [0.8, [0.8, 0]],
])('%s shared out to lines of 5 and 3', (quantity, shares) => {
  expect(share(quantity, [5, 3], (wanted) => wanted).map(({ share }) => share)).toEqual(shares)
})

test('weighed shares leave no trace of their decimals', () => {
  expect(share(0.8, [0.7, 0.3], (wanted) => wanted).map(({ share }) => share)).toEqual([0.7, 0.1])
})

test.each([
  // asked for altogether, packs, units as the server sends them, packs then offered of each
  ['cartons and singles', 65, packs(2, 5, 30), [unit(1, 5), unit(30, 2)], [2, 5]],
  ['singles from a second line', 29, packs(1, 5, 24), [unit(24, 1), unit(1, 0)], [1, 5]],
  ['cartons of several lines', 72, packs(3, 0, 24), [unit(24, 1), unit(1, 0)], [3, 0]],
  ['no packs', 7, packs(0, 7, null), [unit(24, 0), unit(1, 2)], [0, 7]],
  ['a larger unit without a quantity', 7, packs(0, 7, null), [unit(24, undefined!), unit(1, 2)], [undefined, 7]],
  ['a rest that fills a larger unit', 30, packs(2, 6, 12), [unit(24, 1), unit(12, 0), unit(1, 6)], [1, 0, 6]],
  ['a unit between', 14, packs(0, 14, 24), [unit(24, 0), unit(12, 1), unit(1, 2)], [0, 1, 2]],
] as const)('units preset: %s', (_, TotalQuantity, ConvertQuantityUnit, listExchangeQuantityUnit, expected) => {
  const units = preset({ TotalQuantity, ConvertQuantityUnit, listExchangeQuantityUnit: [...listExchangeQuantityUnit] })
  expect(quantities(units)).toEqual(expected)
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
  expect(units[0]!.ISDELETED).toBeUndefined()
})

test.each([
  ['24 Gói/Thùng', 24],
  ['Gói', undefined],
  ['', undefined],
  [null, undefined],
])('%s has the rate %s', (text, expected) => {
  expect(rate(text)).toBe(expected)
})

test.each([
  [9, 'hoặc = 0', 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'],
  [0, 'hoặc = 0', 'Số lượng thực lấy không được nhỏ hơn hoặc = 0.'],
  ['', '0', 'Số lượng thực lấy không được nhỏ hơn 0.'],
  [0.5, '1', 'Số lượng thực lấy không được nhỏ hơn 1.'],
  [0.5, 'hoặc = 0', undefined],
  [8, '1', undefined],
] as const)('%s of 8 can be confirmed, down to %s: %s', (picked, floor, refusal) => {
  expect(quantityRefusal(picked as number, 8, floor)).toBe(refusal)
})

test('the last unit in use decides how much goes into a green box', () => {
  const boxed = { BOXTYPE: 1, ISCHECK: true }
  expect(boxQuantity([unit(12, 2, boxed), unit(1, 3, boxed), unit(1, 9, { BOXTYPE: 1 })])).toBe(3)
  expect(boxQuantity([unit(12, 2, { ISCHECK: true })])).toBeUndefined()
})

describe('what a short pick leaves', () => {
  const units = [unit(1, 6, { BOXTYPE: 1 }), unit(24, 1)]
  const carton = pickLine('SC1', 30, { ConvertQuantityUnit: packs(1, 6, 24), listExchangeQuantityUnit: units })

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
    expect(rest!.ConvertQuantityUnit).toMatchObject({ ExchangeQuantity: 2, BasicQuantity: 5 })
  })
})
