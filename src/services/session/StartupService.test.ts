/*
 * Runs the app's start on an in-memory phone and checks what it leaves behind. `start` writes the
 * session file, builds the app, lets `StartupService` listen, fires `ready` and moves the fake
 * clock on by 100 ms. From there session, work stores and content update run by themselves, and
 * the tests read the result from `app.root`, from the phone's storage and from the visits,
 * questions and requests that were noted. A phone handed to `start` twice keeps its storage, which
 * is how a second start finds the last answer.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { MemoryDevice } from '@tests/support/memoryDevice'
import { testApp, type Servers } from '@tests/support/testApp'
import { ContentUpdate } from '../phone/ContentUpdate'
import { StartupService } from './StartupService'
import { WorkStores } from './WorkStores'

/**
 * `UserName` tells whether the same person signs in again, while `username` is the one that
 * impersonation overwrites. The store is the first of `stores` below, so a normal start finds and
 * checks it.
 */
const session = {
  currentUser: {
    UserName: '1001',
    username: '1001',
    FullName: 'Phạm Văn An',
    BearerToken: 'bearer',
    Guidgateway: 'guid',
  },
  STOREINFO: { storeIDField: 1488, storeShortNameField: 'BD', siteIDField: 5 },
}
/**
 * Carries none of the per-store settings: applying it puts them back to their defaults. The second
 * store is there to stay unchecked.
 */
const stores = {
  IsError: false,
  lstGROVIOfflineStoreBO: [
    { STOREID: 1488, STORENAME: 'Kho Bình Dương' },
    { STOREID: 1522, STORENAME: 'Kho Sóng Thần' },
  ],
}
/** The logistics API answers with the JSON text of its record. */
const serverWith =
  (reply: object): Servers =>
  (url) =>
    url.endsWith('WHSStoreGROVIGet') ? JSON.stringify(reply) : null

// The back button's window and the wait for a slow server are stepped through by hand. Awaiting
// something that hangs on a timer without moving the clock would never end.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Starts the app on a phone that holds this session file. */
async function start({
  file,
  servers = serverWith(stores),
  device = new MemoryDevice(),
}: {
  file?: string
  servers?: Servers
  device?: MemoryDevice
}) {
  // Compared with undefined because an empty text is a file too, and a case of its own below.
  if (file !== undefined) device.content.set('data/userdata/user.txt', file)
  const given = testApp({ device, servers })
  given.app.use(StartupService).InitStartup()
  device.fire('ready')
  // Enough for the chain from `ready` to the marked stores when the server answers at once, but
  // too short for the wait on a silent one. Such tests move the clock on themselves.
  await vi.advanceTimersByTimeAsync(100)
  return given
}

describe('the session file', () => {
  // The first three give no record at all. The last gives one that is taken over but names no
  // `currentUser`, so `ReadContentFile` returns false there too and `InitWorkStore` is never
  // called.
  test.each<[string, string | undefined]>([
    ['missing', undefined],
    ['empty', ''],
    ['broken', '{"currentUser":'],
    ['without a user', '{}'],
  ])('%s: the online half signs the user in, and nothing is loaded', async (_, file) => {
    const { device, requests } = await start({ file })
    expect(device.visits).toEqual(['https://online.test'])
    expect(requests.filter(({ url }) => url.includes('/api/'))).toEqual([])
  })

  test('broken: what the log quotes of it is no secret', async () => {
    const device = new MemoryDevice()
    device.protectedStorage.setItem('current_user', JSON.stringify(session))
    await start({ device, file: 'tokenOfAn"}}' })
    // The lookahead refuses the file's text anywhere in the log, and the rest demands the entry
    // itself, so a log that stayed empty doesn't pass.
    expect(device.localStorage.content.cache_error_log).toMatch(/^(?!.*tokenOfAn).*Lỗi đọc phiên đăng nhập/)
  })

  test('missing without a network: the app stays', async () => {
    const device = new MemoryDevice()
    device.networkType = 'none'
    device.services['InternetChecker.CheckInternet'] = 'no answer'
    const { app } = await start({ device })
    // `userKnown` can be awaited here because the start without a network resolves it with false.
    // Online and without a user it would stay pending.
    expect([device.visits, app.root.IsOnline, await app.use(StartupService).userKnown]).toEqual([[], false, false])
  })

  test('makes the user known, marks the work store and stays out of plain storage', async () => {
    const { app, device, requests } = await start({ file: JSON.stringify(session) })
    expect(requests.at(-1)).toMatchObject({
      url: 'https://gateway.test/apisso/api/AppofflineSSO/WHSStoreGROVIGet',
      body: { strStoreIDs: '1488' },
    })
    // `StoreName` is first "1488-BD" from the session; `mark` replaces it with the name from the
    // server's list once 1488 is checked.
    expect(app.root).toMatchObject({
      StoreName: '1488-Kho Bình Dương',
      FullName: 'Phạm Văn An',
      StoreMessageError: '',
      BRANDID: 5,
      AppReadyForSync: true,
    })
    // Reads the list back from storage, not from `root`, so this also shows that `InitWorkStore`
    // saved it after marking.
    expect(
      app
        .use(WorkStores)
        .checked()
        .map((row) => row.StoreID),
    ).toEqual([1488])
    expect(JSON.stringify(device.localStorage.content)).not.toContain('bearer')
    expect(app.popups.isOn('modalInitDB')).toBe(false)
  })

  test('without a store is a session all the same', async () => {
    const { app, requests } = await start({ file: JSON.stringify({ currentUser: session.currentUser }) })
    // Without a store the number is an empty text, for which the request sends -1. The warning
    // stays empty too, since `mark` writes it only for a session that has a store.
    expect(requests.at(-1)?.body).toEqual({ strStoreIDs: '-1' })
    expect([app.root.FullName, app.root.StoreMessageError]).toEqual(['Phạm Văn An', ''])
  })

  // The file lies in the expected folder alone, so the name appears only if version and platform
  // led there.
  test.each([
    ['2.8.01', 'Android', 'data'],
    ['3.0.0', 'Android', 'root'],
    ['2.9.10', 'iOS', 'root'],
  ])('of version %s on %s lies in the folder %s', async (version, platform, folder) => {
    const device = new MemoryDevice()
    device.version = version
    device.record.platform = platform
    device.content.set(`${folder}/userdata/user.txt`, JSON.stringify(session))
    const { app } = await start({ device })
    expect(app.root.FullName).toBe('Phạm Văn An')
  })

  test('is read when the app version is unknown, by the version of the last start', async () => {
    const device = new MemoryDevice()
    device.version = new Error('no answer')
    // `start` puts the file into `data`, the folder that this kept version has to lead to.
    device.localStorage.setItem('cache_appversion', '2.9.10')
    const { app } = await start({ device, file: JSON.stringify(session) })
    expect(app.root.FullName).toBe('Phạm Văn An')
  })

  test('is read on a phone that has no room for its own description', async () => {
    const device = new MemoryDevice()
    const { setItem } = device.localStorage
    // Fails for one key only; the session must still find room. An error that got out of
    // `#onDeviceReady`'s storing step would end the start in its catch, before the session is
    // read.
    device.localStorage.setItem = (key, value) => {
      if (key === 'device_info') throw new DOMException('full', 'QuotaExceededError')
      setItem(key, value)
    }
    const { app } = await start({ device, file: JSON.stringify(session) })
    expect(app.root.FullName).toBe('Phạm Văn An')
  })
})

describe('work stores', () => {
  // Each case begins on a new phone, so there is no last answer to use and `loadOrBuiltIn` takes
  // its own list. 1488 is in that too, hence the same header.
  test.each<[string, Servers]>([
    [
      'server down',
      () => {
        throw new TypeError('no network')
      },
    ],
    ['server error', serverWith({ IsError: true, Message: 'lỗi' })],
    ['empty list', serverWith({ IsError: false, lstGROVIOfflineStoreBO: [] })],
  ])('%s: the ten built-in ones', async (_, servers) => {
    const { app } = await start({ file: JSON.stringify(session), servers })
    expect(app.root.ListWorkStore).toHaveLength(10)
    expect(app.root.StoreName).toBe('1488-Kho Bình Dương')
  })

  test.each<[string, Servers]>([
    ['fails', () => new Response('', { status: 502 })],
    ['is silent', () => new Promise(() => {})],
    ['answers with an error', () => JSON.stringify({ IsError: true, Message: 'ORA-03113' })],
    ['names no store', () => JSON.stringify({ IsError: false, lstGROVIOfflineStoreBO: [] })],
  ])('a server that %s: those of the last answer, with its settings, for the next user too', async (_, servers) => {
    const device = new MemoryDevice()
    const file = JSON.stringify(session)
    const nextFile = JSON.stringify({ ...session, currentUser: { UserName: '1002', FullName: 'Đỗ Thị Bích Ngọc' } })
    // One store only, so that the kept answer can't be mistaken for the ten built-in stores or for
    // the usual two.
    const [ownStore] = stores.lstGROVIOfflineStoreBO
    const reply = {
      ...stores,
      lstGROVIOfflineStoreBO: [ownStore],
      lstStorePackageTool: ',1488,',
      lstStorePackageDelivery: '[{"LSTSTOREID":"5"}]',
    }
    await start({ device, file, servers: serverWith(reply) })
    const { app } = await start({ device, file: nextFile, servers })
    // Only the silent server needs this: after the wait the last answer is taken, and `userKnown`
    // resolves.
    await vi.advanceTimersByTimeAsync(3_000)
    expect(await app.use(StartupService).userKnown).toBe(true)
    expect(app.root).toMatchObject({
      ListWorkStore: [{ StoreID: 1488, Checked: true }],
      lstStorePackageTool: ',1488,',
      lstStorePackageDelivery: ',5,',
    })
  })

  test('a slow server’s answer takes the place of the last one', async () => {
    const device = new MemoryDevice()
    const file = JSON.stringify(session)
    await start({ device, file, servers: serverWith({ ...stores, lstStorePackageDelivery: '[{"LSTSTOREID":"5"}]' }) })
    const slow: Servers = async (url, request) => {
      await new Promise((resolve) => setTimeout(resolve, 5_000))
      return serverWith(stores)(url, request)
    }
    const { app } = await start({ device, file, servers: slow })
    await vi.advanceTimersByTimeAsync(3_000)
    // About 3.1 s have passed and the answer takes 5 s, so the kept settings hold. The next 2 s
    // bring it in, and as it names no delivery stores the setting becomes empty.
    expect(app.root.lstStorePackageDelivery).toBe(',5,')
    await vi.advanceTimersByTimeAsync(2_000)
    expect(app.root.lstStorePackageDelivery).toBe('')
    // `mark` has already run when the late list arrives, so the check on 1488 survives only
    // because `take` carries the checked rows over.
    expect(app.root.ListWorkStore.filter(({ Checked }) => Checked)).toHaveLength(1)
    // Whoever asks for a new list gets that one.
    const renewed = app.use(WorkStores).loadAnew()
    // `loadAnew` waits up to 120 s and rejects unless the answer is a new one, so resolving shows
    // that the last list didn't stand in.
    await vi.advanceTimersByTimeAsync(5_000)
    await expect(renewed).resolves.toBeUndefined()
  })

  test('while a new answer is awaited the settings stay those of the last one, but not of another store', async () => {
    let servers = serverWith({ ...stores, lstStorePackageDelivery: '[{"LSTSTOREID":"5"}]' })
    // Looks the variable up at each request, so that the server can be exchanged while the app
    // runs.
    const { app } = await start({ file: JSON.stringify(session), servers: (...asked) => servers(...asked) })
    servers = () => new Promise(() => {})
    // Not awaited, as the server stays silent. The settings are set before the first wait, so they
    // can be read at once.
    void app.use(WorkStores).loadAnew()
    expect(app.root.lstStorePackageDelivery).toBe(',5,')
    app.use(WorkStores).restorePackageDelivery()
    expect(app.root.lstStorePackageDelivery).toBe(',5,')
    // For another store there is no last answer: the settings are reset and the kept delivery list
    // is removed. The reset leaves an empty text, whereas restoring with nothing kept gives ",,".
    app.root.globals!.STOREINFO!.storeIDField = 1522
    void app.use(WorkStores).loadAnew()
    expect(app.root.lstStorePackageDelivery).toBe('')
    app.use(WorkStores).restorePackageDelivery()
    expect(app.root.lstStorePackageDelivery).toBe(',,')
  })

  // `mark` compares the numbers with `===`. If one side stayed text and the other became a number,
  // 1488 would be unchecked and the header would fall back to "1488-BD".
  test('are found in whatever form the session and the list are written', async () => {
    const file = JSON.stringify({ ...session, STOREINFO: { ...session.STOREINFO, storeIDField: '1488' } })
    const lstGROVIOfflineStoreBO = JSON.stringify([{ STOREID: '1488', STORENAME: 'Kho mới' }])
    const { app } = await start({ file, servers: serverWith({ ...stores, lstGROVIOfflineStoreBO }) })
    expect([app.root.StoreName, app.root.StoreMessageError]).toEqual(['1488-Kho mới', ''])
  })

  test('a store outside the list is said, and no longer once a load finds it', async () => {
    let reply: object = { ...stores, lstGROVIOfflineStoreBO: [{ STOREID: 7, STORENAME: 'Bảy' }] }
    const { app } = await start({
      file: JSON.stringify(session),
      servers: (url, request) => serverWith(reply)(url, request),
    })
    expect(app.root.StoreMessageError).toBe(
      'Kho 1488-BD không thuộc kho khai báo trong chức năng KALTU - OfflineApp. Vui lòng chuyển Online và đổi lại kho',
    )
    // The second load lists 1488 again; `mark` writes the message anew each time, so it is
    // cleared.
    reply = stores
    await app.use(WorkStores).InitWorkStore()
    expect(app.root.StoreMessageError).toBe('')
  })

  test('a load that the server refuses leaves the settings as they were', async () => {
    let reply: object = {
      ...stores,
      lstStorePackageTool: ',1,',
      lstUserPushMessageByList: ',-1,',
      objPropertiesPackage: '{"WEIGHT":9,"VOLUME":1}',
      lstStorePackageDelivery: '[{"LSTSTOREID":"5,6"},{"LSTSTOREID":"7"}]',
    }
    const { app } = await start({
      file: JSON.stringify(session),
      servers: (url, request) => serverWith(reply)(url, request),
    })
    // Only the first delivery row counts: "5,6" becomes ",5,6," and the 7 is dropped. The weight
    // of 9 replaces the default of 50, and a setting that the reply lacks becomes ",,".
    const settings = {
      UserPushMessageByList: ',-1,',
      objPropertiesPackage: { WEIGHT: 9 },
      lstStorePackageTool: ',1,',
      lstStorePackageDelivery: ',5,6,',
      lstStoreNewTool: ',,',
    }
    expect(app.root).toMatchObject(settings)
    reply = { IsError: true }
    await app.use(WorkStores).InitWorkStore()
    expect(app.root).toMatchObject(settings)
  })
})

describe('impersonation', () => {
  // The first value is who was signed in before this start. The kept impersonation belongs to 1001
  // and is not taken over from 9999. `UserName` stays 1001 either way, since acting as someone
  // changes only `username`.
  test.each([
    ['1001', 'Đỗ Thị Ngọc'],
    ['9999', 'Phạm Văn An'],
  ])('that %s has begun: the header shows %s', async (before, shown) => {
    const device = new MemoryDevice()
    device.localStorage.setItem('cache_imposible', JSON.stringify({ fullname: 'Đỗ Thị Ngọc', username: '1002' }))
    device.protectedStorage.setItem('current_user', JSON.stringify({ currentUser: { UserName: before } }))
    const { app } = await start({ device, file: JSON.stringify(session) })
    expect([app.root.FullName, app.root.globals?.currentUser?.UserName]).toEqual([shown, '1001'])
  })
})

describe('a newer release', () => {
  test('is installed whatever the user answers, and then the sync may start', async () => {
    const device = new MemoryDevice()
    device.answers = [2]
    device.contentUpdates.fetch = async () => null
    const install = vi.spyOn(device.contentUpdates, 'install')
    const { app } = await start({ device })
    expect(device.questions).toEqual(['Có version mới. Vui lòng cập nhật'])
    // The start sets `AppReadyForSync` to false, so true means that the check has come to its end.
    expect([install.mock.calls.length, app.root.AppReadyForSync]).toEqual([1, true])
  })

  test('waits while the worker stays on a page with something to lose, and the sync may start', async () => {
    const device = new MemoryDevice()
    device.contentUpdates.fetch = async () => null
    const install = vi.spyOn(device.contentUpdates, 'install')
    const { app } = testApp({ device })
    app.pages.mayLeave = async () => false
    await app.use(ContentUpdate).check()
    expect([install.mock.calls.length, app.root.AppReadyForSync]).toEqual([0, true])
  })

  test.each([
    ['looked for', 'fetch'],
    ['installed', 'install'],
  ] as const)('that a shell fails to have %s holds up no sync, however it says so', async (_, operation) => {
    // A rejection may carry null, and a handler that reads a property of the reason would then
    // throw itself and leave the sync waiting.
    for (const reason of [{ code: 3, description: 'no manifest' }, null]) {
      const device = new MemoryDevice()
      device.contentUpdates.fetch = async () => null
      vi.spyOn(device.contentUpdates, operation).mockRejectedValue(reason)
      const { app } = await start({ device })
      expect(app.root.AppReadyForSync).toBe(true)
      // The question comes between the two steps: a failed search never reaches it, a failed
      // installation has already asked.
      expect(device.questions).toHaveLength(operation === 'fetch' ? 0 : 1)
    }
  })

  test('waits for a running database download', async () => {
    const device = new MemoryDevice()
    device.contentUpdates.fetch = async () => null
    const install = vi.spyOn(device.contentUpdates, 'install')
    const given = testApp({ device })
    // Has to be set before `ready`, so `start` can't be used here.
    given.app.root.IsDownLoadingDB = true
    given.app.use(StartupService).InitStartup()
    device.fire('ready')
    await vi.advanceTimersByTimeAsync(100)
    expect(device.alerts).toEqual(['Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...'])
    expect([install.mock.calls.length, given.app.root.AppReadyForSync]).toEqual([0, false])
  })
})

// Each press starts its own 3 s timer that sets the count to 0. In the last case the presses count
// 1, then 2, which asks; the first timer ends at 3 s, so the press at 3.5 s counts 1 and goes
// back.
test.each<[string, number[], string[], number]>([
  ['two presses within 3 s: the second asks', [0, 1000], ['back'], 1],
  ['two presses 3 s apart: both go back', [0, 3000], ['back', 'back'], 0],
  ["0, 2.5 and 3.5 s: the first press's time is over at the third", [0, 2500, 3500], ['back', 'back'], 1],
])('the back button, %s', async (_, times, pages, questions) => {
  const device = new MemoryDevice()
  device.answers = [2]
  const { visited } = await start({ device, file: JSON.stringify(session) })
  // The answer stays open while the later presses come.
  device.dialogs.confirm = async ({ message }) => (device.questions.push(message), new Promise<number>(() => {}))
  let now = 0
  for (const time of times) {
    // The times count from the first press, the clock moves by differences. A timer due at exactly
    // 3000 runs before the press at 3000.
    await vi.advanceTimersByTimeAsync(time - now)
    now = time
    device.fire('backbutton')
  }
  expect([visited, device.questions.length]).toEqual([pages, questions])
})
