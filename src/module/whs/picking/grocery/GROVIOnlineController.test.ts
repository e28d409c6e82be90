/*
 * Drives the controller for online grocery orders against a practice server and a simulated
 * device, from the basket scan through weighing to the stored completion. The tests of the screen
 * start from picker(), whose helpers have a fixed order: take() opens the order, openScale() needs
 * that order, and weigh() needs the open scale. Results are read from the device's alerts and
 * questions, the order's lines and the queued messages. Some tests replace a server answer through
 * `instead`, or change the practice order directly. The last test needs no screen and checks the
 * basket arithmetic alone.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { Scale } from '@/services/phone/Scale'
import { stepsOf } from '@practice/common/ReceivedWork'
import { OnlineOrders } from '@practice/grocery/OnlineOrders'
import { fallBehind } from '@tests/support/fallBehind'
import { pass, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { fillLocalStorage } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'
import { agreesWithBasket, linesToBook, type BasketLine } from './basket/basketLines'
import { GROVIOnlineController } from './GROVIOnlineController'

/** A picker whose next order is the one with weighed goods. */
async function picker(options?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp(options)
  made.app.root.OSId = 2
  const online = made.world.use(OnlineOrders)
  online.orders[0]!.status = 'Đã lấy xong'
  const screen = new GROVIOnlineController(made.app.forPage())
  // Scans a basket and lets time pass until the search has ended. A null stands for a scan that
  // gave no code.
  async function take(basket: string | null = 'ROL0000002') {
    made.device.codes.push(basket)
    let isOver = false
    void screen.SuggestPickingSO().then(() => (isOver = true))
    while (!isOver) await pass(50)
  }
  // Opens the scale for the first line of the order, so take() must have opened an order before.
  async function openScale() {
    await screen.scales.GetConfigScale()
    await screen.scales.SetConfigScale('1')
    screen.weighings.GetScale(screen.order!, screen.order!.lstRequestProduct[0]!)
  }
  // Types and confirms the weights one after the other. It returns the screen's own list, not a
  // copy, so a result kept by a test also shows later weighings and replacements. Without
  // arguments it just reads the list.
  function weigh(...weights: (number | '')[]) {
    for (const weight of weights) {
      screen.weighings.weightScale = weight
      screen.weighings.FinishScale()
    }
    return screen.weighings.scaleProduct!.listWhsWeighing
  }
  return { ...made, online, screen, take, openScale, weigh }
}

// A small letter in the prefix, a special character and a scan without a code each have their own
// message.
test.each([
  ['ROl0000002', 'bị sai định dạng'],
  ['RO-L', 'chứa ký tự đặc biệt'],
  [null, 'Vui lòng quét mã rổ'],
])('the basket %s opens no order', async (code, text) => {
  const { screen, device, take } = await picker()
  await take(code)
  expect(device.alerts).toEqual([expect.stringContaining(text)])
  expect(screen.order).toBeNull()
})

test('an order isn’t picked when the store has no place to bring its goods to', async () => {
  const reply = { objLocation: [{ RequestQuantity: 1, PickedQuantity: 0, Quantity: 1 }] }
  const { screen, device, take } = await picker({
    // Where `instead` returns undefined, the request goes on to the practice server, so just this
    // one answer is replaced.
    instead: (url) => (url.endsWith('/SuggestLocationGROVIOnLine') ? JSON.stringify(reply) : undefined),
  })
  await take()
  expect(device.alerts).toEqual([expect.stringContaining('Kho 1488 chưa khai báo vị trí chờ xuất')])
  expect(screen.order).toBeNull()
})

test('three clashes end the search, and a wait for the server takes no order by itself', async () => {
  const { screen, device, online, world, take } = await picker()
  // One clash more than a search puts up with: three are used up, and the one that is left shows
  // that no fourth try was made.
  online.clashes = 4
  await take()
  expect([online.clashes, device.alerts]).toEqual([1, []])

  fallBehind(world)
  await settled(take())
  expect(screen.gate.isHolding).toBe(true)
  await screen.gate.server.SyncMessageNonExecByUser()
  await pass(2_000)
  expect(device.alerts).toEqual([expect.stringContaining('Đồng bộ dữ liệu hoàn tất')])
  // The clash that was left is still there, so the end of the synchronisation didn't start the
  // search again. The picker has to scan anew.
  expect([online.clashes, screen.order]).toEqual([1, null])
})

test('weighings are bounded, replaced in turn, and shared over the lines of their product', async () => {
  const { screen, device, take, openScale, weigh } = await picker()
  await take()
  // Servers may pad an id.
  screen.order!.lstRequestProduct[0]!.ProductID += ' '
  await openScale()
  // The empty, zero and negative entries are passed over without an alert. 0.35, 0.75 and 0.5 fill
  // the three packs that both lines of the product ask for together, so 0.6 is the one that is
  // refused.
  const weighings = weigh('', 0, -1, 0.35, 0.75, 0.5, 0.6)
  expect(device.alerts).toEqual(['số lần cân vượt quá số lượng cần lấy!'])
  for (const weighing of weighings.slice(1)) screen.weighings.DeleteScale(weighing)
  // 0.55 takes the place of the deleted 0.75, the first free one. The deleted 0.5 is next in turn
  // and stays marked.
  weigh(0.55)
  // The mark that is left comes back with the stored record.
  screen.weighings.close()
  await openScale()
  expect(screen.weighings.marked?.weight).toBe(0.5)

  await screen.weighings.FinishGetScale()
  const pork = screen.order!.lstRequestProduct.slice(0, 2)
  // The deleted 0.5 doesn't count: 0.35 + 0.55 = 0.9 for two packs. They fill the first line, and
  // nothing is left for the second.
  expect(pork.map(({ Quantity, totalWeight }) => [Quantity, totalWeight])).toEqual([
    [2, 0.9],
    [0, 0],
  ])
  // Opened from the second line, the scale must still find the weighings that were booked on the
  // first, because they belong to the product.
  await screen.weighings.GetReScale(screen.order!, pork[1]!)
  expect(weigh(0.4)).toHaveLength(3)
})

test('of goods that are free beside bought ones all packs are weighed and booked, each in its stock status', async () => {
  const { screen, device, take, openScale, weigh, queued } = await picker()
  await take()
  const [bought, free] = screen.order!.lstRequestProduct
  Object.assign(bought!, { RequestQuantity: 3, listExchangeQuantityUnit: [] })
  Object.assign(free!, { RequestQuantity: 3, InventoryStatusID: 3, listExchangeQuantityUnit: [] })
  // The free ones lie on two shelves.
  screen.order!.lstRequestProduct.push({ ...free! })
  // Six packs fit: 3 bought and 3 free. The copied line repeats the request for the free ones and
  // doesn't add another 3, so the seventh weight is refused.
  await openScale()
  // Of each one more than its shelves were said to hold, and one too many.
  weigh(0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 0.5)
  await screen.weighings.FinishGetScale()
  await screen.ConfirmCompletePick()
  expect(device.alerts).toEqual([
    'số lần cân vượt quá số lượng cần lấy!',
    expect.stringContaining('Hoàn tất cân thành công'),
  ])
  const moves = stepsOf((await queued())[0]!).filter(({ values }) => values.V_ROOTPRODUCTID === bought!.ProductID)
  // What goes beyond the expected quantities falls to the last line of a stock status: the first
  // shelf of free goods keeps its 1, and the second gets 2 to make up the 3.
  expect(moves.map(({ values }) => [values.V_INVENTORYSTATUSID, values.V_QUANTITY])).toEqual([
    [1, 3],
    [3, 1],
    [3, 2],
  ])
})

test('a weight is booked once, and a refused one stays for another try', async () => {
  const { screen, device, take, openScale, weigh } = await picker()
  await take()
  await openScale()
  const weighings = weigh(0.5)
  // A second press without a new weight must not book the 0.5 again.
  screen.weighings.FinishScale()
  expect(weighings).toHaveLength(1)
  weigh(0.5, 0.5, 0.6)
  expect([weighings.length, device.alerts]).toEqual([3, ['số lần cân vượt quá số lượng cần lấy!']])
  screen.weighings.DeleteScale(weighings[0]!)
  // The refused 0.6 is still in the field. Now that a place is free, the same press books it
  // there, at the front of the list.
  screen.weighings.FinishScale()
  expect(weighings.map(({ weight }) => weight)).toEqual([0.6, 0.5, 0.5])
})

test('“Hoàn tất” asks until all packs are weighed, and names a typed weight that could still be confirmed', async () => {
  const { screen, device, take, openScale, weigh } = await picker()
  await take()
  await openScale()
  const weighings = weigh(0.5)
  // The answer 2 declines, so the weighing stays open after each of these questions. Tests that
  // push no answer rely on the question being accepted.
  device.answers.push(2, 2, 2)
  await screen.weighings.FinishGetScale()
  // With one pack of three weighed, the typed weight is asked about in place of the missing packs,
  // since confirming it comes first.
  screen.weighings.weightScale = 0.6
  await screen.weighings.FinishGetScale()
  // The last one is one too many, and was told so.
  weigh(0.6, 0.5, 0.7)
  screen.weighings.DeleteScale(weighings[0]!)
  screen.weighings.weightScale = ''
  await screen.weighings.FinishGetScale()
  // With the deleted weighing back, all three packs are weighed. The typed 0.7 could no longer be
  // confirmed, so finishing asks nothing.
  screen.weighings.ReturnWeightDeleted(weighings[0]!)
  screen.weighings.weightScale = 0.7
  await screen.weighings.FinishGetScale()
  const tooFew = 'Chưa cân đủ 3 Gói. Bạn vẫn muốn hoàn tất?'
  const unconfirmed = '0.6 kg chưa được xác nhận và sẽ không được tính. Bạn vẫn muốn hoàn tất?'
  expect(device.questions).toEqual([tooFew, unconfirmed, tooFew])
  // The weights are dealt out in the order of the list: 0.5 + 0.6 = 1.1 for the two packs of the
  // first line, then 0.5 for the second.
  expect(screen.order!.lstRequestProduct.slice(0, 2).map(({ totalWeight }) => totalWeight)).toEqual([1.1, 0.5])
})

test('a weight that comes while the others are being saved isn’t counted: the server doesn’t have it', async () => {
  // Filled in below, because weigh() exists only after picker() has returned, while `instead` has
  // to be handed to it.
  let comes = () => {}
  const { screen, take, openScale, weigh } = await picker({
    instead: (url) => (url.endsWith('/FinishGetScale') ? comes() : undefined),
  })
  // The weight is confirmed while the request to save is on its way. The function returns
  // undefined, so the practice server still answers that request.
  comes = () => void weigh(0.6)
  await take()
  await openScale()
  weigh(0.5)
  await screen.weighings.FinishGetScale()
  expect(screen.order!.lstRequestProduct[0]).toMatchObject({ Quantity: 1, totalWeight: 0.5 })
})

test('weighings outlast the scale’s page also on a phone without room for them', async () => {
  const { screen, device, take, openScale, weigh } = await picker()
  await take()
  await openScale()
  // Filled only after the scale is open, so that it is the weighings themselves that find no room.
  fillLocalStorage(device)
  weigh(0.5)
  screen.weighings.close()
  await openScale()
  expect(weigh(0.6).map(({ weight }) => weight)).toEqual([0.5, 0.6])
})

test('goods whose weighing was not finished leave only when the picker says so', async () => {
  const { screen, device, take, openScale, weigh, queued } = await picker()
  await take()
  await openScale()
  weigh(0.5)
  screen.weighings.close()
  device.answers.push(2)
  await screen.ConfirmCompletePick()
  // The question names the goods concerned, and declining it leaves nothing in the queue.
  expect([device.questions, await queued()]).toEqual([[expect.stringContaining('Thịt ba rọi 500 g')], []])

  await openScale()
  // The 0.5 from before the scale was closed still counts, so two more make up the three packs.
  weigh(0.5, 0.5)
  await screen.weighings.FinishGetScale()
  await screen.ConfirmCompletePick()
  // Once the weighing is finished, just the usual confirmation is asked. The slice leaves out the
  // question that was declined above.
  expect(device.questions.slice(1)).toEqual(['Bạn xác nhận muốn hoàn tất lấy hàng?'])
})

test('an order that comes back is completed with what was weighed of it, not with what was asked for', async () => {
  const { screen, take, openScale, weigh } = await picker()
  await take()
  await openScale()
  weigh(0.5)
  await screen.weighings.FinishGetScale()
  // Drops the order from the screen, so that the next take() has to build its lines from what the
  // server knows.
  screen.Reset()
  await take()
  // The single weighed pack replaces the requested quantities of both pork lines. The third line
  // isn't weighed goods and keeps its 4.
  expect(screen.order!.lstRequestProduct.map(({ Quantity, totalWeight }) => [Quantity, totalWeight])).toEqual([
    [1, 0.5],
    [0, 0],
    [4, undefined],
  ])
})

test('an order opens also while the server doesn’t tell its earlier weighings: those goods are weighed again', async () => {
  // Switched on later, since the first opening and the weighing have to succeed before there is
  // anything to recall.
  let isRefusing = false
  const refusal = JSON.stringify({ IsError: true, Message: 'Lỗi dữ liệu cân' })
  const instead = (url: string) => (isRefusing && url.endsWith('/GetReScale') ? refusal : undefined)
  const { screen, device, take, openScale, weigh } = await picker({ instead })
  await take()
  await openScale()
  weigh(0.5)
  await screen.weighings.FinishGetScale()
  screen.Reset()
  isRefusing = true
  device.alerts.length = 0
  await take()
  expect([device.alerts, screen.order?.unweighed]).toEqual([['Lỗi dữ liệu cân'], ['Thịt ba rọi 500 g']])
  await openScale()
  // A list of one shows that the earlier 0.5, which the server didn't tell, isn't mixed in with
  // the new weighing.
  expect(weigh(0.6)).toHaveLength(1)
})

/** As the server keeps it. */
const earlier = { weight: 0.5, timeweight: 1, isdeleted: false, isUpdated: false, isupdating: false, isnew: true }

test('packs that were picked before don’t count with those that are weighed beside them', async () => {
  const { screen, online, device, take, weigh, queued } = await picker()
  const [pork] = online.next!.lines
  pork!.picked = 1
  // The pack that was picked before has its weighing on the server, so the scale opens with 0.5
  // already in the list.
  online.next!.weighings[pork!.product.id] = [earlier]
  await take()
  await screen.scales.GetConfigScale()
  await screen.scales.SetConfigScale('1')
  const line = screen.order!.lstRequestProduct[0]!
  await screen.weighings.GetReScale(screen.order!, line)
  weigh(0.6, 0.55)
  await screen.weighings.FinishGetScale()
  // 0.6 + 0.55 = 1.15 for the two new packs. The earlier 0.5 belongs to the pack that was already
  // picked and would book it a second time.
  expect([line.Quantity, line.totalWeight]).toEqual([2, 1.15])
  // Another look at them changes nothing.
  await screen.weighings.GetReScale(screen.order!, line)
  await screen.weighings.FinishGetScale()
  expect([line.Quantity, line.totalWeight]).toEqual([2, 1.15])
  device.alerts.length = 0
  await screen.ConfirmCompletePick()
  // The stored message has to carry the same 2, not the 3 that would include the earlier pack.
  expect([device.alerts, stepsOf((await queued())[0]!)[0]!.values.V_QUANTITY]).toEqual([[], 2])
})

test('packs that were picked before without a weight take none from those that are weighed', async () => {
  const { screen, take, openScale, weigh } = await picker()
  await take()
  const line = screen.order!.lstRequestProduct[0]!
  // Picked, but without a weighing on the server. Subtracting one weighing for each picked pack
  // would wrongly drop one of the two new ones.
  line.PickedQuantity = 1
  await openScale()
  weigh(0.6, 0.55)
  await screen.weighings.FinishGetScale()
  await screen.weighings.GetReScale(screen.order!, line)
  await screen.weighings.FinishGetScale()
  expect([line.Quantity, line.totalWeight]).toEqual([2, 1.15])
})

// The number is what the bought line still shows as its quantity, though all of it was picked
// before. Both cases must end alike.
test.each([
  ['', 0],
  [' and are still listed', 2],
])('where the bought packs were picked before%s, only the free one that is weighed counts', async (_, Quantity) => {
  const { screen, online, take, weigh } = await picker()
  await take()
  await screen.scales.GetConfigScale()
  await screen.scales.SetConfigScale('1')
  const [bought, free] = screen.order!.lstRequestProduct
  const isReScale = true
  // Two requested and two picked: the two earlier weighings set below belong to these packs, which
  // leaves none for the free one.
  Object.assign(bought!, { RequestQuantity: 2, PickedQuantity: 2, RemainQuantity: Quantity, Quantity, isReScale })
  Object.assign(free!, { RequestQuantity: 1, InventoryStatusID: 3, isReScale })
  online.next!.weighings[free!.ProductID] = [earlier, earlier]
  await screen.weighings.recall(screen.order!)
  // A look at the bought ones weighs no free one.
  await screen.weighings.GetReScale(screen.order!, bought!)
  await screen.weighings.FinishGetScale()
  expect(free!.Quantity).toBe(0)
  await screen.weighings.GetReScale(screen.order!, free!)
  weigh(0.6)
  await screen.weighings.FinishGetScale()
  // The bought line ends at 0 even where it was listed with 2, because its packs were booked
  // before. The 0.6 goes to the free line alone.
  expect([bought!.Quantity, free!.Quantity, free!.totalWeight]).toEqual([0, 1, 0.6])
})

// The counterpart of the tests above: with nothing left to pick on the line, the earlier weighings
// aren't taken off but shown, 0.5 + 0.5 = 1 for two packs.
test('of goods that are all picked every weighing counts', async () => {
  const { screen, online, take } = await picker()
  await take()
  const line = screen.order!.lstRequestProduct[0]!
  line.PickedQuantity = line.RequestQuantity
  online.next!.weighings[line.ProductID] = [earlier, earlier]
  await screen.weighings.GetReScale(screen.order!, line)
  await screen.weighings.FinishGetScale()
  expect([line.Quantity, line.totalWeight]).toEqual([2, 1])
})

test('a scale is read also when the store’s box was not found at the start', async () => {
  // Holds one lost answer. The first request for the box pops it, and later ones get undefined and
  // so reach the practice server.
  const lost = [lostAnswer]
  const { app, screen, online, take, openScale } = await picker({
    instead: (url) => (url.endsWith('/GetPrintByLinuxNotConfig') ? lost.pop() : undefined),
  })
  await take()
  await openScale()
  expect(await app.use(Scale).read()).toMatchObject({ outcome: 'weight', kilograms: online.grams / 1000 })
  expect(screen.weighings.scaleProduct).toMatchObject({ scaleweighid: 1 })
})

test('a store without scales is told so', async () => {
  const { screen, device } = await picker({
    // The list of scales comes as JSON text inside the answer, so an empty one is the string '[]'
    // and not an array.
    instead: (url) => (url.endsWith('GetConfigScale') ? JSON.stringify({ IsError: false, Data: '[]' }) : undefined),
  })
  await screen.scales.GetConfigScale()
  expect(device.alerts).toEqual([expect.stringContaining('Không tìm thấy cân cho kho 1488')])
})

test('a lowered quantity, which only the page knows, is left after a question, and keeps an order of hours ago open', async () => {
  const { app, screen, device, visited, take, openScale, weigh } = await picker()
  app.root.currentpath = '/pickproductgrovionline'
  const isOpenedAnew = (hours: number) => {
    // The hours add up, because each call starts from the time that the one before it set.
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + hours * 3_600_000)
    onTestFinished(() => clock.mockRestore())
    device.fire('resume')
    // Emptying the list makes each call report only the visits that its own resume caused.
    return visited.splice(0).length > 0
  }
  await take()
  await openScale()
  weigh(0.5)
  await screen.weighings.FinishGetScale()
  const tofu = screen.order!.lstRequestProduct[2]!
  // Typing alone changes just the number; the check after it is what makes the screen notice a
  // lowered quantity.
  const type = (quantity: number) => {
    tofu.Quantity = quantity
    screen.CheckReduceQuantity(tofu)
  }
  // After 1.9 hours the order stays open, and after 1.9 + 0.2 = 2.1 hours the page is opened anew.
  // The finished weighing doesn't hold it back, since the server has it.
  expect([isOpenedAnew(1.9), isOpenedAnew(0.2)]).toEqual([false, true])
  type(3)
  // It is still 2.1 hours, but a reload would now lose the lowered quantity.
  expect(isOpenedAnew(0)).toBe(false)
  device.questions.length = 0
  device.answers.push(2)
  await screen.leaveOrder()
  expect([screen.order === null, device.questions]).toEqual([
    false,
    ['Nếu thoát, số lượng đã giảm phải nhập lại. Bạn vẫn muốn thoát?'],
  ])
  type(4)
  // Back at the full 4 there is nothing to lose, so the page may open anew, and leaving below asks
  // no second question.
  expect(isOpenedAnew(0)).toBe(true)
  await screen.leaveOrder()
  await take()
  // Taking the order again starts its age anew, so the same moment no longer counts as hours
  // later.
  expect([device.questions.length, isOpenedAnew(0)]).toEqual([1, false])
})

test("another order's unfinished weighings don't count", async () => {
  const { screen, online, take, openScale, weigh } = await picker()
  await take()
  await openScale()
  weigh(0.5)
  screen.Reset()
  // The same goods come back under another request number, so only the order tells the two
  // weighings apart.
  online.next!.request = 'RP2624000999'
  await take()
  await openScale()
  expect(weigh()).toEqual([])
})

test('a completion is stored whole and once, whatever fails and however often it is pressed', async () => {
  const { screen, device, take, queued, failStorageOnce } = await picker()
  await take()
  const tofu = screen.order!.lstRequestProduct[2]!
  // An emptied field is no quantity: the completion stops before it even asks for confirmation.
  Object.assign(tofu, { Quantity: '' })
  await screen.ConfirmCompletePick()
  expect(device.questions).toEqual([])
  tofu.Quantity = -2
  screen.CheckReduceQuantity(tofu)
  // The message with the status comes after the one with the goods. Failing just there shows that
  // the goods aren't left in the queue without it.
  failStorageOnce(/UPSTATUS/)
  await screen.ConfirmCompletePick()
  expect(device.alerts).toEqual([expect.stringContaining('Lỗi ghi nhận dữ liệu lấy hàng vào thiết bị')])
  expect(await queued()).toEqual([])

  // Two presses at once and one afterwards must add one completion between them.
  await Promise.all([screen.ConfirmCompletePick(), screen.ConfirmCompletePick()])
  await screen.ConfirmCompletePick()
  // The steps name their quantity differently, so the first name that is present is read. With ??
  // a quantity of 0 counts as present.
  const quantities = (await queued()).map((message) =>
    stepsOf(message).map(
      ({ values }) => values.V_QUANTITY ?? values.V_PICKEDQUANTITY ?? values.I_QUANTITY ?? values.V_STATUSID,
    ),
  )
  // Three steps for each line with 2, 1 and 0, the typed -2 having become 0, and then the status
  // in a message of its own.
  expect(quantities).toEqual([[2, 2, 2, 1, 1, 1, 0, 0, 0], [2]])
})

// The columns are when the server carries out the completion, whether the order is packed at once,
// and how many alerts name the basket.
test.each([
  ['goes on to its packing page', 'at once', true, 0],
  ['is named when that had to wait', 'late', true, 1],
  ['is named when the wait is left', 'leave', true, 1],
  ['isn’t named when others pack it', 'late', false, 0],
])('a basket %s', async (_, executed, isPackedAtOnce, named) => {
  const { screen, device, online, world, take } = await picker()
  online.next!.isPackedAtOnce = isPackedAtOnce
  await take()
  // While the server is behind, the completion has to wait, so the screen can't go straight on to
  // the packing page.
  world.received.isBehind = executed !== 'at once'
  await settled(screen.ConfirmCompletePick())
  if (executed === 'leave') screen.leave()
  world.received.catchUp()
  await pass(2_000)
  const told = 'Rổ ROL0000002 chưa được đóng gói. Vui lòng chuyển rổ này đi đóng gói.'
  expect(device.alerts.filter((text) => text === told)).toHaveLength(named)
  expect(device.visits).toHaveLength(executed === 'at once' ? 1 : 0)
})

test.each([0, 3])('of a pack of four, %s go into the basket when so many are there', async (quantity) => {
  const { screen, take, queued } = await picker()
  await take()
  const tofu = screen.order!.lstRequestProduct[2]!
  const [single] = tofu.listExchangeQuantityUnit
  // One pack of four and no single ones. Any quantity below 4 means that the pack has to be
  // opened.
  tofu.listExchangeQuantityUnit = [
    { ...single!, QUANTITY: 1, EXCHANGEQUANTITY: 4 },
    { ...single!, QUANTITY: 0 },
  ]
  tofu.Quantity = quantity
  screen.CheckReduceQuantity(tofu)
  await screen.ConfirmCompletePick()
  const { values } = stepsOf((await queued())[0]!).at(-1)!
  // Three of the four are booked as 3 single pieces, not as a part of a pack. At 0 the step is
  // still there, with quantity 0.
  expect(values).toMatchObject({ I_ROOTPRODUCTID: tofu.ProductID, I_QUANTITY: quantity, I_EXCHANGEQUANTITY: 1 })
})

test('the basket must hold what is taken, and a product that is met takes no further line', () => {
  const line = (Quantity: number, more: Partial<BasketLine> = {}, unit = { QUANTITY: Quantity, EXCHANGEQUANTITY: 1 }) =>
    ({
      ProductID: 'P',
      RequestQuantity: 4,
      PickedQuantity: 0,
      ExchangeQuantity: 1,
      Quantity,
      listExchangeQuantityUnit: [unit],
      ...more,
    }) as BasketLine
  // Of 5 requested 2 are already picked, so just 3 are open and 4 is too many.
  expect(agreesWithBasket([line(4, { RequestQuantity: 5, PickedQuantity: 2 })])).toBe(false)
  // The units add up to 3 × 1 = 3, which isn't the 4 of the line.
  expect(agreesWithBasket([line(4, {}, { QUANTITY: 3, EXCHANGEQUANTITY: 1 })])).toBe(false)
  // In floating point 3 × 0.2 is slightly more than 0.6, so a plain comparison with 1 × 0.6 would
  // refuse a basket that is right.
  expect(agreesWithBasket([line(3, { ExchangeQuantity: 0.2 }, { QUANTITY: 1, EXCHANGEQUANTITY: 0.6 })])).toBe(true)
  // The empty line is left out. After the first 3 the request for 4 isn't met, so the second 3 is
  // taken whole; at 6 the last line is no longer needed.
  expect(linesToBook([line(0), line(3), line(3), line(1)], false).map(({ Quantity }) => Quantity)).toEqual([3, 3])
})
