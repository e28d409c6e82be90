/*
 * Drives the screen for acting as someone else against practice servers. The cases follow one
 * request from the typed user name to the session, the alerts, the stored record and the header.
 * Two further tests cover the header after another part has written to it, and the suggestions
 * when a search fails.
 */
import { expect, test } from 'vitest'
import { WorkStores } from '@/services/session/WorkStores'
import { practiceApp } from '@tests/support/practiceApp'
import { ImposibleController } from './ImposibleController'

const down = (url: string) => (url.endsWith('/SearchUserMobile') ? new Response('', { status: 502 }) : undefined)

// The space after "1001 " is trimmed away, while " " alone counts as nothing typed. 1001 lacks the
// right, so that request ends without an alert.
test.each([
  { who: '1002', as: '1001 ', actsAs: '1001' },
  { who: '1001', as: '1002', actsAs: '1001' },
  { who: '1002', as: ' ', actsAs: '1002', alerts: ['Vui lòng nhập mã user'] },
  { who: '1002', as: '9999', actsAs: '1002', alerts: ['User này không tồn tại'] },
  { who: '1002', as: '1001', actsAs: '1002', instead: down, alerts: ['Imposible lỗi vui lòng imposible user khác'] },
])('$who asks to act as $as and is $actsAs then: $alerts', async ({ who, as, actsAs, instead, alerts = [] }) => {
  const { app, device, world, visited } = await practiceApp({ instead })
  // A copy, since acting as another person rewrites the user name and token inside the session
  // object.
  app.root.globals = structuredClone(world.signIn(world.users.get(who)!))
  app.root.IsOnline = true
  const screen = new ImposibleController(app.forPage())
  screen.SelectUser({ username: as, Fullname: '' })
  await screen.Imposible()
  const acts = actsAs !== who
  expect([app.root.globals.currentUser!.username, device.alerts, visited]).toEqual([actsAs, alerts, acts ? ['/'] : []])
  expect(app.$localstorage.getObject('cache_imposible')).toEqual(
    acts ? { fullname: 'Phạm Văn An', username: '1001' } : null,
  )
  expect([app.root.Imposibled, app.root.FullName]).toEqual(acts ? [true, 'Phạm Văn An'] : [false, ''])
})

test('the header still names the other person after the warehouse home has written its texts', async () => {
  const { app, world } = await practiceApp()
  app.root.globals = structuredClone(world.signIn(world.users.get('1002')!))
  app.root.IsOnline = true
  const screen = new ImposibleController(app.forPage())
  screen.SelectUser({ username: '2001', Fullname: '' })
  await screen.Imposible()
  // Writes the header texts anew, which must not bring back the name of 1002.
  app.use(WorkStores).mark()
  expect(app.root.FullName).toBe('Lê Minh Khoa')
})

test('a search without an answer leaves the suggestions, one that finds nobody empties them', async () => {
  let isDown = false
  const instead = () => (isDown ? new Response('', { status: 502 }) : undefined)
  const { app, world } = await practiceApp({ instead })
  app.root.globals = structuredClone(world.signIn(world.users.get('1002')!))
  const { search } = new ImposibleController(app.forPage())
  const found: (string[] | undefined)[] = []
  for (const [text, down] of [
    ['Khoa', false],
    ['Khoa L', true],
    ['nobody', false],
  ] as const) {
    // Only the second search fails. It keeps the row found for "Khoa", whereas the third gets a
    // real answer without rows and clears the list.
    isDown = down
    search.text = text
    await search.search()
    found.push(search.rows?.map(({ username }) => username))
  }
  expect(found).toEqual([['2001'], ['2001'], []])
})
