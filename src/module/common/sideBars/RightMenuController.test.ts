import { expect, test, vi } from 'vitest'
import { Session } from '@/services/session/Session'
import { StartupService } from '@/services/session/StartupService'
import { erpEntry } from '@practice/deployment/menus'
import { isShown } from '@tests/support/dialogs'
import { pass } from '@tests/support/pass'
import { testApp } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import MenuRetryDialog from '../shared/MenuRetryDialog.vue'
import { RightMenuController } from './RightMenuController'

const newest = { code: 2, description: 'newest' }
const broken = { code: 7, description: 'no space' }
const yes = 1
const no = 2

test.each([
  { when: 'there is no newer content', found: newest, alerts: ['Đang ở phiên bản mới nhất!'] },
  { when: 'the check fails', found: broken, alerts: ['Lỗi upcode, vui lòng liên hệ IT, Mã lỗi: 7 - no space'] },
  { when: 'the user agrees', answer: yes, installs: 1 },
  {
    when: 'the installation fails',
    answer: yes,
    installs: 1,
    installed: broken,
    alerts: ['Lỗi upcode, vui lòng liên hệ IT, Mã lỗi: 7 - no space'],
  },
  { when: 'the user declines', answer: no },
  {
    when: 'a database is being fetched',
    answer: yes,
    downloading: true,
    ready: false,
    alerts: ['Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...'],
  },
])(
  'the content check of the side bar when $when',
  async ({
    found = null,
    answer = yes,
    installed = null,
    downloading = false,
    installs = 0,
    ready = true,
    alerts = [],
  }) => {
    const { app, device } = testApp()
    app.root.IsDownLoadingDB = downloading
    device.answers = [answer]
    device.contentUpdates.fetch = async () => found
    const install = vi.spyOn(device.contentUpdates, 'install').mockResolvedValue(installed)
    await new RightMenuController(app).fetchUpdate()
    expect([install.mock.calls.length, app.root.AppReadyForSync, device.alerts]).toEqual([installs, ready, alerts])
  },
)

test('the side bar asks for the menu once the user is known, until the server has given one', async () => {
  const failed = () => new Response('', { status: 500 })
  const answers = [failed(), failed(), { d: JSON.stringify([erpEntry(1, 'Thư', 'email')]) }]
  const isMenu = (url: string) => url.endsWith('/GetMenuAndRight')
  const { app, requests } = await workingApp({ instead: (url) => (isMenu(url) ? answers.shift() : undefined) })
  const menu = new RightMenuController(app)
  let tellUser = (_known: boolean) => {}
  Object.assign(app.use(StartupService), { userKnown: new Promise((resolve) => (tellUser = resolve)) })
  const early = menu.opened()
  await vi.dynamicImportSettled()
  await pass()
  expect(requests.filter(({ url }) => isMenu(url))).toEqual([])
  tellUser(true)
  await early
  expect(isShown(app, MenuRetryDialog)).toBe(false)
  app.popups.turnOn('sidebarRight')
  await menu.opened()
  expect(isShown(app, MenuRetryDialog)).toBe(true)
  menu.closed()
  expect(isShown(app, MenuRetryDialog)).toBe(false)
  for (let opening = 0; opening < 2; opening++) await menu.opened()
  expect(app.root.lstERPMenu.map(({ URL }) => URL)).toEqual(['email'])
  expect(requests.filter(({ url }) => isMenu(url))).toHaveLength(3)
  // Somebody else acts, and their menu hasn't come.
  app.use(Session).actsAs = { username: '1002', fullname: '' }
  await menu.opened()
  expect(requests.filter(({ url }) => isMenu(url))).toHaveLength(4)
})
