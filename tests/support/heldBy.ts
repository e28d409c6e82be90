import { App } from '@/app/App'

/** Counted since the screen opened, named anew at every answer of the server, or the time of a lock. */
const isAnyway = /^(stopsMade|orderChanges|bgColorConfirmPickProduct|AllocatedProductID|LOCKEDDATE|PICKINGTIMED)$/

/** All that the parts of a screen hold in open fields, to compare it with another screen. */
export function heldBy(holder: object, seen = new Set<object>()): object {
  seen.add(holder)
  const isHeld = ([name, value]: [string, unknown]) =>
    !isAnyway.test(name) && typeof value !== 'function' && !(value instanceof App) && !seen.has(value as object)
  const fields = Object.entries(holder instanceof Set ? [...holder] : holder).filter(isHeld)
  return Object.fromEntries(
    fields.map(([name, value]) => [name, typeof value === 'object' && value ? heldBy(value, seen) : value]),
  )
}
