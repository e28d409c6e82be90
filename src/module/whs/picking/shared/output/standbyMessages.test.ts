/*
 * Turns a made-up row, with a few fields replaced for each case, into queued messages and parses
 * the JSON text in `PARAM` to see what the server would get. The last test feeds such rows to
 * `packageSummary` instead, which counts what there is to carry.
 */
import { expect, test } from 'vitest'
import type { PackageDetail } from '@/module/whs/data/picking/records'
import type { Parameter } from '@/module/whs/data/pushMessages'
import { packageSummary } from './packageSummary'
import { standbyMessages } from './standbyMessages'

const row = (given: Partial<PackageDetail>): PackageDetail => ({
  DevisionCode: 'SC1',
  ProductID: 'P1',
  ExchangeProductID: 'P1-12',
  RootProductID: 'P0',
  ProductName: 'Mì',
  Quantity: 2,
  QuantityUnit: 'Thùng',
  ExchangeQuantity: 12,
  ExpiredDate: [],
  InventoryStatusID: 1,
  PackageID: 7,
  PackageDetailID: 70,
  PackageNumber: 'LOT',
  PackageType: 0,
  ...given,
})

// A whole package keeps the row's quantity of 2, while a package detail counts in base units: 2 ×
// 12 = 24. An empty list of dates gives null.
test.each([
  ['package', ['2027-01-01', '2027-02-02'], 2, '2027-01-01', 'WHS.WHS_PACKAGE_UPDLOCATIONID', [7, 9]],
  ['packageDetail', [], 24, null, 'WHS.WHS_PACKAGEDETAIL_MOVETOLINE', [7, 70, 9, '1001']],
] as const)('two cartons of twelve move with their %s', (moves, dates, quantity, expiry, procedure, values) => {
  const terms = { from: 3, to: 9, userName: '1001', supporters: ',1002,', moves }
  const steps = standbyMessages([row({ ExpiredDate: [...dates] })], terms)[0]!.messagedetail
  // Values are compared by position without their names, so a parameter that changes its place
  // fails here. The user is the number 1001 in the stock move but stays the text '1001' in the
  // package detail's step.
  expect(
    steps.map(({ STORENAME, PARAM }) => [STORENAME, JSON.parse(PARAM).map(({ value }: Parameter) => value)]),
  ).toEqual([
    [
      'WHS.WHS_PAPRODUCT_CHANGELOCATION',
      ['SC1', 'P1-12', quantity, 9, quantity, expiry, 1001, 3, 9, 'P0', 1, ',1002,', 11, 0],
    ],
    [procedure, values],
  ])
})

// A text that starts with a bracket, or is just null, is parsed as JSON; other text is taken as
// the date itself.
test.each([
  ['["2027-01-01"]', '2027-01-01'],
  ['null', null],
  [null, null],
  [[null], null],
  ['[null]', null],
  ['2027-01-01', '2027-01-01'],
])('of the expiry dates %j the move names %s', (dates, expiry) => {
  const goods = row({ ExpiredDate: dates as PackageDetail['ExpiredDate'] })
  const terms = { from: 3, to: 9, userName: '1001', supporters: '', moves: 'package' } as const
  const [moved] = standbyMessages([goods], terms)[0]!.messagedetail
  expect(JSON.parse(moved!.PARAM)).toContainEqual({ name: 'V_EXPIREDDATE', value: expiry, notes: 'Hạn sử dụng' })
})

test('green boxes are counted in one row, where the first of them stands', () => {
  const inBox = (PackageNumber: string) => row({ PackageType: 1, PackageNumber })
  const carton = { ProductName: 'Mì', Quantity: 2, QuantityUnit: 'Thùng' }
  // Box 'A' comes twice but counts once, so three boxed rows become one row with quantity 2.
  expect(packageSummary([row({}), inBox('A'), row({}), inBox('B'), inBox('A')])).toEqual([
    carton,
    { ProductName: 'Kiện xanh', Quantity: 2, QuantityUnit: 'Kiện' },
    carton,
  ])
})
