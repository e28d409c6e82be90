/*
 * Checks both ways that a failure entry reaches the server's log: the direct call, and the message
 * queue when that call is refused or breaks. Each test logs through `serverLog`, which returns
 * nothing to await, so the tests poll with `vi.waitFor` until the entry shows up.
 */
import { expect, test, vi } from 'vitest'
import { stepsOf } from '@practice/common/ReceivedWork'
import { ServerLogs } from '@practice/serverLog/ServerLogs'
import { workingApp } from '@tests/support/workingApp'
import { serverLog } from './serverLog'

/**
 * Quotes and backslashes, because the queue turns the already stringified reason into JSON a
 * second time; it must come out unchanged.
 */
const reason = { message: 'no such table: "C:\\queue"' }
const entry = {
  strMessage: 'Lỗi ghi',
  strMessageDetail: JSON.stringify(reason),
  strFunction: 'PushMessage',
  strModel: 'SomeController',
}

test('an entry that the server takes is not queued', async () => {
  const { app, world, queued } = await workingApp()
  serverLog(app, 'SomeController')('Lỗi ghi', reason, 'PushMessage')
  await vi.waitFor(() => expect(world.use(ServerLogs).entries).toEqual([{ ...entry, isQueued: false }]))
  expect(await queued()).toEqual([])
})

test.for([
  ['refuses', () => Response.json(JSON.stringify({ IsError: true }))],
  ['fails', () => new Response('', { status: 500 })],
] as const)(
  'when the server %s, the entry comes through the queue, also from a page that was left',
  async ([, reply]) => {
    const { app, world, device, queued, push } = await workingApp({
      instead: (url) => (url.includes('WriteLogMessageAppoffline') ? reply() : undefined),
    })
    const page = app.forPage()
    serverLog(page, 'SomeController')('Lỗi ghi', reason, 'PushMessage')
    // Left before the reply is in, so the fallback has to run without its page.
    page.leave()
    await vi.waitFor(async () => expect(await queued()).toHaveLength(1))
    const [step, queue] = stepsOf((await queued())[0]!)
    // The step points to its queue through `I_TRANID`.
    expect(queue!.values).toMatchObject({ I_ID: step!.values.I_TRANID, I_CREATEDUSER: '1001', I_VOUCHERCONCERN: '' })
    await push()
    expect(world.use(ServerLogs).entries).toEqual([{ ...entry, isQueued: true }])
    expect(device.alerts).toEqual([])
  },
)
