import type { App } from '@/app/App'
import type { ZoneRow } from '../ZoneRow'

/** False, and a text for the worker, unless the scan is the row's IMEI. */
export function provesImei(app: App, scanned: string, { IMEI }: ZoneRow): boolean {
  const expected = String(IMEI).trim()
  const isRight = scanned.trim() === expected
  if (!isRight) app.alert('Scan sai imei. Vui lòng scan lại imei ' + expected)
  return isRight
}
