import type { PracticeArea } from '../PracticeArea'
import { databases } from './databases'
import { offlineBusiness } from './offlineBusiness'
import { syncGuide } from './syncGuide'

/** The phones' local database: its file, the changes that they pull and the work that they push. */
export const sync: PracticeArea = {
  routes(routes, world) {
    databases(routes, world)
    offlineBusiness(routes, world)
  },
  guides: (world) => [syncGuide(world)],
}
