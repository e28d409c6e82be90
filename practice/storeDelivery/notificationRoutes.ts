/*
 * Answers three notification calls from the lists in the shared Deliveries state, and returns pass
 * when a user or a notification isn't found there.
 */
import type { Hono } from 'hono'
import { pass, webService } from '../operations'
import type { World } from '../World'
import { Deliveries } from './Deliveries'

/** The delivery staff have notifications of their own; everyone else gets the common ones. */
export function notificationRoutes(routes: Hono, world: World): void {
  const { notifications } = world.use(Deliveries)
  const path = '/mobile/Common/Notification.asmx/'
  webService<{ strUsername: string }>(
    routes,
    path + 'GetNotifyByUser',
    'text',
    ({ strUsername }) => notifications.get(strUsername) ?? pass,
  )
  webService<{ strUsername: string }>(routes, path + 'GetAllNotifyNotRead', 'text', ({ strUsername }) => {
    // An emptied list is still the user's own: it gives a count of 0, not pass.
    const own = notifications.get(strUsername)
    return own ? [{ NotReadCount: own.filter(({ IsReceive }) => !IsReceive).length }] : pass
  })
  webService<{ NotifyID: number | string; isDelete: boolean }>(
    routes,
    path + 'UpdateNotifyRead',
    'record',
    ({ NotifyID, isDelete }) => {
      // The request names no user, so all lists are searched and a NotifyID must be unique across
      // them. The loop returns straight after the splice and so never walks on over a changed
      // list.
      for (const own of notifications.values()) {
        const index = own.findIndex((row) => row.NotifyID === Number(NotifyID))
        if (index < 0) continue
        own[index]!.IsReceive = true
        if (isDelete) own.splice(index, 1)
        return 'succeed'
      }
      return pass
    },
  )
}
