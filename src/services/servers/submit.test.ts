/*
 * Checks when `submit` sends a write, when it asks first and what it returns, read from the
 * questions and alerts that the test device collects. Most tests send several times under one
 * `once` name: an earlier attempt leaves its outcome behind, and the next one shows whether it
 * still counts as perhaps booked. Storage, network and clock are changed in between to see that
 * this memory holds.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { Cache_Errorlog } from '@/app/storageKeys'
import { fillLocalStorage, limitLocalStorage } from '@tests/support/storageFault'
import { testApp } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { failed } from './failed'
import { submit } from './submit'

// Only `failed`, null and a promise that never settles leave the outcome open. Any other answer
// settles it, a refusal included.
test.each([
  { first: 'booked', send: async () => 'succeed', asks: false },
  { first: 'refused', send: async () => 'Hết hàng', asks: false },
  { first: 'without an answer', send: async () => failed, asks: true },
  { first: 'answered with nothing', send: async () => null, asks: true },
  { first: 'left on its way', send: () => new Promise(() => {}), asks: true },
])('after an attempt that was $first, the next one asks first: $asks', async ({ send, asks }) => {
  const { app, device } = await workingApp()
  const again = { send: async () => 'succeed', once: 'one' }
  // Not awaited, since the last case never settles and would hang the test.
  void submit(app, { send, once: 'one' })
  // Another name isn't held up by the open attempt.
  await submit(app, { ...again, once: 'another' })
  expect(device.questions).toEqual([])
  await submit(app, again)
  expect(device.questions.length).toBe(asks ? 1 : 0)
  // The attempt before was answered with "succeed", which closes the name, so the count stays
  // where it was.
  await submit(app, again)
  expect(device.questions.length).toBe(asks ? 1 : 0)
})

// Found: `submit` returns true without sending. Unreadable: it returns false both times and sends
// nothing. Not found: it asks and is refused, then asks again, because the refusal says nothing
// about the first, unanswered attempt.
test.each([
  { looked: 'found', isDone: true, outcome: { asks: 0, sent: 0, booked: true } },
  { looked: 'can’t be read', isDone: undefined, outcome: { asks: 0, sent: 0, booked: false } },
  { looked: 'isn’t found', isDone: false, outcome: { asks: 2, sent: 2, booked: true } },
])(
  'an attempt without an answer that is $looked two days later, also behind a refused one',
  async ({ isDone, outcome }) => {
    const { app, device } = await workingApp()
    const answers = ['Hết hàng', 'succeed']
    const look = async () => {
      expect(app.working.count, 'the page takes no second tap').toBe(1)
      return isDone
    }
    const next = { send: async () => answers.shift(), cover: 'Đang gửi…', once: 'one', isDone: look }
    // `isDone` gives undefined here, which leaves the attempt open without an alert.
    await submit(app, { ...next, send: async () => failed, isDone: async () => undefined })
    // From here the clock stands still at 48 hours ahead.
    const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 48 * 3_600_000)
    onTestFinished(() => now.mockRestore())
    const first = await submit(app, next)
    // The second tap comes only when the first one booked nothing.
    const booked = first || (await submit(app, next))
    expect({ asks: device.questions.length, sent: 2 - answers.length, booked }).toEqual(outcome)
  },
)

test.each([
  { type: 'none', internet: 'FAILED', leaves: false },
  // Phones tell late of a new network.
  { type: 'none', internet: 'OK', leaves: true },
  // The company's own network may not lead to the internet.
  { type: 'wifi', internet: 'FAILED', leaves: true },
])('with the network $type and the internet $internet a write leaves: $leaves', async ({ type, internet, leaves }) => {
  const { app, device } = await workingApp()
  device.services['InternetChecker.CheckInternet'] = () => {
    expect(app.working.count, 'the page takes no second tap').toBe(1)
    return internet
  }
  let sent = 0
  // `splice` empties the device's lists, so each press returns just its own questions and alerts.
  const press = async (networkType: string) => {
    device.networkType = networkType
    await submit(app, { send: async () => (sent++, failed), question: 'Gửi?', once: 'one' })
    return { asked: device.questions.splice(0), told: device.alerts.splice(0) }
  }
  // The warning about the earlier attempt stands before the write's own question.
  const again = expect.stringMatching(/^Lần gửi trước.* Gửi\?$/)
  expect(await press(type)).toEqual({ asked: leaves ? ['Gửi?'] : [], told: [networkText] })
  expect(sent).toBe(leaves ? 1 : 0)
  // An attempt that never left can't have been booked, so the plain question comes again.
  expect((await press('wifi')).asked).toEqual([leaves ? again : 'Gửi?'])
  // What may be booked stays so, however often nothing could leave since.
  await press(type)
  expect((await press('wifi')).asked).toEqual([again])
})

test('a page that is left while it looks for a network asks nothing on the next one', async () => {
  const { app, device } = await workingApp()
  let find = (_: string) => {}
  device.networkType = 'none'
  // The check stays open until the test calls `find`, so the page can be left in the middle of it.
  device.services['InternetChecker.CheckInternet'] = () => new Promise<string>((found) => (find = found))
  const page = app.forPage()
  void submit(page, { send: async () => 'succeed', question: 'Gửi?', once: 'one' })
  page.leave()
  expect(app.working.count).toBe(0)
  find('OK')
  // Lets the waiting promise callbacks run first; without it the list would be empty simply
  // because nothing had gone on yet.
  await new Promise(setImmediate)
  expect(device.questions).toEqual([])
})

test('a phone without room to store it sends a write all the same, and still asks after one without an answer', async () => {
  const { app, device } = await workingApp()
  fillLocalStorage(device)
  const write = { send: async () => 'succeed', once: 'one' }
  expect(await submit(app, write)).toBe(true)
  // The attempt before was booked, so this one goes without a question and leaves the name open
  // for the next.
  await submit(app, { ...write, send: async () => failed })
  expect(device.questions).toEqual([])
  await submit(app, write)
  expect(device.questions.length).toBe(1)
})

test('a phone that is full of error records gives some up, so that a restart forgets no attempt without an answer', async () => {
  const { app, device } = await workingApp()
  const captions = () =>
    app.savedStorage.getObject<{ errorCaptionField: string }[]>(Cache_Errorlog)!.map((row) => row.errorCaptionField)
  for (let number = 1; number <= 20; number++) app.errorLog.AddErrorLocal(String(number), '', '')
  limitLocalStorage(device)
  await submit(app, { send: async () => failed, once: 'one' })
  // A new app on the same device stands for the restart: it knows only what was stored.
  await submit(testApp({ device }).app, { send: async () => 'succeed', once: 'one' })
  expect(device.questions.length).toBe(1)
  // The newest error record is still there, so room wasn't made at its cost.
  expect(captions().at(-1)).toBe('20')
})
