/*
 * Drives one picking screen from a scanned code to queued picks and printed papers, against a
 * practice server whose stock, locks and records the tests read and change. Each test starts with
 * picker(), which builds a fresh app and loads the areas of a code. Most then tick an area and
 * start the walk with goPicking(), and confirm amounts with take(). What is checked is mainly what
 * leaves the screen: alerts, the steps inside queued messages, held locks and recorded papers.
 * Failures come in through the replaced answers, a storage error or a server that falls behind.
 */
import { expect, test, vi } from 'vitest'
import { unreadableText, wifiText } from '@/app/failures'
import { stepsOf } from '@practice/common/ReceivedWork'
import { ServerLogs } from '@practice/serverLog/ServerLogs'
import { Locks } from '@practice/voicePicking/Locks'
import { DivisionPapers } from '@practice/wholesale/paperRoutes'
import { PickingCodes } from '@practice/wholesale/PickingCodes'
import { answer, isShown } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import NotEnoughDialog from '../../shared/orders/NotEnoughDialog.vue'
import ChangeReasonsDialog from '../../shared/reasons/ChangeReasonsDialog.vue'
import type { Ticks } from '../../shared/reasons/reasons'
import { PickingMultiProduct_v2_oddController } from './PickingMultiProduct_v2_oddController'

/**
 * The function in instead sees the requests by url. What it returns takes the place of the
 * practice server's answer, undefined lets that server answer itself, and a throw is a network
 * that can't be reached.
 */
async function picker(code = '2623002', instead?: Servers) {
  const made = await workingApp({ instead })
  const screen = new PickingMultiProduct_v2_oddController(made.app.forPage())
  await screen.DetectOtionOddEvenOfPickingCode(code)
  await pass(10)
  const { run } = screen.walk
  return {
    ...made,
    screen,
    run,
    // Ticks the first area only, and leaves other ticks as they are. A test that wants two areas
    // has to tick the second one itself before calling this.
    async goPicking() {
      screen.code.areas.lstParentLocation[0]!.ISCHECK = true
      await screen.GetAllocatedProductByParentID()
    },
    /** Less than is asked for needs reasons, unless the picker closes the question. */
    async take(quantity: number, reasons?: Ticks | 'closed') {
      run.infoProduct!.TotalQuantity = quantity
      // Not awaited, because the confirmation may stay open until the question for reasons is
      // answered, which happens only in the next statement. Awaiting it here would block the test.
      void screen.walk.ConfirmQuantity()
      if (reasons)
        await answer(made.app, ChangeReasonsDialog, reasons === 'closed' ? undefined : { ...reasons, note: 'khác' })
      await pass(10)
    },
    /** Of each message, the ends of its procedures' names. */
    procedures: async () =>
      (await made.messages()).map((message) =>
        stepsOf(message)
          .map(({ procedure }) => procedure.split(/[._]/).at(-1))
          .join(' '),
      ),
    // Counts the locks of user 1001 alone, who is the picker in these tests, so an area that a
    // colleague holds doesn't disturb the number.
    ownLocks: () => made.world.use(Locks).held.filter(({ holder }) => holder.UserName === '1001').length,
  }
}

/**
 * The three steps of one pick message for loose goods, in their order. A message for cartons has
 * no UPDEXTRA in the middle.
 */
const pick = 'CHANGELOCATION UPDEXTRA SO'

test('a pick that fails to store is repeated without its feedback, and only its first message counts the shelf', async () => {
  const { goPicking, take, procedures, failStorageOnce, device, world } = await picker()
  await goPicking()
  await take(-1)
  // The pattern matches only pick messages, so the two INS messages of the feedback are stored
  // before the failure. That is why the second attempt must not send them again.
  failStorageOnce(/CHANGELOCATION/)
  const both = { shelfEmpty: true, wrongPacks: true }
  await take(12, both)
  await take(12, both)
  expect(device.alerts).toEqual([
    'Số lượng thực lấy (-1) không được nhỏ hơn 1.',
    expect.stringContaining('Lỗi ghi nhận'),
  ])
  // One INS for each of the two reasons, then the 12 pieces as three picks. Only the first pick
  // carries the additional step, so the shelf is counted once and not three times.
  expect(await procedures()).toEqual(['INS', 'INS', pick + ' NONEEXCUTEPROCEDURE', pick, pick])
  expect(world.use(ServerLogs).entries).toMatchObject([{ strFunction: 'PushMessage' }])
})

test('a question for reasons that is closed stores and says nothing, and the next press asks again', async () => {
  const { goPicking, take, procedures, device } = await picker()
  await goPicking()
  await take(12, 'closed')
  expect([await procedures(), device.alerts]).toEqual([[], []])
  // The answer finds a dialog only if the question is opened anew. One reason gives one INS here.
  await take(12, { wrongPacks: true })
  expect(await procedures()).toEqual(['INS', pick, pick, pick])
})

test('a shelf that was reported empty is never counted with the pick of another task', async () => {
  const { screen, goPicking, take, procedures, device } = await picker()
  await goPicking()
  // The amount is refused only after the reasons were given, so the INS of this report is already
  // queued when the screen moves on. The report must not stick to the next task, whose picks have
  // to come without the additional step.
  await take(0.5, { shelfEmpty: true })
  screen.walk.run.next()
  await take(0, { wrongPacks: true })
  expect(device.alerts[0]).toBe('Số lượng thực lấy (0.5) không được nhỏ hơn 1.')
  expect(await procedures()).toEqual(['INS', 'INS', pick, pick])
})

// The last column is one more than the stop asks for: 49 against 48 cartons' worth of goods, 25
// against 24. The first row allows over-picking and is still refused, since the code is of
// cartons.
test.each([
  ['cartons', '2623003', true, 49],
  ['a store that isn’t named', '2623002', false, 25],
])('no over-pick for %s', async (_, code, allowsOverPick, quantity) => {
  const { goPicking, take, device, world } = await picker(code)
  Object.assign(world.use(PickingCodes), { allowsOverPick })
  await goPicking()
  await take(quantity)
  expect(device.alerts).toEqual([
    `Số lượng thực lấy (${quantity}) không được lớn hơn số lượng yêu cầu (${quantity - 1}).`,
  ])
})

test('what was taken over at one shelf counts at the order’s next one, and is named there too', async () => {
  const { goPicking, take, queued, device, world } = await picker()
  const [line, ...others] = world
    .use(PickingCodes)
    .find('2623002')
    .orders.map(({ lines }) => lines[0]!)
  line!.requested = 15
  // With the other orders at zero, the whole walk belongs to one order, and its extra can be
  // followed from shelf to shelf.
  for (const other of others) other.requested = 0
  world.warehouse.stock.find(({ product }) => product === line!.product)!.quantity = 10
  // Splits the 15 pieces over two shelves. This one, with 5, comes first in the walk, and the one
  // with 10 second.
  world.warehouse.put('O01-01-03', line!.product, 5)
  await goPicking()
  // 9 at the shelf of 5 is 4 over. At the next shelf 11 would make 20, above 15 + 20% of 24 =
  // 19.8, and is refused. 10 makes 19, which passes and is again 4 over the order's 15.
  for (const quantity of [9, 11, 10]) await take(quantity)
  expect(device.alerts).toEqual([
    'Số lượng thực lấy (11) đã vượt quá số lượng yêu cầu + [20% quy cách thùng cao nhất (24)].',
  ])
  // Both messages name the order's total extra of 4, not a share of it, but only the first has a
  // count of 1. A second 1 would count the same extra twice.
  expect((await queued()).map((message) => stepsOf(message).map(({ values }) => values))).toMatchObject([
    [{ v_REALQUANTITY: 9 }, { V_EXTRAQUANTITY: 4, V_EXECEXTRACOUNT: 1 }, {}],
    [{ v_REALQUANTITY: 10 }, { V_EXTRAQUANTITY: 4, V_EXECEXTRACOUNT: 0 }, {}],
  ])
})

// Lines of one shelf and product are added up, except those that look the same: 10 + 5 is 15, 8
// and 8 is 8, and 6, 5 and 5 is 11. The repeated line needn't be the first one of the stop.
test.each([
  ['two lines for the same goods are one stop', [10, 5], 15],
  ['a line that the server has sent twice counts once', [8, 8], 8],
  ['so does a later line of the stop', [6, 5, 5], 11],
])('%s', async (_, deliveries, quantity) => {
  const { goPicking, run, world } = await picker()
  const line = world.use(PickingCodes).find('2623002').orders[0]!.lines[0]!
  // As much as the largest sum of the deliveries, so the order's amount never cuts a line short
  // and the expected numbers come from the merging alone.
  line.requested = 16
  world.warehouse.stock = world.warehouse.stock.filter(({ product }) => product !== line.product)
  for (const delivery of deliveries) world.warehouse.put('O01-02-01', line.product, delivery)
  await goPicking()
  expect(run.infoProduct!.Quantity).toBe(quantity)
})

test('a line of a whole carton or more moves as one, and cartons carry no extra', async () => {
  const { goPicking, take, messages } = await picker('2623003')
  await goPicking()
  await take(48)
  // The 48 pieces come from lines of 30 and 18, and only the 30 holds a whole carton. The arrays
  // must also match in length, so a third step in either message would fail the test.
  expect((await messages()).map((message) => stepsOf(message).map(({ values }) => values))).toMatchObject([
    [{ V_ACTIONTYPE: 41, v_REALQUANTITY: 30, V_PUTAWAYUSER: 1001 }, { V_PICKEDQUANTITY: 30 }],
    [{ V_ACTIONTYPE: 9, v_REALQUANTITY: 18 }, { V_PICKEDQUANTITY: 18 }],
  ])
})

test('no walk begins while it isn’t known where the goods are brought', async () => {
  // The reply has no intOutputLocationID. The check for it comes before the request that locks
  // areas, so no lock may be left behind.
  const { goPicking, run, device, ownLocks } = await picker('2623002', (url) =>
    url.endsWith('/SuggestParentLocationForPickup')
      ? JSON.stringify({ lstVoucher: 'SC2623000201', lstParentLocation: [{ LOCATIONID: 230, STOREID: 1488 }] })
      : undefined,
  )
  await goPicking()
  expect([device.alerts, run.infoProduct, ownLocks()]).toEqual([
    [expect.stringMatching(/khu vực O1.+quét lại mã picking code/)],
    null,
    0,
  ])
})

test('after a colleague took one of the ticked areas, the next press goes for the others, once the server has said which', async () => {
  // Answers for the successive loads of the areas: the first is the real one, the second gets
  // lost, and later ones are real again because an empty list yields undefined.
  const loads = [undefined, lostAnswer]
  const { screen, world, run, goPicking } = await picker('2623002', (url) =>
    url.endsWith('/SuggestParentLocationForPickup') ? loads.shift() : undefined,
  )
  const { areas } = screen.code
  const ticked = () => areas.lstParentLocation.map(({ ISCHECK }) => ISCHECK)
  areas.lstParentLocation[1]!.ISCHECK = true
  // Taken after the list was loaded, so the screen still shows the area as free and learns of the
  // lock only from the server.
  world.use(Locks).take('2623002', [areas.lstParentLocation[1]!.LOCATIONID], world.users.get('1002')!)
  await goPicking()
  // The empty list proves that the refusal led to a new load. As its answer was lost, the ticks
  // stay as the picker set them.
  expect([loads, ticked()]).toEqual([[], [true, true, false]])
  await goPicking()
  expect([areas.lstParentLocation[1], ticked()]).toMatchObject([{ USERLOCK: '1002' }, [true, false, false]])
  await goPicking()
  expect(run.infoProduct).toMatchObject({ LocationSymbol: 'O01-02-01/1488' })
})

test('a walk waits for the server’s work, and areas without goods are given back', async () => {
  const { app, screen, world, goPicking, ownLocks } = await picker()
  fallBehind(world)
  await settled(goPicking())
  expect(screen.gate.isHolding).toBe(true)
  // Emptied while the request is still waiting. The dialog can appear only if the goods are asked
  // for after the wait, not before it.
  world.warehouse.stock = []
  world.received.catchUp()
  await nextTry()
  expect([isShown(app, NotEnoughDialog), ownLocks()]).toEqual([true, 0])
})

test('a list of papers that had to wait is of the product that was scanned for it', async () => {
  const { screen, world, requests } = await picker('2623004')
  fallBehind(world)
  await settled(screen.papers.StartGetProductDividedPackage('P1'))
  world.received.catchUp()
  await nextTry()
  const lists = requests.filter(({ url }) => url.endsWith('/GetProductDividedPackage'))
  // One entry also means that no list was asked for while the server was behind.
  expect(lists).toMatchObject([{ body: { strProductID: 'P1' } }])
})

test.each([
  ['can’t be read', '<html>', 200, unreadableText],
  ['doesn’t come', '', 504, wifiText],
])('a list of papers that %s says why', async (_, body, status, text) => {
  const { screen, device } = await picker('2623004', (url) =>
    url.endsWith('/GetProductDividedPackage') ? new Response(body, { status }) : undefined,
  )
  await screen.papers.StartGetProductDividedPackage()
  expect(device.alerts).toEqual([text])
})

test('a wrong scan leaves the listed code its kind, so its cartons still get their papers', async () => {
  const { screen, goPicking, take, device } = await picker('2623004')
  await screen.DetectOtionOddEvenOfPickingCode('8930000000001')
  await pass(10)
  await goPicking()
  await take(48)
  // The single alert is that of the wrong scan. With the kind of loose goods the carton pick would
  // not lead on to the papers.
  expect([device.alerts.length, screen.walk.IsPickingProduct]).toEqual([1, true])
})

test('a code whose areas don’t come leaves the listed one its kind, so its cartons aren’t booked as loose goods', async () => {
  let kindTold = () => {}
  const { screen, world, goPicking, take, procedures } = await picker('2623003', (url) => {
    if (url.endsWith('/DetectOtionOddEvenOfPickingCode')) kindTold()
  })
  // Set only now, so the first load in picker() isn't touched. The server falls behind just as the
  // kind of 2623002 is asked for: the kind arrives, while the areas have to wait.
  kindTold = () => fallBehind(world)
  await settled(screen.DetectOtionOddEvenOfPickingCode('2623002'))
  screen.gate.dismiss()
  world.received.catchUp()
  await goPicking()
  await take(48)
  // Messages without steps give an empty text and are filtered out. The missing UPDEXTRA shows
  // that the goods were booked as cartons.
  expect([screen.code.voucherConcern, (await procedures()).filter(Boolean)]).toEqual([
    '2623003',
    Array(2).fill('CHANGELOCATION SO'),
  ])
})

test('the voice asks for cartons with papers until their pick is recorded, and stops in the middle of a sentence', async () => {
  const { screen, goPicking, take, failStorageOnce, device } = await picker('2623004')
  const speak = vi.spyOn(device.speech, 'speak')
  // Each sentence lasts three seconds, so the pick is recorded while one is still being spoken.
  speak.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3_000)))
  const stop = vi.spyOn(device.speech, 'stop')
  await goPicking()
  screen.walk.run.atShelf()
  await take(49)
  failStorageOnce()
  await take(48)
  // One alert is for 49, which is too many, the other for the failed storage. Neither ends the
  // walk, so the voice must go on.
  expect([device.alerts.length, stop.mock.calls.length]).toEqual([2, 0])
  await take(48)
  expect([screen.walk.IsPickingProduct, stop.mock.calls.length]).toEqual([true, 1])
  // Forgets the earlier calls but keeps the slow speech. Nine seconds would be room for three more
  // sentences.
  speak.mockClear()
  await pass(9_000)
  expect(speak).not.toHaveBeenCalled()
})

test.each([
  ['closes with an answer of the print service', undefined, 'Không kết nối được với máy in', undefined],
  [
    'stays open when it can’t be reached, with all packages as printed before',
    new Error('no route'),
    'Không kết nối được máy in. Vui lòng',
    [false, false],
  ],
])('after a pick, the list of papers %s', async (_, failure, text, areNew) => {
  const { screen, goPicking, take, push, device } = await picker('2623004', (url) => {
    if (failure && url.endsWith('/Print')) throw failure
  })
  await goPicking()
  await take(48)
  // Until this the pick is only queued on the device, and the server's list of papers couldn't
  // count it.
  await push()
  await screen.papers.StartGetProductDividedPackage()
  // Read anew at each call, because printing may close the list; it then gives undefined, as the
  // first row expects.
  const packages = () => screen.papers.objProductDividedPrintBO?.[0]!.lstDetail
  screen.papers.printers.printer = 'Máy in đang tắt'
  await screen.papers.PrintProductDividedPackage(packages()!)
  expect([device.alerts, packages()?.map(({ IsPrintNew }) => IsPrintNew)]).toEqual([
    [expect.stringContaining(text)],
    areNew,
  ])
})

test('a share whose paper got no answer is recorded once, also when the whole product is printed next', async () => {
  // Only the first recording loses its answer, since pop() empties the list. The server has stored
  // it all the same, as the three records at the end show.
  const lost = [lostAnswer]
  const { screen, world, device } = await picker('2623004', (url) =>
    url.endsWith('/AddProductDividedPackage') ? lost.pop() : undefined,
  )
  for (const { lines } of world.use(PickingCodes).find('2623004').orders) lines[0]!.picked = 24
  const { papers } = screen
  papers.printers.printer = 'Máy in kho A'
  await papers.StartGetProductDividedPackage()
  const { lstDetail } = papers.objProductDividedPrintBO![0]!
  await papers.PrintProductDividedPackage([lstDetail[0]!])
  await papers.PrintProductDividedPackage(lstDetail)
  expect(device.questions).toEqual([expect.stringContaining('(Nước tăng lực 250 ml: 24 Lon) chưa có trả lời')])
  expect(world.use(DivisionPapers).records.map((one) => [one.VoucherConcern, one.IsPrintNew])).toEqual([
    ['SC2623000401', true],
    ['SC2623000401', false],
    ['SC2623000402', true],
  ])
})

test('shares that are recorded stay so when the list doesn’t come again', async () => {
  let isGone = false
  // Unlike a lost answer to the recording itself, here the recording is confirmed and only the
  // list after it fails. So nothing is uncertain, and the picker must not be questioned.
  const { screen, world, device } = await picker('2623004', (url) =>
    isGone && url.endsWith('/GetProductDividedPackage') ? new Response('', { status: 504 }) : undefined,
  )
  for (const { lines } of world.use(PickingCodes).find('2623004').orders) lines[0]!.picked = 24
  const { papers } = screen
  papers.printers.printer = 'Máy in kho A'
  await papers.StartGetProductDividedPackage()
  isGone = true
  await papers.PrintProductDividedPackage([papers.objProductDividedPrintBO![0]!.lstDetail[0]!])
  await papers.PrintProductDividedPackage(papers.objProductDividedPrintBO![0]!.lstDetail)
  expect(device.questions).toEqual([])
  expect(world.use(DivisionPapers).records.map((one) => [one.VoucherConcern, one.IsPrintNew])).toEqual([
    ['SC2623000401', true],
    ['SC2623000401', false],
    ['SC2623000402', true],
  ])
})

test.each([
  ['can’t be stored', undefined],
  ['were lost on their way', lostAnswer],
])('areas whose lines %s are given back with the code', async (_, answer) => {
  const { screen, run, goPicking, failStorageOnce, ownLocks } = await picker('2623002', (url) =>
    url.endsWith('/SuggestLocationForPickup') ? answer : undefined,
  )
  // In the row without a replaced answer, the server itself fails to insert the lines. The s flag
  // lets the pattern run across line breaks in the statement.
  if (!answer) failStorageOnce(/INSERT.*WHS_ALLOCATEDPRODUCT/is)
  await goPicking()
  // The area is locked before its lines arrive, so one lock remains although no walk has begun.
  expect([run.infoProduct, ownLocks()]).toEqual([null, 1])
  await screen.ClearAll()
  expect(ownLocks()).toBe(0)
})

test('an area with nothing in it that the network kept from being given back goes with the code', async () => {
  let network: 'there' | 'lost' | 'back' = 'there'
  const { screen, world, goPicking, ownLocks } = await picker('2623002', (url) => {
    // The switch happens within the first unlock request, so that request is already lost, and so
    // are all others until the network is back.
    if (network === 'there' && url.endsWith('/UnlockLocation')) network = 'lost'
    return network === 'lost' ? new Response('', { status: 504 }) : undefined
  })
  world.warehouse.stock = []
  await settled(goPicking())
  screen.gate.dismiss()
  network = 'back'
  await screen.ClearAll()
  expect([screen.code.objPicking, ownLocks()]).toEqual([null, 0])
})
