/*
 * Checks how pick lines become tasks: which lines `taskKey` joins, what `taskOf` tells the picker
 * about packs, and in which order `routeOf` leads. The lines are partial records with just the
 * fields that the checks need, and they run under three kinds of code.
 */
import { expect, test } from 'vitest'
import { routeOf, taskKey, taskOf, type TaskLine } from './tasks'

const [loose, byLight, byPaper] = [
  [1, 0],
  [0, 0],
  [0, 1],
].map(([IsOdd, intPickingType]) => ({ IsOdd: IsOdd!, intPickingType: intPickingType! }))

function line(own: Partial<TaskLine>, unit = 'Thùng'): TaskLine {
  return {
    QuantityUnit: 'Chai',
    MaxExchangedQuantity: 24,
    ConvertQuantityUnit: { ExchangeQuantity: 1, BasicQuantity: 0, ExchangeQuantityUnitName: unit },
    ...own,
  } as TaskLine
}

test('only cartons for the light shelves join all units, and are counted anew by the largest carton', () => {
  const lines = [line({ InstockQuantity: 30 }), line({ InstockQuantity: 20 }, 'Lốc')]
  // Counts the different keys of the two lines for a kind. The light shelves ignore the unit, so
  // both fall under one key and 30 + 20 = 50 becomes 2 cartons of 24 with 2 loose.
  const tasks = [loose!, byLight!, byPaper!].map((kind) => new Set(lines.map((one) => taskKey(one, kind).join())).size)
  expect(tasks).toEqual([2, 1, 2])
  expect(taskOf(lines, byLight!).ConvertQuantityUnit).toMatchObject({
    ExchangeQuantity: 2,
    TotalBasicQuantity: 2,
    ExchangeQuantityRateDisplay: '24Chai/Thùng 24',
  })
})

test.each([
  ['2 Thùng 24 (24Chai/Thùng 24)', 'light', [2, 'Lốc', '6 Chai/Lốc', 48]],
  ['2 Thùng (24 Chai/Thùng)', 'light', [2, 'Thùng', '24 Chai/Thùng', 48]],
  ['2 Thùng 24 (24Chai/Thùng 24)', 'paper', [2, 'Thùng', null, 48]],
  ['2 Lốc (null)', 'paper', [2, 'Lốc', null, 12]],
  ['2 Lốc (6 Chai/Lốc)', 'paper', [2, 'Lốc', '6 Chai/Lốc', 12]],
  ['3 Chai (null)', 'paper', [3, 'Chai', null, 3, 1]],
] as const)('the picker reads %s: by %s, of %j', (read, division, [packs, unit, rate, quantity, carton = 24]) => {
  // The quantity decides whether packs are cartons: 2 × 24 = 48 matches and gets the name "Thùng
  // 24", but 2 packs for 12 don't and keep their own unit.
  const asked = line({ InstockQuantity: quantity, MaxExchangedQuantity: carton }, unit)
  Object.assign(asked.ConvertQuantityUnit, { ExchangeQuantity: packs, ExchangeQuantityRateDisplay: rate })
  const { ConvertQuantityUnit: told } = taskOf([asked], division === 'light' ? byLight! : byPaper!)
  expect(`${told.ExchangeQuantity} ${told.ExchangeQuantityUnitName} (${told.ExchangeQuantityRateDisplay})`).toBe(read)
})

test('loose items are walked by shelf, then by request; cartons as the server orders them', () => {
  const lines = ['B1-01-1', 'A10-01-1', 'A2-01-1', 'A2-01-1'].map((LocationSymbol, Stt) =>
    line({ LocationSymbol, Stt, RequestQuantity: 9 - Stt }),
  )
  // Requests are 9, 8, 7 and 6 in the order listed. On the shared shelf A2 the 6 goes before the
  // 7, and A2 goes before A10 because the numbers are compared as numbers, not as text.
  const walked = [loose!, byPaper!].map((kind) => routeOf(lines, [], kind, 1488).map(({ Stt }) => Stt))
  expect(walked).toEqual([
    [3, 2, 1, 0],
    [0, 1, 2, 3],
  ])
})
