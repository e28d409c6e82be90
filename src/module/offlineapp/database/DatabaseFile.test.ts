/*
 * Runs `DatabaseFile` against a simulated phone and a scripted server, and checks what the worker
 * is told, what the server is asked and which file is in use afterwards. `phone` sets each
 * situation up: it opens the old database, damages it or queues work in it, and only then adds
 * faults, connection and answers. The first table follows the check at start to its end; the later
 * tests hold back, spoil or starve a download, or look at indexes, a lost file and the silent
 * fetch. Versions tell the files apart: the old one has 1, a served one 2.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { diskIsFull } from '@/device/database/storageFailures'
import { offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'
import { openDatabase, spoil } from '@tests/support/openDatabase'
import { pass } from '@tests/support/pass'
import { fillLocalStorage } from '@tests/support/storageFault'
import { testApp } from '@tests/support/testApp'
import { OfflineAppService } from '../queue/OfflineAppService'
import { queueRows } from '../queue/queuedMessage'
import { DatabaseFile, workMayBeLost } from './DatabaseFile'
import { SQLiteHelperService } from './SQLiteHelperService'

/**
 * Holds a letter that must be encoded: the download is requested as `encodeURI(link)`, while the
 * server is told to delete the plain `link`.
 */
const link = 'https://files.test/tạm/new.db'
const offer = { result: 0, t: { isUpdateVersion: true, downloadLink: link } }
const current = { result: 0, t: { isUpdateVersion: false } }
const refused = { result: 1, t: null, messageError: 'đang bảo trì' }

interface Situation {
  file?: 'none' | 'damaged' | 'spoilt queue'
  offline?: true
  /** Answers to the version requests, in order; null: none comes. */
  replies?: unknown[]
  download?: Response | (() => Promise<Response>)
  /** What there is no more room for. */
  full?: 'databases' | 'localStorage'
  /** A message waits in the queue. */
  queued?: true
  /** Answer to the question whether to update. */
  declines?: true
}

async function phone({ file, offline, replies = [], download, full, queued, declines }: Situation = {}) {
  const versions: unknown[] = []
  const answers = [...replies]
  const made = testApp({
    servers: async (url, { body }) => {
      if (url === encodeURI(link)) return download instanceof Function ? download() : (download ?? newFile())
      if (!url.endsWith('/CheckVersion')) return { result: 0, t: true }
      // Noted before the answer is chosen, so requests that end in a refusal or a 503 are in the
      // list too: `replies: [refused, refused]` gives 1 and -1.
      versions.push((body as { clientVersion: number }).clientVersion)
      return answers.shift() ?? new Response(null, { status: 503 })
    },
  })
  const { app, device } = made
  const queue = app.use(OfflineAppService)
  if (file !== 'none') {
    const sql = await openDatabase(app)
    if (file === 'damaged') await sql.executeSql('DROP TABLE OFFLINE_SYSTEMDATA', [])
    if (file === 'spoilt queue') await spoil(sql, 'OFFLINE_SYNC_MESSAGEPUSH')
    if (queued) await work(queue)
  }
  // The reason has to be `diskIsFull` itself, because `#replace` compares the whole text before it
  // tells the worker about the lack of room.
  if (full === 'databases') device.databases.replace = () => Promise.reject(new Error(diskIsFull))
  if (full === 'localStorage') fillLocalStorage(device)
  app.root.IsOnline = !offline
  if (declines) device.answers = [2]
  return { ...made, queue, versions, file: app.use(DatabaseFile) }
}

async function newFile() {
  // With the old version, 1, in the new file `UpdateVersion` would find no change after the
  // exchange and put further offers off.
  return new Response(new Blob([await offlineDatabase(Object.assign(new World(), { dataVersion: 2 }))]))
}

function work(queue: OfflineAppService) {
  const detail = {
    ID: crypto.randomUUID(),
    ACTION: '',
    STORENAME: 'WHS.TEST',
    PARAM: '[]',
    PARAM_OUT: '',
    EXEC_TYPE: 1,
    EXEC_MESSAGE: '',
  }
  return queue.InsertMessagePushMulti([
    queueRows(
      { message: { ID: crypto.randomUUID(), ACTION: 'Lấy hàng', MODULE: 'WHS' }, messagedetail: [detail] },
      '1001',
    ),
  ])
}

const ready = 'Ứng dụng đã sẵn sàng, nhấn xác nhận để tiếp tục thao tác.'
const noData = 'Vui lòng kiểm tra kết nối.'
const noRoom = 'Bộ nhớ của máy đã đầy. Vui lòng xóa bớt hình ảnh hoặc tệp trên máy.'
const anew = 'Phát hiện DB bị lỗi, ứng dụng sẽ tiến hành khởi tạo lại cơ sở dữ liệu'
const done = 'Ứng dụng đồng bộ dữ liệu thành công'

describe('the check at start', () => {
  // `ends` joins how the check settled with its code: 'goes on 1' resolved with 1, 'stops 2'
  // rejected with 2. `versions` holds the client versions asked with, in order. When newer data is
  // declined that is 1 for the first question, then -1 for a whole database, which the second
  // `offer` answers.
  test.each<[string, Situation, { ends: string; versions: number[]; green?: string; red?: string; progress: string }]>([
    ['data is current', { replies: [current] }, { ends: 'goes on 0', versions: [1], green: ready, progress: '' }],
    [
      'new device',
      { file: 'none', replies: [offer] },
      { ends: 'goes on 1', versions: [-1], green: ready, progress: done },
    ],
    [
      'new device without network',
      { file: 'none', offline: true },
      { ends: 'stops 0', versions: [], red: noData, progress: 'Phát hiện ứng dụng chưa có dữ liệu' },
    ],
    [
      'new device, no file offered',
      { file: 'none', replies: [current] },
      { ends: 'stops 1', versions: [-1], red: noData, progress: '' },
    ],
    [
      'download fails',
      { file: 'none', replies: [offer], download: new Response('', { status: 500 }) },
      { ends: 'stops 2', versions: [-1], red: noData, progress: '' },
    ],
    [
      'new device without room for a database',
      { file: 'none', replies: [offer], full: 'databases' },
      { ends: 'stops 2', versions: [-1], red: noRoom, progress: '' },
    ],
    [
      'new device without room in local storage',
      { file: 'none', replies: [offer], full: 'localStorage' },
      { ends: 'goes on 1', versions: [-1], green: ready, progress: done },
    ],
    [
      'damaged file, no answer',
      { file: 'damaged' },
      {
        ends: 'stops 1',
        versions: [-1],
        red: 'Gọi lên Server để kiểm tra Version DB không được. Kiểm tra mạng, tắt/bật Wifi và thử lại.',
        progress: anew,
      },
    ],
    [
      'empty queue that can take no message',
      { file: 'spoilt queue', replies: [offer] },
      { ends: 'goes on 1', versions: [-1], green: 'Ứng dụng đã sẵn sàng.', progress: done },
    ],
    [
      'new device, refused',
      { file: 'none', replies: [refused] },
      { ends: 'stops 1', versions: [-1], red: 'Kiểm tra version DB bị lỗi: đang bảo trì', progress: '' },
    ],
    ['no answer', {}, { ends: 'goes on 0', versions: [1], green: ready, progress: '' }],
    [
      'refused twice',
      { replies: [refused, refused] },
      { ends: 'goes on 0', versions: [1, -1], green: ready, progress: '' },
    ],
    [
      'newer data that can’t be had',
      { replies: [offer, offer], download: new Response('', { status: 500 }) },
      { ends: 'goes on 0', versions: [1], green: ready, progress: '' },
    ],
    [
      'refused, old file still good',
      { replies: [refused, current] },
      { ends: 'goes on 0', versions: [1, -1], green: ready, progress: anew },
    ],
    ['newer data, taken', { replies: [offer] }, { ends: 'goes on 1', versions: [1], green: ready, progress: '' }],
    [
      'newer data, declined',
      { replies: [offer, offer], declines: true },
      { ends: 'goes on 1', versions: [1, -1], green: ready, progress: done },
    ],
    [
      'newer data while work waits',
      { replies: [offer], queued: true },
      {
        ends: 'goes on 1',
        versions: [1],
        green: 'Cần cập nhật DB mới nhưng có dữ liệu chưa đồng bộ lên Server. Vui lòng đợi trong giây lát.',
        progress: '',
      },
    ],
  ])('%s', async (_, situation, { ends, versions, green = '', red = '', progress }) => {
    const { app, file, ...seen } = await phone(situation)
    const end = await file.CheckDatabaseFile().then(
      (value) => `goes on ${value}`,
      (code) => `stops ${code}`,
    )
    const { AlertInitDB, AlertInitDBError, ProcessRunnig, isLoadingInitDBError, IsDownLoadingDB } = app.root
    expect({ end, versions: seen.versions, AlertInitDB, AlertInitDBError, ProcessRunnig }).toEqual({
      end: ends,
      versions,
      AlertInitDB: green,
      AlertInitDBError: red,
      ProcessRunnig: progress,
    })
    expect([isLoadingInitDBError, IsDownLoadingDB]).toEqual([false, false])
  })
})

describe('a newer file', () => {
  const notUpdated = 'Gặp lỗi cập nhật dữ liệu mới. Ứng dụng sẽ tự thử lại sau.'

  test('takes over what was queued until it arrived, and is fetched once for all who ask', async () => {
    let arrive = () => {}
    const arrived = new Promise<void>((resolve) => (arrive = resolve))
    const { file, queue, requests, device } = await phone({ queued: true, download: () => arrived.then(newFile) })
    // Both calls meet in `#replacements`: the later one awaits the exchange that is already
    // running instead of starting its own.
    const both = Promise.all([file.UpdateVersion(link), file.DownloadSqlLite(link)])
    await work(queue)
    arrive()
    expect((await both)[0]).toBe(1)
    // Version 2 shows that the new file is in use. Two messages wait in it: one from `phone`, one
    // queued while the download was held back.
    expect([await queue.GetClientVersion(), await queue.CheckPushData()]).toEqual([2, 2])
    expect(requests.filter(({ url }) => url === encodeURI(link))).toHaveLength(1)
    expect(requests.at(-1)!.body).toEqual({ filePath: link })
    expect(device.alerts).toEqual(['Đã cập nhật dữ liệu mới thành công!'])
  })

  test('that is no database leaves the old one in use', async () => {
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {})
    onTestFinished(() => warned.mockRestore())
    const { file, queue, device } = await phone({ queued: true, download: new Response('<html>') })
    expect(await file.UpdateVersion(link)).toBe(0)
    // The text and the reason are separate arguments of `warn`; `String` joins them, so the reason
    // can be searched.
    expect(String(warned.mock.lastCall)).toContain('SQLITE_NOTADB')
    // Still version 1 with its one message: the old file is not given up before the new one is
    // accepted.
    expect([await queue.GetClientVersion(), await queue.CheckPushData()]).toEqual([1, 1])
    expect(device.alerts).toEqual([notUpdated])
  })

  test('that the network swallows is waited for no longer than the worker likes', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    const { app, file, device } = await phone({ download: () => new Promise(() => {}) })
    void file.UpdateVersion(link)
    await pass(10_000)
    // After ten seconds without an answer the wait counts as slow and can be ended by hand. The
    // download then fails well before the 60 seconds of silence that would end it unasked.
    app.http.slow.end()
    await pass()
    expect([app.working.count, device.alerts]).toEqual([0, [notUpdated]])
  })

  test('can be given up only when no part of it has come for ten seconds', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    let send = () => {}
    // `start` runs inside the constructor, so `send` is the real one before its first use. The
    // stream is never closed, which keeps the download open.
    const parts = new ReadableStream({ start: (body) => void (send = () => body.enqueue(new Uint8Array(1))) })
    const { app, file } = await phone({ download: new Response(parts) })
    void file.UpdateVersion(link)
    // Eighteen seconds in all, but only six between two parts: a limit on the whole download would
    // already have struck. The count begins anew with the third part, so nine seconds later
    // nothing is slow yet, and at ten it is.
    for (let part = 0; part < 3; part++) {
      await pass(6_000)
      send()
    }
    await pass(9_000)
    expect(app.http.slow.isAny).toBe(false)
    await pass(1_000)
    expect(app.http.slow.isAny).toBe(true)
  })

  test('is offered once, and only when nothing waits', async () => {
    const { file, queue, device } = await phone()
    expect(await Promise.all([file.offerDataVersion(link), file.offerDataVersion(link)])).toEqual([1, 1])
    expect(device.questions).toHaveLength(1)
    await work(queue)
    // The null comes from the waiting message, not from a pause: the exchange brought version 2 in
    // place of 1, so nothing was put off.
    expect(await file.offerDataVersion(link)).toBeNull()
  })
})

test.each([
  { failing: false, plan: expect.not.stringContaining('SCAN') },
  { failing: true, plan: 'SCAN PM_PRODUCT_LOT' },
])('a new file gets the indexes that scans need, or serves without: $failing', async ({ failing, plan }) => {
  const { app, file, device } = await phone()
  const { warehouse } = app.use(SQLiteHelperService)
  // `#replace` swallows a failure of the indexing. Though the reason is a full disk, no alert may
  // follow, since the new file is already in place.
  if (failing) vi.spyOn(warehouse, 'sqlBatch').mockRejectedValue(new Error(diskIsFull))
  await file.DownloadSqlLite(link)
  // SQLite can answer an OR without a scan only when each of its terms has an index. The file
  // brings one of the three, so two must be added; if even one is missing, the whole table is
  // read.
  const scan = 'SELECT * FROM PM_PRODUCT_LOT WHERE LOTID = ? OR PRODUCTID = ? OR BASICPRODUCTID = ?'
  const { data } = await warehouse.select<{ detail: string }>('EXPLAIN QUERY PLAN ' + scan, ['1', '1', '1'])
  expect([data.map(({ detail }) => detail).join(), device.alerts]).toEqual([plan, []])
  // It came with one for the product.
  const { data: indexes } = await warehouse.select("SELECT * FROM pragma_index_list('PM_PRODUCT_LOT')", [])
  expect(indexes).toHaveLength(failing ? 1 : 3)
})

test('the loss of a file is told before the new one gets its indexes, in case the app is closed meanwhile', async () => {
  const { app, file, device } = await phone({ file: 'none' })
  // Makes the missing file a loss: without this entry `isGone` is false and the phone counts as
  // new.
  app.$localstorage.set('had_database_OfflineApp.db', true)
  // The indexing never ends, as if the app were closed during it. An alert that came only
  // afterwards would never appear, and `waitFor` would give up.
  vi.spyOn(app.use(SQLiteHelperService).warehouse, 'sqlBatch').mockReturnValue(new Promise(() => {}))
  void file.DownloadSqlLite(link)
  await vi.waitFor(() => expect(device.alerts).toEqual([workMayBeLost['OfflineApp.db']]))
})

test('a missing database is fetched without a word', async () => {
  const { app, file, device, requests } = await phone({ file: 'none', replies: [offer] })
  // The calls run one after the other: the first uses up the only `offer` and downloads, the
  // second finds the file and returns 0 without asking.
  expect([await file.ensure('OfflineApp.db'), await file.ensure('OfflineApp.db')]).toEqual([1, 0])
  // `phone` answers the template's address with its general reply, which is no database, so the
  // exchange fails and `ensure` turns that into 2.
  await expect(file.ensure('DeliveryApp.db')).rejects.toBe(2)
  expect(requests.map(({ url }) => url)).toContain('https://warehouse.test/SqlLiteTemplate/DeliveryTemplateV1.db')
  expect([app.root.ProcessRunnig, device.alerts, device.questions]).toEqual([
    'Ứng dụng bắt đầu khởi tạo dữ liệu',
    [],
    [],
  ])
  app.root.IsOnline = false
  await expect(file.ensure('DeliveryApp.db')).rejects.toBe(0)
})
