import { exact } from '@/lib/exact'
import { twoDecimals } from './chain'

const minutesPerKilometre = 3
const minutesPerOrder = 6

/** What the customer is told: whole minutes, up to the next five. */
export function minutesToMove(kilometres: number): number {
  return Math.ceil(Math.round(exact(minutesPerKilometre * kilometres)) / 5) * 5
}

export function hoursToDeliver(kilometres: number, orders: number): number {
  return twoDecimals((kilometres * minutesPerKilometre + orders * minutesPerOrder) / 60)
}
