import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { Life } from '@/app/Life'
import type { DatabaseName } from '@/app/RootState'
import { detail, message } from '@/module/whs/data/pushMessages'
import { StartupService } from '@/services/session/StartupService'
import { openDatabase } from '@tests/support/openDatabase'
import { practiceApp } from '@tests/support/practiceApp'
import { OfflineAppService } from '../queue/OfflineAppService'
import { startEngine } from './startEngine'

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
  for (let left = ms; left > 0; left -= 100) {
    await vi.advanceTimersByTimeAsync(Math.min(left, 100))
    for (let turn = 0; turn < 15; turn++) await new Promise(setImmediate)
  }
}

/** A signed-in phone with its database, on which pages can be opened. */
async function phone({ instead }: Parameters<typeof practiceApp>[0] = {}) {
  const given = await practiceApp({ instead })
  const { app, device, world, requests } = given
  await openDatabase(app, 'OfflineApp.db', world)
  device.content.set('data/userdata/user.txt', JSON.stringify(world.signIn(world.users.get('1001')!)))
  app.use(StartupService).InitStartup()
  device.fire('ready')
  await app.use(StartupService).userKnown
  requests.length = 0
  app.root.dbNameOld = 'OfflineApp.db'
  const open = (database: DatabaseName = 'OfflineApp.db') => {
    const life = new Life()
    return { life, engine: startEngine(app, life, database) }
  }
  const asked = () => requests.splice(0).map(({ url }) => url.slice(url.lastIndexOf('/') + 1))
  return { ...given, open, asked }
}

const work = (id?: string) =>
  message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', 'Kiện 1', []), detail('WHS.WHS_PACKAGE_ADD', 'Kiện 2', [])], id)

describe('the start', () => {
  test('checks the database behind its dialog on the first warehouse page, and on later ones only opens it', async () => {
    const { app, open, asked } = await phone({
      instead: async (url) =>
        void (url.endsWith('CheckVersion') && (await new Promise((resolve) => setTimeout(resolve, 300)))),
    })
    app.root.dbNameOld = ''
    const first = open()
    await pass(400)
    expect([app.popups.isOn('modalInitDB'), app.working.count, asked()]).toEqual([false, 1, []])
    await pass(200)
    expect(app.popups.isOn('modalInitDB')).toBe(true)
    await pass(900)
    expect([app.popups.isOn('modalInitDB'), app.working.count, asked().slice(0, 4)]).toEqual([
      false,
      0,
      ['CheckVersion', 'WHSStoreGROVIGet', 'CheckVersion', 'GetPullData'],
    ])
    first.life.end()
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
    left.life.end()
    expect(app.working.count).toBe(0)
    open()
    app.root.AppReadyForSync = true
    await pass(3100)
    expect([app.working.count, asked()]).toEqual([0, ['CheckVersion', 'GetPullData']])
  })

  test('does not happen on a page that opens offline', async () => {
    const { app, open, asked } = await phone()
    app.root.IsOnline = false
    open()
    await pass(100)
    app.root.IsOnline = true
    await pass(10_000)
    expect(asked()).toEqual([])
  })

  test('says so on a device without databases', async () => {
    const { device, open } = await phone()
    device.databases.exists = () => Promise.reject(new Error('the database worker does not start'))
    open()
    await pass(200)
    expect(device.alerts).toEqual(['Lỗi khởi chạy ứng dụng đồng bộ, vui lòng tắt ứng dụng và mở lại.'])
  })

  test('opens the database of the delivery run, which has neither pull nor version check', async () => {
    const { app, open, asked } = await phone()
    const { engine } = open('DeliveryApp.db')
    let opened = false
    void engine.databaseOpen().then(() => (opened = true))
    await pass(30_000)
    expect([opened, app.root.dbName, asked()]).toEqual([
      true,
      'DeliveryApp.db',
      ['DeliveryTemplateV1.db', 'RemoveSqliteTemporary'],
    ])
  })
})

describe('queued work', () => {
  test('is stored whole under the time of Vietnam, then sent', async () => {
    const { app, world, open } = await phone()
    const { engine } = open()
    await pass(500)
    const { message: header, messagedetail } = work()
    await engine.PushMessage(header, messagedetail)
    const { master, details } = (await app.use(OfflineAppService).GetPushData())!
    expect(master).toMatchObject({
      ...header,
      EXEC_COUNT: 0,
      STATUS: 'NONE',
      CREATEBY: '1001',
      CREATEDATE: new Date('2026-03-02T10:15:30.750Z'),
      EXEC_DATE: master.CREATEDATE,
    })
    expect(details.map(({ TRANID, ORDERINDEX, ACTION }) => [TRANID, ORDERINDEX, ACTION])).toEqual([
      [header.ID, 1, 'Kiện 1'],
      [header.ID, 2, 'Kiện 2'],
    ])
    await pass(1500)
    expect([world.received.messages.length, await app.use(OfflineAppService).CheckPushData()]).toEqual([1, 0])
  })

  test.each([
    ['no message', []],
    ['one without steps', [work(), { ...work(), messagedetail: [] }]],
    ['the same one twice', [work('m'), work('m')]],
  ])('is refused as a whole: %s', async (_, list) => {
    const { app, open } = await phone()
    const { engine } = open()
    await expect(engine.PushMessageMulti(list)).rejects.toBeTruthy()
    expect(await app.use(OfflineAppService).CheckPushData()).toBe(0)
  })

  test('that is on its way when the page is left is still settled, but nothing follows', async () => {
    const { app, open, asked } = await phone()
    const { engine, life } = open()
    await pass(500)
    await engine.PushMessageMulti([work(), work()])
    engine.SyncPushData()
    life.end()
    await pass(5000)
    expect([
      asked().filter((name) => name === 'PushData').length,
      await app.use(OfflineAppService).CheckPushData(),
    ]).toEqual([1, 1])
  })
})

test('a new data version waits for the queue, is installed with consent and then asked about again', async () => {
  let inTrouble = true
  const { app, world, device, open, asked } = await phone({
    instead: (url) => (inTrouble && url.endsWith('/PushData') ? { result: 5 } : undefined),
  })
  const { engine } = open()
  await pass(500)
  world.renewData()
  await engine.PushMessageMulti([work()])
  await pass(30 * 60_000)
  expect(device.questions).toEqual([])
  inTrouble = false
  asked()
  await pass(30 * 60_000 + 2000)
  expect(device.questions).toEqual(['Có phiên bản dữ liệu mới. Vui lòng cập nhật để tiếp tục.'])
  expect(asked().filter((name) => name === 'CheckVersion')).toHaveLength(2)
  expect(await app.use(OfflineAppService).GetClientVersion()).toBe(2)
})

test('a new file gets its pull at once, while the pull of the old one still waits for its answer', async () => {
  let answerOldPull: ((answer: unknown) => void) | undefined
  const { world, device, open, asked } = await phone({
    instead: (url) =>
      url.endsWith('/GetPullData') && !answerOldPull ? new Promise((resolve) => (answerOldPull = resolve)) : undefined,
  })
  world.renewData()
  open()
  await pass(1000)
  expect(asked().filter((name) => name === 'GetPullData')).toHaveLength(2)
  answerOldPull!({ result: 0, t: { isUpdateVersion: true, downloadLink: 'http://practice.test/old' } })
  await pass(1000)
  expect([device.questions.length, asked()]).toEqual([1, []])
})
