/*
 * Plays the replay of the stored delivery actions against a scripted service, with real rows in
 * the delivery database. `phone` stores the orders and gives the means to run the replay, to break
 * its writes, and to see what was posted and what the rows still hold. The `StatusID` of an action
 * serves as its label: the scripts choose their answer by it, and the tests recognise by it what
 * was sent. Most cases turn on whether a failure counts against an action, and on what may go out
 * after it.
 */
import { describe, expect, test, vi } from 'vitest'
import { unreadableText } from '@/app/failures'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import { DeliveryReplay } from './DeliveryReplay'
import type { DeliveryAction, DeliverySaleOrder } from './DeliverySaleOrder'

const status = (StatusID: number): DeliveryAction => ({ ActionName: 'DeliveryUpdateStatus', StatusID })

/** A driver's phone with these orders; `answer` gets the body of each post to the delivery service. */
async function phone(
  orders: Record<string, Partial<DeliverySaleOrder>>,
  answer: (body: DeliveryAction) => unknown = () => null,
  token: () => unknown = () => ({ access_token: 'new', '.expires': '' }),
) {
  // Requests for a token are told apart by the end of their URL, so `answer` sees just the other
  // posts. The default token is `new`, which the last test looks for.
  const given = testApp({
    servers: (url, { body }) => (url.endsWith('/token') ? token() : answer(body as DeliveryAction)),
  })
  const sql = await openDatabase(given.app, 'DeliveryApp.db')
  // The user name equals the default `driver` of the rows below, which makes them this user's own;
  // a test that needs another driver's order overrides it.
  given.app.root.globals = { currentUser: { UserName: 'a&b', username: '', FullName: '', TokenString: 'x+y=' } }
  // The fields of `order` come last, so they win over the defaults: `{ statusID: 3 }` replaces the
  // 11.
  for (const [id, order] of Object.entries(orders))
    await sql.executeSql('INSERT INTO LSM_DELIVERY_JSON VALUES (?, ?)', [
      id,
      JSON.stringify({ saleOrderID: id, statusID: 11, driver: 'a&b', ...order }),
    ])
  // An order whose actions have all gone through shows as an empty list, while one whose row was
  // deleted has no key.
  const left = async () =>
    Object.fromEntries(
      (await given.app.use(DeliveryNevraFactory).GetSaleOrderFromSqlite()).map(({ saleOrderID, actions }) => [
        saleOrderID,
        actions,
      ]),
    )
  // One pair for each request, in the order they were made: the last part of the URL tells the
  // operation, `StatusID` the action.
  const sent = () =>
    given.requests.map(({ url, body }) => [url.slice(url.lastIndexOf('/') + 1), (body as DeliveryAction).StatusID])
  // The trigger aborts updates alone, so the row keeps its old text, while inserts and deletes
  // still work. A finished order can therefore be taken away even when every update fails.
  const failWrites = (when: string) =>
    sql.sqlBatch([
      `CREATE TRIGGER FULL_DISK BEFORE UPDATE ON LSM_DELIVERY_JSON WHEN ${when} BEGIN SELECT RAISE(ABORT, 'full'); END`,
    ])
  return { ...given, failWrites, replay: () => given.app.use(DeliveryReplay).run(), left, sent }
}

describe('the replay of the delivery run', () => {
  test("sends each order's actions in their order, and takes finished orders away", async () => {
    // The name of the action differs from the operation it is posted to, which is
    // `DeliveryTutorialRating`.
    const rating: DeliveryAction = { ActionName: 'RatingDelivery', StatusID: 7 }
    const { replay, left, sent } = await phone({
      done: { statusID: 3, actions: [status(10), rating, status(3)] },
      open: { actions: [status(11)] },
      quiet: {},
    })
    await replay()
    expect(sent()).toEqual([
      ['DeliveryUpdateStatus', 10],
      ['DeliveryTutorialRating', 7],
      ['DeliveryUpdateStatus', 3],
      ['DeliveryUpdateStatus', 11],
    ])
    expect(await left()).toEqual({ open: [], quiet: undefined })
  })

  test.each([
    ['', '{"Message":"no"}', { Message: 'no' }],
    [', also behind the web server’s own page', '<html>Bad Request</html>', unreadableText],
  ])('counts what the service refuses%s, and goes on with the next order', async (_, body, reason) => {
    // In `a`, 10 goes through and leaves the row, 11 is refused and stays with its count and
    // reason, and 3 waits behind it unsent. The service would accept the action of `given`, so its
    // staying shows that a count of 5 keeps it from being sent.
    const { replay, left } = await phone(
      {
        a: { actions: [status(10), status(11), status(3)] },
        given: { actions: [{ ...status(10), countError: 5 }] },
        b: { actions: [status(10)] },
      },
      ({ StatusID }) => (StatusID === 11 ? new Response(body, { status: 400 }) : null),
    )
    await replay()
    expect(await left()).toEqual({
      a: [{ ...status(11), countError: 1, errorMsg: [reason] }, status(3)],
      given: [{ ...status(10), countError: 5 }],
      b: [],
    })
  })

  test.each<[string, () => unknown, (() => unknown)?, string?]>([
    ['a lost connection', () => Promise.reject(new TypeError('no network'))],
    ['a service that is down', () => new Response('Service Unavailable', { status: 503 })],
    ['a page in place of the service', () => new Response('\n<!DOCTYPE html><p>Bảo trì</p>')],
    ['a page that tells of an error', () => new Response('<html></html>', { status: 500 })],
    ['a session that is refused with its new token too', () => new Response('{"Message":"denied"}', { status: 401 })],
    ['a page in place of a token', () => new Response('', { status: 401 }), () => new Response('<html></html>')],
    [
      'a session that is over',
      () => new Response('', { status: 401 }),
      () => new Response('{"error":"invalid_grant"}', { status: 400 }),
    ],
    ['what another driver did', () => new Response('{"Message":"not yours"}', { status: 400 }), undefined, '1002'],
  ])('does not count %s', async (_, answer, token, driver = 'a&b') => {
    const { replay, left } = await phone({ a: { driver, actions: [status(10)] } }, answer, token)
    // Six passes are one more than the count at which an action is left alone. Had any of these
    // failures counted, the stored action would carry a `countError`.
    for (let pass = 0; pass < 6; pass++) await replay()
    expect(await left()).toEqual({ a: [status(10)] })
  })

  test('does not count a session that is over, whatever else asks the service meanwhile', async () => {
    // Only the actions of the run have an `ActionName`. The call for the card terminals posts an
    // empty body, and so gets a promise that stays pending.
    const given = await phone(
      { a: { actions: [status(10)] } },
      ({ ActionName }) => (ActionName ? new Response('', { status: 401 }) : new Promise(() => {})),
      () => {
        // Starts a second call just while the token is being asked for. `given` can be used here
        // because the replay starts after `phone` has returned.
        const machines = given.app.use(DeliveryNevraFactory).GetNewPosMachines()
        // It is given up after two minutes, when a slow run still goes on.
        machines.catch(() => {})
        return new Response('{"error":"invalid_grant"}', { status: 400 })
      },
    )
    await given.replay()
    expect(await given.left()).toEqual({ a: [status(10)] })
  })

  test('loses nothing that the driver does while an action is on its way', async () => {
    // The answer waits for the change to be stored, so a replay that held the turn of the changes
    // while posting would never end. The first action is no longer the one that was sent, so it
    // has to go out again as 0 instead of being removed.
    const given = await phone({ a: { actions: [status(1)] } }, async ({ StatusID }) => {
      if (StatusID !== 1) return null
      await given.app.use(DeliveryNevraFactory).ChangeSaleOrder('a', ({ actions }) => {
        actions![0]!.StatusID = 0
        actions!.push(status(3))
      })
    })
    await given.replay()
    expect(given.sent().map(([, id]) => id)).toEqual([1, 0, 3])
    expect(await given.left()).toEqual({ a: [] })
  })

  // The first condition hits the write after 10, when two of three actions are left; the write
  // after 11 leaves one and passes.
  test.each([
    ['the first write', `json_array_length(NEW.JSON, '$.actions') = 2`, 11, { a: [] }],
    ['every write', 'TRUE', 11, { a: [status(10), status(11), status(3)] }],
    ['every write of a finished order', 'TRUE', 3, {}],
  ])('goes on with an order when %s fails', async (_, failsWhen, statusID, stored) => {
    const { failWrites, replay, sent, left } = await phone({
      a: { statusID, actions: [status(10), status(11), status(3)] },
    })
    await failWrites(failsWhen)
    await replay()
    // All three go out once in a single run, in order, whether or not the row could be updated in
    // between.
    expect([sent().map(([, id]) => id), await left()]).toEqual([[10, 11, 3], stored])
  })

  describe('of orders that were given up', () => {
    const givenUp: DeliveryAction = { ...status(10), countError: 5 }
    // Makes a new response at each call, since the body of a response can be read just once.
    const refusal = () => new Response('{"Message":"no"}', { status: 400 })
    const kinds = (actions: DeliveryAction[] = []) => actions.map(({ StatusID }) => StatusID)

    test('sends what a refused action held back, and never that action after it', async () => {
      const { app, left, sent } = await phone(
        { done: { statusID: 3, actions: [givenUp, status(11), status(3)] }, open: { actions: [givenUp, status(11)] } },
        ({ StatusID }) => (StatusID === 10 ? refusal() : null),
      )
      const log = vi.spyOn(app.errorLog, 'AddErrorLocal')
      const replay = () => app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
      await replay()
      await replay()
      // The second run adds no posts: once 11 was accepted, the refused 10 before it was dropped
      // from both orders. The error log still gets its text, once for each order.
      expect([sent().map(([, id]) => id), await left()]).toEqual([[10, 11, 3, 10, 11], { open: [] }])
      expect(log.mock.calls.map(([, , action]) => JSON.parse(action!).StatusID)).toEqual([10, 10])
    })

    test('keeps all in order while all are refused, until one may have reached the service', async () => {
      let answer = refusal
      const { app, left, sent } = await phone(
        { a: { statusID: 3, actions: [givenUp, status(11), status(3)] } },
        ({ StatusID }) => (StatusID === 3 ? answer() : refusal()),
      )
      const replay = () => app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
      await replay()
      // A gateway timeout leaves open whether the service got the action, unlike a refusal.
      answer = () => new Response('', { status: 504 })
      await replay()
      await replay()
      // The first two runs send 10, 11, 3 each. After the timeout of 3 the third sends 3 alone,
      // though 10 and 11 are still in the row.
      expect(sent().map(([, id]) => id)).toEqual([10, 11, 3, 10, 11, 3, 3])
      expect(kinds((await left()).a)).toEqual([10, 11, 3])
      answer = () => new Response('null')
      await replay()
      expect(await left()).toEqual({})
    })

    test('never sends what was overtaken, also when the phone had no room for what went before', async () => {
      const { app, failWrites, replay, sent } = await phone(
        { a: { statusID: 3, actions: [givenUp, status(11), status(3)] } },
        ({ StatusID }) => (StatusID === 11 ? refusal() : StatusID === 3 ? new Response('', { status: 504 }) : null),
      )
      // Where the row has no `overtaken`, the comparison gives NULL and the write passes; it fails
      // where the value reads as 0.
      await failWrites(`json_extract(NEW.JSON, '$.overtaken') = 0`)
      await app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
      await replay()
      expect(sent().map(([, id]) => id)).toEqual([10, 11, 3, 3])
    })

    test('never sends what was overtaken, and the first behind it decides whether to go on', async () => {
      const answers: Record<number, () => unknown> = {
        10: () => null,
        11: refusal,
        3: () => new Response('', { status: 504 }),
      }
      const { app, left, sent, replay } = await phone(
        { a: { statusID: 3, actions: [givenUp, status(11), status(3), status(7)] } },
        ({ StatusID }) => answers[StatusID as number]?.(),
      )
      await app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
      answers[3] = refusal
      for (let pass = 0; pass < 6; pass++) await replay()
      // The first run ends at the timeout of 3. Of the six passes, five send 3 and raise its count
      // to 5, and the sixth sends nothing; 7 is held back behind it throughout.
      expect(sent().map(([, id]) => id)).toEqual([10, 11, 3, 3, 3, 3, 3, 3])
      expect(kinds((await left()).a)).toEqual([11, 3, 7])
      answers[3] = () => null
      await app.use(DeliveryReplay).runAnew({ triesGivenUp: true })
      // Skips the eight posts from before. Now that 3 is accepted, 7 follows, and the row goes
      // although 11 was not sent again.
      expect([
        sent()
          .slice(8)
          .map(([, id]) => id),
        await left(),
      ]).toEqual([[3, 7], {}])
    })
  })

  test('gets a new token once when the service refuses the old one', async () => {
    // Judges the request being answered by its header, so the old token gets a 401 and the
    // repeated post succeeds.
    const { replay, left, requests, device } = await phone(
      { a: { actions: [status(10)] } },
      () => new Response('', { status: requests.at(-1)!.headers.get('Authorization') === 'Bearer new' ? 200 : 401 }),
    )
    await replay()
    expect(requests.map(({ url }) => url.slice(url.lastIndexOf('/')))).toEqual([
      '/DeliveryUpdateStatus',
      '/token',
      '/DeliveryUpdateStatus',
    ])
    expect(await left()).toEqual({ a: [] })
    expect(device.content.get('root/userdata/token.txt')).toContain('"new"')
  })
})
