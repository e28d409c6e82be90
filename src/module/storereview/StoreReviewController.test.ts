/*
 * Runs the store review screen against a practice server, from finding the store by the device's
 * address to filing the marks. Each test opens a fresh screen through `opened`, may replace single
 * server replies, and then compares the screen's flags with what the practice server has filed.
 * The tests cover who may review where, retries after failed or unanswered calls, questions before
 * unfinished work is saved or left, and the change of day. Stores, rights and criteria load in
 * stages, so tests that need the full sheet wait for it separately.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { addDays } from '@/lib/dates'
import { Reviews } from '@practice/storeTasks/reviews/Reviews'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { StoreReviewController } from './StoreReviewController'

/**
 * The first address belongs to store 501, the second to store 502, and the third to no store.
 */
const [inOwnShop, inOtherShop, outside] = ['203.0.113.1', '203.0.113.2', '198.51.100.7']
/**
 * Replaces the reply to the user check alone. Undefined for any other address lets the practice
 * server answer. The rows are JSON text inside `d`, hence the stringify.
 */
const userCheck =
  (rows: unknown[]): Servers =>
  (url) =>
    url.endsWith('/StoreReviewCheckUserStatus') ? { d: JSON.stringify(rows) } : undefined

/**
 * The address has to be set in `prepare`, before the controller exists and starts looking for its
 * store. The wait ends with showLoading, at which point criteria may still be on their way.
 */
async function opened(user: string, address: string, instead?: Servers) {
  const made = await workingApp({ user, instead, prepare: (world) => (world.use(Reviews).address = address) })
  const screen = new StoreReviewController(made.app.forPage())
  await vi.waitUntil(() => !screen.showLoading, 10_000)
  return { ...made, screen }
}

test.each([
  { who: 'a store manager in the own store', user: '2201', address: inOwnShop, store: 501, userError: false },
  { who: 'a store manager in another', user: '2201', address: inOtherShop, store: 501, userError: true },
  { who: 'an area manager in a store', user: '2202', address: inOtherShop, store: 502, userError: false },
  { who: 'an area manager outside', user: '2202', address: outside, store: undefined, userError: true },
  { who: 'a manager without an address', user: '2201', address: '', store: undefined, userError: true },
  { who: 'someone without a store', user: '2001', address: inOwnShop, store: undefined, userError: false },
])('$who', async ({ user, address, store, userError }) => {
  const { screen, device } = await opened(user, address)
  expect([screen.store?.StoreID, screen.userError]).toEqual([store, userError])
  // Only the area manager, 2202, may choose a store.
  expect(screen.disabledSelectStore).toBe(user !== '2202')
  // Being in the wrong place sets userError without an alert; only the missing address raises one.
  expect(device.alerts).toEqual(address ? [] : ['error'])
})

test('a user check without rows allows nothing', async () => {
  const { screen } = await opened('2201', inOwnShop, userCheck([]))
  expect(screen.userIsValid).toBe(false)
})

test("the day's review is not used up while a group's criteria are on their way", async () => {
  let asked = 0
  // Only the first request for criteria hangs for good. The other groups arrive, so the sheet is
  // filled in part and looks usable, yet save must file nothing.
  const { screen, world } = await opened('2201', inOwnShop, (url) =>
    url.endsWith('CriteriaByGroupId') && asked++ === 0 ? new Promise(() => {}) : undefined,
  )
  await vi.waitUntil(() => screen.sheet.Criterias.length > 0, 10_000)
  await screen.save()
  expect([screen.isSaved, world.use(Reviews).filed]).toEqual([false, []])
})

test.each([
  { failing: 'StoreReviewGetStoreByUserLogin' },
  { failing: 'StoreReviewFindStoreByIP' },
  { failing: 'StoreReviewCheckUserStatus' },
  { failing: 'GetStoreReview4CCriteriaGroup' },
  { failing: 'GetStoreReview4CCriteriaByGroupId' },
])('a review waits for all of it, also when $failing failed', async ({ failing }) => {
  let isDown = true
  // The flag flips while the failing reply is made, so exactly one request fails and the retry
  // gets through.
  const { screen, world } = await opened('2201', inOwnShop, (url) =>
    url.endsWith('/' + failing) && isDown ? ((isDown = false), new Response('', { status: 500 })) : undefined,
  )
  await vi.waitUntil(() => screen.hasFailed || screen.sheet.hasFailed, 10_000)
  // A failed call must not pass for a refusal: the user keeps the right and sees no userError.
  expect([screen.userError, screen.userIsValid]).toEqual([false, true])
  await screen.save()
  expect(world.use(Reviews).filed).toEqual([])
  // The screen and its sheet fail separately, and each has its own way to try again. Reloading the
  // sheet keeps the groups that came, so the count below is 4 and not more.
  await (screen.hasFailed ? screen.open() : screen.sheet.load())
  expect([screen.sheet.isComplete, screen.sheet.Criterias.length]).toEqual([true, 4])
})

test('a review with criteria that nobody has marked asks first, and says how many', async () => {
  const { screen, device, world } = await opened('2201', inOwnShop)
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  const [first, ...others] = screen.sheet.Criterias
  // "Not passed" is a mark too. Of the four criteria three remain unmarked, and the question must
  // name 3.
  first!.isPass = false
  device.answers = [2]
  await screen.save()
  expect([device.questions.length, world.use(Reviews).filed]).toEqual([1, []])
  expect(device.questions[0]).toContain(`${others.length} tiêu chí`)
  for (const criterion of others) criterion.isPass = true
  // All are marked now, so the number of questions stays at 1 and the review is filed.
  await screen.save()
  expect([device.questions.length, world.use(Reviews).filed.length]).toEqual([1, 1])
})

// Either a negative mark or a photo alone counts as work that could be lost.
test.each([{ isPass: false }, { ImageName: 'photo' }])('%o is not left unasked', async (touched) => {
  const { screen, device } = await opened('2201', inOwnShop)
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  expect([await screen.mayLeave(), device.questions.length]).toEqual([true, 0])
  Object.assign(screen.sheet.Criterias[1]!, touched)
  device.answers = [2]
  expect([await screen.mayLeave(), device.questions.length]).toEqual([false, 1])
  // Then it can't be saved any more.
  screen.userIsValid = false
  expect([await screen.mayLeave(), device.questions.length]).toEqual([true, 1])
})

test('a review goes once and without what is only shown; a second right starts afresh', async () => {
  // The check grants the right every time, also after saving, so a new sheet follows the filed
  // one.
  const { screen, requests } = await opened('2201', inOwnShop, userCheck([{ IsAllow: 'TRUE', PositionId: '5' }]))
  await vi.waitUntil(() => screen.sheet.Criterias.length === 4, 10_000)
  screen.sheet.criteriaGroup[0]!.criteria![1]!.isPass = true
  // Two saves at once, as from a double tap, must lead to a single request.
  await Promise.all([screen.save(), screen.save()])
  const sent = requests.filter(({ url }) => url.endsWith('/AddStoreReview4C'))
  // Criterion 1 was not touched and goes without isPass. Names, titles, points and groups are left
  // out. The total of 15 comes from criterion 2 alone.
  const objStoreReviewData = expect.stringContaining('{"CriteriaID":1},{"CriteriaID":2,"isPass":true}')
  expect(sent).toMatchObject([{ body: { intTotalPoint: 15, intPositionID: 5, objStoreReviewData } }])
  expect([screen.sheet.Criterias.length, screen.sheet.totalScore]).toEqual([4, 0])
})

test.each([
  { outcome: 'is refused', answer: { d: '0' }, text: 'Lưu không thành công', questions: 0 },
  { outcome: 'gets no answer', answer: new Response('', { status: 500 }), text: networkText, questions: 1 },
])('where a store was chosen that has its review already, one that $outcome keeps its marks', async (given) => {
  const reviewed = userCheck([{ IsAllow: 'False', PositionId: '8' }])
  // Popped once, the list is empty; the second save then gets undefined and reaches the practice
  // server.
  const answers: unknown[] = [given.answer]
  const { screen, device, world } = await opened('2202', inOtherShop, (url, request) =>
    url.endsWith('/AddStoreReview4C')
      ? answers.pop()
      : (request.body as { strStoreId?: number } | undefined)?.strStoreId === 501
        ? reviewed(url, request)
        : undefined,
  )
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  screen.store = screen.stores.find(({ StoreID }) => StoreID === 501)!
  for (const criterion of screen.sheet.Criterias) criterion.isPass = true
  await screen.save()
  // The right for store 501 reads "False", but a save that did not succeed leaves userIsValid and
  // the marks alone.
  expect([device.alerts, screen.isSaved, screen.userIsValid]).toEqual([[given.text], false, true])
  expect(screen.sheet.totalScore).toBe(100)

  await screen.save()
  // After a refusal the second save asks nothing. After silence the first review may have arrived,
  // so the user is asked before it is sent again.
  expect([device.questions.length, world.use(Reviews).filed.length]).toEqual([given.questions, 1])
  expect([screen.isSaved, screen.userIsValid, screen.sheet.Criterias]).toEqual([true, false, []])
})

test('after the review of a chosen store whose right could not be read, nothing is left to save again', async () => {
  const { screen, world } = await opened('2202', inOtherShop, (url, { body }) =>
    url.endsWith('CheckUserStatus') && (body as { strStoreId: number }).strStoreId === 501
      ? new Response('', { status: 500 })
      : undefined,
  )
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  screen.store = screen.stores.find(({ StoreID }) => StoreID === 501)!
  for (const criterion of screen.sheet.Criterias) criterion.isPass = true
  // Two saves together and a third afterwards file one review. The failed check sets hasFailed but
  // does not undo isSaved.
  await Promise.all([screen.save(), screen.save()])
  await screen.save()
  expect([world.use(Reviews).filed.length, screen.isSaved, screen.hasFailed]).toEqual([1, true, true])
  await screen.open()
  expect([screen.hasFailed, screen.userIsValid]).toEqual([false, false])
})

test('a review without an answer is asked about on the same day only', async () => {
  let isDown = true
  const { screen, device, world } = await opened('2201', inOwnShop, (url) =>
    url.endsWith('/AddStoreReview4C') && isDown ? new Response('', { status: 500 }) : undefined,
  )
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  for (const criterion of screen.sheet.Criterias) criterion.isPass = true
  await screen.save()
  isDown = false
  // Answer 2 declines, so nothing is sent again on the same day.
  device.answers = [2]
  await screen.save()
  expect([device.questions.length, world.use(Reviews).filed.length]).toEqual([1, 0])
  // Only Date is faked: real timers keep running, and waits and timeouts still work. On the next
  // day the save goes through without a further question.
  vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) })
  onTestFinished(() => void vi.useRealTimers())
  await screen.save()
  expect([device.questions.length, world.use(Reviews).filed.length]).toEqual([1, 1])
})

test('a review that stands open since yesterday opens anew, but never without a mark or a photo', async () => {
  const { app, screen, device, visited } = await opened('2201', inOwnShop)
  await vi.waitUntil(() => screen.sheet.isComplete, 10_000)
  // Fires the event and tells whether it caused exactly one page visit. The splice empties the
  // list, so a visit is not counted again by the next call.
  const opensAnew = (event: 'resume' | 'online' = 'resume') => (device.fire(event), visited.splice(0).length === 1)
  expect(opensAnew()).toBe(false)
  vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) })
  onTestFinished(() => void vi.useRealTimers())
  app.root.IsOnline = false
  expect(opensAnew()).toBe(false)
  app.root.IsOnline = true
  // Back online, either event opens the page anew, since nothing has been marked yet.
  expect([opensAnew('online'), opensAnew()]).toEqual([true, true])

  const [criterion] = screen.sheet.Criterias
  // The phone wakes while the camera is open, and when it closes: the photo is still being read then.
  const meanwhile: boolean[] = []
  const photo = Object.assign(new Blob(), {
    // Wakes the phone while the photo's bytes are being read, after the camera has closed but
    // before ImageName is set. Opening anew at this moment would lose the photo.
    arrayBuffer: async () => (meanwhile.push(opensAnew()), new ArrayBuffer(1)),
  })
  device.camera.takePicture = async () => (meanwhile.push(opensAnew()), photo)
  await screen.sheet.takePhoto(criterion!)
  // Both wake-ups during the photo are held back, and so is the one after it, because the
  // criterion now has an ImageName.
  expect([meanwhile, opensAnew()]).toEqual([[false, false], false])
  delete criterion!.ImageName
  expect(opensAnew()).toBe(true)
  // A negative mark holds the page just as a positive one would; testing isPass for truth would
  // miss it.
  criterion!.isPass = false
  expect(opensAnew()).toBe(false)
  // The server has refused it: the right was used up.
  screen.userIsValid = false
  expect(opensAnew()).toBe(true)
})
