/*
 * Checks the plan from start to end on a one-dimensional map, where distances can be added by
 * hand: order of stops, length and punctuality. The estimates for unmeasured ways and the rounding
 * of minutes are tested on their own below.
 */
import { expect, test, vi } from 'vitest'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { deliveryOrder } from '@tests/deliverynevra/deliveryOrder'
import { distanceMatrix } from './chain'
import { sortSaleOrder, type Measure } from './routePlan'
import { minutesToMove } from './travelTime'

/** All live on one street, and a latitude is the kilometre on it. The driver stands at 10. */
const start = { lat: 10, lng: 1 }
const alongTheStreet: Measure = async (points) => points.map((from) => points.map((to) => Math.abs(from.lat - to.lat)))
const noon = '2026-03-02T12:00:00'
const morning = new Date(2026, 2, 2, 6)

const at = (saleOrderID: string, lat: number, more: Partial<DeliverySaleOrder> = {}) =>
  deliveryOrder({ saleOrderID, destination: { lat, lng: 1 }, deliveryTime: noon, ...more })

// In the first row 8 and 12 are both 2 km from 10, so the earlier entry wins: 2 + 4 + 3 = 9. In
// the third, groups outrank nearness: 10 + 1 + 8 + 1 = 20, though nearest first would take 10. Two
// stops at the start's own place still count 0.1 each.
test.each<[string, DeliverySaleOrder[], string, number]>([
  ['the nearest next, the first among equals', [at('a', 15), at('b', 8), at('c', 12)], 'bca', 9],
  ['each slot from the start', [at('a', 11, { deliveryTime: '2026-03-02T17:00:00' }), at('b', 20)], 'ba', 11],
  [
    'under way, waiting and others, each from the last stop before',
    [at('a', 10, { statusID: 8 }), at('b', 11), at('c', 19, { statusID: 2 }), at('d', 20, { statusID: 12 })],
    'dcba',
    20,
  ],
  [
    'others after those under way',
    [at('a', 11, { statusID: 0 }), at('b', 19, { statusID: 5 }), at('c', 20, { statusID: 10 })],
    'cba',
    19,
  ],
  ['a pick-up at its origin', [at('a', 12), at('b', 30, { isPicking: true, origin: { lat: 11, lng: 1 } })], 'ba', 2],
  [
    'no coordinates last',
    [at('a', 0), at('b', 12), at('c', 1, { destination: null }), at('d', 13, { statusID: 4 })],
    'bacd',
    3,
  ],
  ['two stops at one place', [at('a', 10), at('b', 10)], 'ab', 0.2],
  ['nothing that is finished', [at('a', 11, { statusID: 3 }), at('b', 12, { statusID: 6 })], '', 0],
])('the plan: %s', async (_, orders, ids, distance) => {
  const plan = await sortSaleOrder(start, orders, alongTheStreet, morning)
  expect(plan).toMatchObject({ distance, valid: true })
  // The index runs on from 1 through groups and slots; it doesn't restart with each chain.
  expect(plan.lstSaleOrder.map(({ saleOrderID, index }) => [saleOrderID, index])).toEqual(
    [...ids].map((id, place) => [id, place + 1]),
  )
})

test('a plan is in time up to the minute, and one late chain spoils it', async () => {
  // 18 km and one order take an hour.
  const orders = [at('a', 28, { deliveryTime: noon + '+07:00' }), at('b', 11, { deliveryTime: '2026-03-02T21:00:00' })]
  // Leaving at 11:00 arrives at 12:00 exactly, which still counts; 11:01 doesn't. The zone in the
  // slot's text is ignored, so the result is the same wherever the test runs.
  const validAt = async (minute: number) =>
    (await sortSaleOrder(start, orders, alongTheStreet, new Date(2026, 2, 2, 11, minute))).valid
  expect([await validAt(0), await validAt(1)]).toEqual([true, false])
})

test('the first chain that fails ends the plan', async () => {
  const measure = vi.fn(() => Promise.reject('refused'))
  await expect(sortSaleOrder(start, [at('a', 11), at('b', 12, { statusID: 8 })], measure, morning)).rejects.toBe(
    'refused',
  )
  expect(measure).toHaveBeenCalledOnce()
})

test('what was not measured is estimated', () => {
  const points = [10, 10.01, 10.02].map((lat) => ({ lat, lng: 106 }))
  // 1.005 rounds up to 1.01, while 0.004 rounds to 0 and so is estimated like the empty and the
  // absent row.
  expect(distanceMatrix(points, [[0, 1.005, 0.004], []])).toEqual([
    [0, 1.01, 3.34],
    [1.67, 0, 1.67],
    [3.34, 1.67, 0],
  ])
})

test('the minutes to a customer go up to the next five', () => {
  // Minutes are rounded to whole ones before they go up to five: 3.4 km give 10.2, so 10, but 3.5
  // km give 10.5, so 11 and then 15.
  expect([0, 0.2, 3.4, 3.5, 3.6].map(minutesToMove)).toEqual([0, 5, 10, 15, 15])
})
