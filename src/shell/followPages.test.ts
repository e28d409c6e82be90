import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { testApp } from '@tests/support/testApp'
import { followPages } from './followPages'

test('a page that comes too late, or not at all, leaves the current one as it is', async () => {
  const { app, device } = testApp()
  const MenuList = ['fast', 'slow', 'broken'].map((URL, MenuID) => ({
    MenuID,
    URL,
    MenuName: URL,
    IsOffline: true,
    CSSClass: '',
    Color: '',
  }))
  app.root.globalProperties.lstMenu = [{ MenuList }]
  app.root.globals = { STOREINFO: { storeIDField: 1488, storeShortNameField: 'BD' } }
  const page = { render: () => null }
  let arrive = () => {}
  let fail = () => {}
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/fast', component: page },
      { path: '/slow', component: () => new Promise<typeof page>((resolve) => (arrive = () => resolve(page))) },
      {
        path: '/lost',
        component: () => new Promise<typeof page>((_, reject) => (fail = () => reject(new Error('no network')))),
      },
      { path: '/broken', component: () => Promise.reject(new Error('no network')) },
    ],
  })
  followPages(app, router)
  const state = () => [app.root.currentpath, app.popups.isOn('loadingBar')]

  const slow = router.push('/slow')
  await expect.poll(state).toEqual(['/slow', true])
  const lost = router.push('/lost').catch(() => {})
  await expect.poll(state).toEqual(['/lost', true])
  await router.push('/fast')
  arrive()
  fail()
  await Promise.all([slow, lost])
  expect([...state(), device.alerts.length]).toEqual(['/fast', false, 0])

  await router.push('/broken').catch(() => {})
  expect(state()).toEqual(['/fast', false])
  expect(device.alerts).toHaveLength(1)

  await router.push('/fast')
  expect(app.$localstorage.getObject('Cache_Menu_History_1488')).toMatchObject([{ MenuID: 0, ViewCount: 1 }])
})
