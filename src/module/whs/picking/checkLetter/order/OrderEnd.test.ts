/*
 * Plays the end of a letter-picking order against a practice server and checks what remains on the
 * screen, on the device and in the server's locks. The tests drive a screen up to ClearAll,
 * UnlockLocation or finish, often with one route answered by a fault, and then compare locks, sent
 * requests and the order's code. Tests about completing areas share lockedOrder, whose area list
 * follows what the practice store has recorded as completed. Requests closed by the server also go
 * through the timed retry.
 */
import { expect, test, vi } from 'vitest'
import { letterAreas } from '@practice/letterPicking/letterOrderRoutes'
import { LetterStore, type StoreRule } from '@practice/letterPicking/LetterStore'
import { Locks } from '@practice/voicePicking/Locks'
import type { World } from '@practice/World'
import { isShown } from '@tests/support/dialogs'
import { pass } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { pickWhole } from '@tests/support/picking/pickedOrder'
import { lostAnswer } from '@tests/support/practiceApp'
import { byLetter, byTap, type Profile } from '../profiles'
import { areComplete } from './AreaCompletion'
import ServerWaitDialog from './ServerWaitDialog.vue'

/**
 * A function, as a response's body can be read only once and a route may be asked repeatedly.
 */
const down = () => new Response('', { status: 500 })

// Each pair is PERCENTCOMPLETE, then PERCENTCONFIG. 0.95 passes a limit of 0.9 but 0.9 itself
// doesn't, as the limit has to be exceeded; 1 is complete even when the limit is 1. One row for
// two areas fails on the count alone.
test.for([
  [[[1, 1]], 1, true],
  [[[0.95, 0.9]], 1, true],
  [[[0.9, 0.9]], 1, false],
  [[[1, 1]], 2, false],
] as const)('the progress %j completes %i areas: %s', ([rows, areas, isComplete]) => {
  const progress = rows.map(([PERCENTCOMPLETE, PERCENTCONFIG]) => ({ PERCENTCOMPLETE, PERCENTCONFIG }))
  expect(areComplete(progress, areas)).toBe(isComplete)
})

test('areas are given back also when the list could not be loaded since they were locked', async () => {
  const picker = await letterPicker()
  const { screen, job } = picker
  await picker.goPicking('SC2616000101')
  await picker.filling.ScanBox('TXL1600001')
  await picker.confirm()
  await screen.leaveWalk()
  await picker.push()
  await screen.orderEnd.ClearAll()
  // ClearAll resolves while the question about the areas is still open, so the order has to stay
  // until answer() is called.
  expect([screen.completion.incomplete?.areas.length, job.code]).toEqual([2, 'SC2616000101'])
  // Without a supervisor's name IsComplete is sent as false: both locks go, but the store records
  // no completion.
  await screen.completion.answer()
  expect([picker.locks(), picker.world.use(LetterStore).completed, job.code]).toEqual([[], [], ''])
  expect(picker.app.$localstorage.getTwice('listVourcherV2')).toBeNull()
})

test('areas are given back also when the answer that locked them was lost', async () => {
  const picker = await letterPicker({
    instead: (url) => (url.endsWith('/GetAllocatedProductByParentLocationIDv1') ? lostAnswer : undefined),
  })
  const { screen } = picker
  await picker.goPicking('SC2616000401')
  // The server has taken the lock although its answer never arrived, so the device has no product
  // to show for it.
  expect([picker.run.infoProduct, picker.locks().length]).toEqual([null, 1])
  await screen.orderEnd.ClearAll()
  await screen.completion.answer()
  expect(picker.locks()).toEqual([])
})

test('a padded holder’s area is given back, without completion when its progress is unknown', async () => {
  const picker = await letterPicker({ instead: (url) => (url.endsWith('PickProductArea') ? down() : undefined) })
  const { screen, job, world } = picker
  // The trailing space makes the holder differ from the signed-in name, yet area 160 must still
  // count as the picker's own.
  world.use(Locks).take('SC2616000401', [160], { ...world.users.get('1001')!, UserName: '1001 ' })
  await job.scan('SC2616000401')
  await screen.orderEnd.ClearAll()
  expect(picker.device.alerts).toEqual([expect.stringContaining('Hệ thống sẽ "mở khóa" khu')])
  // Without a progress reply the picker isn't asked: the area goes back at once, and the empty
  // progress makes IsComplete false.
  expect(picker.asked('UnlockLocationAndComplete')).toMatchObject([
    { listParentLocationID: '160', IsComplete: false, IsOutProduct: false, isFinishSC: true },
  ])
})

/** Both areas of an order are picked and locked, and the server calls an area finished only once it was completed. */
async function lockedOrder(profile: Profile, ...rules: StoreRule[]) {
  // The order has two areas, 160 and 161, so a test can complete the first and see that only the
  // second has an effect.
  const order = 'SC2616000101'
  const faults = { isDown: false }
  let world: World
  function areas(): Response {
    const reply = letterAreas(world, order, world.signIn(world.users.get('1001')!))
    const isDone = (id: number) => world.use(LetterStore).completed.some(({ areaId }) => areaId === id)
    const Result = reply.Result!.map((area) => ({ ...area, ISDONE: isDone(area.LOCATIONID) }))
    const isDoneAll = Result.every(({ ISDONE }) => ISDONE)
    // The body is encoded twice, as a JSON string that itself holds JSON.
    return Response.json(JSON.stringify({ ...reply, Result, isDoneAll, isDonePickAll: isDoneAll }))
  }
  const picker = await letterPicker({
    profile,
    rules,
    prepare(made) {
      world = made
      pickWhole(world, order)
      world.use(Locks).take(order, [160, 161], world.users.get('1001')!)
    },
    // Undefined leaves a request to the practice server; only the list of areas is replaced. The
    // fault is looked up at each request, so a test can switch it on after the scan.
    instead(url) {
      if (!url.endsWith('/GetAllocatedProductGroupByParentLocationv1')) return undefined
      return faults.isDown ? down() : areas()
    },
  })
  const { screen, job, asked } = picker
  await job.scan(order)
  return {
    ...picker,
    faults,
    // The area is looked up at each call, as a reload may have replaced the list.
    complete: (place: number) => screen.completion.UnlockLocation(job.areas.lstParentLocation[place]!),
    /** Since the order was scanned. */
    loads: () => asked('GetAllocatedProductGroupByParentLocationv1').length - 1,
  }
}

// The last column counts loads after the scan. Ecommerce reloads by letter but not by tap, so the
// profile matters as well as the store.
test.for<[string, Profile, StoreRule[], loads: number]>([
  ['in an ICT store', byLetter, ['ict'], 1],
  ['when it goes to packing', byLetter, ['ecommerce'], 1],
  ['on the older page', byTap, ['ecommerce'], 0],
  ['otherwise', byLetter, [], 0],
])('the order is loaded again once its last area is completed %s', async ([, profile, rules, loads]) => {
  const { settings, complete, ...picker } = await lockedOrder(profile, ...rules)
  await complete(0)
  expect(picker.loads()).toBe(0)
  await complete(1)
  // The scan's reply said that not all was done, and only a reload replaces it. So isDoneAll turns
  // true just where a load was counted.
  expect([picker.loads(), settings.reply.isDoneAll]).toEqual([loads, loads > 0])
})

test('an order that can’t be loaded after its areas were completed stays on the screen', async () => {
  const { job, locks, faults, complete, loads } = await lockedOrder(byLetter, 'ict')
  await complete(0)
  // Set only now, so that the scan and the first area succeed and just the reload fails.
  faults.isDown = true
  await complete(1)
  expect([loads(), locks(), job.code, job.areas.lstParentLocation.length]).toEqual([1, [], 'SC2616000101', 2])
})

test('an order that can’t be loaded after its last stop stays on the screen too', async () => {
  // The first load falls through to the practice server and the second gets the failure. An empty
  // array at the end proves that both were asked for.
  const loads = [undefined, down()]
  const { screen, job, filling, goPicking, confirm } = await letterPicker({
    instead: (url) => (url.endsWith('GroupByParentLocationv1') ? loads.shift() : undefined),
  })
  await goPicking('SC2616000303')
  await filling.ScanBox('TXL1600001')
  await confirm()
  expect([loads, screen.IsFinish, job.code]).toEqual([[], true, 'SC2616000303'])
})

test.each([false, true])('“Đồng ý” completes areas too, and opens the ICT output unless it is: %s', async (isOpen) => {
  const { screen, settings, loads } = await lockedOrder(byLetter, 'ict')
  // Set by hand in place of a server reply: with true nothing is loaded, with false one reload has
  // to bring the true.
  settings.reply.isDoneAll = isOpen
  await screen.finish()
  expect([loads(), settings.reply.isDoneAll]).toEqual([isOpen ? 0 : 1, true])
})

test('the wait for a request’s end closes when the server is lost, and the next order is an ordinary one', async () => {
  let isDown = false
  const picker = await letterPicker({
    rules: ['affiliate'],
    instead: (url) => (isDown && url.endsWith('FinishRP') ? down() : undefined),
  })
  const { screen, job, app, settings } = picker
  await job.SuggestPickingSO(301)
  expect([settings.isPutPackageAndQCTool, settings.isTransitment, settings.isOnline]).toEqual([true, true, true])
  // ClearAll can't be awaited at once, as it resolves only after the retry. What happens meanwhile
  // falls between the first ask, which is told to retry, and the second one three seconds later.
  const endOnce = async (meanwhile = () => {}) => {
    const ended = screen.orderEnd.ClearAll()
    await vi.waitUntil(() => isShown(app, ServerWaitDialog))
    meanwhile()
    await pass(3_000)
    await ended
  }
  await endOnce(() => (isDown = true))
  // A lost answer counts as not closed, so the dialog goes but the order stays and can be ended
  // again.
  expect([app.questions.open.length, job.code, picker.device.alerts.length]).toEqual([0, 'SC2616000303', 1])
  isDown = false
  await endOnce()
  expect(picker.asked('UpdatePickingUserFinishRP').at(-1)).toMatchObject({ strVoucherConcern: 'SO2616000303' })
  await job.scan('SC2616000401')
  // A different VoucherConcern makes OrderSettings forget the affiliate flags, which otherwise
  // stay on once set.
  expect([settings.isPutPackageAndQCTool, settings.isOnline, job.StoreChangeOrderID]).toEqual([false, false, ''])
})

test('a suggested request that is taken up on a later visit ends with its sale order', async () => {
  const picker = await letterPicker({ rules: ['affiliate'] })
  await picker.screen.job.SuggestPickingSO(301)
  picker.screen.leave()

  const { config, job, orderEnd } = picker.open()
  // GetConfig fills this in last. An earlier scan could have the store flags that its answer
  // switched on overwritten.
  await vi.waitUntil(() => config.isStorePackageTool)
  await job.scan('SC2616000303')
  picker.world.use(LetterStore).finishes.set('SC2616000303', 2)
  await orderEnd.ClearAll()
  // The new screen knows the sale order only from the device's storage, where it is kept under the
  // request's code. One entry also means that no retry was needed.
  expect(picker.asked('UpdatePickingUserFinishRP')).toMatchObject([{ strVoucherConcern: 'SO2616000303' }])
  expect(job.code).toBe('')
})

test('once the server has moved a request’s goods to their line, no seals are asked for, also when it is picked again', async () => {
  const [request, box] = ['SC2616000301', 'TXL1600001']
  const picker = await letterPicker({
    rules: ['suggests'],
    prepare: ({ storeSettings }) => void (storeSettings.strActiveSealPackageStore = ',-1,'),
  })
  const { screen, boxes } = picker
  await picker.goPicking(request)
  await picker.filling.ScanBox(box)
  await picker.confirm()
  picker.filling.closeBox()
  await picker.push()
  await screen.leaveWalk()
  // The box does wait for a seal here, so the empty list below is the work of the request's end.
  expect(boxes.unsealed(request)).toEqual([box])
  picker.world.use(LetterStore).finishes.set(request, 2)
  await screen.orderEnd.ClearAll()
  // The question about the area is still open, yet the boxes are forgotten: that happens as soon
  // as the server has closed the request, before the areas go back.
  expect(screen.completion.incomplete?.areas).toHaveLength(1)
  expect(boxes.unsealed(request)).toEqual([])
  screen.leave()
  const { job, walk } = picker.open()
  await job.scan(request)
  expect(walk.awaitsSeals).toBe(false)
})
