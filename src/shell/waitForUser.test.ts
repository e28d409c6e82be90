/*
 * Checks the navigation guard with a router in memory and a userKnown promise that the test
 * resolves by hand. phone() wires these together; the tests then open pages, settle who is signed
 * in through app.root.globals, and look at where the router ended up.
 */
import { setImmediate as settled } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { StartupService } from '@/services/session/StartupService'
import { testApp } from '@tests/support/testApp'
import { waitForUser } from './waitForUser'

const user = { currentUser: { UserName: '1401', username: '1401', FullName: 'Trần Văn Tài' } }

function phone() {
  const { app, device } = testApp()
  let tellUser = (_known: boolean) => {}
  // A Promise runs its executor at once, so tellUser is already the resolver when the return below
  // copies it.
  Object.assign(app.use(StartupService), { userKnown: new Promise((resolve) => (tellUser = resolve)) })
  const routes = ['/', '/login', '/deliverylist'].map((path) => ({ path, component: { render: () => null } }))
  const router = createRouter({ history: createMemoryHistory(), routes })
  waitForUser(app, router)
  const open = async (path: string) => (await router.push(path), router.currentRoute.value.path)
  return { app, device, tellUser, router, open }
}

test.for([[[]], [['/']]])('after %j, a page opens only once the user is known', async ([before]) => {
  const { app, tellUser, router, open } = phone()
  for (const path of before!) await open(path)
  const opened = open('/deliverylist')
  await settled()
  // True in both cases, as the router's start location has the path '/' too.
  expect(router.currentRoute.value.path).toBe('/')
  // Set before the promise resolves, because the guard reads the user right after it.
  app.root.globals = user
  tellUser(true)
  expect(await opened).toBe('/deliverylist')
})

test('while nobody is signed in, only the home and login pages open; any other says why and leads home', async () => {
  const { app, device, tellUser, open } = phone()
  tellUser(false)
  expect([await open('/deliverylist'), await open('/login')]).toEqual(['/', '/login'])
  expect(device.alerts).toEqual([expect.stringMatching(/^Chưa có ai đăng nhập trên máy này/)])
  app.root.globals = user
  expect(await open('/deliverylist')).toBe('/deliverylist')
  // userKnown stays resolved, so this shows that the guard looks at the current user on each
  // navigation.
  app.root.globals = {}
  expect([await open('/'), await open('/deliverylist')]).toEqual(['/', '/'])
})
