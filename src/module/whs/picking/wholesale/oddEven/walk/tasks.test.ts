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
  const tasks = [loose!, byLight!, byPaper!].map((kind) => new Set(lines.map((one) => taskKey(one, kind).join())).size)
  expect(tasks).toEqual([2, 1, 2])
  expect(taskOf(lines, byLight!).ConvertQuantityUnit).toMatchObject({
    ExchangeQuantity: 2,
    TotalBasicQuantity: 2,
    ExchangeQuantityRateDisplay: '24Chai/Thùng 24',
  })
})

test('loose items are walked by shelf, then by request; cartons as the server orders them', () => {
  const lines = ['B1-01-1', 'A10-01-1', 'A2-01-1', 'A2-01-1'].map((LocationSymbol, Stt) =>
    line({ LocationSymbol, Stt, RequestQuantity: 9 - Stt }),
  )
  const walked = [loose!, byPaper!].map((kind) => routeOf(lines, [], kind, 1488).map(({ Stt }) => Stt))
  expect(walked).toEqual([
    [3, 2, 1, 0],
    [0, 1, 2, 3],
  ])
})
