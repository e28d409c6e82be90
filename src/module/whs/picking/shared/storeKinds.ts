import type { App } from '@/app/App'
import { inFramedList } from '@/lib/framedList'
import { WorkStores } from '@/services/session/WorkStores'

/** The work store picks into green boxes. */
export function isStorePackageTool(app: App): boolean {
  return isWorkStoreIn(app, app.root.lstStorePackageTool)
}

/** The work store brings its goods to waiting lines. */
export function isStoreTestLine(app: App): boolean {
  return isWorkStoreIn(app, app.root.lstStoreTestLine)
}

function isWorkStoreIn(app: App, stores: string): boolean {
  return inFramedList(stores, app.use(WorkStores).checked()[0]?.StoreID)
}
