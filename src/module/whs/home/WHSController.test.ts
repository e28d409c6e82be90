/*
 * Opens the warehouse home with a small server of its own and checks which tools it shows, in
 * which order, and how it recovers when stores or menu don't come. `home` signs someone in, lays
 * down how often tools were used, creates the controller and waits for its first load. Tests then
 * switch the network or empty the `down` list they passed in, which brings the server back for the
 * next request. A `MemoryDevice` that is passed to several homes carries what was stored from one
 * to the next.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { unreadableText, wifiText } from '@/app/failures'
import { MemoryDevice } from '@tests/support/memoryDevice'
import { pass } from '@tests/support/pass'
import { testApp } from '@tests/support/testApp'
import { WHSController } from './WHSController'

const tool = (MenuID: number, MenuName: string, URL: string) => ({
  MenuID,
  MenuName,
  URL,
  IsOffline: true,
  CSSClass: '',
  Color: '',
})
const tools = [
  tool(1, 'Lấy hàng', 'pickingproduct'),
  tool(2, 'Kiểm kệ', 'GroupShelf'),
  tool(3, 'Châm hàng', 'addproductlocation'),
]
const stores = [1488, 1522, 3240].map((STOREID) => ({ STOREID, STORENAME: `Kho ${STOREID}` }))

interface Given {
  store?: number
  user?: string
  /** These operations fail, or answer with `failure`. */
  down?: string[]
  failure?: string
  menu?: typeof tools
  device?: MemoryDevice
}

/** The warehouse home, opened by someone of this store. */
async function home({ store = 1488, user = '1001', down = [], failure = '', menu = tools, device }: Given = {}) {
  const given = testApp({
    device,
    servers: (url) => {
      // The list is looked at on every request, so a test can change it while the screen is open.
      // An empty `failure` means a 503 from the web server.
      if (down.some((operation) => url.endsWith(operation))) return failure || new Response('', { status: 503 })
      return JSON.stringify(
        url.endsWith('WHSStoreGROVIGet')
          ? { IsError: false, lstGROVIOfflineStoreBO: stores }
          : { IsError: false, lstMenuModel: [{ MenuList: menu }] },
      )
    },
  })
  const { app } = given
  app.root.IsOnline = true
  // The session has to stand before the controller is made, which loads for this user and store at
  // once.
  app.root.globals = {
    currentUser: { UserName: user, username: user, FullName: 'An' },
    STOREINFO: { storeIDField: store, storeShortNameField: 'BD' },
  }
  // Tool 3 was used most, then 2, and 1 not at all. So the home shows them as 3, 2, 1, the reverse
  // of the menu's order.
  app.$localstorage.setObject(`Cache_Menu_History_${store}`, [
    { MenuID: 3, ViewCount: 5, LastViewDate: 0 },
    { MenuID: 2, ViewCount: 1, LastViewDate: 0 },
  ])
  const screen = new WHSController(app.forPage())
  await vi.waitFor(() => expect(screen.IsLoadMenu).toBe(false))
  const names = () => screen.lstMenuFilter.map(({ MenuName }) => MenuName)
  return { ...given, root: app.root, screen, names }
}

test('shows the tools most used first, and finds one without its accents', async () => {
  const { screen, names } = await home()
  expect([screen.WorkStore, names()]).toEqual(['1488-Kho 1488', ['Châm hàng', 'Kiểm kệ', 'Lấy hàng']])
  // After a search the tools stand in the order of the menu, not of their use. That also holds
  // once the text is emptied again.
  for (const [text, found] of [
    ['kiem ke', ['Kiểm kệ']],
    ['HÀNG', ['Lấy hàng', 'Châm hàng']],
    ['', ['Lấy hàng', 'Kiểm kệ', 'Châm hàng']],
  ] as const) {
    screen.filtertext = text
    screen.FilterMenu()
    expect(names()).toEqual(found)
  }
})

test('has no tools for a store that is no work store, and says why', async () => {
  const { root, names, requests } = await home({ store: 501 })
  // The single request is the one for the stores. The menu isn't asked for when the store is not
  // among them.
  expect([root.IsChooseWorkStore, names(), requests.length]).toEqual([false, [], 1])
  expect(root.StoreMessageError).toContain('Kho 501-BD không thuộc kho khai báo')
})

test.each([
  { what: 'no menu', store: 1488, down: ['LoadMenuMobileApp'] },
  { what: 'an empty answer', store: 1488, down: ['LoadMenuMobileApp'], failure: 'null' },
  { what: 'an answer without a menu', store: 1488, down: ['LoadMenuMobileApp'], failure: '{"IsError":false}' },
  { what: 'no stores', store: 1522, down: ['WHSStoreGROVIGet', 'LoadMenuMobileApp'] },
])('after a failed load ($what) the tools come by themselves with the network', async ({ store, down, failure }) => {
  const { root, screen, names } = await home({ store, down, failure })
  expect([screen.hasFailed, names()]).toEqual([true, []])
  // The server is still down, so asking by hand changes nothing yet.
  await screen.retry()
  expect(screen.hasFailed).toBe(true)

  root.IsOnline = false
  // Without this tick the network would be off and on again before a watcher could notice the
  // change.
  await nextTick()
  // Empties the very array that the server looks at, so from here on it answers.
  down.length = 0
  // As the sync engine leaves them.
  for (const row of root.ListWorkStore) row.Checked = false
  root.IsOnline = true
  await vi.waitFor(() => expect(names()).toHaveLength(3))
  expect([screen.hasFailed, screen.WorkStore]).toEqual([false, `${store}-Kho ${store}`])
})

test('a menu that the server refuses is told in its words, until the menu comes', async () => {
  const down = ['LoadMenuMobileApp']
  // Only `Message` is meant for the user; `MessageDetail` must not show up in the text.
  const failure = '{"IsError":true,"Message":"Chưa có quyền ở kho 1488","MessageDetail":"ORA-20001"}'
  const { screen } = await home({ down, failure })
  expect([screen.hasFailed, screen.menuFailure]).toEqual([true, 'Chưa có quyền ở kho 1488'])
  down.length = 0
  await screen.retry()
  expect([screen.hasFailed, screen.menuFailure]).toEqual([false, ''])

  for (const [failure, text] of [
    ['{"IsError":true,"Message":null}', unreadableText],
    // An error of the web server is no refusal.
    ['', wifiText],
  ] as const) {
    const { screen } = await home({ down: ['LoadMenuMobileApp'], failure })
    expect(screen.menuFailure).toBe(text)
  }
})

test('missing tools come by themselves, and a server that is down is asked no more often', async () => {
  // Only the timeouts are faked, so that a minute can pass at once; the clock itself stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const down = ['LoadMenuMobileApp']
  const { screen, names, requests } = await home({ down })
  // A retry by hand must not start a second round of timers beside the first. That would double
  // the count below.
  await screen.retry()
  const asked = requests.length
  await pass(60_000)
  // One request every 10 seconds, and for the menu alone, as the stores have already come.
  expect(requests.length - asked).toBe(6)
  down.length = 0
  await pass(10_000)
  expect([screen.hasFailed, names()]).toEqual([false, ['Châm hàng', 'Kiểm kệ', 'Lấy hàng']])
})

test('tools that are shown aren’t taken away to ask for the settings of the stores again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { screen, names, requests } = await home({ down: ['WHSStoreGROVIGet'] })
  const asked = requests.length
  await pass(60_000)
  // The load counts as failed because the stores are missing, but with three tools on the screen
  // nothing is asked again for a whole minute.
  expect([screen.hasFailed, names().length, requests.length]).toEqual([true, 3, asked])
})

describe('in a dead zone', () => {
  const down = ['WHSStoreGROVIGet', 'LoadMenuMobileApp']

  test('the last menu serves until the server answers, which tells nobody else', async () => {
    const device = new MemoryDevice()
    await home({ device })
    // A copy, because it is emptied below while the other tests of this group still need `down`.
    const deadZone = [...down]
    // The server's menu now has one tool. Three names therefore prove that the stored menu is
    // shown, and one that the new menu has come.
    const { root, screen, names } = await home({ device, down: deadZone, menu: tools.slice(0, 1) })
    expect([screen.hasFailed, names()]).toEqual([false, ['Châm hàng', 'Kiểm kệ', 'Lấy hàng']])
    root.IsOnline = false
    await nextTick()
    deadZone.length = 0
    root.IsOnline = true
    await vi.waitFor(() => expect(names()).toEqual(['Lấy hàng']))
    expect(screen.stores).toBe('now')
    const asked = screen.retry()
    // The user changes while the request is under way. Its answer belongs to the former user, so
    // the new one must see no tools from it.
    root.globals = { ...root.globals, currentUser: { UserName: '1002', username: '1002', FullName: 'Ngọc' } }
    await asked
    expect(names()).toEqual([])
  })

  test.each<[string, Given, Given]>([
    ['another person', {}, { user: '1002' }],
    ['another store', {}, { store: 1522 }],
    ['whoever had none any more', { menu: [] }, {}],
  ])('%s gets no old one', async (_, latest, next) => {
    const device = new MemoryDevice()
    // The first home stores a full menu. The second may replace it, as the empty menu of the last
    // case does, and the third finds the servers down and has only what is stored.
    await home({ device })
    await home({ device, ...latest })
    expect((await home({ device, down, ...next })).names()).toEqual([])
  })
})

describe('choosing a store', () => {
  test('changes what is shown; the tools go on with the store of the session', async () => {
    const { screen, root, visited } = await home()
    screen.ChangeStore()
    // 3240 is among the server's stores as well but isn't offered.
    expect(screen.choices.map(({ StoreID }) => StoreID)).toEqual([1488, 1522])
    // Choosing toggles a store. 1488 is ticked from the start, so this adds 1522 to it.
    screen.ChooseWorkStore(screen.choices[1]!)
    await screen.StartWHS(true)
    expect([root.IsChooseWorkStore, screen.WorkStore]).toEqual([true, '1488-Kho 1488,1522-Kho 1522'])
    screen.goWHSByPageUrl('/PickingProduct')
    // The path is visited in lower case.
    expect(visited).toEqual(['/pickingproduct'])
  })

  test('needs at least one', async () => {
    const { screen, root, device } = await home()
    screen.ChangeStore()
    // 1488 was the only one ticked, and this takes it away.
    screen.ChooseWorkStore(screen.choices[0]!)
    await screen.StartWHS(true)
    expect([root.IsChooseWorkStore, device.alerts]).toEqual([false, ['Vui lòng chọn kho làm việc để tiếp tục.']])
  })
})

test.each([
  ['/GroupShelf', [1488, 1522], ['/groupshelf'], []],
  ['/GroupShelf', [], [], ['Vui lòng chọn kho làm việc để tiếp tục.']],
])('%s for the stores %j', async (url, checked, pages, alerts) => {
  const { app, screen, visited, device } = await home()
  // Replaces the list after the home has opened with 1488 chosen. With an empty list the tool
  // stays shut and the user is asked to choose a store.
  app.$localstorage.setTwice(
    'ListWorkStore',
    checked.map((StoreID) => ({ StoreID, StoreName: '', Checked: true })),
  )
  screen.goWHSByPageUrl(url)
  expect([visited, device.alerts]).toEqual([pages, alerts])
})

test('a tool of the online half opens only with a network', async () => {
  const { root, screen, device } = await home()
  screen.RetunToOnlineApp('/#/about')
  root.IsOnline = false
  // Offline the call only alerts, so the device still has the one visit from before.
  screen.RetunToOnlineApp('/#/about')
  expect([device.visits, device.alerts]).toEqual([
    ['https://online.test/#/about'],
    ['Chỉ chuyển sang Online khi có mạng!'],
  ])
})
