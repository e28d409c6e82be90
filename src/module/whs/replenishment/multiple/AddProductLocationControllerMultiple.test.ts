/*
 * Plays trips on a working app: goods are taken at the reserve shelf and put at the pick shelves,
 * with skips, failures and interruptions in between. Each case starts from one helper that loads,
 * chooses an area and stops at the first shelf, and that hands out functions for scanning and
 * putting. Opening another controller on the same app shows what was saved, because its
 * constructor reads the trip back from storage.
 */
import { expect, test } from 'vitest'
import { stepsOf } from '@practice/common/ReceivedWork'
import { pass } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { AddProductLocationControllerMultiple } from './AddProductLocationControllerMultiple'

/** At the reserve shelf that holds 30 biscuits for three shelves, and candy for a fourth. */
async function onTrip(options?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp(options)
  const open = () => new AddProductLocationControllerMultiple(made.app.forPage())
  const screen = open()
  await screen.loader.initialise()
  screen.areas.toggleSelection(130)
  screen.GetProductSelectedLocation()
  async function scanAll() {
    const row = screen.stop.scans.infoProductLocation!
    const codes = { from: row.FROMLOCATIONSYMBOL, product: row.LOTID!, to: row.TOLOCATIONSYMBOL }
    // Follows the awaited scan instead of doing all three, as a shelf where the worker still
    // stands is passed over.
    while (screen.stop.scans.awaited) await screen.stop.scan(codes[screen.stop.scans.awaited])
  }
  /** At the next pick shelves, which take so much. */
  async function put(...quantities: number[]) {
    for (const quantity of quantities) {
      await scanAll()
      // A 0 is confirmed as well: nothing is put, and the whole share counts as left over.
      screen.stop.entry.Quantity = quantity
      await screen.Accept()
    }
  }
  return { ...made, screen, open, scanAll, put }
}

const inHand = ({ trip }: AddProductLocationControllerMultiple) => trip.lstAddProduct.map(({ share }) => share)

test('a short take leaves the last shelf out, is saved, and the next product there needs no shelf scan', async () => {
  const { screen, open, scanAll, device } = await onTrip()
  await scanAll()
  screen.stop.entry.Quantity = 31
  screen.stop.entry.CheckQuantity()
  expect([screen.stop.entry.Quantity, device.alerts]).toEqual([30, ['Vui lòng không lấy quá số lượng yêu cầu!']])
  // Dealt out as 10 and 5; the third row gets nothing and stays open.
  screen.stop.entry.Quantity = 15
  await screen.ConfirmProductPick()
  // The next group still awaits its product scan, so this call takes nothing.
  await screen.ConfirmProductPick()
  expect([inHand(screen), screen.stop.scans.awaited]).toEqual([[10, 5], 'product'])

  const reopened = open()
  expect([reopened.IsRevert, inHand(reopened), reopened.trip.lstProductSeleted.length]).toEqual([true, [10, 5], 4])
  // Going on drops the untaken rows from storage, but the goods in hand have to survive it.
  await reopened.AddProductContinues(1)
  expect(inHand(open())).toEqual([10, 5])
  await open().AddProductContinues(0)
  expect(open().IsRevert).toBe(false)
})

test('a put that can’t be stored stays in hand; after the last one nothing can be confirmed again', async () => {
  const { screen, open, scanAll, queued, failStorageOnce } = await onTrip()
  await scanAll()
  screen.stop.entry.Quantity = 7
  await screen.ConfirmProductPick()
  await screen.CancelProductPick()
  await screen.StartAddProduct()
  await scanAll()
  failStorageOnce()
  await screen.Accept()
  expect([inHand(screen), inHand(open())]).toEqual([[7], [7]])

  await screen.Accept()
  // The pass is empty by now, so this call finds no take and queues no second move.
  await screen.Accept()
  const moves = (await queued()).flatMap(stepsOf).map(({ values }) => values)
  expect(moves).toMatchObject([{ V_VOUCHERCONCERN: '', V_QUANTITY: 7, V_SUGGESTEDQUANTITY: 10, TOSTOREID: 1488 }])
  expect([screen.step, open().IsRevert]).toEqual([4, false])
  // Two biscuit rows of 10 are left, hence 20. The shelf is scanned again because going back to
  // picking forgets where the worker stood.
  screen.AddPickProduct()
  expect([screen.step, screen.stop.entry.Quantity, screen.stop.scans.awaited]).toEqual([2, 20, 'from'])
})

test('a skipped put comes back, a group left at an early end is offered whole, and both are saved', async () => {
  const { screen, open, scanAll } = await onTrip()
  await scanAll()
  await screen.ConfirmProductPick()
  // Unlike a skip, this leaves the candy group in the walk, to be offered later.
  await screen.CancelAndProductPickFinal()
  await screen.StartAddProduct()
  await screen.NextProduct()
  await scanAll()
  await screen.Accept()
  await screen.NextProduct()
  expect([screen.step, inHand(screen)]).toEqual([3, [10, 10]])
  screen.AddPickProduct()
  await scanAll()
  // Storage is read from the put list first, so the 29 has to be written there too for a reopened
  // screen to see it.
  await screen.ConfirmProductPick()
  expect([screen.step, inHand(screen)]).toEqual([3, [10, 10, 29]])
  expect(inHand(open())).toEqual([10, 10, 29])
})

test('what was taken last is saved, and once one date is put, another for the same shelf stays in hand', async () => {
  const { screen, open, scanAll } = await onTrip({
    prepare: ({ warehouse }) =>
      warehouse.put(
        'G01-01-01',
        warehouse.products.find(({ name }) => name === 'Bánh quy bơ 150 g')!,
        6,
        60,
      ),
  })
  await scanAll()
  // Both dates form one group, as only shelf and product decide it: the first row gets 6, the next
  // one the other 4. Being the last take, it also brings rows with a share of 0 in hand.
  screen.stop.entry.Quantity = 10
  await screen.ProductPickFinal()
  const taken = inHand(screen)
  expect([taken.slice(0, 2), inHand(open())]).toEqual([[6, 4], taken])

  await screen.StartAddProduct()
  await scanAll()
  await screen.Accept()
  while (screen.step === 4) await screen.NextProduct()
  expect([inHand(screen), inHand(open())]).toEqual([taken.slice(1), taken.slice(1)])
  screen.AddPickProduct()
  await scanAll()
  await screen.ConfirmProductPick()
  expect(inHand(screen)).toEqual([...taken.slice(1), 29])
})

const surplus = (quantity: number) =>
  `Hàng dư sau khi châm, vui lòng trả về kệ:\n• G01-01-01: ${quantity} Gói Bánh quy bơ 150 g`

test.each([
  ['all', 30, [10, 10, 10], []],
  ['not all', 30, [8, 10, 0], [surplus(12)]],
  ['what the first one left', 15, [7, 8, 0], []],
])('where pick shelves take %s of %i, the pass ends with %j: %j', async (_, taken, puts, alerts) => {
  const { screen, scanAll, put, device } = await onTrip()
  const trip = async (taken: number, ...puts: number[]) => {
    screen.GetProductSelectedLocation()
    await scanAll()
    screen.stop.entry.Quantity = taken
    await screen.ProductPickFinal()
    await screen.StartAddProduct()
    await put(...puts)
  }
  // More was put than the worker says to have taken: that is no matter of the next trip.
  await trip(15, 10, 10, 0)
  // The first trip shares 15 as 10, 5 and 0 but puts 20, a balance of -5. Were that carried over,
  // the surplus of 12 (2 + 0 + 10) would come out as 7. In the last case 7 of 10 and 8 of 5 cancel
  // out: 3 - 3 = 0.
  await trip(taken, ...puts)
  expect(device.alerts).toEqual(alerts)
})

test('a rest is named once, also to who leaves or was interrupted, and forgotten goods with their shelf', async () => {
  const { screen, open, scanAll, put, device } = await onTrip()
  await scanAll()
  await screen.ProductPickFinal()
  await screen.StartAddProduct()
  await put(8)
  // Declined, so the goods stay. The question names 22: 20 in hand and 2 that the first shelf
  // left.
  device.answers = [2]
  await open().AddProductContinues(0)
  expect(device.questions).toEqual([
    'Bạn có chắc muốn xóa đi dữ liệu lấy hàng trước đó? Nhớ trả hàng về kệ:\n• G01-01-01: 22 Gói Bánh quy bơ 150 g',
  ])
  // The page is left while the list is open.
  await Promise.all([screen.tellReturns(), screen.tellReturns()])
  await put(10)

  const { alert } = device.dialogs
  // This alert is never answered, so the rest of 1 isn't written off and the next visit has to
  // name it.
  device.dialogs.alert = () => new Promise(() => {})
  await put(9)
  device.dialogs.alert = alert
  for (let visits = 0; visits < 2; visits++) {
    open()
    // The constructor doesn't wait for the telling, so it gets time to finish before the next
    // visit.
    await pass()
  }
  expect(device.alerts).toEqual([surplus(2), surplus(1)])
})

test('with nothing taken the suggestions are loaded again, from the chosen source, and never offline', async () => {
  const { screen, app, device } = await onTrip()
  screen.model.type = 2
  // With nothing in hand, ending the taking goes straight back to loading, which reads the type at
  // that moment.
  await screen.CancelAndProductPickFinal()
  expect([screen.step, screen.loader.lstProduct.length]).toEqual([1, 2])
  app.root.IsOnline = false
  await screen.loader.initialise()
  expect(device.alerts).toEqual(['Bị rớt mạng, vui lòng kiểm tra lại đường truyền kết nối và thử lại!'])
  expect(screen.loader.hasChoice).toBe(false)
})
