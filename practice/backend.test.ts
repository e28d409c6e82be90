/*
 * Runs the app's service layer against the practice servers in memory: testApp hands each request
 * to the backend's router, so no port is opened. The settings come from the backend too, and a
 * person is signed in directly in its world. The last test needs no servers and checks only the
 * clock comparison of the sign-in.
 */
import { expect, test } from 'vitest'
import { WHSService } from '@/services/servers/WHSService'
import { testApp } from '@tests/support/testApp'
import { isNow } from './accounts/checks'
import { createBackend } from './backend'
import { World } from './World'

async function appAtPractice() {
  const world = new World()
  const backend = createBackend(world)
  const settings = await (await backend.request('http://practice.test/settings.json')).json()
  return {
    ...testApp({
      settings,
      servers: (url, { method, headers, body }) =>
        backend.request(url, { method, headers, body: JSON.stringify(body) }),
    }),
    user: world.signIn(world.users.get('1001')!).currentUser,
  }
}

test('answers who signed in, through the gateway and straight', async () => {
  const { app, user } = await appAtPractice()
  // The sign-in happened in the servers' world only, so the app must be given the user and the
  // token before it calls.
  app.config.objUser = user
  app.config.LogisticAPIAuthenKey = user.BearerToken
  const reply = await app.use(WHSService).WHSStoreGROVIGet({ strStoreIDs: '1488' })
  expect(reply.lstGROVIOfflineStoreBO).toContainEqual({ STOREID: 1488, STORENAME: 'Kho Bình Dương' })
  const straight = await app.http.StartPostDataAjaxAPI(
    app.config.UrlLogisticAPI + '/api/Appoffline/WHSStoreGROVIGet',
    '{}',
  )
  expect(JSON.parse(straight as string)).toEqual(reply)
})

test('sends a session that it does not know back to sign in', async () => {
  // The user is left out here, so the app calls without a session that the world has handed out.
  const { app, device } = await appAtPractice()
  await expect(app.use(WHSService).LoadMenuWHS({ strUserName: '1001' })).rejects.toMatchObject({ IsError: true })
  expect(device.visits).toEqual(['http://practice.test/online/#/login'])
})

test.each([
  [0, true],
  [7 * 60, true],
  [-9.5 * 60 + 3, true],
  [7 * 60 + 15, false],
])('a device whose clock is %i minutes ahead may sign in: %s', (minutes, may) => {
  // Splitting at T and the colons turns 2026-03-05T07:30:00.000Z into the date, 07 and 30, which
  // the next line joins to 20260305.0730.
  const [date, hour, minute] = new Date(Date.now() + minutes * 60_000).toISOString().split(/[T:]/)
  expect(isNow(`${date!.replaceAll('-', '')}.${hour}${minute}`)).toBe(may)
})
