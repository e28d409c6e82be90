import { HH, twoDigits } from '@/lib/dates'

/** The device's local time to the minute, "20240627.0905": the services refuse texts that are too old. */
export function CreateIV(now = new Date()): string {
  return `${now.getFullYear()}${twoDigits(now.getMonth() + 1)}${twoDigits(now.getDate())}.${HH(now)}${twoDigits(now.getMinutes())}`
}
