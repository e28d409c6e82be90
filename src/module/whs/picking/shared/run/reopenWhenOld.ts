import type { App } from '@/app/App'

/** What was to pick so long ago may have been picked with another phone since. */
const oldAfter = 2 * 3_600_000

/**
 * When the phone wakes or finds a network, a page that has stood still for hours opens anew, and reads what is left to pick.
 * `since` when it stands still; undefined while it holds nothing to pick.
 */
export function reopenWhenOld(app: App, since: () => number | undefined): void {
  const { root, pages, device, life } = app
  const look = () => {
    const isOld = Date.now() - (since() ?? Infinity) > oldAfter
    if (isOld && root.IsOnline) pages.replace(`${root.currentpath}?${Date.now()}`)
  }
  // A phone that wakes may find its network only later.
  for (const event of ['resume', 'online'] as const) life.atEnd(device.events.on(event, look))
}
