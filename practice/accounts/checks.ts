import type { Person } from '../common/people'

/** How far a device's clock may be off, in milliseconds. */
const clockTolerance = 10 * 60_000
/** Time zones lie whole or half hours apart. */
const halfHour = 30 * 60_000

export function mayImpersonate({ rights = [] }: Person): boolean {
  return rights.some(({ ProjectID, FunctionIDs }) => ProjectID === 1 && FunctionIDs.includes(',MA_Imposible,'))
}

/** Does "20240627.0905" fit this clock, whatever time zone the device is in? */
export function isNow(time: string): boolean {
  const [year, month, day, hour, minute] = (/^(\d{4})(\d\d)(\d\d)\.(\d\d)(\d\d)$/.exec(time) ?? []).slice(1).map(Number)
  const off = Math.abs(new Date(year!, month! - 1, day, hour, minute).getTime() - Date.now()) % halfHour
  return Math.min(off, halfHour - off) < clockTolerance
}
