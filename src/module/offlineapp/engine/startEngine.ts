import type { App } from '@/app/App'
import type { Life } from '@/app/Life'
import type { DatabaseName } from '@/app/RootState'
import { StartupService } from '@/services/session/StartupService'
import { OfflineAppController } from './OfflineAppController'

/** Starts the sync engine for the page that is being opened. It ends with `life`. */
export function startEngine(app: App, life: Life, database: DatabaseName): void {
  app.root.dbName = database
  const engine = new OfflineAppController(app, life)
  // The servers answer only for a known user.
  void life.hold(app.use(StartupService).userKnown).then(async (known) => {
    if (known) await engine.runBegin()
  })
}
