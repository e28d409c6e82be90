import type { App } from '@/app/App'
import { reopenWhen } from '@/app/reopenWhen'

/** What was to pick so long ago may have been picked with another phone since. */
export function isOld(since: number): boolean {
  return Date.now() - since > 2 * 3_600_000
}

/**
 * A page that has stood still for hours opens anew, and reads what is left to pick. `since` when it stands still; undefined
 * while it holds nothing to pick, or entries that would be lost.
 */
export function reopenWhenOld(app: App, since: () => number | undefined): void {
  reopenWhen(app, () => isOld(since() ?? Infinity))
}
