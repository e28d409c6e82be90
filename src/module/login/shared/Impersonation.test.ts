/*
 * Verifies that menus and rights do not outlive a change of the acting person. Each case first
 * binds menus and proves that a right is held, then cuts off the menu service and makes the
 * change. Nothing new can arrive after that, so whatever is still there would be left over from
 * before.
 */
import { expect, test } from 'vitest'
import type { App } from '@/app/App'
import type { SessionRecord } from '@/app/SessionRecord'
import { Rights } from '@/services/session/Rights'
import { Session } from '@/services/session/Session'
import { practiceApp } from '@tests/support/practiceApp'
import { Impersonation } from './Impersonation'

const actAsReviewer = (app: App) => app.use(Impersonation).begin({ username: '2001', fullname: 'Lê Minh Khoa' })

test.each<{ when: string; before?: typeof actAsReviewer; right: string; change: (app: App) => unknown }>([
  { when: 'acts as another person', right: 'MA_Delivery_Manager', change: actAsReviewer },
  {
    when: 'no longer does',
    before: actAsReviewer,
    right: 'MA_UploadedImage_Review',
    change: (app) => app.use(Impersonation).end(),
  },
  {
    when: 'signs out in the online half',
    before: actAsReviewer,
    right: 'MA_UploadedImage_Review',
    change: (app) => app.use(Session).forgetImpersonation(),
  },
])('who $when loses the menu and rights held so far, also while no others come', async ({ before, right, change }) => {
  let isDown = false
  const { app, world } = await practiceApp({
    instead: (url) => (isDown && url.endsWith('/GetMenuAndRight') ? new Response('', { status: 502 }) : undefined),
  })
  // Gives 2001 the right that the last two cases look for while 1002 is acting as that person.
  world.users.get('2001')!.rights = [{ ProjectID: 1, FunctionIDs: ',MA_UploadedImage_Review,' }]
  app.root.globals = structuredClone(world.signIn(world.users.get('1002')!))
  app.root.IsOnline = true
  const rights = app.use(Rights)
  await before?.(app)
  await rights.BindMenu(false)
  expect(rights.CheckRight(1, right)).toBe(true)

  // From here only the menu request fails; the other requests are answered as usual.
  isDown = true
  await change(app)
  expect(app.root).toMatchObject({ lstERPMenu: [], lstQOMBMenu: [], isPosRight: undefined })
  expect(rights.CheckRight(1, right)).toBe(false)
  // The saved session must not carry the old rights either, or a restart would bring them back.
  expect(app.$localstorage.getObject<SessionRecord>('current_user')?.currentUser?.Permission).toBeUndefined()
})
