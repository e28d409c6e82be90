import type { ServerTime } from '@/services/servers/lookups'

/** Who confirms, and until when the code counts. */
export interface IdentityCode {
  username: string
  /** Invalid for a text that holds no time. */
  validUntil: Date
}

/** Reads "12345-31/12/2024 17:30"; seconds and what follows "_" don't count. Null for any other kind of text. */
export function readIdentityCode(text: string): IdentityCode | null {
  const [username, stamp, ...others] = text.split('-')
  if (stamp === undefined || others.length > 0) return null
  const [, day, month, year, hour, minute] = /^(\d+)\/(\d+)\/(\d+) (\d+):(\d+)(?![^:_ ])/.exec(stamp) ?? []
  return {
    username: username!,
    validUntil: new Date(Number(year), Number(month) - 1, Number(day), Number(hour), Number(minute)),
  }
}

/** By the server's clock: that of the device plays no part. */
export function isExpired({ validUntil }: IdentityCode, now: ServerTime): boolean {
  return new Date(now.Year, now.Month - 1, now.Day, now.Hour, now.Minute, now.Second) > validUntil
}
