import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { testApp } from '@tests/support/testApp'
import type { App } from './App'
import type { Configuration } from './Configuration'
import { FailedRequest } from './Http'

const L = 'https://logistics.test/apisso'
const G = 'https://gateway.test/apisso'

type Lists = { -readonly [Name in keyof Configuration]?: Configuration[Name] }

// On the gateway's way the last step but one of the path is replaced, whatever the host, so
// `print.test/a/b` becomes `print.test/AppofflineSSO/b`. Lists are framed with commas before the
// search: `12,13` turns into `,12,13,` and contains `,12,`, while `,,112,,` does not.
test.each<[string, Lists, string, string]>([
  [
    'everyone goes through the gateway by default',
    {},
    L + '/api/OfflineBusiness/PushData',
    G + '/api/AppofflineSSO/PushData',
  ],
  ['the query is kept', {}, L + '/api/WHS/Find?a=1&b=x?y', G + '/api/AppofflineSSO/Find?a=1&b=x?y'],
  ['another host is kept', {}, 'https://print.test/a/b', 'https://print.test/AppofflineSSO/b'],
  [
    'a listed user',
    { strListUserNameSSOConfig: '12,13', strListStoreSSOConfig: ',7,' },
    L + '/api/WHS/A',
    G + '/api/AppofflineSSO/A',
  ],
  [
    'a listed store',
    { strListUserNameSSOConfig: '13', strListStoreSSOConfig: '1488' },
    L + '/api/WHS/A',
    G + '/api/AppofflineSSO/A',
  ],
  [
    '112 is not 12',
    { strListUserNameSSOConfig: ',112,', strListStoreSSOConfig: ',14,' },
    L + '/api/WHS/A',
    L + '/api/WHS/A',
  ],
])('%s', async (_, lists, given, sent) => {
  const { app, requests } = testApp()
  // `lists` comes last so that a row overrides the app's own lists; the rows with `{}` leave those
  // in force.
  Object.assign(
    app.config,
    { objUser: { UserName: '12', Guidgateway: 'guid' }, storeIDField: '1488', LogisticAPIAuthenKey: 'key' },
    lists,
  )
  await app.http.PostDataAjaxAPI(given, '{"a":1}')
  const [request] = requests
  expect(request?.url).toBe(sent)
  const headers = [request?.headers.get('Guidgateway'), request?.headers.get('Authorization')]
  // The two headers exclude each other: the GUID goes with the gateway's way, the bearer key with
  // the straight one.
  expect(headers).toEqual(sent.startsWith(L) ? [null, 'Bearer key'] : ['guid', null])
})

describe('an answer', () => {
  // The rejection is caught and handed on as a value, so a test can compare its members. An
  // `Error` is thrown in place of an answer, as when the network fails.
  const ask = (answer: Response | Error) => {
    const given = testApp({
      servers: () => {
        if (answer instanceof Error) throw answer
        return answer
      },
    })
    return {
      ...given,
      reply: given.app.http.PostDataAjaxAPI(L + '/api/WHS/A').catch((failed: FailedRequest) => failed),
    }
  }

  test.each<[string, Response | Error, Partial<FailedRequest>]>([
    ['without a body is a failure', new Response(''), { status: 200, responseText: '' }],
    ['that is not JSON is a failure', new Response('<html>'), { status: 200, responseText: '<html>' }],
    [
      'of another status is a failure',
      new Response('{"a":1}', { status: 500 }),
      { status: 500, responseJSON: { a: 1 } },
    ],
    ['that never comes has status 0', new TypeError('no network'), { status: 0, responseText: undefined }],
  ])('%s', async (_, answer, failed) => {
    expect(await ask(answer).reply).toMatchObject(failed)
  })

  // `decode` wraps what it has read, so a body of `null` gives `{ value: null }` and stays
  // distinct from a body that can't be read.
  test('of JSON null is a success', async () => {
    expect(await ask(new Response('null')).reply).toBeNull()
  })

  // Both refusals have status 401 and `error: true`; only the exact message text decides. The
  // caller's request fails either way.
  test('that refuses the gateway GUID leads to the online login, any other refusal does not', async () => {
    const refusal = (toastMessage: string) =>
      new Response(JSON.stringify({ error: true, toastMessage }), { status: 401 })
    const refused = ask(refusal('com.kaltu.app.exception.GUIDException: GUID invalid !: GUID invalid !'))
    expect(await refused.reply).toBeInstanceOf(FailedRequest)
    expect(refused.device.visits).toEqual(['https://online.test/#/login'])
    const other = ask(refusal('GUID expired'))
    await other.reply
    expect(other.device.visits).toEqual([])
  })
})

test('the worker can end the requests that have been open for long, and no others', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { app } = testApp({ servers: () => new Promise(() => {}) })
  const ended: string[] = []
  const ask = (name: string) =>
    void app.http.PostDataAjax(name).catch(({ timedOut }: FailedRequest) => ended.push(`${name}: ${timedOut}`))
  ask('old')
  await vi.advanceTimersByTimeAsync(5_000)
  ask('young')
  // At 5 seconds `old` is not yet slow. At 10 seconds it is, while `young`, open for 5, must
  // survive `end()`.
  expect(app.http.slow.isAny).toBe(false)
  await vi.advanceTimersByTimeAsync(5_000)
  expect(app.http.slow.isAny).toBe(true)
  app.http.slow.end()
  // Lets the rejection of the aborted request reach `ended` before the check.
  await vi.advanceTimersByTimeAsync(0)
  expect([ended, app.http.slow.isAny]).toEqual([['old: true'], false])
})

test('a bearer get appends its data, a gateway get drops it', async () => {
  const { app, requests } = testApp()
  await app.http.GetDataAjaxAPI(L + '/api/WHS/A?x=1', 'y=2')
  // The lists are read at each call, so the second get goes straight: `,9,` lacks store `,1,`. Its
  // address already has a `?`, hence `&y=2`.
  Object.assign(app.config as App['config'], {
    strListUserNameSSOConfig: '',
    strListStoreSSOConfig: '9',
    storeIDField: '1',
  })
  await app.http.GetDataAjaxAPI(L + '/api/WHS/A?x=1', 'y=2')
  expect(requests.map((request) => request.url)).toEqual([G + '/api/AppofflineSSO/A?x=1', L + '/api/WHS/A?x=1&y=2'])
})
