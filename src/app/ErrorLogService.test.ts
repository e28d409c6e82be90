/*
 * Checks the queue of error records that `AddErrorLocal` keeps under 'cache_error_log': what a
 * record holds, which secrets are cut out of it, how the queue stays small, and when it is sent
 * and emptied. The tests read the queue back from storage. Time stands still until a test moves
 * it, so they can check the last millisecond before an event and then the event.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { AuthString } from '@/services/servers/handshake/AuthString'
import { StartupService } from '@/services/session/StartupService'
import { ServerLogs } from '@practice/serverLog/ServerLogs'
import { practiceApp } from '@tests/support/practiceApp'
import { testApp } from '@tests/support/testApp'
import type { ErrorLogData } from './ErrorLogService'

const signedIn = () => {
  const given = testApp({ servers: () => ({ d: 'ok' }) })
  given.app.$localstorage.setObject('current_user', { currentUser: { username: '1001', storeid: 7 } })
  const queue = () => given.app.$localstorage.getObject<ErrorLogData[]>('cache_error_log') ?? []
  return { ...given, queue }
}

beforeEach(() => {
  vi.useFakeTimers()
  // Vitest calls what `beforeEach` returns after the test, so real timers come back even when the
  // test fails.
  return () => void vi.useRealTimers()
})

test('a record keeps who, where and what, but no auth string', () => {
  const { app, queue } = signedIn()
  app.errorLog.AddErrorLocal(
    'Lỗi tìm kho',
    undefined,
    JSON.stringify({ strAuthenData: 'U2FsdGVkX18+/w==', strKeyword: 'ă' }),
  )
  // `toEqual` passes over undefined fields, so the content that wasn't given needs no line here.
  // The stored user has no auth string, so this one can't be found by comparing it with the
  // session.
  expect(queue()).toEqual([
    {
      storeIDField: 7,
      errorCaptionField: 'Lỗi tìm kho',
      iPErrorField: '',
      actionErrorField: '',
      projectIDField: 12,
      isFixField: false,
      moduleNameField: 'Mobile App - Wendo version: null',
      createdUserField: '1001',
      paraContentField: '{"strAuthenData":"","strKeyword":"ă"}',
    },
  ])
})

test.for<[string, (text: string) => string]>([
  ['as it is', (text) => `refused: ${text}.`],
  ['as JSON in JSON', (text) => JSON.stringify({ body: JSON.stringify({ text }) })],
  ['as other servers write JSON', (text) => text.replaceAll('/', '\\/').replaceAll('+', '\\u002B')],
  ['in an address', (text) => 'https://mobile.test/?key=' + encodeURIComponent(text)],
])('no secret of the session is kept, however it is written: %s', async ([, written]) => {
  const { app, world } = await practiceApp()
  const user = world.signIn(world.users.get('1001')!).currentUser
  user.authAPI = { access_token: 'a+b/c==|d', '.expires': '' }
  app.$localstorage.setObject('current_user', (app.root.globals = { currentUser: user }))
  app.$localstorage.set('user_password', '0123456789abcdef')
  app.config.LogisticAPIAuthenKey = 'kept-from-before'
  const { strAuthenData } = (await app.use(AuthString).fields())!
  const { Token, TokenString, BearerToken, Guidgateway, k1, k2, authAPI } = user
  const secrets = [Token, TokenString, BearerToken, Guidgateway, k1, k2, authAPI.access_token, strAuthenData]
  for (const secret of [...secrets, '0123456789abcdef', 'kept-from-before']) {
    const text = written(secret)
    app.errorLog.AddErrorLocal(text, text, text)
    const record = app.$localstorage.getObject<ErrorLogData[]>('cache_error_log')!.at(-1)!
    // The same text around an empty secret: only the secret may go, and what stands around it must
    // stay.
    const blank = written('')
    expect(record).toMatchObject({ errorCaptionField: blank, errorContentField: blank, paraContentField: blank })
  }
})

test('the queue never takes the room that the work in progress needs', () => {
  const { app, device, queue } = signedIn()
  const log = (from: number, to: number, text: string) => {
    for (let number = from; number <= to; number++) app.errorLog.AddErrorLocal(String(number), text, '')
  }
  log(1, 510, 'short')
  // Records 1 to 10 have gone: past 500 the oldest make room.
  expect([queue().length, queue().at(-1)?.errorCaptionField]).toEqual([500, '510'])
  log(511, 700, 'x'.repeat(50_000))
  // The 190 texts come to 9.5 million characters, and ten whole ones would already break this
  // limit.
  expect(JSON.stringify(queue()).length).toBeLessThan(500_000)
  const { setItem } = device.localStorage
  device.localStorage.setItem = (key, value) => {
    if (value.length > 100_000) throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
  }
  log(701, 701, 'short')
  // A refused write may cost older records, but neither the newest one nor the whole queue.
  expect(queue().length).toBeGreaterThan(10)
  expect(queue().at(-1)?.errorCaptionField).toBe('701')
})

test('a missed probe takes the app offline, and it comes back by itself while there is a network', async () => {
  const { app, device, queue } = signedIn()
  app.root.IsOnline = true
  device.services['InternetChecker.CheckInternet'] = 'no answer'
  app.errorLog.AddErrorLocal('first', '', '')
  await vi.advanceTimersByTimeAsync(1)
  expect([app.root.IsOnline, app.popups.isOn('networkoffline')]).toEqual([false, true])
  expect(queue().map((record) => record.errorCaptionField)).toEqual(['first', 'Lỗi không có internet'])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(queue()).toHaveLength(2)
  device.services['InternetChecker.CheckInternet'] = 'OK'
  await vi.advanceTimersByTimeAsync(10_000)
  expect([app.root.IsOnline, app.popups.isOn('networkoffline')]).toEqual([true, false])
})

test('an outage leaves other failures in the queue', () => {
  const { app, queue } = signedIn()
  app.errorLog.AddErrorLocal('first', '', '')
  for (let second = 1; second <= 600; second++) app.errorLog.AddErrorLocal('outage', String(second), '')
  // By the limit of 500 alone 'first' would be gone, as 601 records were added. Of one caption the
  // latest ten stay, even if their contents differ: 591 to 600.
  expect(queue().map((record) => record.errorCaptionField)).toEqual(['first', ...Array(10).fill('outage')])
  expect([queue()[1], queue().at(-1)]).toMatchObject([{ errorContentField: '591' }, { errorContentField: '600' }])
})

test('what the server has taken leaves the queue, and only that', async () => {
  // Called through the variable, so a later assignment changes what the next request gets. This
  // first one never answers.
  let answer: () => unknown = () => new Promise(() => {})
  const { app, requests } = testApp({ servers: () => answer() })
  const { $localstorage, errorLog, http } = app
  $localstorage.setObject('current_user', { currentUser: { username: '1001' } })
  const log = (...captions: string[]) => captions.forEach((caption) => errorLog.AddErrorLocal(caption, '', ''))
  const captions = () =>
    $localstorage.getObject<ErrorLogData[]>('cache_error_log')?.map((record) => record.errorCaptionField)
  const outage = Array<string>(10).fill('outage')
  // As an older release kept it.
  $localstorage.setObject('cache_error_log', [{ errorCaptionField: 'old', paraContentField: '"U2FsdGVkX18+/w=="' }])
  log(...outage, 'sent')
  errorLog.AddErrorToDB(1000)
  await vi.advanceTimersByTimeAsync(1000 + 119_999)
  // After 119,999 ms of waiting there is still one request, and it doesn't count as slow.
  expect([requests.length, http.slow.isAny]).toEqual([1, false])
  expect(JSON.stringify(requests[0]!.body)).toMatch(/^(?!.*U2F).*"old"/)
  // Changes the queue while the upload is under way. It then holds about as many records as were
  // sent, so removing that number from the front would take new ones too.
  answer = () => {
    // A full phone takes the older half, and the outage goes on.
    errorLog.giveWayTo(() => {})
    log(...outage, 'outage', 'meanwhile')
    return null
  }
  await vi.advanceTimersByTimeAsync(1 + 1999)
  // The delay of 1,000 ms, 120,000 of waiting and 2,000 until the next attempt make 123,000; at
  // 122,999 the queue is still whole.
  expect(captions()).toEqual(['old', ...outage, 'sent'])
  await vi.advanceTimersByTimeAsync(1)
  // Of the eleven outages added meanwhile, the limit for one caption leaves ten. They read the
  // same as those sent, and still they stay.
  expect(captions()).toEqual([...outage, 'meanwhile'])
})

test('where the settings say so, the servers get the queue a minute after the start', async () => {
  const { app, world } = await practiceApp()
  const without = testApp()
  const record = { createdUserField: '1001', errorCaptionField: 'Lỗi tìm kho' }
  for (const one of [app, without.app]) {
    // As the former app kept them, without a limit.
    one.$localstorage.setObject('cache_error_log', Array(5000).fill(record))
    one.use(StartupService).InitStartup()
  }
  const { uploaded } = world.use(ServerLogs)
  await vi.advanceTimersByTimeAsync(59_999)
  expect(uploaded).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  // `savedStorage` has no fallback in memory, so the empty list is really stored. The check
  // repeats because the upload ends some time after its timer.
  await vi.waitFor(() => expect(app.savedStorage.getObject('cache_error_log')).toEqual([]))
  // The 5000 records share one caption, so only ten go out.
  expect(uploaded).toEqual(Array(10).fill(record))
  expect(without.requests).toEqual([])
})
