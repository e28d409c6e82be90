import { HH } from '../dates'

/** The device's local time to the minute, "20240627.0905": the services refuse texts that are too old. */
export function CreateIV(now = new Date()): string {
  const twoDigits = (value: number) => String(value).padStart(2, '0')
  return `${now.getFullYear()}${twoDigits(now.getMonth() + 1)}${twoDigits(now.getDate())}.${HH(now)}${twoDigits(now.getMinutes())}`
}
