import type { Point } from '@/device/maps'
import { exact } from '@/lib/exact'
import { isFinished, Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { convertDate, stopOf } from '../run/orderFacts'
import { Dijkstra, distanceMatrix } from './chain'
import { hoursToDeliver } from './travelTime'

export interface RoutePlan {
  /** In the order of delivery, each with its `index`. */
  lstSaleOrder: DeliverySaleOrder[]
  /** Kilometres. */
  distance: number
  /** Every order can be delivered before its slot. */
  valid: boolean
}

/** Gives for each point its kilometres to every point; an empty row where it wasn't measured. */
export type Measure = (points: Point[]) => Promise<number[][]>

/** Within a slot the orders under way come first, then those that wait, then all others. */
const groups = ['underWay', 'waiting', 'other'] as const

export function groupOf({ statusID }: DeliverySaleOrder): (typeof groups)[number] {
  if (statusID === Status.setOff || statusID === Status.arrived || statusID === Status.underWay) return 'underWay'
  return statusID === Status.new || statusID === Status.assigned ? 'waiting' : 'other'
}

/** Puts the orders that aren't finished into the order of delivery, slot by slot. Every slot begins at `start`. */
export async function sortSaleOrder(
  start: Point,
  lstSaleOrder: DeliverySaleOrder[],
  measure: Measure,
  now: Date,
): Promise<RoutePlan> {
  const open = lstSaleOrder.filter((order) => !isFinished(order))
  const plan: RoutePlan = { lstSaleOrder: [], distance: 0, valid: true }
  for (const slot of [...new Set(open.map(({ deliveryTime }) => deliveryTime))].sort()) {
    let from = start
    for (const group of groups) {
      const orders = open.filter((order) => order.deliveryTime === slot && groupOf(order) === group)
      if (orders.length === 0) continue
      const { chain, distance, end } = await sort(from, orders, measure)
      const needed = Math.round(hoursToDeliver(distance, orders.length) * 3_600_000)
      for (const order of chain) plan.lstSaleOrder.push({ ...order, index: plan.lstSaleOrder.length + 1 })
      plan.distance = exact(plan.distance + distance)
      plan.valid &&= now.getTime() + needed <= convertDate(slot).getTime()
      from = end
    }
  }
  return plan
}

/** One chain. Orders without coordinates go last and add no distance. */
async function sort(from: Point, orders: DeliverySaleOrder[], measure: Measure) {
  const located = orders.filter(stopOf)
  const points = [from, ...located.map((order) => stopOf(order)!)]
  const { visits, total } = Dijkstra(distanceMatrix(points, located.length > 0 ? await measure(points) : []))
  return {
    chain: [...visits.map((point) => located[point - 1]!), ...orders.filter((order) => !stopOf(order))],
    distance: total,
    end: points[visits.at(-1) ?? 0]!,
  }
}
