import { setImmediate as settled } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { StartupService } from '@/services/session/StartupService'
import { testApp } from '@tests/support/testApp'
import { waitForUser } from './waitForUser'

test.for([[[]], [['/']]])('after %j, a page opens only once the user is known', async ([before]) => {
  const { app } = testApp()
  let tellUser = (_known: boolean) => {}
  Object.assign(app.use(StartupService), { userKnown: new Promise((resolve) => (tellUser = resolve)) })
  const routes = ['/', '/posm'].map((path) => ({ path, component: { render: () => null } }))
  const router = createRouter({ history: createMemoryHistory(), routes })
  waitForUser(app, router)
  for (const path of before!) await router.push(path)

  const opened = router.push('/posm')
  await settled()
  expect(router.currentRoute.value.path).toBe('/')
  tellUser(true)
  await opened
  expect(router.currentRoute.value.path).toBe('/posm')
})
