/*
 * Checks what the header shows and when it counts unread notifications. The first test writes kept
 * records and then builds the controller, which applies them at once. The second changes the
 * session under a living controller and waits for its watcher to ask the server again.
 */
import { expect, test, vi } from 'vitest'
import { NotificationService } from '@/module/notification/shared/NotificationService'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { testApp } from '@tests/support/testApp'
import { CommonController } from './CommonController'

const other = { fullname: 'Lê Minh Khoa', username: '2001' }
const store = { storeIDField: 501, storeShortNameField: 'NT' }

test.each([
  { kept: {}, shows: ['Đỗ Thị Bích Ngọc', ''] },
  { kept: { store_info: store }, shows: ['Đỗ Thị Bích Ngọc', '501-NT'] },
  { kept: { cache_imposible: other }, shows: ['Lê Minh Khoa', ''] },
  { kept: { cache_imposible: other, store_info: store }, shows: ['Lê Minh Khoa', '501-NT'] },
])('with $kept the header shows $shows', ({ kept, shows }) => {
  const { app } = testApp()
  app.root.globals = { currentUser: { UserName: '1002', username: '1002', FullName: 'Đỗ Thị Bích Ngọc' } }
  // Has to come before the controller is built, since its constructor applies the kept choices.
  for (const [key, record] of Object.entries(kept)) app.use(PersonalRecords).setObject(key, record)
  new CommonController(app)
  expect([app.root.FullName, app.root.StoreName]).toEqual(shows)
})

test('the bell counts for whoever the user acts as, before it is opened; a failed count changes nothing', async () => {
  const counts: Record<string, number> = { '1002': 3, '2001': 5 }
  const { app } = testApp({
    servers: (_url, { body }) => {
      const { strUsername } = body as { strUsername: string }
      // A user missing from `counts` gets a 500, so deleting an entry is how the test makes a
      // count fail.
      return strUsername in counts
        ? { d: JSON.stringify([{ NotReadCount: counts[strUsername] }]) }
        : new Response('', { status: 500 })
    },
  })
  const { root } = app
  const unread = (count: number) => vi.waitFor(() => expect(root.totalnotify).toBe(count))
  // Built while nobody is signed in: the count of 3 must come from the watcher once there is a
  // user and a network.
  new CommonController(app)
  const user = {
    UserName: '1002',
    username: '1002',
    FullName: 'Đỗ Thị Bích Ngọc',
    Token: '1002.a',
    k2: 'K',
    guid2: 'g',
  }
  root.globals = { currentUser: user }
  root.IsOnline = true
  await unread(3)

  // From here on counting for 1002 fails, and the 3 counted before has to stay.
  delete counts['1002']
  new CommonController(app)
  await app.use(NotificationService).GetAllNotifyNotRead()
  expect(root.totalnotify).toBe(3)

  root.user!.username = '2001'
  await unread(5)
  root.user!.username = '1002'
  // 1002 still has no count, so 0 shows that the 5 of 2001 is not carried over to another user.
  await unread(0)
})
