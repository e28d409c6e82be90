/*
 * Runs the zone refill screen through whole visits against a practice server: choosing an area,
 * taking a pallet, putting its products and returning the rest. The helper opened builds the app
 * and gives shortcuts to each stage, while its replies replace single server operations to imitate
 * refusals, failed calls and lost answers. Offline puts go through the queue and reach the
 * server's books with push; with isOnline they are sent directly as ConfirmAddProduct. Results are
 * read from the screen's step, the alerts and questions, the requests sent and the stock that the
 * server ends with. Queued device answers are used up in order: 1 agrees, 2 declines, 0 closes the
 * question, and without one it is agreed to.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { unreadableText, wifiText } from '@/app/failures'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'
import { stepsOf } from '@practice/common/ReceivedWork'
import { Zones } from '@practice/zoneRefill/Zones'
import { isShown } from '@tests/support/dialogs'
import { inOtherForms } from '@tests/support/otherForms'
import { nextTry, pass, passUntil, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { notRecorded } from '../shared/booking/WorkRecorder'
import { quantityMissing } from '../shared/quantity/quantityChecks'
import { remainder } from '../shared/rows/suggestions'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { nothingToRefill } from '../shared/start/SuggestionLoader'
import { AddProductLocationInventory_Alphabet_NewController } from './AddProductLocationInventory_Alphabet_NewController'
import ReasonsDialog from './reasons/ReasonsDialog.vue'

const [oils, appliances] = [250, 251]
const oil = 'Dầu mè 250 ml'

/**
 * The switches set up the practice zones before the app starts. rewrite changes the form of the
 * server's answers for tests that need other spellings of the same data.
 */
async function opened(switches: Partial<Zones> = {}, rewrite?: typeof inOtherForms) {
  /** Replies in place of the server's, by operation; null is a failed call. */
  const replies: Record<string, object | null | typeof lostAnswer> = {}
  const made = await workingApp({
    prepare: (world) => Object.assign(world.use(Zones), switches),
    rewrite,
    instead: (url) => {
      // Looked up by the last part of the path at the time of the request, so a test can set or
      // delete a reply halfway, or define a getter that acts while the call is under way.
      const reply = replies[String(url).split('?')[0]!.split('/').at(-1)!]
      // undefined lets the practice server answer. lostAnswer is passed on: the server books the
      // put, but the screen gets no answer. null never reaches the server and comes back as a 502.
      return reply === undefined || reply === lostAnswer
        ? reply
        : reply
          ? Response.json(JSON.stringify(reply))
          : new Response('', { status: 502 })
    },
  })
  // A further call stands for a new visit to the page within the same app, so whatever the app has
  // stored is still there.
  const open = () => new AddProductLocationInventory_Alphabet_NewController(made.app.forPage())
  const screen = open()
  await screen.switches.GetConfig()
  // The bodies in the order of sending, including calls whose reply was replaced.
  const sent = (name: string) => made.requests.filter(({ url }) => url.endsWith('/' + name)).map(({ body }) => body)

  // Ends at the take step of the area's first product, provided that the server has one to offer.
  async function toTake(area: number) {
    await screen.start.initialise('-1')
    screen.start.SelectLocation(area)
    await screen.StartStocking()
  }
  async function toPut(area = oils) {
    await toTake(area)
    // Order matters: the letter of the reserve shelf, the pallet where there is one, the take
    // itself, and then the letter of the pick shelf.
    await screen.CheckCharacter(true)
    const { take } = stepAt(screen, 'take')
    if (take.pallet) take.ScanPalletCode(take.pallet.code!)
    await screen.BeginAddProduct()
    await screen.CheckCharacter(true)
  }
  /** The batteries on the kettle's pallet: 8 of each of two dates. */
  async function toDates() {
    // When a put is already open its pallet is kept, so a test can go from the kettle to the
    // batteries without a new start.
    if (screen.step.at !== 'put') await toPut(appliances)
    screen.backToChoice()
    screen.scanProductChoicePickedProduct(screen.pallet.ListProductInPallet[0]!.LOTID!)
    await screen.CheckCharacter(true)
  }
  // Without arguments nothing is ticked, which is how a test presses the button with no reason
  // chosen.
  async function give(...reasons: typeof screen.adjustment.ticked) {
    screen.adjustment.ticked = reasons
    await screen.adjustment.btnSendFeedback()
  }
  return { ...made, open, screen, replies, sent, toTake, toPut, toDates, give, zones: made.world.use(Zones) }
}

test('the start buttons keep their zone type, and an area that is tapped twice is asked for as none', async () => {
  const { screen, sent, device, replies } = await opened()
  const { start } = screen
  await start.initialise()
  await start.initialise('6')
  // This start shows no areas and must not replace the zone type: after restart the request still
  // carries '6'.
  await start.initialise('SUGGESTPRIORITYLOCATION')
  expect(start.ShowData).toBe(false)
  await start.restart()
  expect(start.lstLocation).toMatchObject([{ id: appliances, CountProduct: 3 }])
  // No area was touched yet, so this press only brings an alert and sends no request.
  await screen.StartStocking()
  // The second tap takes the choice back. Unlike the untouched list above, this does send a
  // request, with null for the area.
  start.SelectLocation(appliances)
  start.SelectLocation(appliances)
  // An answer without its list counts as unreadable, not as a store with nothing to refill. It is
  // met when the areas are loaded again after the empty result.
  replies.WHSRequestStockGetByStore = { IsError: false }
  await screen.StartStocking()
  expect(sent('GetRequestStockProcessForUser')).toMatchObject([{ listParentLocationID: null, strZoneType: '6' }])
  expect(sent('WHSRequestStockGetByStore')[0]).toEqual({ strStoreIDs: '1488' })
  expect([start.lstLocation, start.ErrorMessage]).toEqual([[], unreadableText])
  expect(device.alerts).toEqual([
    'Hoàn tất gợi ý châm hàng kệ ưu tiên!',
    'Vui lòng chọn khu vực đi châm hàng!',
    'Không có sản phẩm cần châm. Vui lòng chọn khu khác!',
  ])
})

test('after a start without an answer the next button begins anew: neither its text nor its area stays', async () => {
  const { screen, toTake, replies, sent } = await opened()
  const { start } = screen
  // The failed call leaves no choice and the text about the network; the next button has to clear
  // both.
  replies.GetRequestStockProcessForUser = null
  await toTake(oils)
  expect([start.hasChoice, start.ErrorMessage]).toEqual([false, wifiText])
  await start.initialise('SUGGESTPRIORITYLOCATION')
  expect([start.hasChoice, start.ErrorMessage]).toEqual([false, ''])
  await toTake(oils)
  // A new start forgets the area chosen before. The press that follows therefore sends nothing,
  // and the count of requests stays at 2: the failed one and the one after it.
  await start.initialise('6')
  await screen.StartStocking()
  expect([start.hasChoice, sent('GetRequestStockProcessForUser').length]).toEqual([true, 2])
})

test('a moment without an answer between two products takes neither the fixed pallets nor the one start away', async () => {
  const { screen, replies } = await opened({ hasFixedPallets: true, isMerged: true })
  // The switches were read when the screen was opened. ReturnStep1 asks for them again, and a
  // failed call must keep the values known so far.
  replies.GetConfigForAddProductAlphabelt = null
  await screen.ReturnStep1()
  expect(screen.switches).toMatchObject({ IsHardPalletCode: true, IsMergeAddProductAlphabelt: true })
})

test('switches that got no answer when the page opened are asked for at each start, which goes on without them or a text', async () => {
  const { open, replies, sent, device } = await opened({ hasFixedPallets: true, isMerged: true })
  // This second controller hasn't read its switches yet, unlike the one that opened prepared.
  const { start, switches } = open()
  replies.GetConfigForAddProductAlphabelt = null
  await start.initialise()
  expect([start.hasChoice, device.alerts]).toEqual([true, []])
  // Now the switches arrive with the next start. As the zones are merged, its '6' goes out as
  // '-1'.
  delete replies.GetConfigForAddProductAlphabelt
  await start.initialise('6')
  await start.initialise('6')
  expect(sent('WHSRequestStockGetByStore')).toEqual([
    { strStoreIDs: '1488' },
    { strStoreIDs: '1488', strZoneType: '-1' },
    { strStoreIDs: '1488', strZoneType: '-1' },
  ])
  // One call by opened, one without an answer and one answered. The last start has its switches
  // and asks no more.
  expect([switches.IsHardPalletCode, sent('GetConfigForAddProductAlphabelt').length]).toEqual([true, 3])
})

test('no work starts without a network or a queue that can be read, and the worker reads why', async () => {
  const { screen, app, sql, sent } = await opened()
  // Two separate obstacles, each with its own text. Being online again isn't enough while the
  // queue can't be read, since what waits in it would be unknown.
  app.root.IsOnline = false
  await screen.start.initialise()
  expect(screen.start.ErrorMessage).toContain('Vui lòng kiểm tra kết nối mạng')
  app.root.IsOnline = true
  await sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
  await screen.start.initialise()
  expect([screen.start.ShowData, screen.start.ErrorMessage]).toEqual([true, queueUnreadable])
  // Neither try may ask the server for areas.
  expect(sent('WHSRequestStockGetByStore')).toEqual([])
})

test.each([
  ['', undefined],
  [', whatever form the server writes', inOtherForms],
])(
  'an edited date moves as typed, all dates or none, once; feedback that is not stored waits%s',
  async (_, rewrite) => {
    const { screen, toDates, give, failStorageOnce, queued, push, device, world } = await opened({}, rewrite)
    await toDates()
    // 5 of 8 is a part of a date, so the put needs a reason before it can be recorded.
    stepAt(screen, 'put').put.entry.lines[1]!.INPUTEDQUANTITY = 5
    await screen.Accept()
    await give('IsNotEnoughVolume')
    // The storage fails for the whole put. Neither date may be queued alone, so the queue stays
    // empty and one alert tells of it.
    failStorageOnce()
    await screen.Accept()
    expect([await queued(), device.alerts]).toEqual([[], [notRecorded]])

    // This time only the feedback fails to be stored, while the moves are kept.
    failStorageOnce(/WHS_FEEDBACK_TYPE_INS/)
    // Two presses at once and a third one after them must not book the goods again: the server
    // ends up with one move for each date.
    await Promise.all([screen.Accept(), screen.Accept()])
    await screen.Accept()
    expect(device.alerts[1]).toContain('Lỗi khi cập nhật báo gợi ý điều chỉnh')
    await push()
    const booked = (procedure: Parameters<typeof world.received.booked>[0]) =>
      world.received.booked(procedure).map(({ values }) => values)
    expect(booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')).toMatchObject([
      { V_QUANTITY: 8, v_REALQUANTITY: 2, V_SUPPORTUSERIDLIST: '' },
      { V_QUANTITY: 5, v_REALQUANTITY: 0, v_REALPRODUCTID: '' },
    ])
    // Each process is told the sum over both dates, 8 + 5 = 13, not the quantity of its own date.
    expect(booked('WHS.REQUESTSTOCK_PROCESS_UPD')).toMatchObject([{ I_CONFIRMQUANTITY: 13 }, { I_CONFIRMQUANTITY: 13 }])

    // Once the server has the moves, a further press leads on to the return.
    await screen.Accept()
    await stepAt(screen, 'return').rest.CheckCharacter(true)
    await push()
    expect(serverStock(world, 'Pin tiểu AA')).toEqual({ 'UB01-01-02': 13, 'UR02-01-01': 35 })
    expect(booked('WHS.WHS_PAPRODUCT_CHANGELOCATION').at(-1)).toMatchObject({ V_ACTIONTYPE: 44, V_BATCHNO: null })
    // The 16 requested are the two dates of 8 together, set against the 13 that were put.
    expect(world.use(Zones).feedback[0]!.content).toMatch(
      '[Vị trí: UB01-01-02] [Max kệ (16) - Tồn kệ chia (0) - Châm thực tế (13) - Số lượng yêu cầu (16)]Kệ chia đầy',
    )
  },
)

test('a date that isn’t there to put needs no reason, and goes out with 0, so that its process ends', async () => {
  const { screen, app, toDates, push, world } = await opened()
  await toDates()
  const { lines } = stepAt(screen, 'put').put.entry
  // With every date at 0 nothing would be put at all, and that does need a reason.
  for (const line of lines) line.INPUTEDQUANTITY = 0
  await screen.Accept()
  expect(isShown(app, ReasonsDialog)).toBe(true)
  // One date is put in full and the other not at all. This passes without a reason, in contrast to
  // the 5 of 8 in the test above.
  lines[1]!.INPUTEDQUANTITY = 8
  await screen.Accept()
  await push()
  const moves = world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')
  // The 0 is sent as a move of its own, and both processes are updated.
  expect(moves.map(({ values }) => values.V_QUANTITY)).toEqual([0, 8])
  expect(world.received.booked('WHS.REQUESTSTOCK_PROCESS_UPD')).toHaveLength(2)
})

test('a date that isn’t there can be put also when the server keeps no process of it and names its packs as 0', async () => {
  const { screen, toDates, push, world } = await opened()
  await toDates()
  const { lines } = stepAt(screen, 'put').put.entry
  for (const { row } of lines) {
    // Neither a process of 0 nor packs counted as 0 may hold the put back; the moves are the same
    // 0 and 8 as before.
    row.REQUESTSTOCKPROCESSID = 0
    for (const unit of row.LSTEXCHANGEQUANTITYNEW!) unit.QUANTITY = 0
  }
  lines[0]!.INPUTEDQUANTITY = 0
  await screen.Accept()
  await push()
  const moves = world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')
  expect(moves.map(({ values }) => values.V_QUANTITY)).toEqual([0, 8])
})

test('a device moves with its serial number, and a put without a process names none', async () => {
  const { screen, zones, toPut, messages } = await opened()
  // Object.assign changes the process in place and returns it, so the serial number read here is
  // that of the process whose id is now 0.
  const { imei } = Object.assign(zones.processes[2]!, { id: 0 })
  await toPut(appliances)
  stepAt(screen, 'put').put.scanImei(imei!)
  await screen.Accept()
  // One step and no more: the move goes out without an update of a process.
  expect((await messages()).flatMap(stepsOf)).toMatchObject([{ values: { V_IMEI: imei } }])
})

test('two units on a shelf of one leave a total of 0, which no reason makes bookable', async () => {
  const { screen, zones, toPut, give, queued, device } = await opened()
  zones.processes[0]!.confirmed = 0
  await toPut()
  const line = stepAt(screen, 'put').put.entry.lines[0]!
  line.units[1]!.QUANTITY = 1
  // The change of a unit is worked into the line here, which leaves its total at 0. A reason
  // explains a smaller quantity but can't stand in for one.
  stepAt(screen, 'put').put.entry.ChangeQuantityAddProduct(line)
  await screen.Accept()
  await give('IsWrongQuantityUnit')
  await screen.Accept()
  expect([await queued(), device.alerts.at(-1)]).toEqual([[], quantityMissing])
})

test('an empty shelf counts as a reason only once the server has cleared it, and has no rest to return', async () => {
  const { screen, app, toPut, give, replies, sent, world, zones, device } = await opened({ isOnline: true })
  await toPut()
  // The entry was 2 cartons of 12 and 3 bottles, 27 in all. With one carton it is 15, which opens
  // the reasons.
  stepAt(screen, 'put').put.entry.lines[0]!.units[0]!.QUANTITY = 1
  await screen.Accept()
  await give()
  // The first attempt to clear the shelf is refused. The dialog must stay open and nothing may
  // count as given, or the put would go on with a reason that the server doesn't know.
  replies.ClearLocaitonStockInfoQuantity = { IsError: true, Message: 'Kệ đang khóa' }
  await give('IsNoneQuantity')
  expect(device.alerts).toEqual(['Vui lòng chọn lý do điều chỉnh!', 'Kệ đang khóa'])
  expect([isShown(app, ReasonsDialog), screen.adjustment.listDetail]).toEqual([true, []])

  delete replies.ClearLocaitonStockInfoQuantity
  await give('IsNoneQuantity', 'IsWrongQuantityUnit')
  await screen.Accept()
  // 15 is what was put; the 27 in the detail is the full quantity asked for.
  expect(sent('ConfirmAddProduct')).toMatchObject([
    { inputquantity: 15, strUserSupListID: ',', lstPutawayProductDetail: [{ INPUTEDQUANTITY: 27 }] },
  ])
  expect(zones.feedback.map(({ content }) => content.split('] ').at(-1))).toEqual([
    '- [Vị trí: UR01-01-01]Thùng(12) - Chai(1) Sai quy cách',
    'hết tồn',
  ])
  // The cleared shelf has no stock left, so the task ends without a return, and the 15 on the pick
  // shelf are all that the server knows of.
  expect([screen.step.at, serverStock(world, oil)]).toEqual(['start', { 'U01-01-01': 15 }])
  // 27 - 15 = 12 bottles may still be in the worker's hands, and no record of them remains. The
  // alert is the last chance to tell so.
  expect(device.alerts.slice(2)).toEqual([
    'Đã cập nhật báo gợi ý điều chỉnh!',
    'Nếu bạn còn cầm 12 Chai Dầu mè 250 ml chưa châm, vui lòng kiểm kệ nơi bạn để hàng: hệ thống không còn ghi nhận hàng này.',
    'Hoàn tất châm hàng!',
  ])
})

type Opened = Awaited<ReturnType<typeof opened>>

/** 27 bottles are at their pick shelf, and the server has them nowhere. */
async function withCleared(isOnline = false) {
  // One carton less is needed only to reach the reasons. Once the shelf is cleared the entry goes
  // back to 2 cartons, so the full 27 can be put.
  const made = await opened({ isOnline })
  await made.toPut()
  const [cartons] = stepAt(made.screen, 'put').put.entry.lines[0]!.units
  cartons!.QUANTITY = 1
  await made.screen.Accept()
  await made.give('IsNoneQuantity')
  cartons!.QUANTITY = 2
  return made
}

const put = ({ screen }: Opened) => screen.Accept()
/**
 * For goods that were certainly not booked: the text names no quantity, only the product and its
 * pick shelf.
 */
const notPut =
  'Nếu lần trước bạn còn cầm Dầu mè 250 ml (kệ U01-01-01) chưa châm, vui lòng kiểm kệ nơi bạn để hàng: ' +
  'hệ thống không còn ghi nhận hàng này.'
/**
 * For a put whose result isn't known. It names the quantity that was sent, which may be less than
 * the 27 taken.
 */
const maybePut = (quantity: number) =>
  `Chưa rõ hệ thống đã ghi nhận lần châm ${quantity} Chai Dầu mè 250 ml (kệ U01-01-01) hay chưa. ` +
  'Vui lòng kiểm kệ nơi bạn để hàng.'
// Each case gives the name, whether puts are direct, the alerts expected at the worker's next
// visit, and what happens between clearing the shelf and that visit.
test.for<[string, boolean, string[], (made: Opened) => unknown]>([
  ['aren’t put', false, [notPut], () => {}],
  ['are put', false, [], put],
  ['are put directly', true, [], put],
  [
    'are refused',
    true,
    [maybePut(27)],
    (made) => {
      // Even a refusal leaves it open whether the goods were booked, so the worker is told to
      // check rather than that they are gone.
      made.zones.refusesNext = true
      return put(made)
    },
  ],
  [
    'get no answer',
    true,
    [maybePut(15)],
    (made) => {
      // The call fails with 1 carton and 3 bottles entered, so the later text speaks of 15 and not
      // of 27.
      made.replies.ConfirmAddProduct = null
      stepAt(made.screen, 'put').put.entry.lines[0]!.units[0]!.QUANTITY = 1
      return put(made)
    },
  ],
  [
    'turn out to be put',
    true,
    [],
    async (made) => {
      // The first put is booked without an answer. The second press finds that out, and then there
      // is nothing left to tell.
      made.replies.ConfirmAddProduct = lostAnswer
      await put(made)
      await put(made)
    },
  ],
  [
    'are left for others',
    false,
    [notPut],
    async (made) => {
      // Work on another pallet, even a finished put there, must not wipe out the notice about the
      // oil.
      await made.screen.leaveProduct()
      await made.toDates()
      await put(made)
    },
  ],
])('goods whose shelf was reported empty and that %s: told at their worker’s next visit, or not', async (given) => {
  const [, isOnline, told, end] = given
  const made = await withCleared(isOnline)
  const { app, device } = made
  await end(made)
  // Nothing is said during the visit itself, while the goods can still be put.
  expect(device.alerts.join()).not.toContain('không còn ghi nhận')
  const visits = []
  // A colleague's visit comes first and must neither show the notice nor use it up. The worker
  // concerned reads it once, and the second visit is silent.
  for (const user of ['1002', '1001', '1001']) {
    // Empties the device's own list, which is why each visit is stored as a copy.
    device.alerts.length = 0
    app.root.globals!.currentUser!.UserName = user
    made.open()
    await pass()
    visits.push([...device.alerts])
  }
  expect(visits).toEqual([[], told, []])
})

// The number is how often the screen asks before it gives up the goods: not at all when time
// passes, once for each way of leaving.
test.for<[string, number, (screen: AddProductLocationInventory_Alphabet_NewController) => unknown]>([
  ['half an hour', 0, () => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 60_000)],
  ['the arrow', 1, (screen) => screen.leaveProduct()],
  ['"QUAY LẠI"', 1, (screen) => screen.backToChoice()],
])('goods whose shelf was reported empty can still be put after %s', async ([, questions, meanwhile]) => {
  // The first case replaces the clock, which would otherwise stay wrong for the tests that follow.
  onTestFinished(() => void vi.restoreAllMocks())
  const { screen, toPut, give, device, push, world } = await opened()
  await toPut()
  stepAt(screen, 'put').put.entry.lines[0]!.units[0]!.QUANTITY = 1
  await screen.Accept()
  await give('IsNoneQuantity')
  // Declines to leave, so that the put stays open. The clock case asks nothing and leaves this
  // answer unused.
  device.answers = [2]
  await meanwhile(screen)
  expect(device.questions).toEqual(Array(questions).fill(expect.stringMatching(/đang cầm chưa được châm/)))
  await screen.Accept()
  await push()
  // The reserve shelf was cleared, so the 15 bottles show on the pick shelf and nowhere else.
  expect(serverStock(world, oil)).toEqual({ 'U01-01-01': 15 })
})

test('a refused direct put tells where the pallet goes if it was booked, and lowers the pallet only then', async () => {
  const { screen, toPut, sent, device } = await opened({ isOnline: true, refusesNext: true })
  await toPut()
  await screen.Accept()
  // After a refusal it isn't certain that nothing was booked, so the worker learns at once where a
  // pallet with goods left belongs.
  expect(device.alerts).toEqual([
    expect.stringMatching(/mở lại\.\nNếu đã ghi nhận và pallet còn hàng, hãy trả về kệ UR01-01-01\.$/),
  ])
  await screen.Accept()
  // Only the successful press asks for a shelf. The pallet held 60 and 24: the 27 come off the
  // first entry once, 60 - 27 = 33.
  expect(sent('SuggestLocationForPallet')).toMatchObject([{ listInputPalletBO: [{ QUANTITY: 33 }, { QUANTITY: 24 }] }])
})

test.for([
  [1, 'counts as booked', [27], { 'UR01-01-01': 84 }],
  [2, 'is sent again', [27, 20], { 'UR01-01-01': 64, 'U01-01-01': 20 }],
] as const)('a direct put without an answer: with button %i it %s', async ([button, , quantities, stock]) => {
  const { screen, toPut, replies, sent, device, world } = await opened({ isOnline: true })
  await toPut()
  // The call fails before the practice server sees it, so the stock stays at 84 whichever button
  // is pressed later.
  replies.ConfirmAddProduct = null
  await screen.Accept()
  delete replies.ConfirmAddProduct
  const [cartons, bottles] = stepAt(screen, 'put').put.entry.lines[0]!.units
  // 1 carton of 12 and 8 bottles make 20, so the second attempt can be told from the first one of
  // 27.
  Object.assign(cartons!, { QUANTITY: 1 })
  Object.assign(bottles!, { QUANTITY: 8 })
  // The changed quantity would need a reason, which isn't the matter here.
  screen.adjustment.allows = () => true
  device.answers = [button]
  await screen.Accept()
  // The question speaks of the 27 sent before, not of the 20 entered now, and shows the reserve
  // shelf before and after for the worker to judge by.
  expect(device.questions[0]).toMatch(/27 Chai .* UR01-01-01: trước khi châm 84, hiện còn 84\./)
  expect(sent('ConfirmAddProduct').map((body) => (body as { inputquantity: number }).inputquantity)).toEqual(quantities)
  expect(serverStock(world, oil)).toEqual(stock)
  expect(screen.step.at).toBe('return')
  // What comes off the pallet is the put that counts: 60 - 27 = 33 when the first is taken as
  // booked, 60 - 20 = 40 when the second is sent.
  expect(sent('SuggestLocationForPallet')).toMatchObject([
    { listInputPalletBO: [{ QUANTITY: 60 - quantities.at(-1)! }, { QUANTITY: 24 }] },
  ])
})

test('whether goods of a cleared shelf were put shows in what their pick shelf has of them', async () => {
  const made = await withCleared(true)
  const { screen, device } = made
  // These 5 are there beforehand and must not be mixed up with the goods in question, of which the
  // text counts 27.
  made.world.warehouse.put('U01-01-01', made.zones.processes[1]!.product, 5)
  made.replies.ConfirmAddProduct = lostAnswer
  await screen.Accept()
  await screen.Accept()
  // The reserve shelf was cleared and can't show whether anything left it, so the pick shelf is
  // named instead. Agreeing ends the task without a second request.
  expect(device.questions).toEqual([
    'Chưa rõ hệ thống đã ghi nhận lần châm 27 Chai Dầu mè 250 ml hay chưa. ' +
      'Theo hệ thống, kệ châm U01-01-01 hiện có 27. Bấm ĐỒNG Ý nếu đã ghi nhận, BỎ QUA để gửi lại.',
  ])
  expect([screen.step.at, made.sent('ConfirmAddProduct').length]).toEqual(['start', 1])
})

test('a direct put without an answer is not sent again when the question about it is closed, but asked about again; another product’s needs no question', async () => {
  const { screen, toPut, toDates, replies, sent, device, zones } = await opened({ isOnline: true })
  // Three puts follow without an answer: the kettle, the batteries from the same pallet, and the
  // oil after a new start.
  replies.ConfirmAddProduct = null
  await toPut(appliances)
  stepAt(screen, 'put').put.scanImei(zones.processes[2]!.imei!)
  await screen.Accept()
  // From the same pallet.
  await toDates()
  await screen.Accept()
  await screen.ReturnStep1()
  await toPut()
  await screen.Accept()
  delete replies.ConfirmAddProduct
  // Closing the question settles nothing: the put is neither sent again nor taken as booked, and
  // the step stays.
  device.answers = [0]
  await screen.Accept()
  expect([screen.step.at, sent('ConfirmAddProduct').length]).toEqual(['put', 3])
  await screen.Accept()
  // The same question comes back and is agreed to. Both questions are about the oil, and the
  // number of puts is still 3.
  expect([screen.step.at, sent('ConfirmAddProduct').length, device.questions.length]).toEqual(['return', 3, 2])
})

test('what a direct put has booked is not offered again offline', async () => {
  const { app, screen, toPut } = await opened({ isOnline: true, refusesNext: true })
  await toPut()
  const saved = app.use(SavedSuggestions)
  // A saved suggestion of 30, more than the 27 to be put, so that a rest remains to be seen.
  saved.write([{ ...stepAt(screen, 'put').take.row, QUANTITY: 30 }])
  await screen.Accept()
  // The refused put must leave the saved 30 alone. The next one is booked and lowers them to 30 -
  // 27 = 3.
  expect(saved.read()!.map(remainder)).toEqual([30])
  await screen.Accept()
  expect(saved.read()!.map(remainder)).toEqual([3])
})

test('a wait that is closed leaves the product, and the next press goes on without a second put', async () => {
  const { screen, toPut, world, device } = await opened()
  await toPut()
  world.received.isBehind = true
  // The put is recorded, but the screen waits for the server to catch up. settled returns without
  // waiting for the end of Accept.
  await settled(screen.Accept())
  screen.gate.dismiss()
  world.received.catchUp()
  await nextTry()
  // The goods are already on record, so leaving has nothing to warn of and asks no question.
  await screen.mayLeave()
  expect([screen.step.at, device.questions]).toEqual(['put', []])
  await screen.Accept()
  // 84 - 27 = 57: the second press went on to the return without booking the 27 again.
  expect([screen.step.at, serverStock(world, oil)]).toEqual(['return', { 'U01-01-01': 27, 'UR01-01-01': 57 }])
})

test.for([
  ['back', undefined],
  ['old', 'là vị trí cũ, bấm ĐỒNG Ý'],
  ['none', 'Không gợi ý được'],
  ['error', 'sau khi châm Máy chủ đang bận, bấm ĐỒNG Ý'],
] as const)('the return answer "%s" leads to the old shelf', async ([returnAnswer, question]) => {
  const { screen, toPut, device, world } = await opened({ isOnline: true, returnAnswer })
  await toPut()
  // Declines the first question; it is then asked again, and agreeing leads to the old shelf. That
  // is why two equal questions are expected, except for "back", which asks none.
  device.answers.push(2)
  await screen.Accept()
  expect(device.questions).toEqual(question ? Array(2).fill(expect.stringContaining(question)) : [])
  expect(stepAt(screen, 'return').rest).toMatchObject({ awaited: 'oldShelf', shelf: { symbol: 'UR01-01-01' } })
  await stepAt(screen, 'return').rest.CheckCharacter(true)
  expect([screen.step.at, serverStock(world, oil)]).toEqual(['start', { 'U01-01-01': 27, 'UR01-01-01': 57 }])
})

test('an empty shelf gets the pallet without a scan; giving up on it leads to the old shelf', async () => {
  const { screen, toPut, device, zones, sent } = await opened({
    isOnline: true,
    hasFixedPallets: true,
    returnAnswer: 'empty',
  })
  await toPut()
  await screen.Accept()
  // Set only after the put, so that the move to the empty shelf is what gets refused.
  zones.refusesNext = true
  device.answers.push(2)
  await stepAt(screen, 'return').rest.CheckCharacter(true)
  // The pallet keeps its code on the new shelf, and both of its entries are sent with it.
  const pallets = { FROMPACKAGENUMBER: 'PL25301', TOPACKAGENUMBER: 'PL25301', BATCHNO: null }
  expect(sent('ConfirmAddProduct')).toMatchObject([{ lstPutawayProductDetail: [{ FROMPACKAGENUMBER: 'PL25301' }] }])
  expect(sent('ConfirmReturnLocation')).toMatchObject([{ lstPutawayProductDetail: [pallets, pallets] }])
  expect(stepAt(screen, 'return').rest).toMatchObject({ awaited: 'oldShelf', shelf: { symbol: 'UR01-01-01' } })
})

/** An answer that has no list where there are no rows. */
async function nullForNone(answer: Response) {
  // The body can be read only once, so a new answer is built from the text. The old one is passed
  // along for its status and headers.
  const text = await answer.text()
  return new Response(text === '[]' ? '{"IsError":false}' : text.replace('"dtReturn":[]', '"dtReturn":null'), answer)
}

test('without a list for none, a pallet that serves nothing else is put and returned, and the last product was the last', async () => {
  const { screen, toPut, toTake, replies, device } = await opened({}, nullForNone)
  replies.SuggestLocationForPallet = { IsError: false, Data: null }
  await toPut()
  await screen.Accept()
  expect([screen.step.at, device.questions]).toEqual(['return', [expect.stringContaining('Không gợi ý được')]])
  replies.GetRequestStockProcessForUser = { IsError: false, t: null }
  await toTake(oils)
  expect(device.alerts.at(-1)).toBe('Không có sản phẩm cần châm. Vui lòng chọn khu khác!')
  // Here the list is present and says null, which means that there is nothing to refill. An answer
  // that leaves the list out was unreadable in the first test.
  replies.WHSRequestStockGetByStore = { IsError: false, Data: 'null' }
  await screen.start.initialise()
  expect(screen.start.ErrorMessage).toBe(nothingToRefill)
})

test.for([false, true])(
  'a rest whose move got no answer stays where it was booked; network lost: %s',
  async (isLost) => {
    const rewrite = isLost ? undefined : nullForNone
    const { screen, toPut, replies, zones, world, device, sent } = await opened({ isOnline: true }, rewrite)
    await toPut()
    await screen.Accept()
    // The getter runs when the move is requested: it books the move in the warehouse and then
    // fails the call, as when an answer is lost on its way back.
    Object.defineProperty(replies, 'ConfirmReturnLocation', {
      get() {
        for (const stock of world.warehouse.stock)
          if (stock.location.symbol === 'UR01-01-01') stock.location = zones.returnShelf
        // With the network gone the screen can't look up the old shelf either, so it can't find
        // out whether the move was booked.
        if (isLost) replies.WHSPutAwayProductByLocationID = null
        return null
      },
    })
    const { rest } = stepAt(screen, 'return')
    await rest.CheckCharacter(true)
    if (isLost) {
      // A further try has to stop at the lookup, since sending the move again could book it twice.
      await rest.CheckCharacter(true)
      expect([rest.awaited, device.alerts.at(-1)]).toEqual(['newShelf', wifiText])
      device.answers = [2]
      await screen.leaveProduct()
      // Leaving now names both shelves, as the pallet may be on record at either. splice empties
      // the list, so the check at the end sees only later questions.
      expect(device.questions.splice(0)).toEqual([expect.stringMatching(/^Chưa rõ.*UR01-01-01.*UR02-01-01/)])
      delete replies.WHSPutAwayProductByLocationID
      await rest.CheckCharacter(true)
    }
    // In both cases the move is sent once; the emptied old shelf is proof enough of it.
    expect([device.questions, sent('ConfirmReturnLocation').length]).toEqual([[], 1])
    expect([screen.step.at, device.alerts.at(-1)]).toEqual([
      'start',
      expect.stringContaining('tới kệ mới [ UR02-01-01 ]'),
    ])
  },
)

test('a rest counts as moved only when a try of its own has emptied the old shelf', async () => {
  const { screen, toPut, replies, world, device } = await opened({ isOnline: true })
  await toPut()
  await screen.Accept()
  const { rest } = stepAt(screen, 'return')
  // This move fails without being booked, and the old shelf still shows the goods afterwards.
  replies.ConfirmReturnLocation = null
  device.answers = [2]
  await rest.CheckCharacter(true)
  expect(device.questions).toEqual([expect.stringContaining(wifiText)])
  // A colleague takes it.
  for (const stock of world.warehouse.stock) if (stock.location.symbol === 'UR01-01-01') stock.quantity = 0
  await rest.CheckCharacter(true)
  // The shelf is empty now, but not through this worker's move, which was seen to have changed
  // nothing. So the screen reports the lack of stock and doesn't end the task.
  expect([screen.step.at, device.alerts.at(-1)]).toEqual(['return', expect.stringContaining('Không còn tồn trên kệ')])
})

test('an empty shelf can’t get a pallet of unknown code: the old shelf is offered', async () => {
  const { screen, toTake, zones, device, sent } = await opened({
    isOnline: true,
    hasFixedPallets: true,
    returnAnswer: 'empty',
  })
  // The vinegar's reserve shelf has no letter, so its pallet was never read.
  zones.processes[0]!.confirmed = 0
  await toTake(oils)
  await screen.BeginAddProduct()
  await screen.CheckCharacter(true)
  await screen.Accept()
  await stepAt(screen, 'return').rest.CheckCharacter(true)
  // Agreeing to the question leads to the old shelf, and no move may be sent without a pallet
  // code.
  expect(device.questions).toEqual([expect.stringMatching(/UR-SAN.*bấm ĐỒNG Ý để về vị trí cũ/)])
  expect([stepAt(screen, 'return').rest.awaited, sent('ConfirmReturnLocation')]).toEqual(['oldShelf', []])
})

test('the arrow asks before it gives up a put or the way to a suggested shelf, and only there', async () => {
  const { screen, toPut, toTake, device } = await opened({ isOnline: true })
  await toPut()
  // Declines once at the put and once on the way to the suggested shelf; the third question finds
  // no answer queued and is agreed to.
  device.answers = [2, 2]
  await screen.leaveProduct()
  await screen.Accept()
  await screen.leaveProduct()
  expect([screen.step.at, device.questions]).toEqual([
    'return',
    [expect.stringContaining('phải làm lại từ đầu'), expect.stringMatching(/UR01-01-01.*UR02-01-01/)],
  ])
  await screen.leaveProduct()
  expect(screen.step.at).toBe('start')
  await toTake(oils)
  await screen.leaveProduct()
  // Leaving at the take asks nothing, as no goods are in hand yet: the number of questions stays
  // at 3.
  expect([screen.step.at, device.questions.length]).toEqual(['start', 3])
})

test('whoever leaves while the rest is being moved reads that it may be booked', async () => {
  const { screen, toPut, replies, device } = await opened({ isOnline: true })
  await toPut()
  await screen.Accept()
  // The getter asks to leave in the middle of the call. It returns undefined, so the practice
  // server still answers the move as usual.
  Object.defineProperty(replies, 'ConfirmReturnLocation', { get: () => void screen.mayLeave() })
  await stepAt(screen, 'return').rest.CheckCharacter(true)
  expect(device.questions).toEqual([expect.stringMatching(/^Chưa rõ/)])
})

test('a product that is removed from its shelf is not returned; a failed read leaves nothing to count', async () => {
  const { screen, toTake, replies, sent } = await opened()
  // Leaves a count that may be open and skips the product anew, so that its shelf is read again
  // each time.
  const skip = () => {
    screen.leaveCount()
    return screen.IgnoreProduct()
  }
  await toTake(252)
  await skip()
  replies.GetPutAwatyProductOfLocationVer2 = null
  await skip()
  // After the failed read the list is empty; products of the read before must not stay there to be
  // counted.
  expect(screen.count.products).toEqual([])
  delete replies.GetPutAwatyProductOfLocationVer2
  await skip()
  await screen.count.RemoveProductOfLocationWhenScan(screen.count.products[0]!)
  expect(sent('BeforeStartStockCount')).toMatchObject([
    { ListRequestStockProcessBO: [{ RequestStockProcessID: 25006, ConfirmQuantity: -1 }] },
  ])
  // With the product gone from its shelf there is no pallet to bring back, so no shelf is asked
  // for.
  expect([screen.step.at, sent('SuggestLocationForPallet')]).toEqual(['start', []])
})

type Step = (screen: AddProductLocationInventory_Alphabet_NewController) => unknown
const tooOld = 'Quá 30 phút gợi ý châm hàng. Vui lòng nhận gợi ý châm hàng mới'
/**
 * Three endings for the same expiry: nothing in hand, goods taken but not put, and a rest on the
 * pallet. The last two name the shelf where the server still has the goods.
 */
const tooOldInHand = tooOld + '\nHàng chưa được ghi nhận châm: trả về kệ UR01-01-01.'
const tooOldRest = tooOld + '\nHàng còn lại trên pallet: trả về kệ UR01-01-01.'
test.for<[string, 'take' | 'put' | 'oldShelf' | 'newShelf', string, Step]>([
  ['a wrong letter', 'take', tooOld, (screen) => screen.CheckCharacter(false)],
  ['the product scan', 'take', tooOld, (screen) => screen.scanProduct('1')],
  ['the take', 'take', tooOld, (screen) => screen.BeginAddProduct()],
  [
    'the choice of another product',
    'put',
    tooOldInHand,
    (screen) => {
      screen.backToChoice()
      screen.scanProductChoicePickedProduct('1')
    },
  ],
  ['the put', 'put', tooOldInHand, (screen) => screen.Accept()],
  ['the move of the rest', 'newShelf', tooOldRest, (screen) => stepAt(screen, 'return').rest.CheckCharacter(true)],
  [
    'a wrong shelf for the rest',
    'oldShelf',
    tooOldRest,
    (screen) => stepAt(screen, 'return').rest.CheckCharacter(false),
  ],
  ['the return of the rest', 'oldShelf', tooOldRest, (screen) => stepAt(screen, 'return').rest.CheckCharacter(true)],
])('an expired suggestion ends at %s, and goods in hand go back to where the server has them', async (given) => {
  const [, from, told, step] = given
  // "back" leads to the old shelf at once, "stocked" to a suggested new one.
  const returnAnswer = from === 'oldShelf' ? 'back' : 'stocked'
  const { screen, toTake, toPut, device, sent } = await opened({ isOnline: true, age: 29, returnAnswer })
  await (from === 'take' ? toTake(oils) : toPut())
  if (from.endsWith('Shelf')) await screen.Accept()
  // The suggestion is 29 minutes old at first. Two minutes more pass the limit of 30, and only
  // after the steps that lead up to the case, which would otherwise end too early.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 120_000)
  onTestFinished(() => clock.mockRestore())
  await step(screen)
  // Ending the task loads the areas a second time, which is awaited before the step and alerts are
  // read.
  await passUntil(() => sent('WHSRequestStockGetByStore').length === 2)
  expect([screen.step.at, sent('ConfirmReturnLocation')]).toEqual(['start', []])
  expect(device.alerts.at(-1)).toBe(told)
})

test.for(['put', 'return'] as const)(
  'nobody is told to take goods back whose %s may be booked, as it got no answer',
  async (at) => {
    onTestFinished(() => void vi.restoreAllMocks())
    const { screen, toPut, replies, device } = await opened({ isOnline: true })
    const confirm = () => (at === 'put' ? screen.Accept() : stepAt(screen, at).rest.CheckCharacter(true))
    await toPut()
    if (at === 'return') await screen.Accept()
    for (const write of ['ConfirmAddProduct', 'ConfirmReturnLocation'])
      Object.defineProperty(replies, write, { get: () => (replies.WHSPutAwayProductByLocationID = null) })
    await confirm()
    expect([screen.step.at, device.alerts.at(-1)]).toEqual([at, expect.stringContaining(wifiText)])
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 60_000)
    await confirm()
    // The plain text without a shelf: told to take the goods back, the worker might return what is
    // already on record elsewhere.
    expect(device.alerts).toContain(tooOld)
  },
)

test('one that is too old when it comes tells both times, since the phone’s clock may be off', async () => {
  const { screen, toTake, device } = await opened({ age: 95 })
  await toTake(oils)
  // Too old on arrival, so the take step is never reached.
  expect(screen.step.at).toBe('start')
  expect(device.alerts).toEqual([
    expect.stringMatching(/^Quá 30 phút.*\nGiờ điện thoại: [\d:/ ]+\nGiờ gợi ý: [\d:/ ]+\n.*kiểm tra lại giờ/),
  ])
})

test('what was put isn’t offered again, although the page was left while the server had still to book it', async () => {
  const { screen, toPut, toTake, world } = await opened()
  await toPut()
  // The server receives the put but books it later. Accept is still waiting when the page is left.
  world.received.isBehind = true
  await settled(screen.Accept())
  await screen.ReturnStep1()
  await settled(toTake(oils))
  // The start waits as well, because an answer from the server now would offer the oil again.
  expect(screen.step.at).toBe('start')
  world.received.catchUp()
  await nextTry()
  // Once the server has booked the oil, the next product comes up.
  expect(stepAt(screen, 'take').take.row.PRODUCTNAME).toBe('Giấm gạo 500 ml')
})

test('the server works out priority shelves only once it has booked what was put', async () => {
  const { screen, toPut, sent, world } = await opened()
  await toPut()
  world.received.isBehind = true
  await settled(screen.Accept())
  await screen.ReturnStep1()
  await settled(screen.start.initialise('SUGGESTPRIORITYLOCATION'))
  // No request may go out while the put is outstanding, since it would be worked out from the
  // stock before the put. Exactly one follows afterwards.
  expect(sent('SuggestPriorityLocation')).toEqual([])
  world.received.catchUp()
  await nextTry()
  expect(sent('SuggestPriorityLocation')).toHaveLength(1)
})

test('a take that the shelf can’t give leaves the way to skip and count the product', async () => {
  const { screen, toTake, device } = await opened()
  await toTake(oils)
  await screen.CheckCharacter(true)
  const { take } = stepAt(screen, 'take')
  if (take.pallet) take.ScanPalletCode(take.pallet.code!)
  // Less stock than the take asks for, set by hand after the scan, as if the shelf had changed in
  // the meantime.
  take.goods.total.FROMLOCATIONINSTOCKQUANTITY = 1
  take.awaited = 'confirmation'
  await screen.BeginAddProduct()
  expect(device.alerts.at(-1)).toContain('không được lớn hơn tồn hệ thống [1]')
  // The screen falls back to awaiting the product and stays at the take, so the worker isn't stuck
  // at a confirmation that can't succeed.
  expect(stepAt(screen, 'take').take.awaited).toBe('product')
})
