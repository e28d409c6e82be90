import { addDays, atTime } from '@/lib/dates'

/** The next slot that can still be kept. */
export function nextSlot(now: Date): Date {
  const hour = now.getHours()
  if (hour <= 12) return atTime(now, 17)
  return hour <= 17 ? atTime(now, 21) : atTime(addDays(now, 1), 12)
}
