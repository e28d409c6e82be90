import type { App } from '@/app/App'
import { reasonText } from '@/module/offlineapp/delivery/failsAs'

/** One step of the driver: the page is covered while it runs, and what it throws is told. */
export function attempt(app: App, waitsFor: string, step: () => Promise<unknown>): Promise<void> {
  return told(app, app.busy(step, waitsFor))
}

/** The same for work that the driver doesn't wait for. */
export async function told(app: App, work: Promise<unknown>): Promise<void> {
  await work.catch((reason) => app.alert(reasonText(reason)))
}
