/*
 * Asks for the dashboard menu under different users and server replies, and checks the returned
 * menu together with the requests that reached the server.
 */
import { expect, test, vi } from 'vitest'
import { failed } from '@/services/servers/failed'
import { testApp } from '@tests/support/testApp'
import { RightMenuService } from './RightMenuService'

// Without a username nothing is sent. A reply lacking d gives null; an Error, passed on as a
// rejection, gives failed and causes one more request, for GetMenuETLData.
test.each([
  ['nobody', '', { d: 'menu' }, undefined, []],
  ['a user', '1001', { d: 'menu' }, { d: 'menu' }, ['GetMenuBIDashboard']],
  ['a user without any', '1001', {}, null, ['GetMenuBIDashboard']],
  ['a failing server', '1001', new Error('down'), failed, ['GetMenuBIDashboard', 'GetMenuETLData']],
])('the dashboards of %s', async (_, username, reply, menu, asked) => {
  const { app, requests } = testApp({ servers: () => (reply instanceof Error ? Promise.reject(reply) : reply) })
  app.root.globals = { currentUser: { UserName: username, username, FullName: '' } }
  expect(await app.use(RightMenuService).GetMenuBIDashboard()).toEqual(menu)
  await vi.waitFor(() =>
    expect(
      requests.filter(({ url }) => url.includes('.asmx/GetMenu')).map(({ url, body }) => [url.split('/').pop(), body]),
    ).toEqual(asked.map((name) => [name, { strUserName: username }])),
  )
})
