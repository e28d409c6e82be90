import type { ZoneRow } from '../ZoneRow'

/** Why a scan isn't the row's IMEI; undefined when it is. */
export function imeiRefusal(code: string, { IMEI }: ZoneRow): string | undefined {
  const expected = String(IMEI).trim()
  return code.trim() === expected ? undefined : 'Scan sai imei. Vui lòng scan lại imei ' + expected
}
