import { addDays } from '@/lib/dates'
import { convertDate } from '../run/orderFacts'

export const offeredHours = Array.from({ length: 15 }, (_, index) => 8 + index)
export const offeredMinutes = [0, 15, 30, 45]

/** The day of the order's slot and the six after it. */
export function offeredDates(deliveryTime: string): Date[] {
  return Array.from({ length: 7 }, (_, days) => addDays(convertDate(deliveryTime), days))
}

export function atTime(day: Date, hour: number, minute = 0): Date {
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour, minute)
}

/** The next slot that can still be kept. */
export function nextSlot(now: Date): Date {
  const hour = now.getHours()
  if (hour <= 12) return atTime(now, 17)
  return hour <= 17 ? atTime(now, 21) : atTime(addDays(now, 1), 12)
}
