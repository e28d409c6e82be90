import { expect, test, vi } from 'vitest'
import { LetterStore } from '@practice/letterPicking/LetterStore'
import { Locks } from '@practice/voicePicking/Locks'
import { isShown } from '@tests/support/dialogs'
import { pass } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { lostAnswer } from '@tests/support/practiceApp'
import { areComplete } from './AreaCompletion'
import ServerWaitDialog from './ServerWaitDialog.vue'

const down = () => new Response('', { status: 500 })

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
  expect([screen.completion.incomplete?.areas.length, job.code]).toEqual([2, 'SC2616000101'])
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
  expect([picker.run.infoProduct, picker.locks().length]).toEqual([null, 1])
  await screen.orderEnd.ClearAll()
  await screen.completion.answer()
  expect(picker.locks()).toEqual([])
})

test('a padded holder’s area is given back, without completion when its progress is unknown', async () => {
  const picker = await letterPicker({ instead: (url) => (url.endsWith('PickProductArea') ? down() : undefined) })
  const { screen, job, world } = picker
  world.use(Locks).take('SC2616000401', [160], { ...world.users.get('1001')!, UserName: '1001 ' })
  await job.scan('SC2616000401')
  await screen.orderEnd.ClearAll()
  expect(picker.device.alerts).toEqual([expect.stringContaining('Hệ thống sẽ "mở khóa" khu')])
  expect(picker.asked('UnlockLocationAndComplete')).toMatchObject([
    { listParentLocationID: '160', IsComplete: false, IsOutProduct: false, isFinishSC: true },
  ])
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
  const endOnce = async (meanwhile = () => {}) => {
    const ended = screen.orderEnd.ClearAll()
    await vi.waitUntil(() => isShown(app, ServerWaitDialog))
    meanwhile()
    await pass(3_000)
    await ended
  }
  await endOnce(() => (isDown = true))
  expect([app.questions.open.length, job.code, picker.device.alerts.length]).toEqual([0, 'SC2616000303', 1])
  isDown = false
  await endOnce()
  expect(picker.asked('UpdatePickingUserFinishRP').at(-1)).toMatchObject({ strVoucherConcern: 'SO2616000303' })
  await job.scan('SC2616000401')
  expect([settings.isPutPackageAndQCTool, settings.isOnline, job.StoreChangeOrderID]).toEqual([false, false, ''])
})

test('a suggested request that is taken up on a later visit ends with its sale order', async () => {
  const picker = await letterPicker({ rules: ['affiliate'] })
  await picker.screen.job.SuggestPickingSO(301)
  picker.screen.leave()

  const { config, job, orderEnd } = picker.open()
  await vi.waitUntil(() => config.isStorePackageTool)
  await job.scan('SC2616000303')
  picker.world.use(LetterStore).finishes.set('SC2616000303', 2)
  await orderEnd.ClearAll()
  expect(picker.asked('UpdatePickingUserFinishRP')).toMatchObject([{ strVoucherConcern: 'SO2616000303' }])
  expect(job.code).toBe('')
})

test('once the server has moved a request’s goods to their line, no seals are asked for', async () => {
  const [request, box] = ['SC2616000301', 'TXL1600001']
  const picker = await letterPicker({
    rules: ['suggests'],
    prepare: ({ storeSettings }) => void (storeSettings.strActiveSealPackageStore = ',-1,'),
  })
  const { screen, boxes } = picker
  await picker.goPicking(request)
  await picker.filling.ScanBox(box)
  await picker.confirm()
  await picker.push()
  await screen.leaveWalk()
  expect(boxes.unsealed(request)).toEqual([box])
  picker.world.use(LetterStore).finishes.set(request, 2)
  await screen.orderEnd.ClearAll()
  expect(screen.completion.incomplete?.areas).toHaveLength(1)
  expect(boxes.unsealed(request)).toEqual([])
})
