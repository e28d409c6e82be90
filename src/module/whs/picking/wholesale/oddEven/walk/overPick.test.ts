/*
 * Checks how a pick is dealt out among order lines of one product, by running `sharesOf` over a
 * table of cases. Each case builds a task from short tuples and compares either the shares,
 * written as strings in the order of the lines, or the text of the refusal. No earlier picks are
 * passed, so extras start from the tuples alone.
 */
import { expect, test } from 'vitest'
import { sharesOf } from './overPick'
import type { Task } from './tasks'

/** Without a `code` each line is of an order of its own. */
type Order = [needs: number, extra?: number, code?: string]

function dealt(carton: number, orders: Order[], picked: number) {
  const product = { ProductID: '101', ProductName: 'Sữa', MaxExchangedQuantity: carton }
  const lines = orders.map(([InstockQuantity, ExtraQuantity, code], index) => {
    const VoucherConcernList = [{ VoucherConcern: code ?? String(index) }]
    return { ...product, InstockQuantity, ExtraQuantity, VoucherConcernList }
  })
  // The over-pick is measured against this sum. In the first case 30 - 24 leaves 6 over, with a
  // cap of 4: the second order, with most extra, may take only 1 of its 2, the first takes 3 and
  // that refused 1, and the last gets the remaining 1.
  const Quantity = orders.reduce((all, [needs]) => all + needs, 0)
  const shares = sharesOf({ ...product, lines, Quantity } as unknown as Task, picked, [])
  return typeof shares === 'string'
    ? shares
    : shares.map((one) => `${one.share} ${one.ExtraQuantity} ${one.ExecExtraCount}`)
}

/**
 * Matches only a part of the message, whereas `beyondCap` has to agree in full.
 */
const unshared = expect.stringContaining('Phân bổ thêm sản phẩm Sữa (101 bị vượt quá 20%')
const beyondCap =
  'Lỗi kiểm tra số lượng lấy thêm (5) của sản phẩm [Sữa] (101) vượt quá 20% của quy cách lớn nhất [24] (4)'

// Each share reads: quantity, extra, whether this pick gave some.
test.each<[string, number, Order[], number, unknown]>([
  [
    'what one order can’t take goes to the next',
    24,
    [
      [10, 0],
      [6, 3],
      [8, 0],
    ],
    30,
    ['14 4 1', '7 4 1', '9 1 1'],
  ],
  ['rounding up leaves nothing for the last', 24, [[10], [6], [8]], 26, ['11 1 1', '7 1 1', '8 0 0']],
  [
    'an order beyond its cap gives back',
    24,
    [
      [10, 5],
      [10, 0],
    ],
    22,
    ['9 4 0', '13 3 1'],
  ],
  [
    'but never more than it gets',
    24,
    [
      [1, 7],
      [10, -9],
    ],
    12,
    unshared,
  ],
  [
    'all orders are at their cap',
    10,
    [
      [5, 2],
      [5, 1],
    ],
    12,
    unshared,
  ],
  [
    'two lines of one order have one extra',
    24,
    [
      [10, 0, 'A'],
      [5, 0, 'A'],
    ],
    19,
    ['13 4 1', '6 4 1'],
  ],
  ['a short pick comes off the extras', 24, [[10], [6], [8]], 12, ['10 0 0', '2 -4 0', '0 -8 0']],
  [
    'but not without cartons',
    1,
    [
      [3, 0],
      [2, 0],
    ],
    4,
    ['3 0 0', '1 0 0'],
  ],
  ['an extra beyond the cap stops even an exact pick', 24, [[10, 5]], 10, beyondCap],
])('%s', (_, carton, orders, picked, shares) => {
  expect(dealt(carton, orders, picked)).toEqual(shares)
})
