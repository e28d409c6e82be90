import { dashedDay, readDate } from '@/lib/dates'

/** The day of a server date, "24-12-2020". Any other text stays as it is. */
export function GenDate(text: string | null): string {
  const date = readDate(text)
  return date ? dashedDay(date) : (text ?? '')
}
