/*
 * Damages the device's database, lets DatabaseRecovery offer a new one, and then uses the database
 * to see whether that helped. Clearing the pick lines is the probe: it fails while their table is
 * missing and succeeds after a renewal. A message queued before the damage shows that unsent work
 * survives either outcome. The later tests cover two failures that come at once, and an update of
 * the app that is found during the download.
 */
import { expect, test, vi } from 'vitest'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { queueRows } from '@/module/offlineapp/queue/queuedMessage'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { detail, message } from '@/module/whs/data/pushMessages'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { openDatabase } from '@tests/support/openDatabase'
import { practiceApp } from '@tests/support/practiceApp'
import { DatabaseRecovery } from './DatabaseRecovery'

/**
 * Repeats the text that DatabaseRecovery keeps to itself, so a change there has to be made here
 * too.
 */
const ready = 'Ứng dụng đã sẵn sàng! Hãy thao tác lại chức năng vừa rồi.'
const noVersion = 'Ứng dụng không gọi lên Server để kiểm tra phiên bản DB được.'

interface Situation {
  /** What the server answers in place of its own answer, by the end of the address. */
  server?: Record<string, unknown>
  declines?: true
  noAnswer?: 'silent' | 'text'
  quiet?: true
}

// The last two cases share a name and a dead server, and differ in `noAnswer`: with 'silent' the
// recovery ends before it has a text, yet the database stays just as broken.
test.each<[string, Situation, { alerts: string[]; works?: false }]>([
  ['works again, and what waited still waits', {}, { alerts: [ready] }],
  ['works again without a word', { quiet: true }, { alerts: [] }],
  ['stays as it is when the worker declines', { declines: true }, { alerts: [], works: false }],
  [
    'can’t be replaced without its file',
    { server: { 'OfflineApp.db': new Response('', { status: 500 }) } },
    { alerts: ['Không tải được DB từ phía Server'], works: false },
  ],
  [
    'can’t be replaced when the server refuses',
    { server: { CheckVersion: { result: 1, t: null } } },
    { alerts: [noVersion], works: false },
  ],
  [
    'can’t be replaced when nobody answers',
    { server: { CheckVersion: new Response('', { status: 503 }) } },
    { alerts: [noVersion], works: false },
  ],
  [
    'can’t be replaced when nobody answers',
    { server: { CheckVersion: new Response('', { status: 503 }) }, noAnswer: 'silent' },
    { alerts: [], works: false },
  ],
])(
  'a database without its pick lines %s: %j',
  async (_, { server = {}, declines, noAnswer = 'text', quiet }, { alerts, works = true }) => {
    const { app, device, world } = await practiceApp({
      // Looks up the last part of the path, so '/…/CheckVersion' finds the key CheckVersion.
      // Undefined leaves the request to the practice server.
      instead: (url) => server[new URL(url).pathname.split('/').at(-1)!],
    })
    app.config.objUser = world.signIn(world.users.get('1001')!).currentUser!
    const sql = await openDatabase(app, 'OfflineApp.db', world)
    const queue = app.use(OfflineAppService)
    await queue.InsertMessagePushMulti([
      queueRows(message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', '', [])]), '1001'),
    ])
    // Comes after the queueing, so that the message is already stored in the database that is to
    // be replaced.
    await sql.executeSql('DROP TABLE WHS_ALLOCATEDPRODUCT', [])
    if (declines) device.answers = [2]

    await app.use(DatabaseRecovery).offer({ question: 'Lỗi DB! Xác nhận khởi động lại dữ liệu', noAnswer, quiet })
    // However the offer ends, it must leave neither the download flag nor the page's cover behind.
    expect([device.alerts, app.root.IsDownLoadingDB, app.working.count]).toEqual([alerts, false, 0])
    expect(
      await app
        .use(PickingTables)
        .ClearAll()
        .then(
          () => true,
          () => false,
        ),
    ).toBe(works)
    expect(await queue.CheckPushData()).toBe(1)
  },
)

test('a database that could not even be opened is open afterwards; the worker is asked once', async () => {
  const { app, device, world } = await practiceApp()
  app.config.objUser = world.signIn(world.users.get('1001')!).currentUser!
  await app
    .use(SQLiteHelperService)
    .initDB('', 'OfflineApp.db')
    .catch(() => {})
  const offer = (question: string) => app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
  // The second offer gets the promise of the first, which is still running, so its question 'Lỗi
  // xóa' never appears.
  await Promise.all([offer('Lỗi đọc'), offer('Lỗi xóa')])
  await expect(app.use(PickingTables).ClearAll()).resolves.toMatchObject({ isSuccess: true })
  expect(device.questions).toEqual(['Lỗi đọc'])
})

test('an update of the app that came while the database was fetched is installed after it', async () => {
  const { app, device, world } = await practiceApp({
    // `void` makes the callback return undefined: the download goes on as usual, and the check for
    // an update merely falls into the middle of it.
    instead: (url) => void (url.includes('OfflineApp.db') && app.use(ContentUpdate).check()),
  })
  app.config.objUser = world.signIn(world.users.get('1001')!).currentUser!
  device.contentUpdates.fetch = async () => null
  app.root.AppReadyForSync = true
  await app.use(DatabaseRecovery).offer({ question: 'Lỗi đọc', noAnswer: 'text' })
  expect(device.alerts).toEqual(['Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...', ready])
  // `offer` starts the put-off check without awaiting it, so the flag may turn true only after
  // `offer` has resolved.
  await vi.waitFor(() => expect(app.root.AppReadyForSync).toBe(true))
})
