/** The day that a phone's expiry text stands for, as the stock has it; undefined for none. */
export function expiryDay(text: string | number | null | undefined): string | undefined {
  if (!text) return undefined
  // An instant in UTC is the beginning of that day where the phone is, which is less than half a day away.
  const day = String(text).endsWith('Z') ? new Date(Date.parse(String(text)) + 12 * 3_600_000).toISOString() : text
  return String(day).slice(0, 10)
}
