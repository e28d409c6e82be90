/** The calendar day of "dd/mm/yyyy" at 00:00 UTC; null for a text of another form. */
export function ConvertStringToDate(strDate: string): Date | null {
  const parts = strDate.split('/').map((part) => part.padStart(2, '0'))
  const date = new Date(parts.reverse().join('-') + 'T00:00:00Z')
  return parts.length === 3 && !Number.isNaN(date.getTime()) ? date : null
}

/**
 * The date in whatever form a server writes it: "/Date(1614643200000)/", "2026-07-31T08:15:00", "2026/07/31" or
 * "31/7/2026 8:15", also without seconds or without a time. Of two numbers before a year the first is the day. The time is
 * the device's own, whatever zone the text names. Null for other texts.
 */
export function readDate(text: string | null | undefined): Date | null {
  const milliseconds = /^\/?Date\((-?\d+)(?:[+-]\d{4})?\)\/?$/.exec(text ?? '')?.[1]
  if (milliseconds) return new Date(Number(milliseconds))
  const inTwoDigits = (text ?? '').trim().replace(/(?<!\d)\d(?!\d)/g, '0$&')
  const yearFirst = inTwoDigits.replace(/^(\d\d)\/(\d\d)\/(\d{4})/, '$3-$2-$1').replaceAll('/', '-')
  const [, date, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d(?::\d\d)?))?/.exec(yearFirst) ?? []
  const local = new Date(`${date}T${time}`)
  return date && !Number.isNaN(local.getTime()) ? local : null
}

/** Moves the date itself by `hours`, which may be negative or a fraction, and gives it back. */
export function addHours(date: Date, hours: number): Date {
  date.setTime(date.getTime() + hours * 3_600_000)
  return date
}

/** A new date `days` calendar days later at the same local time. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** The local hour in two digits. */
export function HH(date: Date): string {
  return twoDigits(date.getHours())
}

/** Day of a server date ("/Date(1614643200000)/"), "Hôm nay" for today. */
export function dateFormat(text: string | null | undefined): string {
  const date = readDate(text)
  if (!date) return ''
  return isToday(date) ? 'Hôm nay' : day(date)
}

/** Time and day of a server date; "hôm nay" in place of today's date. */
export function dateTimeFormat(text: string | null | undefined): string {
  const date = readDate(text)
  if (!date) return ''
  const time = clockTime(date)
  return isToday(date) ? `${time} hôm nay` : `${time} ${day(date)}`
}

/** "09:30 Hôm nay", "09:30 Hôm qua" or " 09:30 24-12-2020". A text that is no server date stays as it is. */
export function recentTimeLabel(text: string | null | undefined): string {
  const date = readDate(text)
  if (!date) return text ?? ''
  const name = nameOfDay(date)
  return name ? `${clockTime(date)} ${name}` : ` ${clockTime(date)} ${dashedDay(date)}`
}

/** "Hôm nay", "Hôm qua" or "24-12-2020". A text that is no server date stays as it is. */
export function recentDayLabel(text: string | null | undefined): string {
  const date = readDate(text)
  return date ? (nameOfDay(date) ?? dashedDay(date)) : (text ?? '')
}

/** "HH:mm", local. */
export function clockTime(date: Date): string {
  return `${HH(date)}:${twoDigits(date.getMinutes())}`
}

/** "dd/MM/yyyy", local. */
export function day(date: Date): string {
  return `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${String(date.getFullYear()).padStart(4, '0')}`
}

/** The local day as "24-12-2020". */
export function dashedDay(date: Date): string {
  return day(date).replaceAll('/', '-')
}

/** The local day as a date box holds it, "2020-12-24". */
export function boxDay(date: Date): string {
  return day(date).split('/').reverse().join('-')
}

/** The same day at this local time. */
export function atTime(date: Date, hour: number, minute = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), hour, minute)
}

export function isToday(date: Date): boolean {
  return day(date) === day(new Date())
}

function nameOfDay(date: Date): string | undefined {
  if (isToday(date)) return 'Hôm nay'
  return isToday(addDays(date, 1)) ? 'Hôm qua' : undefined
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0')
}
