import { clockTime, day, readDate } from '@/lib/dates'
import type { ProcessRow } from '@/module/whs/data/replenishment/records'

/** For a suggestion that has expired as it comes: where the phone's clock is off, each one does. */
export function clockAdvice({ CREATEDDATE }: Pick<ProcessRow, 'CREATEDDATE'>): string {
  const shown = (date: Date) => `${clockTime(date)} ${day(date)}`
  return (
    `Giờ điện thoại: ${shown(new Date())}\n` +
    `Giờ gợi ý: ${shown(readDate(CREATEDDATE)!)}\n` +
    'Vui lòng kiểm tra lại giờ của điện thoại.'
  )
}
