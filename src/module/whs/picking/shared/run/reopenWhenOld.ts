import type { App } from '@/app/App'

/** What was to pick so long ago may have been picked with another phone since. */
export function isOld(since: number): boolean {
  return Date.now() - since > 2 * 3_600_000
}

/**
 * When the phone wakes or finds a network, a page that has stood still for hours opens anew, and reads what is left to pick.
 * `since` when it stands still; undefined while it holds nothing to pick.
 */
export function reopenWhenOld(app: App, since: () => number | undefined): void {
  const { root, pages, device, life } = app
  const look = () => {
    if (isOld(since() ?? Infinity) && root.IsOnline) pages.replace(`${root.currentpath}?${Date.now()}`)
  }
  // A phone that wakes may find its network only later.
  for (const event of ['resume', 'online'] as const) life.atEnd(device.events.on(event, look))
}
