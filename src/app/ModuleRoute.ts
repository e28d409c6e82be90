import type { Component } from 'vue'
import type { DatabaseName } from './RootState'

/** A page and its address. A feature module that the settings name lists its own in `routes.ts`. */
export interface ModuleRoute {
  path: string
  page: () => Promise<{ default: Component }>
  /** The local database that the page works on: it then runs inside the sync engine. */
  database?: DatabaseName
}
