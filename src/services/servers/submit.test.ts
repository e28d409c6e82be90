import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { Cache_Errorlog } from '@/app/storageKeys'
import { fillLocalStorage, limitLocalStorage } from '@tests/support/storageFault'
import { testApp } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { failed } from './failed'
import { logisticsService, operation, type LogisticApiResponse } from './logisticsApi'
import { submit } from './submit'
import { UnansweredWrites, type Once } from './UnansweredWrites'

test.each([
  { first: 'booked', send: async () => 'succeed', asks: false },
  { first: 'refused', send: async () => 'Hết hàng', asks: false },
  { first: 'without an answer', send: async () => failed, asks: true },
  { first: 'answered with nothing', send: async () => null, asks: true },
  { first: 'left on its way', send: () => new Promise(() => {}), asks: true },
])('after an attempt that was $first, the next one asks first: $asks', async ({ send, asks }) => {
  const { app, device } = await workingApp()
  const again = { send: async () => 'succeed', once: 'one' }
  void submit(app, { send, once: 'one' })
  await submit(app, { ...again, once: 'another' })
  expect(device.questions).toEqual([])
  await submit(app, again)
  expect(device.questions.length).toBe(asks ? 1 : 0)
  await submit(app, again)
  expect(device.questions.length).toBe(asks ? 1 : 0)
})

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
    await submit(app, { ...next, send: async () => failed, isDone: async () => undefined })
    const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 48 * 3_600_000)
    onTestFinished(() => now.mockRestore())
    const first = await submit(app, next)
    const booked = first || (await submit(app, next))
    expect({ asks: device.questions.length, sent: 2 - answers.length, booked }).toEqual(outcome)
  },
)

const Shelves = logisticsService(
  { put: operation<object, LogisticApiResponse, Once>() },
  { captionPrefix: '', failure: () => failed },
)

/** Sends a write whose request fails after the network was of each of these types in turn. */
async function sending(way: 'submit' | 'logistics API') {
  let fail = () => {}
  const made = await workingApp({
    instead(url) {
      if (!url.endsWith('/put')) return undefined
      fail()
      throw new Error('no answer')
    },
  })
  const { app, device } = made
  const become = (type: string) => {
    device.networkType = type
    device.fire(type === 'none' ? 'offline' : 'online')
  }
  async function attempt(...[first, ...meanwhile]: string[]) {
    become(first!)
    fail = () => meanwhile.forEach(become)
    if (way === 'submit')
      return void (await submit(app, { send: async () => (fail(), failed), once: 'one', about: 'A' }))
    const once = await app.use(UnansweredWrites).once('one', undefined, undefined, 'A')
    await app
      .use(Shelves)
      .put({}, once as Once)
      .catch(() => {})
  }
  return { device, attempt }
}

describe.each(['submit', 'logistics API'] as const)('through %s', (way) => {
  test.each([
    { types: ['none'], asks: 0 },
    { types: ['wifi', 'none'], asks: 1 },
    { types: ['none', 'wifi'], asks: 1 },
    { types: ['none', 'wifi', 'none'], asks: 1 },
  ])('a write that failed while the network was $types: the next one asks $asks times', async ({ types, asks }) => {
    const { device, attempt } = await sending(way)
    await attempt(...types)
    await attempt('none')
    expect(device.questions.length).toBe(asks)
    // What may be booked stays so, however often nothing could leave since.
    await attempt('none')
    expect(device.questions).toEqual(Array(2 * asks).fill(expect.stringContaining('Lần gửi trước (A) chưa có trả lời')))
  })
})

test('a write that failed late may have met a network that the phone has not told of: the next one asks', async () => {
  const { app, device } = await workingApp()
  device.networkType = 'none'
  vi.useFakeTimers({ toFake: ['Date'] })
  const late = async () => (vi.setSystemTime(Date.now() + 2_000), failed)
  for (const send of [late, async () => 'succeed']) await submit(app, { send, once: 'one' })
  expect(device.questions.length).toBe(1)
})

test('a phone without room to store it sends a write all the same, and still asks after one without an answer', async () => {
  const { app, device } = await workingApp()
  fillLocalStorage(device)
  const write = { send: async () => 'succeed', once: 'one' }
  expect(await submit(app, write)).toBe(true)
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
  await submit(testApp({ device }).app, { send: async () => 'succeed', once: 'one' })
  expect(device.questions.length).toBe(1)
  expect(captions().at(-1)).toBe('20')
})
