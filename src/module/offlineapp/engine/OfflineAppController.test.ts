/*
 * Runs the offline engine as pages start it, against a practice server and real databases but
 * under fake time. Each test gets its own phone from `phone()`, opens pages on it with `open()`,
 * which hands back the page's `Life`, and moves the clock with `pass()`. Leaving a page means
 * ending that `Life` before the next one is opened. What the engine did is read from the requests,
 * from the dialogs and alerts of the device, and from the databases. `asked()` empties the record
 * of requests, so each call reports what came since the one before.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { Life } from '@/app/Life'
import type { DatabaseName } from '@/app/RootState'
import type { Database, Databases } from '@/device/database/database'
import { diskIsFull } from '@/device/database/storageFailures'
import { detail, message } from '@/module/whs/data/pushMessages'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { StartupService } from '@/services/session/StartupService'
import { offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'
import { openDatabase, spoilPages } from '@tests/support/openDatabase'
import { practiceApp } from '@tests/support/practiceApp'
import { workMayBeLost } from '../database/DatabaseFile'
import { SQLiteHelperService } from '../database/SQLiteHelperService'
import { OfflineAppService } from '../queue/OfflineAppService'
import { QueuePush } from '../queue/QueuePush'
import { startEngine } from './startEngine'

// `setImmediate` must stay real: `pass` waits on it to let databases and servers finish. The date
// is fixed because a test below compares a stored time to the millisecond.
beforeEach(
  () =>
    void vi.useFakeTimers({
      toFake: ['setTimeout', 'clearTimeout', 'Date'],
      now: new Date('2026-03-02T03:15:30.250Z'),
    }),
)
afterEach(() => void vi.useRealTimers())

/** Fake time; what databases and servers do takes real time. */
async function pass(ms: number): Promise<void> {
  // Small steps, so that a timer set by work that ended in one step can still fire in a later one.
  // 250 ms go as 100, 100 and 50.
  for (let left = ms; left > 0; left -= 100) {
    await vi.advanceTimersByTimeAsync(Math.min(left, 100))
    // Real turns of the event loop, in which the clock stands still. With one big step and no
    // turns, answers would arrive after the timers that wait for them.
    for (let turn = 0; turn < 15; turn++) await new Promise(setImmediate)
  }
}

/** A signed-in phone with its database, on which pages can be opened. */
async function phone({ instead }: Parameters<typeof practiceApp>[0] = {}) {
  // `instead` may answer a request in place of the practice server. Where it gives undefined, the
  // practice server answers as usual.
  const given = await practiceApp({ instead })
  const { app, device, world, requests } = given
  await openDatabase(app, 'OfflineApp.db', world)
  // The signed-in user has to be on the disk before `InitStartup` runs and `ready` fires, since
  // `userKnown` is awaited right after.
  device.content.set('data/userdata/user.txt', JSON.stringify(world.signIn(world.users.get('1001')!)))
  app.use(StartupService).InitStartup()
  device.fire('ready')
  await app.use(StartupService).userKnown
  // Drops what the start of the app requested, so that `asked()` begins with the engine's own
  // requests.
  requests.length = 0
  // Makes the next warehouse page count as a later one. Tests that need the check of the first
  // page set this back to ''.
  app.root.dbNameOld = 'OfflineApp.db'
  const open = (database: DatabaseName = 'OfflineApp.db') => {
    const life = new Life()
    startEngine(app, life, database)
    return life
  }
  // Gives the last part of each address, such as `CheckVersion`, and takes the requests off the
  // record.
  const asked = () => requests.splice(0).map(({ url }) => url.slice(url.lastIndexOf('/') + 1))
  return { ...given, open, asked }
}

/**
 * A message with two steps. Tests that queue several leave out `id`; giving the same one twice
 * makes a duplicate on purpose.
 */
const work = (id?: string) =>
  message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', 'Kiện 1', []), detail('WHS.WHS_PACKAGE_ADD', 'Kiện 2', [])], id)

describe('the start', () => {
  test('checks the database behind its dialog on the first warehouse page, and on later ones only opens it', async () => {
    const { app, open, asked } = await phone({
      // `void` turns the result into undefined, so the practice server still gives the answer, but
      // 300 ms late. That leaves time to see the dialog.
      instead: async (url) =>
        void (url.endsWith('CheckVersion') && (await new Promise((resolve) => setTimeout(resolve, 300)))),
    })
    app.root.dbNameOld = ''
    const first = open()
    await pass(400)
    // After 400 ms the cover is up, but there is neither a dialog nor a request yet; the dialog
    // shows by 600 ms.
    expect([app.popups.isOn('modalInitDB'), app.working.count, asked()]).toEqual([false, 1, []])
    await pass(200)
    expect(app.popups.isOn('modalInitDB')).toBe(true)
    await pass(900)
    // The first two requests are those that a first page has in addition; the later page below
    // asks for no more than the last two.
    expect([app.popups.isOn('modalInitDB'), app.working.count, asked().slice(0, 4)]).toEqual([
      false,
      0,
      ['CheckVersion', 'WHSStoreGROVIGet', 'CheckVersion', 'GetPullData'],
    ])
    first.end()
    // `dbNameOld` isn't emptied again, so this page skips the dialog.
    open()
    await pass(200)
    expect([app.popups.isOn('modalInitDB'), asked()]).toEqual([false, ['CheckVersion', 'GetPullData']])
  })

  test('waits behind the cover until the app is ready, and never comes to a page that was left', async () => {
    const { app, open, asked } = await phone()
    app.root.AppReadyForSync = false
    const left = open()
    await pass(4000)
    expect([app.working.count, asked()]).toEqual([1, []])
    // Ending the page has to take its cover away even though the app never became ready, or the
    // next page would stay blocked.
    left.end()
    expect(app.working.count).toBe(0)
    open()
    app.root.AppReadyForSync = true
    await pass(200)
    // One pair of requests, not two: the page that was left didn't wake up when the app became
    // ready.
    expect([app.working.count, asked()]).toEqual([0, ['CheckVersion', 'GetPullData']])
  })

  // The message is queued while offline and must survive ten seconds without a request. After that
  // a lone `PushData` shows that coming online doesn't make up for the version check and the pull.
  test('only sends what waits, once there is a network, on a page that opens offline', async () => {
    const { app, open, asked } = await phone()
    app.root.IsOnline = false
    open()
    await pass(100)
    await app.use(OfflineAppService).PushMessageMulti([work()])
    await pass(10_000)
    expect(asked()).toEqual([])
    app.root.IsOnline = true
    await pass(10_000)
    expect(asked()).toEqual(['PushData'])
  })

  // Three ways for the check to bring nothing: a promise that never settles, a failing status, and
  // an answer whose `result` isn't 0.
  test.each<[string, () => unknown]>([
    ['is silent', () => new Promise(() => {})],
    ['fails', () => new Response('', { status: 503 })],
    ['refuses', () => ({ result: 1, t: null, messageError: 'đang bảo trì' })],
  ])('goes on with a sound database when the version check %s, and sends what waits', async (_, answer) => {
    const { app, world, device, open } = await phone({
      instead: (url) => (url.endsWith('/CheckVersion') ? answer() : undefined),
    })
    // Queued before the page opens, so it also shows that a failed check doesn't keep older work
    // from being sent.
    await app.use(OfflineAppService).PushMessageMulti([work()])
    app.root.dbNameOld = ''
    open()
    // Long enough for the silent check to be given up as well; the other two end sooner or at the
    // same time.
    await pass(25_000)
    expect([app.popups.isOn('modalInitDB'), app.working.count, device.alerts]).toEqual([false, 0, []])
    expect(world.received.messages).toHaveLength(1)
  })

  test.each([
    ['the server fails', true],
    ['there is no network', false],
  ])('brings the driver’s first database by itself when %s at first', async (_, isOnline) => {
    // With no network the server counts as up, so each case has a single cause of failure.
    let isDown = isOnline
    const { app, device, open } = await phone({
      instead: (url) => (isDown && url.endsWith('.db') ? new Response('', { status: 503 }) : undefined),
    })
    app.root.IsOnline = isOnline
    open('DeliveryApp.db')
    // Called when `databaseOpen` resolves, which must not happen before a database has come.
    const told = vi.fn()
    void app.use(SQLiteHelperService).databaseOpen().then(told)
    await pass(5_000)
    // Without a network the way to other pages is free.
    expect([app.working.count, told.mock.calls.length]).toEqual([isOnline ? 1 : 0, 0])
    // Both obstacles go at once. Nobody touches the page afterwards, so the engine has to try
    // again on its own within ten seconds.
    isDown = false
    app.root.IsOnline = true
    await pass(10_000)
    expect([app.working.count, told.mock.calls.length, device.alerts]).toEqual([0, 1, []])
  })

  test.each<[string, Partial<Databases>, string]>([
    [
      'without databases',
      { exists: () => Promise.reject(new Error('the database worker does not start')) },
      'Lỗi khởi chạy ứng dụng đồng bộ, vui lòng tắt ứng dụng và mở lại.',
    ],
    [
      'whose databases can’t undo a batch',
      { open: async () => ({ run: vi.fn(), batch: vi.fn(), batchIf: vi.fn() }) as unknown as Database },
      'Lỗi kết nối dữ liệu, vui lòng tắt ứng dụng và mở lại.',
    ],
  ])('says so on a device %s', async (_, databases, text) => {
    const { device, open } = await phone()
    // Replaces one method and keeps the others. It comes after `phone()`, whose set-up opens a
    // database and needs the working ones.
    Object.assign(device.databases, databases)
    open()
    await pass(200)
    expect(device.alerts).toEqual([text])
  })

  test('tells of a full phone for as long as the page is open, and goes on once there is room', async () => {
    const { app, device, open, asked } = await phone()
    // Kept so that room can be made on the phone later by putting the working method back.
    const { exists } = device.databases
    device.databases.exists = () => Promise.reject(new Error(diskIsFull))
    const left = open()
    await pass(200)
    const isTold = () => app.popups.isOn('phoneIsFull')
    expect(isTold()).toBe(true)
    // The notice belongs to the page: it goes when the page ends, though the phone is still full,
    // and the next page shows it anew.
    left.end()
    expect(isTold()).toBe(false)
    open()
    await pass(7000)
    expect([isTold(), asked()]).toEqual([true, []])
    device.databases.exists = exists
    // The engine tries again by itself, within about three seconds of there being room.
    await pass(3100)
    expect([isTold(), asked()]).toEqual([false, ['CheckVersion', 'GetPullData']])
  })

  test('opens the database of the delivery run, which has neither pull nor version check', async () => {
    const { app, open, asked } = await phone()
    open('DeliveryApp.db')
    let opened = false
    void app
      .use(SQLiteHelperService)
      .databaseOpen()
      .then(() => (opened = true))
    // Half a minute gives a version check or a pull time to show up if one were started. The
    // expected list has just the fetching of the template and its removal on the server.
    await pass(30_000)
    expect([opened, app.root.dbName, asked()]).toEqual([
      true,
      'DeliveryApp.db',
      ['DeliveryTemplateV1.db', 'RemoveSqliteTemporary'],
    ])
  })

  test('asks about a waiting release no more than twice while the first database fails again and again', async () => {
    const { app, device, open } = await phone({
      instead: (url) => (url.includes('.db') ? new Response('', { status: 503 }) : undefined),
    })
    app.root.dbNameOld = ''
    // Without this table the file on the phone can't serve, so the start has to fetch one, and
    // each request for a `.db` file fails here.
    await app.use(SQLiteHelperService).warehouse.executeSql('DROP TABLE OFFLINE_SYSTEMDATA', [])
    device.contentUpdates.fetch = async () => null
    // The promise never settles, so a question stays open. Over 45 seconds of failing starts the
    // count must not grow with the tries.
    const asked = vi.spyOn(device.dialogs, 'confirm').mockReturnValue(new Promise(() => {}))
    void app.use(ContentUpdate).check()
    open()
    await pass(45_000)
    expect(asked).toHaveBeenCalledTimes(2)
  })

  test.each<[string, DatabaseName, { fails?: true; isLeft?: true }]>([
    ['fails', 'DeliveryApp.db', { fails: true }],
    ['comes after its page was left', 'DeliveryApp.db', { isLeft: true }],
    ['fails after its page was left', 'OfflineApp.db', { fails: true, isLeft: true }],
  ])(
    'goes on though a release of the app was put off for a first database that %s: %s',
    async (_, database, { fails, isLeft }) => {
      // Holds back the first request for a database file until the test calls it. Later ones find
      // `answer` set and go to the practice server.
      let answer: ((given?: Response) => void) | undefined
      const { app, device, open } = await phone({
        instead: (url) => (url.includes('.db') && !answer ? new Promise((resolve) => (answer = resolve)) : undefined),
      })
      app.root.dbNameOld = ''
      // Needed for the `OfflineApp.db` case: with a usable file on the phone there would be no
      // first database to wait for.
      await app.use(SQLiteHelperService).warehouse.executeSql('DROP TABLE OFFLINE_SYSTEMDATA', [])
      device.contentUpdates.fetch = async () => null
      const first = open(database)
      await pass(1_500)
      // The release turns up while the file is still on its way, so the driver is told to wait
      // instead of being asked.
      await app.use(ContentUpdate).check()
      expect(device.alerts).toEqual(['Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...'])
      if (isLeft) first.end()
      // Without `fails` this resolves with undefined, and the practice server delivers the file.
      answer!(fails && new Response('', { status: 503 }))
      await pass(500)
      // If the page is still open it has to recover by itself; if it was left, the driver's page
      // must be able to start after it.
      if (isLeft) open('DeliveryApp.db')
      await pass(12_000)
      expect([app.working.count, device.questions.length]).toEqual([0, 2])
    },
  )
})

describe('queued work', () => {
  test('is stored whole under the time of Vietnam, then sent', async () => {
    const { app, world, open } = await phone()
    open()
    await pass(500)
    const { message: header, messagedetail } = work()
    await app.use(OfflineAppService).PushMessage(header, messagedetail)
    const { master, details } = (await app.use(OfflineAppService).GetPushData())!
    // The clock started at 03:15:30.250Z and has moved 500 ms. Seven hours on, for Vietnam, gives
    // 10:15:30.750, stored as if it were UTC.
    expect(master).toMatchObject({
      ...header,
      EXEC_COUNT: 0,
      STATUS: 'NONE',
      CREATEBY: '1001',
      CREATEDATE: new Date('2026-03-02T10:15:30.750Z'),
      EXEC_DATE: master.CREATEDATE,
    })
    // The steps carry the ID of their message and are numbered from 1 in the order in which they
    // were given.
    expect(details.map(({ TRANID, ORDERINDEX, ACTION }) => [TRANID, ORDERINDEX, ACTION])).toEqual([
      [header.ID, 1, 'Kiện 1'],
      [header.ID, 2, 'Kiện 2'],
    ])
    await pass(1500)
    expect([world.received.messages.length, await app.use(OfflineAppService).CheckPushData()]).toEqual([1, 0])
  })

  // In the last two cases the first message is sound by itself. That the queue is still empty
  // afterwards shows that nothing of a bad list is stored.
  test.each([
    ['no message', []],
    ['one without steps', [work(), { ...work(), messagedetail: [] }]],
    ['the same one twice', [work('m'), work('m')]],
  ])('is refused as a whole: %s', async (_, list) => {
    const { app, open } = await phone()
    open()
    await expect(app.use(OfflineAppService).PushMessageMulti(list)).rejects.toBeTruthy()
    expect(await app.use(OfflineAppService).CheckPushData()).toBe(0)
  })

  test('that is on its way when the page is left is still settled, but nothing follows', async () => {
    const { app, open, asked } = await phone()
    const life = open()
    await pass(500)
    await app.use(OfflineAppService).PushMessageMulti([work(), work()])
    // Not awaited, so that the page ends while the first message is under way.
    void app.use(QueuePush).SyncPushData()
    life.end()
    await pass(5000)
    // One request and one message left: the first was settled after the page had gone, the second
    // stays for a later page.
    expect([
      asked().filter((name) => name === 'PushData').length,
      await app.use(OfflineAppService).CheckPushData(),
    ]).toEqual([1, 1])
  })
})

test('a new data version waits for the queue, is installed with consent and then asked about again', async () => {
  // While this is true the server answers `PushData` with result 5, so the message stays in the
  // queue and holds up the new version.
  let inTrouble = true
  const { app, world, device, open, asked } = await phone({
    instead: (url) => (inTrouble && url.endsWith('/PushData') ? { result: 5 } : undefined),
  })
  open()
  await pass(500)
  world.renewData()
  await app.use(OfflineAppService).PushMessageMulti([work()])
  // Covers a periodic check, which finds the new version but must not offer it while work is
  // waiting.
  await pass(30 * 60_000)
  expect(device.questions).toEqual([])
  inTrouble = false
  // Clears the record, so that the count below covers the second half hour alone.
  asked()
  await pass(30 * 60_000 + 2000)
  expect(device.questions).toEqual(['Có phiên bản dữ liệu mới. Vui lòng cập nhật để tiếp tục.'])
  // One check found the version; the other follows the installation, because a new file is asked
  // about afresh.
  expect(asked().filter((name) => name === 'CheckVersion')).toHaveLength(2)
  expect(await app.use(OfflineAppService).GetClientVersion()).toBe(2)
})

test.each(['was declined', 'couldn’t be had', 'isn’t in the server’s file yet'])(
  'a data version that %s is offered again after half an hour',
  async (why) => {
    // Taken from a new `World`, so it lacks the renewal made below: a download that works but
    // doesn't bring the version that was offered.
    const olderFile = await offlineDatabase(new World())
    const { world, device, open } = await phone({
      instead: (url) => {
        if (!url.includes('OfflineApp.db')) return
        return why === 'couldn’t be had' ? new Response('', { status: 503 }) : new Response(new Blob([olderFile]))
      },
    })
    // The answer 2 declines. With no answers given the device consents, as the other two cases
    // need.
    if (why === 'was declined') device.answers = [2]
    world.renewData()
    const first = open()
    await pass(1000)
    // Changing pages must not bring the second offer forward. After 1 s and 29 min there is still
    // one question; two minutes more pass the half hour.
    first.end()
    open()
    await pass(29 * 60_000)
    expect(device.questions).toHaveLength(1)
    await pass(2 * 60_000)
    expect(device.questions).toHaveLength(2)
  },
)

// `syncData` is JSON text inside the answer. The text `null` holds no changes and must leave the
// position alone, which 0 stands for here; otherwise it moves to the `PULLDETAILID` of the last
// row, "7" becoming the number 7.
test.each([
  ['null', 0],
  ['[{"PULLDETAILID":"7","PULLID":1,"SQLSTATEMENT":"DELETE FROM WHS_LOCATION"}]', 7],
])('of published changes that come as %s the last one is remembered', async (syncData, last) => {
  const { app, open } = await phone({
    instead: (url) => (url.endsWith('/GetPullData') ? { result: 0, t: { isSync: true, syncData } } : undefined),
  })
  const position = () => app.use(OfflineAppService).GetClientLastPublisherDetailId()
  const before = await position()
  open()
  await pass(1000)
  expect(await position()).toBe(last || before)
})

test('a new file gets its pull at once, while the pull of the old one still waits for its answer', async () => {
  // Holds the first pull back. The second one, for the new file, finds it set and is answered
  // normally.
  let answerOldPull: ((answer: unknown) => void) | undefined
  const { world, device, open, asked } = await phone({
    instead: (url) =>
      url.endsWith('/GetPullData') && !answerOldPull ? new Promise((resolve) => (answerOldPull = resolve)) : undefined,
  })
  world.renewData()
  open()
  await pass(1000)
  // `DataUpdates` joins runs per generation of the file, so the pull for the new file doesn't wait
  // for the old one.
  expect(asked().filter((name) => name === 'GetPullData')).toHaveLength(2)
  // The late answer offers yet another version, but `isReplaced()` is true by now, so it leads to
  // no question and no request.
  answerOldPull!({ result: 0, t: { isUpdateVersion: true, downloadLink: 'http://practice.test/old' } })
  await pass(1000)
  expect([device.questions.length, asked()]).toEqual([1, []])
})

describe('what a warehouse page began is finished on the driver’s page', () => {
  /** The driver's page is open when the server answers this request. */
  async function answeredThere(operation: string, begin: (given: Awaited<ReturnType<typeof phone>>) => unknown) {
    // Does nothing until a matching request is held; from then on it lets the latest one through
    // to the practice server.
    let answer = () => {}
    const given = await phone({
      instead: async (url) => {
        if (url.endsWith(operation)) await new Promise<void>((resolve) => (answer = resolve))
      },
    })
    await begin(given)
    const life = given.open()
    await pass(1000)
    // Queued after the page has started, so that the push is under way, and held, when the page
    // ends.
    if (operation === '/PushData') await given.app.use(OfflineAppService).PushMessageMulti([work()])
    await pass(1000)
    life.end()
    // The app's current database changes here, before the answer comes. What the answer leads to
    // must still reach the warehouse file.
    given.open('DeliveryApp.db')
    await pass(1000)
    answer()
    await pass(1000)
    return given
  }

  test('a message that the server took leaves the queue', async () => {
    const { device, world } = await answeredThere('/PushData', () => {})
    expect(world.received.messages).toHaveLength(1)
    // Opened directly on the device, because the app has moved on to the driver's database.
    const warehouse = await device.databases.open('OfflineApp.db', '')
    const { rows } = await warehouse.run({ sql: 'SELECT ID FROM OFFLINE_SYNC_MESSAGEPUSH', values: [] })
    expect(rows).toEqual([])
  })

  test('newer data is not installed without a question', async () => {
    const { device } = await answeredThere('/CheckVersion', ({ app, world }) => {
      // Makes this a first warehouse page, so the held check is the one of its start, and its
      // answer comes after the page was left.
      app.root.dbNameOld = ''
      world.renewData()
    })
    expect(device.questions).toEqual(['Có phiên bản dữ liệu mới. Vui lòng cập nhật để tiếp tục.'])
  })
})

// The values are whether the driver's page is open before the damage, which pages are spoilt, and
// which orders' actions still reach the service.
test.each([
  ['the page of its last order, under way', true, 'pgno = (SELECT MAX(pgno) FROM sqlite_dbpage)', ['SO1', 'SO2']],
  ['its head, before the start', false, 'pgno = 1', []],
])(
  'a driver’s database spoilt in %s is renewed with what can be read, and the loss is told',
  async (_, isUnderWay, where, saved) => {
    const { app, device, requests, open } = await phone({
      instead: (url) => (url.endsWith('/DeliveryUpdateStatus') ? {} : undefined),
    })
    const sql = await openDatabase(app, 'DeliveryApp.db')
    if (isUnderWay) open('DeliveryApp.db')
    await pass(1000)
    for (const saleOrderID of ['SO1', 'SO2', 'SO3']) {
      const actions = [{ ActionName: 'DeliveryUpdateStatus', saleOrderID }]
      // The long note makes each row over 3,000 bytes, so two don't fit on one of SQLite's usual
      // 4,096-byte pages. Spoiling the last page then costs SO3 and leaves SO1 and SO2 readable,
      // whereas nothing can be read once page 1 is gone.
      const order = JSON.stringify({ saleOrderID, note: ' '.repeat(3000), actions })
      await sql.executeSql('INSERT INTO LSM_DELIVERY_JSON VALUES (?, ?)', [saleOrderID, order])
    }
    await spoilPages(sql, where)
    if (!isUnderWay) open('DeliveryApp.db')
    await pass(12_000)
    const sent = requests.filter(({ url }) => url.endsWith('/DeliveryUpdateStatus'))
    // `runAnew` makes sure of the file before it reads the orders, so the actions that were saved
    // go out from the renewed database, in order and once each.
    expect(sent.map(({ body }) => (body as { saleOrderID: string }).saleOrderID)).toEqual(saved)
    expect(device.alerts).toEqual([workMayBeLost['DeliveryApp.db']])
    expect(app.working.count).toBe(0)
  },
)
