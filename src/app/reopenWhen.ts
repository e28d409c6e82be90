import type { App } from './App'

/** Opens the page anew when the phone wakes or finds a network, and what the page shows no longer holds. */
export function reopenWhen(app: App, isOutdated: () => boolean): void {
  const { root, pages, device, life } = app
  const look = () => {
    if (isOutdated() && root.IsOnline) pages.replace(`${root.currentpath}?${Date.now()}`)
  }
  // A phone that wakes may find its network only later.
  for (const event of ['resume', 'online'] as const) life.atEnd(device.events.on(event, look))
}
