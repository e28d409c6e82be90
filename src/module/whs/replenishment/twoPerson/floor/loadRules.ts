import { aboveZero, atMostFifthMore, takeChecks, withinStock } from '../../shared/quantity/quantityChecks'
import type { EntryRules } from '../../shared/take/PutEntry'
import type { Load } from './spreadPallet'

// A code doesn't say what was put of its rows before, so a handed-back task is held to no remainder until it is chosen
// from the pallet.

export function takeRules({ isHandedBack, shares }: Load): EntryRules {
  return { work: 'lấy', cap: isHandedBack && shares.length > 1 ? 'datesFilled' : 'onConfirming', checks: takeChecks }
}

export function putRules({ isHandedBack }: Load, isChosen: boolean): EntryRules {
  return isHandedBack && !isChosen
    ? { work: 'châm', cap: 'datesFilled', checks: [aboveZero, withinStock] }
    : { work: 'châm', cap: 'onConfirming', checks: [aboveZero, withinStock, atMostFifthMore] }
}

/** A count moves nothing, but it names the quantities of several dates. */
export const countRules: EntryRules = { work: 'châm', cap: 'datesFilled', checks: [] }
