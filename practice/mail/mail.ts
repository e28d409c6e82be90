/*
 * Ties the routes, sample mails, menu entries and guides of mail and the staff directory into one
 * practice area. The four route groups register on the same routes and work on the same world.
 */
import { erpEntry } from '../deployment/menus'
import type { PracticeArea } from '../PracticeArea'
import { directoryGuide, mailGuide } from './mailGuides'
import { portalPath, readingRoutes } from './readingRoutes'
import { sampleMails } from './sampleMails'
import { sortingRoutes } from './sortingRoutes'
import { staffRoutes } from './staffRoutes'
import { writingRoutes } from './writingRoutes'

/** Mail with its approval, and the staff directory. */
export const mail: PracticeArea = {
  prepare: sampleMails,
  routes(routes, world) {
    for (const serve of [readingRoutes, sortingRoutes, writingRoutes, staffRoutes]) serve(routes, world)
  },
  erpMenu: () => [erpEntry(200, 'Mail', 'email'), erpEntry(201, 'Tìm nhân viên', 'user')],
  // The prefix under which the attachments are served, so both sides change together.
  settings: (origin) => ({ servers: { portal: origin + portalPath } }),
  guides: (world) => [mailGuide(world), directoryGuide(world)],
}
