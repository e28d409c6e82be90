import { expect, onTestFinished, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { testApp } from '@tests/support/testApp'
import { followPages } from './followPages'

test('a page that comes too late, or not at all, leaves the current one as it is', async () => {
  const { app, device } = testApp()
  const MenuList = ['Fast', 'slow', 'broken'].map((URL, MenuID) => ({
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
      ...['/slow', '/late'].map((path) => ({
        path,
        component: () => new Promise<typeof page>((resolve) => (arrive = () => resolve(page))),
      })),
      {
        path: '/lost',
        component: () => new Promise<typeof page>((_, reject) => (fail = () => reject(new Error('no network')))),
      },
      { path: '/broken', component: () => Promise.reject(new Error('no network')) },
      { path: '/begun', component: page },
    ],
  })
  // As a page keeps its worker that has something to lose.
  let mayLeave = false
  router.beforeEach((_, from) => from.path !== '/begun' || mayLeave)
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

  await router.push('/begun')
  await router.push('/fast')
  expect(state()).toEqual(['/begun', false])
  mayLeave = true
  const late = router.push('/late')
  await expect.poll(state).toEqual(['/late', true])
  mayLeave = false
  await router.push('/fast')
  arrive()
  await late
  expect(state()).toEqual(['/begun', false])
})

test('the analytics service learns which page was visited, but no code or search word', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { app, requests } = testApp({ settings: { analyticsAddress: 'https://analytics.test', analyticsId: 'A-1' } })
  const component = { render: () => null }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/delivery/:id', component },
      { path: '/search/:keyword/page/:pageindex', component },
    ],
  })
  followPages(app, router)
  for (const path of ['/delivery/SO26001', '/search/b%C3%A0n/page/1']) await router.push(path)
  await vi.advanceTimersByTimeAsync(10_000)
  const pages = ['/delivery/:id', '/search/:keyword/page/:pageindex'].map((path) => ({
    path,
    time: expect.any(Number),
  }))
  expect(requests.map(({ body }) => body)).toEqual([{ trackingId: 'A-1', pages }])
})
