/*
 * Drives QueuePush against a test database and a scripted server, then reads the rows of
 * OFFLINE_SYNC_MESSAGEPUSH to see how each answer settled its message. The helper queues messages
 * for one user, and the tests call SyncPushData on that phone. One group covers sending a single
 * message; the other covers sending a list and the settings that choose between the two ways.
 */
import { describe, expect, test } from 'vitest'
import { detail, message } from '@/module/whs/data/pushMessages'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import type { SentMessage } from '../OfflineBusinessApi'
import { OfflineAppService } from './OfflineAppService'
import { queueRows } from './queuedMessage'
import { QueuePush } from './QueuePush'

const user = { UserName: 'def', username: 'def', FullName: '' }
const store = (storeIDField: number) => ({ storeIDField, storeShortNameField: '' })

/** A phone with these messages in its queue, whose server answers pushes so. */
async function phone(ids: string[], answer: (body: unknown) => unknown) {
  // The path of the list request begins with the same text, so one answer function serves both
  // ways of sending.
  const given = testApp({ servers: (url, { body }) => (url.includes('/PushData') ? answer(body) : null) })
  const sql = await openDatabase(given.app)
  given.app.root.globals = { currentUser: user, STOREINFO: store(202) }
  const queue = given.app.use(OfflineAppService)
  for (const id of ids) {
    const { messagepush, listmessagepushdetail } = queueRows(
      message('Lấy hàng lẻ', [detail('WHS.WHS_PACKAGE_ADD', 'Kiện', [])], id),
      user.UserName,
    )
    // Awaited one by one, so that the rows follow the order of `ids`, by which the expectations
    // are written.
    await queue.InsertMessagePush(messagepush, listmessagepushdetail)
  }
  // An accepted message is missing here, a refused one has count 1, and an unsettled one keeps 0.
  const left = async () =>
    (
      await sql.select<{ ID: string; EXEC_COUNT: number }>(
        'SELECT ID, EXEC_COUNT FROM OFFLINE_SYNC_MESSAGEPUSH ORDER BY rowid',
        [],
      )
    ).data.map(({ ID, EXEC_COUNT }) => [ID, EXEC_COUNT])
  return { ...given, left, push: given.app.use(QueuePush) }
}

describe('one message at a time', () => {
  // Only result 2 and a rejection with null count as a refusal. After another result or error the
  // message may have arrived, so it stays with count 0.
  test.each([
    ['the server has it', { result: 0, t: { status: 1 } }, []],
    ['the server had it before', { result: 0, t: { status: 3 } }, []],
    ['refused', { result: 2, t: null }, [['m', 1]]],
    ['the server is in trouble', { result: 5, t: null }, [['m', 0]]],
    ['answered with nothing', null, [['m', 1]]],
    ['answered without a body', new Response(''), [['m', 1]]],
    ['a failure on the way', new Response('Bad Gateway', { status: 502 }), [['m', 0]]],
    ['a page in place of an answer', new Response('<html>'), [['m', 0]]],
    ['no answer', 'network lost', [['m', 0]]],
  ])('%s', async (_, answer, left) => {
    const { push, left: queue } = await phone(['m'], () => {
      // A TypeError is what fetch rejects with when the network fails.
      if (answer === 'network lost') throw new TypeError(answer)
      return answer
    })
    await push.SyncPushData()
    expect(await queue()).toEqual(left)
  })
})

describe('ten messages at a time', () => {
  test.each([
    ['each is settled by its own answer', (answers: unknown[]) => answers],
    ['also when the list of answers comes as its text', JSON.stringify],
  ])('%s', async (_, listed) => {
    const ids = ['kept', 'refused', 'both', 'stored', 'unlisted', 'empty']
    // The order differs from `ids`, so answers must be matched by ID. 'both' is counted first and
    // then deleted, so it leaves the queue. An empty strData accepts nothing, and the entries
    // without an ID are passed over.
    const answers = [
      { messagePush: { ID: 'stored' }, strData: '1', IsError: false },
      { messagePush: { ID: 'refused' }, strData: '', IsError: true },
      { messagePush: { ID: 'both' }, strData: '1', IsError: true },
      { messagePush: { ID: 'kept' } },
      { messagePush: { ID: 'empty' }, strData: '' },
      { IsError: true },
      null,
    ]
    const { app, push, left, requests } = await phone(ids, () => JSON.stringify({ ListPushDataModel: listed(answers) }))
    app.root.UserPushMessageByList = app.root.StorePushMessageByList = ',-1,'
    await push.SyncPushData()
    expect(
      (requests.at(-1)!.body as { ListPushDataModel: SentMessage[] }).ListPushDataModel.map(
        ({ messagePush }) => messagePush.ID,
      ),
    ).toEqual(ids)
    expect(await left()).toEqual([
      ['kept', 0],
      ['refused', 1],
      ['unlisted', 0],
      ['empty', 0],
    ])
  })

  test.each([
    ['not JSON inside JSON', 'x'],
    ['without a list', JSON.stringify({ IsError: true })],
    ['nothing', null],
    ['a failure', new Response('', { status: 500 })],
  ])('%s leaves the queue as it is', async (_, answer) => {
    const { app, push, left } = await phone(['m'], () => answer)
    app.root.UserPushMessageByList = app.root.StorePushMessageByList = ',-1,'
    // Sending a list may reject, and here only the queue matters.
    await push.SyncPushData().catch(() => {})
    expect(await left()).toEqual([['m', 0]])
  })

  // Columns: users, stores, the phone's store, and whether the list request is expected. Entries
  // match whole: 20 isn't found in ',101,202,', nor 'def' in ',abc,defg,'.
  test.each([
    ['everyone, listed store', ',-1,', ',101,202,', 202, true],
    ['everyone, other store', ',-1,', ',101,202,', 20, false],
    ['listed user', ',abc,def,', ',-1,', 202, true],
    ['user whose name is part of a listed one', ',abc,defg,', ',-1,', 202, false],
    ['settings not loaded', '', '', 202, false],
    ['no store listed', ',-1,', '', 202, false],
  ])('%s', async (_, users, stores, storeId, byList) => {
    const { app, push, requests } = await phone(['m'], () => null)
    Object.assign(app.root, { UserPushMessageByList: users, StorePushMessageByList: stores })
    app.root.globals!.STOREINFO = store(storeId)
    await push.SyncPushData().catch(() => {})
    expect(requests.at(-1)!.url.endsWith('PushDataByListMessage')).toBe(byList)
  })
})
