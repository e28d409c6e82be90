/*
 * Takes confirmed lines through the division page and checks what the upload queue sends, in which
 * order and in whose name. `divider` fills the slots, opens the page and hands out `sent`, the
 * requests that were made, and `received`, the quantities that reached the practice world. The
 * queue runs on timers, so a test lets time go by with `passSteps` before it looks.
 */
import { expect, test, vi } from 'vitest'
import { FreshDivisions } from '@practice/division/FreshDivisions'
import { pass } from '@tests/support/pass'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { DivideProductFreshController } from './DivideProductFreshController'

const code = '262301+1'

interface Given {
  /** Stands in for the server's answer to an upload, by the line's id. */
  answer?: (line: number) => unknown
  /** Lines that an earlier version has left in the slots, by their ids. */
  stored?: number[]
  /** Since when a newer version has kept them. */
  storedAt?: (line: number) => number | undefined
  IsOnline?: boolean
}

/** A worker with three lines to confirm: 100, 101 and 102. */
async function divider({ answer, stored = [], storedAt, IsOnline = true }: Given = {}) {
  const isUpload = (url: string) => url.endsWith('ProductdivisionDetailUpdate')
  // Where `answer` gives undefined, the practice server answers as usual. Any other answer takes
  // its place, and the world then doesn't record the line.
  const instead: Servers = (url, { body }) =>
    isUpload(url) ? answer?.((body as { PRODUCTDEVISIONDETAILID: number }).PRODUCTDEVISIONDETAILID) : undefined
  const made = await workingApp({ instead })
  const { app, world, requests } = made
  app.root.IsOnline = IsOnline
  // The slots are read once, when the uploads are constructed, so the lines must lie there before
  // the page is made.
  for (const [slot, id] of stored.entries()) {
    const line = { productdevisiondetailid: id, realquantity: 1, storedAt: storedAt?.(id) }
    app.savedStorage.setObject(`lstSync_${slot}`, line)
  }
  const screen = new DivideProductFreshController(app.forPage())
  await screen.getdivisionproduct(code)
  // Relies on the order of the request's fields: id, quantity, user.
  const sent = () => requests.filter(({ url }) => isUpload(url)).map(({ body }) => Object.values(body as object))
  const received = () => world.use(FreshDivisions).received.map(({ realquantity }) => realquantity)
  return { ...made, screen, sent, received }
}

/** Servers answer in between. */
async function passSteps(seconds: number) {
  for (let step = 0; step < 2 * seconds; step++) await pass(500)
}

test('a corrected line replaces its older value, also while the server decides on that', async () => {
  const answers: ((answer: unknown) => void)[] = []
  const { screen, sent } = await divider({ answer: () => new Promise((answer) => answers.push(answer)) })
  for (const lowered of [0, 1, 2]) {
    await screen.getdivisionproduct(code)
    for (let presses = 0; presses < lowered; presses++) screen.btnDownQuantity()
    screen.btnAccept()
    await passSteps(1)
  }
  expect(sent()).toEqual([[100, 4, '1001']])
  // The first answer is for the 4, which the slot no longer holds, so one line still waits and the
  // 2 goes out. The second answer frees the slot.
  for (const waiting of [1, 0]) {
    answers.at(-1)!({ d: '{"IsError":false}' })
    await passSteps(1)
    expect(screen.uploads.waiting.size).toBe(waiting)
  }
  expect(sent().slice(1)).toEqual([[100, 2, '1001']])
})

test('a line that is refused or not answered holds up no other, and is tried again ever more seldom', async () => {
  const { screen, sent, received, device } = await divider({
    answer: (line) =>
      ({ 100: { d: '{"IsError":true,"Message":"Đơn đã đóng"}' }, 101: new Response('', { status: 503 }) })[line],
  })
  for (let line = 0; line < 3; line++) screen.btnAccept()
  screen.leave()
  await passSteps(60)
  expect([received(), device.alerts]).toEqual([[3], []])
  expect([...screen.uploads.waiting.values()].map(({ refusal }) => refusal)).toEqual(['Đơn đã đóng', undefined])
  const tries = (line: number) => sent().filter(([id]) => id === line).length
  // Rests double from 1 second, which gives tries at about 0, 1, 3, 7, 15 and 31 seconds. The next
  // would come after 63.
  for (const line of [100, 101]) expect(tries(line)).toBe(6)
})

test('a line keeps its user; one that was stored without goes in the name of whoever is signed in', async () => {
  const { screen, app, sent } = await divider({ stored: [101], IsOnline: false })
  const { globals } = app.root
  screen.btnAccept()
  // With nobody signed in, 100 still goes, as its user was stored with it, while 101 has to wait.
  app.root.globals = {}
  app.root.IsOnline = true
  await passSteps(2)
  expect(sent()).toEqual([[100, 4, '1001']])
  app.root.globals = { ...globals, currentUser: { ...globals!.currentUser!, UserName: '1002' } }
  await passSteps(2)
  expect(sent().slice(1)).toEqual([[101, 1, '1002']])
})

test('a line that can’t be stored stays on the page, and its older value in its slot', async () => {
  const others = Array.from({ length: 99 }, (_, line) => 1000 + line)
  const { screen, app, received } = await divider({ stored: others, IsOnline: false })
  const { savedStorage } = app
  const left = () => [screen.Message, screen.lstDivision.length]
  screen.btnAccept()
  screen.btnAccept()
  expect(left()).toEqual(['Vui lòng xác nhận chia hàng lại.', 2])

  await screen.getdivisionproduct(code)
  screen.btnDownQuantity()
  const { setObject } = savedStorage
  const failing = vi.spyOn(savedStorage, 'setObject').mockImplementation((key, value) => {
    if (key.startsWith('lstSync_')) throw new Error('full')
    setObject.call(savedStorage, key, value)
  })
  screen.btnAccept()
  expect(left()).toEqual(['Vui lòng xác nhận chia hàng lại.', 3])
  expect(savedStorage.getObject('lstSync_99')).toMatchObject({ realquantity: 4 })
  failing.mockRestore()
  screen.btnAccept()
  expect(left()).toEqual(['', 2])
  app.root.IsOnline = true
  // One line goes out every half second and slot 99 comes last, after about 50 seconds.
  await passSteps(60)
  expect(received()).toEqual([3])
})

test('when all slots are taken, only lines give way that are refused 12 hours after their confirmation', async () => {
  const hour = 3_600_000
  const [unanswered, ofEarlierVersion, old] = [1000, 1001, 1002]
  const { screen, app, received } = await divider({
    stored: Array.from({ length: 100 }, (_, line) => 1000 + line),
    // 1000 and 1001 have no time, which counts as long past. 1002 is 13 hours old, the others 11.
    storedAt: (line) => (line > ofEarlierVersion ? Date.now() - (line === old ? 13 : 11) * hour : undefined),
    answer(line) {
      if (line === unanswered) return new Response('', { status: 503 })
      return line > unanswered ? { d: '{"IsError":true,"Message":"Đơn đã đóng"}' } : undefined
    },
    IsOnline: false,
  })
  const confirm = () => (screen.btnAccept(), screen.lstDivision.length)
  expect(confirm()).toBe(3)
  app.root.IsOnline = true
  await passSteps(60)
  app.root.IsOnline = false
  // 100 takes the slot of 1001, and 101 that of 1002. None is left for 102: 1000 was never
  // refused, and the others were refused too early.
  expect([confirm(), confirm(), confirm()]).toEqual([2, 1, 1])
  // Nobody has asked again since.
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * hour)
  // The others are over 12 hours old by now, but whether a line gives way is settled when its
  // refusal comes, not when a slot is sought.
  expect(confirm()).toBe(1)
  now.mockRestore()
  app.root.IsOnline = true
  await passSteps(2)
  expect(received()).toEqual([4, 2.5])
  const kept = [...screen.uploads.waiting.values()].map(({ line }) => line.productdevisiondetailid)
  expect(kept).toHaveLength(98)
  expect(kept).toContain(unanswered)
})
