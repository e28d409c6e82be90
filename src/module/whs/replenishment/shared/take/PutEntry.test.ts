/*
 * Checks how the numbers typed into an entry's boxes become the shares that are booked, or the
 * text that refuses them. Rows are grouped into a take, the take fills a `PutEntry`, a test
 * changes boxes, and `confirmed` gives shares or null. The app is a stub that only collects
 * alerts, so a test can tell a silent result from a refused one. The last tests put `withinCount`
 * before this path, where a count has found less or other dates.
 */
import { expect, test } from 'vitest'
import type { App } from '@/app/App'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { takeChecks, type Typed } from '../quantity/quantityChecks'
import { groupOf } from '../rows/groupOf'
import type { Suggestion } from '../rows/suggestions'
import { PutEntry, type EntryRules } from './PutEntry'
import { groupKey, rowOnShelf, takeOf, withinCount, type Take } from './takes'

const units = (cartons: number, loose: number) => [
  { EXCHANGEQUANTITYUNITNAME: 'Gói', EXCHANGEQUANTITY: 1, QUANTITY: loose },
  { EXCHANGEQUANTITYUNITNAME: 'Thùng', EXCHANGEQUANTITY: 12, QUANTITY: cartons },
]
/**
 * The units make up 2 × 12 + 5 = 29, just what this row asks for, so `entryUnits` keeps them as
 * they come.
 */
const july = suggestion({ EXPIREDDATE: '2026-07-31T00:00:00', LSTEXCHANGEQUANTITYNEW: units(2, 5) })
const august = suggestion({ EXPIREDDATE: '2026-08-31T00:00:00', QUANTITY: 6, EXCHANGEDQUANTITY: 0, BASICQUANTITY: 6 })
/**
 * The first row given is the head of the group and stands for its total, so the order of the
 * arguments matters.
 */
const takeFrom = (...rows: Suggestion[]) => takeOf(groupOf(rows[0]!, rows, groupKey))

function entryOf(take: Take, rules: Partial<EntryRules>) {
  const alerts: string[] = []
  const app = { alert: (text: string) => alerts.push(text) } as unknown as App
  return { alerts, entry: new PutEntry(app, take, { work: 'lấy', cap: 'never', checks: takeChecks, ...rules }) }
}

// Both dates ask for 29 + 6 = 35, and 20% more is 42: 36 + 6 passes, 37 + 6 is refused. A -1
// beside another date is refused as a missing number, though the sum of 28 is above 0. Under
// datesFilled two typed zeros get past the check of each date, and then the sum of 0 is refused.
test.each<[EntryRules['cap'], Typed[], string | number[]]>([
  ['never', [''], 'Vui lòng nhập số lượng sản phẩm đã lấy!'],
  ['never', [-1], 'Số lượng lấy phải lớn hơn 0'],
  ['never', [51], 'không được lớn hơn tồn hệ thống [50]'],
  ['never', [36, 6], [36, 6]],
  ['never', [37, 6], 'nhiều hơn 20%'],
  ['never', [29, ''], [29, 0]],
  ['never', [29, -1], 'Vui lòng nhập đầy đủ số lượng sản phẩm đang lấy'],
  ['onConfirming', [29, 0], [29, 0]],
  ['onConfirming', [29, ''], 'Vui lòng nhập đầy đủ số lượng sản phẩm đang lấy'],
  ['datesFilled', [0, 6], [0, 6]],
  ['datesFilled', [0, 0], 'Vui lòng nhập số lượng sản phẩm đã lấy!'],
  ['onConfirming', [20, 7], 'Hạn sử dụng [31/08/2026] số lượng thực tế (7) lớn hơn số lượng ứng dụng gợi ý (6)'],
])('capped %s, the boxes %j give %j', (cap, boxes, result) => {
  // One typed value leaves july alone, so the rules for several dates don't apply.
  const { entry, alerts } = entryOf(takeFrom(...[july, august].slice(0, boxes.length)), { cap })
  boxes.forEach((typed, index) => (entry.lines[index]!.INPUTEDQUANTITY = typed))
  const quantities = entry.confirmed()?.shares.map(({ quantity }) => quantity)
  // A refusal must tell exactly one text, and a success none.
  expect([quantities, alerts]).toEqual(
    typeof result === 'string' ? [undefined, [expect.stringContaining(result)]] : [result, []],
  )
})

test.each(['never', 'onLeaving'] as const)('a typed 0 says that there is none of a date (capped %s)', (cap) => {
  const { entry, alerts } = entryOf(takeFrom(july, august), { cap })
  const told = ([0, ''] as const).map((typed) => {
    entry.lines[1]!.INPUTEDQUANTITY = typed
    entry.SetQuantity(entry.lines[1]!)
    return alerts.length
  })
  expect(told).toEqual([0, 1])
})

test.each<[string, Typed[], number[] | undefined]>([
  ['0 in all unit boxes of a date says that there is none', [0, 0], [6, 0]],
  ['one that was emptied says nothing, however often it is confirmed', [0, ''], undefined],
])('%s', (_, [loose, cartons], result) => {
  // With august as head, july is the second line, the one that has unit boxes.
  const { entry } = entryOf(takeFrom(august, july), { byUnit: true, cap: 'onConfirming' })
  const [packets, boxes] = entry.lines[1]!.units
  packets!.QUANTITY = loose
  boxes!.QUANTITY = cartons
  // The first press may change the line but must leave the unit boxes as typed. Were the empty box
  // turned into 0 by it, the second press would book that there is none.
  entry.confirmed()
  expect(entry.confirmed()?.shares.map(({ quantity }) => quantity)).toEqual(result)
})

test('boxes that the app has emptied, on a shelf of one unit, don’t say that there is none', () => {
  const { entry, alerts } = entryOf(takeFrom({ ...july, ISSINGLEEXCHANGE: true }, august), {
    byUnit: true,
    cap: 'onConfirming',
  })
  // Both 2 cartons and 5 packets are above 0, which a shelf of one unit doesn't allow, so the
  // boxes are set to '' and not to 0.
  entry.ChangeQuantityAddProduct(entry.lines[0]!)
  expect([entry.confirmed(), alerts.at(-1)]).toEqual([null, expect.stringContaining('Vui lòng nhập đầy đủ')])
})

test('a rest that fills no carton doesn’t say that there is none', () => {
  const cartons = units(2, 0).slice(1)
  const take = takeFrom({ ...july, LSTEXCHANGEQUANTITYNEW: cartons }, august)
  // 8 fills no carton of 12 and there is no smaller unit for the rest. A 0 in the box would deny
  // goods that are there, so it begins empty.
  take.shares[0]!.quantity = 8
  const { entry } = entryOf(take, { byUnit: true, cap: 'onConfirming' })
  expect([entry.lines[0]!.units[0]!.QUANTITY, entry.confirmed()]).toEqual(['', null])
})

test.each([null, 0, 1])('units that come with %j of each are filled from the largest down', (QUANTITY) => {
  // None of these fillings makes 29; one of each is only 13. So 29 is split anew: 2 cartons, and
  // the rest of 5 in packets.
  const LSTEXCHANGEQUANTITYNEW = units(2, 5).map((unit) => ({ ...unit, QUANTITY: QUANTITY as number }))
  const { entry } = entryOf(takeFrom({ ...july, LSTEXCHANGEQUANTITYNEW }), { byUnit: true })
  expect(entry.confirmed()?.shares).toMatchObject([{ quantity: 29, units: units(2, 5) }])
})

test('only lines of one date are named by what tells them apart', () => {
  // The second and third share M1, so only `BATCHNO` tells them apart. August repeats IMEI 351,
  // but no other line has its date, so the date is enough.
  const [first, second, third] = [
    { IMEI: '351' },
    { MFBATCHNO: 'M1', BATCHNO: 'L1' },
    { MFBATCHNO: 'M1', BATCHNO: 'L2' },
  ]
  const rows = [
    { ...july, ...first },
    { ...july, ...second },
    { ...july, ...third },
    { ...august, ...first },
  ]
  const { entry } = entryOf(takeFrom(...rows), {})
  expect(entry.lines.map((line) => entry.nameOf(line))).toEqual([
    '31/07/2026 IMEI 351',
    '31/08/2026',
    '31/07/2026 lô L2',
    '31/07/2026 lô L1',
  ])
})

test('a minus in a unit box is none of that unit', () => {
  const { entry } = entryOf(takeFrom(july), { byUnit: true })
  entry.lines[0]!.units[0]!.QUANTITY = -5
  expect(entry.confirmed()!.shares).toMatchObject([{ quantity: 24, units: units(2, 0) }])
})

test.each([
  [40, false, [29, 6], units(2, 5)],
  [31, false, [29, 2], units(2, 5)],
  [17, false, [17], units(1, 5)],
  [17, true, [17], units(0, 17)],
  [24, true, [24], units(2, 0)],
])('with %i counted, dates and boxes follow (a shelf of one unit: %s)', (stock, ISSINGLEEXCHANGE, dates, boxes) => {
  // The count is dealt out in turn: of 31, july gets 29 and august 2; of 17, july gets all and
  // august leaves. Those 17 are a carton and 5 packets, but on a shelf of one unit 17 packets, as
  // a carton would leave a rest.
  const take = withinCount(takeFrom({ ...july, ISSINGLEEXCHANGE }, august), [{ quantity: stock }])
  const { shares } = entryOf(take, { byUnit: true, cap: 'onConfirming' }).entry.confirmed()!
  expect([shares.map(({ quantity }) => quantity), shares[0]!.units]).toEqual([dates, boxes])
})

test.each<[string, string | null, string | null, found: number, typeof july, foundAt?: string]>([
  ['its own, where the count has found some of it', null, 'L1', 6, august],
  ['its own, where some was found without a date', null, 'L1', 6, august, ''],
  ['the counted one, as goods of any batch', null, 'L1', 0, july],
  ['the counted one, when any batch was counted', 'L2', null, 0, july],
])('a later date moves under %s', (_, BATCHNO, countedBatch, found, { EXPIREDDATE }, foundAt = august.EXPIREDDATE!) => {
  const take = takeFrom({ ...july, BATCHNO: countedBatch }, { ...august, BATCHNO })
  // June comes first but holds 0, so july is the date that the count gives to goods it hasn't
  // found under their own. Its 35 cover both lines, so august keeps its share whatever `found` is.
  const booked = [
    { EXPIREDDATE: '2026-06-01T00:00:00', quantity: 0 },
    { EXPIREDDATE: july.EXPIREDDATE!, quantity: 35 },
    { EXPIREDDATE: foundAt, quantity: found },
  ]
  expect(rowOnShelf(withinCount(take, booked).shares[1]!)).toMatchObject({ EXPIREDDATE })
})
