import type { Component } from 'vue'

/** A page and its address. A feature module that the settings name lists its own in `routes.ts`. */
export interface ModuleRoute {
  path: string
  page: () => Promise<{ default: Component }>
  /** The page works on the local database: it runs inside the sync engine. */
  engine?: true
}
