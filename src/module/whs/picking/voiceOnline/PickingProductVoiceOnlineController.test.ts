/*
 * Drives the voice walk in which an area is locked on the server for the picker who works there.
 * One order with two areas is scanned for each test; another user, 1002, already holds one, so the
 * lock list tells whether the picker, 1001, has gained or given back the other. The tests follow
 * that lock, the order on the screen and the suggested shelves through empty shelves, lost
 * answers, refusals and a server that is behind.
 */
import { expect, test } from 'vitest'
import { Locks } from '@practice/voicePicking/Locks'
import { SkipReports } from '@practice/voicePicking/SkipReports'
import { isShown } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { voicePicker } from '@tests/support/picking/voicePicker'
import { lostAnswer } from '@tests/support/practiceApp'
import { serverStock } from '@tests/support/serverStock'
import type { Servers } from '@tests/support/testApp'
import NotEnoughDialog from '../shared/orders/NotEnoughDialog.vue'
import { PickingProductVoiceOnlineController } from './PickingProductVoiceOnlineController'

const order = 'SC2612000201'
const syncDone = 'Đồng bộ dữ liệu hoàn tất. Bạn có thể tiếp tục thao tác. Xin cảm ơn!'

async function picker(instead?: Servers) {
  const made = await voicePicker((app) => new PickingProductVoiceOnlineController(app.forPage()), { instead })
  await made.screen.job.scan(order)
  // A function, so that each call reads the locks as they are at that moment.
  const holders = () =>
    made.world
      .use(Locks)
      .held.filter((lock) => lock.order === order)
      .map(({ holder }) => holder.UserName)
  return { ...made, holders }
}

test('a walk that is left falls silent and keeps its area, which is given back only once the server is done', async () => {
  const { screen, world, device, goPicking, holders } = await picker()
  await goPicking()
  await screen.leaveWalk()
  // Longer than two pauses of 4 seconds, so a prompt that went on after the walk was left would be
  // heard again.
  await pass(9_000)
  const [own, other] = screen.job.areas.lstParentLocation
  expect([device.spoken, own, other]).toMatchObject([
    ['Đến kệ e01 01 01'],
    { ISCHECK: true, USERLOCK: '1001' },
    { DISABLE: true },
  ])
  fallBehind(world)
  // With the server behind, the area can't be given back yet. When the server has caught up, the
  // picker is told so but the lock stays; it takes the second call below to release it.
  await settled(screen.UnlockLocation(own!))
  world.received.catchUp()
  await pass(1_000)
  expect([device.alerts, holders()]).toEqual([[syncDone], ['1002', '1001']])
  await screen.UnlockLocation(own!)
  expect([own, holders()]).toMatchObject([{ ISCHECK: false, USERLOCK: '' }, ['1002']])
})

test.for([
  ['', false],
  [' beside those that were reported empty', true],
] as const)('when no shelf%s has anything, what is short is reported and the area is free again', async ([, walks]) => {
  // `test.for` passes the row as one argument, hence the destructuring. In one case the stock is
  // gone before the walk starts, so the loop below has no stop to report. In the other it goes
  // during the walk, and each suggested stop is reported empty first.
  const { app, screen, world, goPicking, holders } = await picker()
  if (walks) await goPicking()
  world.warehouse.stock = []
  if (!walks) await goPicking()
  while (screen.run.infoProduct) await screen.reportSoldOut()
  await pass(0)
  expect([isShown(app, NotEnoughDialog), holders(), screen.spentStop, screen.job.areas.isOutdated]).toEqual([
    true,
    ['1002'],
    null,
    false,
  ])
  // Just the last two reports are compared, because those made during the walk come before them.
  expect(world.use(SkipReports).reports.slice(-2)).toMatchObject([
    { ErrorType: '2', Quantity: 10, ExpiredDate: null, VoucherConcern: order },
    { Quantity: 6 },
  ])
})

test('what was taken from a shelf before it is reported empty is booked, and only the rest is suggested again', async () => {
  const { screen, world, goPicking, take, push } = await picker()
  await goPicking()
  await take()
  // 2 of the 6 pieces are taken before the shelf turns out empty. They are booked, and the new
  // suggestion asks for the other 4 at another shelf: 2 + 4 gives the 6 that arrive at X01-01-01.
  screen.run.infoProduct!.TotalQuantity = 2
  await screen.reportSoldOut()
  expect(screen.run.infoProduct).toMatchObject({ LocationSymbol: 'E01-02-03/1488', Quantity: 4 })
  await take()
  await push()
  expect(serverStock(world, 'Bánh quy bơ')).toEqual({ 'E01-02-01': 48, 'E01-02-03': 46, 'X01-01-01': 6 })
})

test('an area whose lock got no answer is shown as the picker’s own, and can be given back', async () => {
  // The server sets the lock although its answer is lost, so the screen has no stops but must
  // still offer the area for release.
  const { screen, goPicking, holders } = await picker((url) =>
    url.endsWith('/GetAllocatedProductByParentLocationIDv1') ? lostAnswer : undefined,
  )
  await goPicking()
  const [own] = screen.job.areas.own
  expect([own?.FULLNAME, holders(), screen.run.infoProduct]).toEqual(['Phạm Văn An', ['1002', '1001'], null])
  await screen.UnlockLocation(own!)
  expect(holders()).toEqual(['1002'])
})

test('an order stays on the screen when the server refuses its areas and then can’t be asked who holds them', async () => {
  // The load at the scan is answered, the one that follows the refusal is lost. An empty `loads`
  // at the end proves that both took place.
  const loads = [undefined, lostAnswer]
  const { screen, goPicking } = await picker((url) =>
    url.endsWith('/GetAllocatedProductGroupByParentLocationv1') ? loads.shift() : undefined,
  )
  const { areas } = screen.job
  areas.AllAreas.IsCheck = true
  // Ticks the areas together, including the one that 1002 holds, which is why the server refuses.
  areas.CheckAllAreas()
  await goPicking()
  expect([loads, screen.job.codes, areas.lstParentLocation.length]).toEqual([[], [order], 2])
})

test('an order stays on the screen when the answer after its last stop is lost', async () => {
  let isLost = false
  const { screen, goPicking, take } = await picker((url) =>
    isLost && url.endsWith('/GetAllocatedProductGroupByParentLocationv1') ? lostAnswer : undefined,
  )
  await goPicking()
  // Switched on after the walk has started, so the loss hits the load that follows the last stop.
  isLost = true
  while (screen.run.infoProduct) await take()
  await pass()
  expect([screen.IsFinish, screen.job.codes]).toEqual([true, [order]])
})

test('empty shelves without a network are not reported, and are suggested again once it is back', async () => {
  const { app, screen, device, goPicking, asked } = await picker()
  await goPicking()
  app.root.IsOnline = false
  await screen.reportSoldOut()
  // The last stop, so a new suggestion is due and the gate holds until there is a network.
  // `settled` is used because the call can't finish before that.
  await settled(screen.reportSoldOut())
  expect([device.alerts, asked('PutAwayProductSkipSaveImg'), screen.gate.isHolding]).toEqual([[], [], true])
  app.root.IsOnline = true
  await nextTry()
  // Nothing was reported, so the server still counts on these shelves and suggests the first one
  // again.
  expect([device.alerts, screen.run.infoProduct!.LocationSymbol]).toEqual([
    [expect.stringContaining('sẽ gợi ý lại')],
    'E01-01-01/1488',
  ])
})

test.for([
  ['isn’t awaited', undefined, true],
  ['doesn’t come', lostAnswer, true],
  ['has to wait for the server, which nobody does,', JSON.stringify({ IsError: true, Message: 'NONEXEC' }), true],
  ['is refused', JSON.stringify({ IsError: true, Message: 'Khu đang được người khác lấy' }), false],
] as const)('empty shelves whose new suggestion %s leave areas that tell no old amounts', async (given) => {
  const [, suggestion, isOutdated] = given
  // The first request starts the walk as usual; the second, after the last empty shelf, gets the
  // answer of the case.
  const answers = [undefined, suggestion]
  const { screen, world, goPicking } = await picker((url) =>
    url.endsWith('/GetAllocatedProductByParentLocationIDv1') ? answers.shift() : undefined,
  )
  await goPicking()
  // In the case without a given answer the practice server is made to lag, so that the wait for
  // the suggestion can be left below.
  if (!suggestion) fallBehind(world)
  while (screen.run.infoProduct) await settled(screen.reportSoldOut())
  screen.gate.dismiss()
  await pass()
  // After a plain refusal the areas were shown anew, so they count as current. In the other cases
  // the outcome is unknown to the screen, and the amounts it has are marked as outdated.
  expect([screen.spentStop, screen.IsCancel, screen.job.areas.isOutdated]).toEqual([null, false, isOutdated])
})

test.each([
  ['says so when it comes', false, [expect.stringContaining('sẽ gợi ý lại')]],
  ['is none any more once the picker has left the wait', true, []],
])('a new suggestion after empty shelves that has to wait for the server %s', async (_, leaves, alerts) => {
  const answers = [undefined, JSON.stringify({ IsError: true, Message: 'NONEXEC' })]
  const { screen, device, goPicking } = await picker((url) =>
    url.endsWith('/GetAllocatedProductByParentLocationIDv1') ? answers.shift() : undefined,
  )
  await goPicking()
  while (screen.run.infoProduct) await settled(screen.reportSoldOut())
  // Leaving the wait must also drop the suggestion it was for: the next try may neither alert nor
  // start a walk by itself.
  if (leaves) screen.gate.dismiss()
  await nextTry()
  // Whoever left the wait has to start the walk again; whoever stayed gets it from the retry. Both
  // end at the same shelf.
  if (leaves) await goPicking()
  await pass()
  expect([screen.run, device.alerts]).toMatchObject([{ infoProduct: { LocationSymbol: 'E01-02-03/1488' } }, alerts])
})

test('an order whose areas the server won’t take back stays on the screen, also through a later release', async () => {
  // One refusal is in store, so the second `ClearAll` reaches the practice server.
  const refusals = [JSON.stringify({ IsError: true, Message: 'Chưa mở được' })]
  const { app, screen, device } = await picker((url) =>
    url.endsWith('ByUser') && url.includes('Unlock') ? refusals.shift() : undefined,
  )
  await screen.ClearAll()
  await screen.output.OutputProducts()
  await pass(0)
  // The stored job is already empty while the order is still on the screen, so that the picker can
  // try the release again. Asking for the output list in between must not remove it.
  expect([device.alerts, screen.job.codes, app.$localstorage.getTwice('listVourcher')]).toEqual([
    ['Chưa mở được'],
    [order],
    { listSO: [] },
  ])
  await screen.ClearAll()
  expect([screen.job.codes, screen.output.listWarning]).toEqual([[], []])
})
