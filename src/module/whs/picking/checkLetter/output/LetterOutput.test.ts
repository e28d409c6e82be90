/*
 * Drives the output steps of the letter picking page against a practice server: picked goods are
 * listed, a place is scanned, and the goods leave on a voucher, by a move, in a box, on a pallet
 * or by an ICT output. A test starts at `letterPicker`, often by way of `picked` and `listed`,
 * which load an order, tick its areas and list its goods. Queued answers can take the server's
 * place for single requests, after which the practice server answers again. Results are read at
 * both ends: alerts, questions and page state on the phone, and stock, vouchers and requests at
 * the server. A page from `open()` shows what outlasts a visit.
 */
import { expect, test, vi } from 'vitest'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { noPrinters } from '@/module/whs/shared/printing/PrinterChoice'
import { find } from '@practice/common/orders'
import { stepsOf } from '@practice/common/ReceivedWork'
import { occupiedBox } from '@practice/letterPicking/LetterStore'
import { createVoucher, Output, outputLines, type Voucher } from '@practice/picking/output'
import { Dispatch, specialOrders, type DispatchRule } from '@practice/qualityCheck/Dispatch'
import { answer } from '@tests/support/dialogs'
import { nextTry, pass } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { pickWhole, withLines } from '@tests/support/picking/pickedOrder'
import { lostAnswer } from '@tests/support/practiceApp'
import { serverStock } from '@tests/support/serverStock'
import { fillLocalStorage } from '@tests/support/storageFault'
import type { Servers } from '@tests/support/testApp'
import LineAreaDialog from '../../shared/output/LineAreaDialog.vue'
import { noPlace, type StoreKind } from '../../shared/output/OutputRun'
import type { BoxEnd } from '../boxes/BoxFilling'
import { isSwitchedOn, reusableCodes } from '../pallets/PalletSupply'
import { byLetter, byTap, type Profile } from '../profiles'

const nothingLeaves = 'Không có sản phẩm nào cần xuất.'

/** A picked order in a store with waiting lines. */
async function picked(order: string, ...rules: DispatchRule[]) {
  // One array under two names: what a test pushes here is what `answers` finds for
  // `CreateOutputVoucher`. Assigning a new array to that key would cut the two apart, so tests
  // push to this one, while they assign whole queues for other requests.
  const voucherAnswers: Servers[] = []
  /** Take the server's place at the next requests of each name. */
  const answers: Record<string, Servers[]> = { CreateOutputVoucher: voucherAnswers }
  const made = await letterPicker({
    // The last part of the URL is the key, and each call takes one entry off its queue. An absent
    // or used up queue, or an entry that returns undefined, leaves the request to the practice
    // server. With `[ends.answered, notReady]` the first call gets a real answer, the second is
    // told to wait, and the third is real again.
    instead: (url, request) => answers[url.split('/').at(-1)!]?.shift()?.(url, request),
    prepare(world) {
      withLines(world, ...rules)
      pickWhole(world, order)
    },
  })
  const { wayOut, pallets } = made.screen
  await made.job.scan(order)
  for (const area of made.job.areas.lstParentLocation) area.ISCHECK = true
  // Works on the first page unless another `wayOut` is passed. After `open()` the new one has to
  // be passed, as the scan would otherwise land on the output and line of the page before.
  function scanLine(symbol: string, { output, line } = wayOut) {
    output.outputLocation = symbol
    line.CheckLine()
  }
  // The order of the spreads counts: a name in `made` wins over the same name in `pallets`, and
  // the names written out win over both.
  return { ...pallets, ...made, wayOut, scanLine, voucherAnswers, answers, dispatch: made.world.use(Dispatch) }
}

/** The same, with its output on the page. */
async function listed(...order: Parameters<typeof picked>) {
  const made = await picked(...order)
  // Waits until the listing has ended. An order that asks for an area is therefore started with
  // `picked`, so that its test can answer the dialog while the listing is still pending.
  await made.wayOut.OutputProducts()
  return made
}

/** Runs a step with its pauses. */
async function through(step: Promise<unknown>) {
  // Lets time pass in pieces of 500 ms until the step has ended, for steps that pause on their own
  // and so can't simply be awaited. The step has to resolve, since nothing else sets `isDone`. Up
  // to 500 ms more than the step needs may pass.
  let isDone = false
  void step.then(() => (isDone = true))
  while (!isDone) await pass(500)
}

test('an area is asked for until one is chosen, and its goods may go to the line of another floor', async () => {
  const { app, world, device, wayOut, scanLine, asked, dispatch } = await picked(specialOrders.twoFloors)
  const asking = wayOut.OutputProducts()
  // An answer of 0 is no choice, so the same question opens again, and the next answer gives a
  // real area.
  await answer(app, LineAreaDialog, 0)
  await answer(app, LineAreaDialog, dispatch.main.area.id)
  await asking
  scanLine('IL01-01-02')
  expect(device.alerts).toEqual([expect.stringContaining('quét lại line chờ IL01-01-01 hoặc IL01-02-01')])
  // The line on the other floor is accepted although the area chosen was that of the main line.
  // The request then has to name the line that was scanned, `upstairs`, and not the one that
  // belongs to the chosen area.
  scanLine('IL01-02-01')
  await wayOut.leave()
  expect(asked('CreateOutputVoucher')).toMatchObject([
    { ToLocationID: dispatch.upstairs.id, strStoreIDs: ',1488,', traceid: expect.stringMatching(/./) },
  ])
  expect(serverStock(world, 'Xà bông sả')).toEqual({ 'H01-01-02': 295, 'IL01-02-01': 5 })
})

test('goods that are listed before an area is chosen are offered again when the question gets no answer', async () => {
  const { app, wayOut, answers } = await picked('SC2617000102')
  const { output } = wayOut
  const SuggestLine = { IsChoseParentLocation: true, ListParentLocation: [{ LocationID: 1, LocationSymbol: 'IL' }] }
  const goods = { ListOutputProduct: [{}], ListPackage: [{}], ListWarning: [{}] }
  // One reply that brings goods and the question for an area together. The dialog is then closed
  // without a value, so the goods must not count as loaded, while the one warning stays readable.
  answers.GetOutputProducts2 = [() => JSON.stringify({ IsError: false, ...goods, SuggestLine })]
  const asking = wayOut.OutputProducts()
  await answer(app, LineAreaDialog)
  await asking
  expect([output.isLoaded, output.listWarning.length]).toEqual([false, 1])
})

test('goods whose voucher was never made leave, although none are listed before an area is chosen', async () => {
  const { app, world, job, wayOut, scanLine, voucherAnswers, dispatch } = await picked(specialOrders.twoFloors)
  // The first request never reaches the server, so the first round ends without a voucher and the
  // second with one. The loop variable is the number expected after its round. Each round ticks
  // the areas and answers the question anew, as a picker would.
  voucherAnswers.push(ends.unsent)
  for (const vouchers of [0, 1]) {
    for (const area of job.areas.lstParentLocation) area.ISCHECK = true
    const asking = wayOut.OutputProducts()
    await answer(app, LineAreaDialog, dispatch.main.area.id)
    await asking
    scanLine('IL01-01-01')
    await wayOut.leave()
    expect(world.use(Output).vouchers).toHaveLength(vouchers)
  }
})

/** The server has to catch up before it lists what can leave. */
const notReady = () => JSON.stringify({ IsError: false, NONEXEC: true })

test('goods that can’t be listed yet leave past the check for over-picks, in the area that was chosen before', async () => {
  const { app, wayOut, scanLine, answers, voucherAnswers, asked, dispatch } = await picked(specialOrders.twoFloors)
  // The two queues interlock, with a check for over-picks before each listing. Check 1 and listing
  // 1 are real and lead to the question; check 2 is real and listing 2 is not ready; check 3, at
  // the next try, finds an over-pick. So the page waits for an approval with nothing loaded.
  answers.GetOutputProducts2 = [ends.answered, notReady]
  const overPicked = () => JSON.stringify({ IsError: false, Data: [{ TRANID: '1' }] })
  answers.GetWHSSyncWarning = [ends.answered, ends.answered, overPicked]
  const asking = wayOut.OutputProducts()
  const { id } = dispatch.main.area
  await answer(app, LineAreaDialog, id)
  await asking
  await nextTry()
  expect([wayOut.overPicks.awaitsApproval, wayOut.output.isLoaded]).toEqual([true, false])
  await wayOut.approve('1009')
  scanLine('IL01-01-01')
  // The voucher is put off too, which makes the page list once more by itself at the next try.
  voucherAnswers.push(() => JSON.stringify({ IsError: true, Message: 'NONEXEC' }))
  await wayOut.leave()
  await nextTry()
  expect(wayOut.output.isLoaded).toBe(true)
  // The first listing knows no area and sends 0. The chosen id goes with the three after it: the
  // one that wasn't ready, the one after the approval and the one after the voucher was put off.
  // `toMatchObject` compares the length of arrays as well, so a fifth listing would fail.
  const areas = [0, id, id, id].map((intParentLocationID) => ({ intParentLocationID }))
  expect(asked('GetOutputProducts2')).toMatchObject(areas)
})

test('a server that never gets ready is asked once a second, until the picker closes the dialog', async () => {
  const { screen, wayOut, answers, asked } = await picked('SC2617000102')
  // More entries than the test can use up, so that the server stays not ready throughout. One
  // request comes from the press and five from the seconds after it, which makes 6. Five more
  // seconds after the dialog is dismissed must leave it at 6.
  answers.GetOutputProducts2 = Array(99).fill(notReady)
  await wayOut.OutputProducts()
  for (let second = 0; second < 5; second++) await nextTry()
  const before = asked('GetOutputProducts2').length
  screen.gate.dismiss()
  await pass(5_000)
  expect([before, asked('GetOutputProducts2').length]).toEqual([6, 6])
})

test('goods that change their store all go to their line, ticked or not, without a voucher', async () => {
  const { world, wayOut, scanLine } = await listed(specialOrders.storeChange)
  // The tick is taken off one of two products, and both quantities, 2 and 5, still have to be
  // among the messages, since goods of this kind are not left to choice.
  wayOut.output.listOutputProduct[1]!.IsCheck = false
  scanLine('IL01-01-01')
  await wayOut.leave()
  // The last three messages are one move for each product and then the one that names the order.
  // The user is a text in the moves and a number in the last, and the comparison tells the two
  // apart.
  const moves = world.received.messages.slice(-3).map(({ message }) => stepsOf(message)[0]!.values)
  expect(moves).toMatchObject([
    { V_QUANTITY: 2, V_PUTAWAYUSER: '1001' },
    { V_QUANTITY: 5 },
    { I_VOUCHERCONCERN: specialOrders.storeChange, I_USERNAME: 1001 },
  ])
  expect([serverStock(world, 'Xà bông sả')['IL01-01-01'], world.use(Output).vouchers]).toEqual([5, []])
})

test.each([
  ['that change their store', specialOrders.storeChange, 'testLine'],
  ['for a standby location', 'SC2617000102', 'packageDelivery'],
] as const)('goods %s stay where they are while the page has lost that place', async (_, order, kind) => {
  const { device, job, wayOut, scanLine, queued } = await listed(order)
  // A `testLine` output is reached by scanning its line. For the standby case the getter `kind` is
  // replaced, so that the same order takes the other way out. Both ways need `OutputLocationID`,
  // and without it they must alert and queue nothing.
  if (kind === 'testLine') scanLine('IL01-01-01')
  else vi.spyOn(wayOut.output, 'kind', 'get').mockReturnValue(kind)
  wayOut.standby.location = { id: 1, symbol: 'S01-01-01' }
  job.OutputLocationID = undefined
  await wayOut.leave()
  expect([device.alerts.at(-1), await queued()]).toEqual([expect.stringContaining('Không tìm thấy khu vực O1'), []])
})

test('a move that could not be stored after its voucher is still due on the next visit, and only once', async () => {
  const { open, world, wayOut, scanLine, failStorageOnce, push } = await listed('SC2617000102', 'phoneMoves')
  // Each call opens the page anew, so `unmoved` comes from what the phone has stored and not from
  // the memory of the first page.
  const reopened = () => open().wayOut.toLine
  scanLine('IL01-01-01')
  // Makes the next attempt to store fail, so it has to stand right before the step whose storing
  // is meant. The voucher is made at the server by then, and only the move is missing.
  failStorageOnce()
  await wayOut.leave()

  const toLine = reopened()
  expect(toLine.unmoved?.rows).toHaveLength(2)
  // With unmoved goods this only makes up for the move: the voucher count stays at 1. After it
  // neither this page nor one opened anew may find anything due, or the 5 would reach the line a
  // second time.
  await toLine.CreateOutputVoucherAndChangeLocation()
  await push()
  expect([toLine.unmoved, reopened().unmoved, world.use(Output).vouchers.length]).toEqual([null, null, 1])
  expect(serverStock(world, 'Xà bông sả')).toEqual({ 'H01-01-02': 295, 'IL01-01-01': 5 })
})

test('a full phone has room for such a move, as it is kept only once', async () => {
  const { device, wayOut, scanLine, failStorageOnce } = await listed('SC2617000102', 'phoneMoves')
  const { localStorage } = device
  // Bound before it is replaced, as the replacement still has to write through the real method and
  // that needs its own `this`.
  const setItem = localStorage.setItem.bind(localStorage)
  localStorage.setItem = (key, value) => {
    // Counts the `"messages` keys that storage would hold after this write. The values are JSON
    // texts inside JSON, so their quotes are escaped, but the searched characters still occur in
    // them. One occurrence gives two pieces and is allowed; a second one gives three and counts as
    // a full phone.
    const both = JSON.stringify({ ...localStorage.content, [key]: value }).split('"messages').length > 2
    if (both) throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
  }
  scanLine('IL01-01-01')
  failStorageOnce()
  await wayOut.leave()
  expect(localStorage.content).toHaveProperty('unmovedGoods')
})

/**
 * The order matters: stocks and vouchers are compared in it. The picked quantities are 2 of the
 * first and 5 of the second, hence the `[2, 5]` in the tests below.
 */
const both = ['Nước giặt 3 kg', 'Xà bông sả']
const [detergent, soap] = both as [string, string]

/** How a request for a voucher ends. */
const ends = {
  // Fails before the practice server sees the request, so no voucher exists. To the phone this
  // looks much like `lost`, which is why it can't tell the two apart and has to find out later.
  unsent: () => new Response('', { status: 504 }),
  // The server does its work and makes the voucher, but the phone never reads the answer.
  lost: () => lostAnswer,
  refused: () => JSON.stringify({ IsError: true, Message: 'Không có quyền' }),
  // Undefined hands the request on to the practice server. It serves as a filler in a queue when
  // only a later request is to go wrong.
  answered: () => undefined,
} satisfies Record<string, Servers>

/** Presses the button for each of these, such as "soap lost": what is ticked, and how the request ends. */
async function ask({ wayOut, scanLine, voucherAnswers }: Awaited<ReturnType<typeof listed>>, requests: string[]) {
  for (const request of requests) {
    const [ticked, end] = request.split(' ') as ['soap' | 'both', keyof typeof ends]
    // Sets the tick of each listed line anew, so nothing carries over from the request before:
    // "soap lost" after "both lost" leaves the detergent unticked.
    for (const line of wayOut.output.listOutputProduct) line.IsCheck = ticked === 'both' || line.ProductName === soap
    // Queued just before the press, so that this answer meets this request and not an earlier one.
    voucherAnswers.push(ends[end])
    scanLine('IL01-01-01')
    await wayOut.leave()
  }
}

/** The next visit of the page: everything listed leaves, until there is no more. */
async function outputRest({ open, scanLine, push }: Awaited<ReturnType<typeof listed>>) {
  const { config, job, wayOut } = open()
  // A page that was just opened loads its settings in its own time. The order is scanned only once
  // they are there.
  await vi.waitUntil(() => config.isStorePackageTool)
  await job.scan('SC2617000102')
  for (let time = 0; time < 3; time++) {
    job.areas.lstParentLocation[0]!.ISCHECK = true
    await wayOut.OutputProducts()
    // A round without a list is not the end. The listing may just have settled a move that was
    // still due, and a later round can list goods that remain. The areas are ticked in each round
    // for the same reason.
    if (!wayOut.output.isLoaded) continue
    scanLine('IL01-01-01', wayOut)
    await wayOut.leave()
  }
  // Moves wait in the phone's queue. They have to be sent before the stock at the server can be
  // compared.
  await push()
}

// Each row has what the server really did, the requests in order, and the vouchers that must exist
// after the next visit, in the order they were made. After "soap lost" and "both lost" the soap is
// on the first voucher and the detergent alone on the second: no product may be on two.
test.for<[string, requests: string[], vouchers: string[][]]>([
  ['none was made', ['both unsent'], [both]],
  ['the first was made, with more goods', ['both lost', 'soap refused'], [both]],
  ['the first was made, with more goods, and the second never arrived', ['both lost', 'soap unsent'], [both]],
  ['the second was made, with more goods', ['soap unsent', 'both lost'], [both]],
  ['the first was made, with fewer goods', ['soap lost', 'both lost'], [[soap], [detergent]]],
  ['two were made', ['soap lost', 'both answered', 'both lost'], [[soap], [detergent]]],
])('goods whose voucher got no answer leave once, whatever is ticked next: %s', async ([, requests, vouchers]) => {
  const made = await listed('SC2617000102', 'phoneMoves')
  const { world } = made
  await ask(made, requests)
  await outputRest(made)
  const namesOf = ({ lines }: Voucher) => lines.map(({ product }) => product.name)
  expect(world.use(Output).vouchers.map(namesOf)).toEqual(vouchers)
  // The second half of the rule: vouchers alone don't show a move made twice. Moved once, the line
  // holds 2 and 5; moved again after the lost answer it would hold more, and with no move at all
  // nothing.
  expect(both.map((name) => serverStock(world, name)['IL01-01-01'])).toEqual([2, 5])
})

test.for([[['both refused']], [['both unsent', 'soap answered']]])(
  'goods that someone else has output after %j are not moved again',
  async ([requests]) => {
    const made = await listed('SC2617000102', 'phoneMoves')
    const { world, device } = made
    await ask(made, requests!)
    // Drops the alerts of the first visit, so that the comparison at the end covers only what the
    // next one says.
    device.alerts.length = 0
    // User 1002 outputs what is left, directly at the server and past this phone. The phone may
    // still remember its own requests, and must not take this colleague's voucher for its own and
    // move the goods again.
    createVoucher(world, '1002', 'IL01-01-01', outputLines(find(world.orders, 'SC2617000102')).ListOutputProduct)
    await outputRest(made)
    expect(both.map((name) => serverStock(world, name)['IL01-01-01'])).toEqual([2, 5])
    // The rounds of the next visit may each give the same alert. The sets ignore how often it came
    // and only make sure that there was no other.
    expect(new Set(device.alerts)).toEqual(new Set([nothingLeaves]))
  },
)

test('such a move that could not be stored is due the next time', async () => {
  const made = await listed('SC2617000102', 'phoneMoves')
  await ask(made, ['both lost'])
  // Hits the first storing of the next visit, where the move that is due would be kept. A later
  // round of the same visit has to find it again, so the 5 still reach the line, and only once.
  made.failStorageOnce()
  await outputRest(made)
  expect(serverStock(made.world, soap)).toEqual({ 'H01-01-02': 295, 'IL01-01-01': 5 })
})

test('a move that the end of the app kept from the queue is due the next time, also when more was picked since', async () => {
  const made = await listed('SC2617000102', 'phoneMoves')
  const queue = vi.spyOn(made.app.use(OfflineAppService), 'PushMessageMulti')
  // A promise that never settles stands for an app that ends after the voucher was made and before
  // its move was in the queue. It applies to one call, so the next visit can queue as usual.
  queue.mockReturnValueOnce(new Promise(() => {}))
  // Not awaited, as the press would wait for that promise without end. The call of the spy is the
  // sign that the voucher has been answered and the move was about to be queued.
  void ask(made, ['both answered'])
  await vi.waitUntil(() => queue.mock.calls.length > 0)
  // In no package: only what was on the voucher is to move.
  for (const line of find(made.world.orders, 'SC2617000102')[0]!.lines) line.requested = line.picked += 3
  await outputRest(made)
  // By now 3 more of each product are picked, so the order holds 5 and 8. The numbers at the line
  // have to be those of the voucher, 2 and 5, and not what the order shows on the next visit.
  expect(both.map((name) => serverStock(made.world, name)['IL01-01-01'])).toEqual([2, 5])
})

test.for([
  ['are moved', 'both lost', [], 5],
  ['are listed', 'both unsent', [2, 5], undefined],
] as const)(
  'before an order ends, goods whose voucher got no answer %s: %s',
  async ([, request, quantities, atLine]) => {
    const made = await listed('SC2617000102', 'phoneMoves')
    await ask(made, [request])
    const { job, orderEnd, wayOut } = made.open()
    await job.scan('SC2617000102')
    // The first press keeps the order on the page, because a request without an answer has to be
    // settled first. If the voucher was made, the goods are moved and nothing is listed; if not,
    // they are listed to leave. The second press then ends the order.
    await orderEnd.ClearAll()
    expect([job.code, wayOut.output.listOutputProduct.map(({ Quantity }) => Quantity)]).toEqual([
      'SC2617000102',
      quantities,
    ])
    await made.push()
    // Undefined means that the line has no entry for the soap: goods that were merely listed have
    // not moved. With a lost answer the 5 are there, although nobody scanned the line on this
    // visit.
    expect(serverStock(made.world, soap)['IL01-01-01']).toBe(atLine)
    await orderEnd.ClearAll()
    expect(job.code).toBe('')
  },
)

test.for<[string, order: string, hold: (made: Awaited<ReturnType<typeof listed>>) => unknown]>([
  ['is refused', '', ({ answers }) => (answers.GetOutputProducts2 = [ends.refused])],
  ['gets no answer', 'SC2617000102', ({ answers }) => (answers.GetOutputProducts2 = [ends.unsent])],
  [
    'waits for an approval',
    '',
    ({ answers }) => (answers.GetWHSSyncWarning = [() => JSON.stringify({ IsError: false, Data: [{}] })]),
  ],
  [
    'waits for seals',
    '',
    ({ screen, boxes }) => {
      // Switches seals on and gives the order a filled box without any, so that the goods are held
      // up for seals.
      screen.settings.IsActiveSealPackage = true
      boxes.boxnumberID = 'TXL1600001'
      boxes.UpdateWeightAndVolumeForPackage({ weight: 1, volume: 1 }, 'SC2617000102')
    },
  ],
])('after that list %s the next press leaves the order "%s" on the page', async ([, order, hold]) => {
  const made = await listed('SC2617000102', 'phoneMoves')
  await ask(made, ['both lost'])
  hold(made)
  // The first press runs into the obstacle. The second may end the order, unless the listing got
  // no answer: then it is still unknown whether goods are to move, and the order stays.
  for (let press = 0; press < 2; press++) await made.screen.orderEnd.ClearAll()
  expect(made.job.code).toBe(order)
})

test.for([
  ['the server has to catch up', () => JSON.stringify({ IsError: true, Message: 'NONEXEC' })],
  ['the answer is lost', ends.lost],
] as const)('goods that have passed their check leave without another one when %s', async ([, end]) => {
  const order = 'SC2617000102'
  const made = await listed(order, 'pallets')
  const { world, device, handOff, scanLine, voucherAnswers, dispatch, push } = made
  await handOff.PalletQC(true)
  await through(handOff.CreatePalletCode())
  await push()
  made.screen.leave()
  // The check is passed at the server while no page is open, so the next visit learns of it only
  // through `QCDone`.
  dispatch.pallets[0]!.hasPassed = true

  const { config, job, wayOut, pallets } = made.open()
  await vi.waitUntil(() => config.isStorePackageTool)
  await job.scan(order)
  await pallets.handOff.QCDone()
  voucherAnswers.push(end)
  // The number of vouchers expected after each press. When the server has to catch up there is
  // none after the first press and one after the second. When the answer is lost the first press
  // has made it already, and the second must not add another. Neither press may hold the goods for
  // a new check.
  for (const vouchers of [Number(end === ends.lost), 1]) {
    scanLine('IL01-01-01', wayOut)
    await wayOut.leave()
    await pass(5_000)
    expect([world.use(Output).vouchers.length, pallets.handOff.holdsOutput]).toEqual([vouchers, false])
  }
  expect([wayOut.output.isLoaded, pallets.codes.PalletCode]).toEqual([false, ''])
  // No area is ticked on this visit. This alert would mean that goods which passed their check
  // were sent back through the choice of areas.
  expect(device.alerts).not.toContain('Vui lòng chọn khu lấy hàng.')
})

test('on the next visit an order on a pallet whose voucher got no answer is picked on', async () => {
  const order = 'SC2617000102'
  const made = await listed(order, 'pallets')
  const { open, world, device, handOff, codes, wayOut, scanLine, voucherAnswers, dispatch } = made
  // Asks for 3 more than were picked, so that there is something left to pick once the pallet is
  // gone.
  find(world.orders, order)[0]!.lines[0]!.requested += 3
  dispatch.pallets.push({ code: 'PL1', order, user: '1001' })
  codes.CachePalletCode('PL1')
  handOff.enter('none')
  scanLine('IL01-01-01')
  voucherAnswers.push(() => lostAnswer)
  await wayOut.leave()

  const next = open()
  await vi.waitUntil(() => next.config.isStorePackageTool)
  device.answers = [2]
  await next.job.scan(order)
  // The first try to pick on is held by the pallet, the output then finds that the voucher was
  // made, and the second try gets through. The alerts compared below belong to these steps; the
  // one cut off by `slice(1)` is from the visit before.
  for (const step of [next.goPicking, next.wayOut.OutputProducts, next.goPicking]) {
    next.job.areas.lstParentLocation[0]!.ISCHECK = true
    await step()
  }
  expect(next.walk.run.infoProduct?.Quantity).toBe(3)
  expect(device.alerts.slice(1)).toEqual([
    expect.stringContaining('Bạn đã in Pallet chứa hàng [PL1]'),
    expect.stringContaining('Phiếu xuất đã được tạo'),
  ])
})

test('the goods of a shop that opens go only to a line of its zone that the server knows and agrees to', async () => {
  const { world, device, wayOut, answers } = await listed('SC2617000105')
  // `Data` is a JSON text inside the JSON reply, so it is parsed a second time. The id of 0 is
  // what makes the scan end in the alert that the place was not found.
  const unknown = JSON.stringify({ IsError: false, Data: '[{"LOCATIONID":0,"ZONETYPE":10}]' })
  answers.GetLocationBySymbolAppOffline = [ends.answered, () => unknown]
  answers.LineInsert = [ends.refused]
  // Each round fails one step later than the last. The first line is of the wrong zone, the second
  // lookup knows no such line, the third is found but its entry is refused, and the fourth goes
  // through. Each failed round adds two alerts, its reason and `noPlace`, because `leave` has no
  // line to use.
  for (const symbol of ['IL01-01-02', 'EL01-01-03', 'EL01-01-03', 'EL01-01-03']) {
    wayOut.output.outputLocation = symbol
    await wayOut.line.InsertLine()
    await wayOut.leave()
  }
  expect(device.alerts).toEqual([
    'Siêu thị khai trương vui lòng quét Line chờ khai trương',
    noPlace,
    expect.stringContaining('Không tìm thấy vị trí EL01-01-03'),
    noPlace,
    'Không có quyền',
    noPlace,
    'Tạo phiếu xuất thành công.',
  ])
  expect(serverStock(world, 'Xà bông sả')).toEqual({ 'H01-01-02': 295, 'EL01-01-03': 5 })
})

test('a line counts for the order that it was scanned for, also after a reload of the order', async () => {
  const { job, wayOut, scanLine } = await listed('SC2617000102')
  scanLine('IL01-01-01')
  // Ticks and lists as a picker would before reading, so that the proof is judged with the goods
  // of the current order on the page.
  const isProved = async () => {
    job.areas.lstParentLocation[0]!.ISCHECK = true
    await wayOut.OutputProducts()
    return wayOut.line.isProved
  }
  await job.reload()
  expect(await isProved()).toBe(true)
  job.clear()
  await job.scan('SC2617000107')
  expect(await isProved()).toBe(false)
})

test('the scan of a chosen line stays while its entry gets no answer', async () => {
  let isDown = true
  const { job, screen } = await letterPicker({
    prepare(world) {
      withLines(world)
      pickWhole(world, 'SC2617000105')
    },
    instead: (url) => (isDown && url.endsWith('/LineInsert') ? new Response('', { status: 504 }) : undefined),
  })
  const { output, line } = screen.wayOut
  await job.scan('SC2617000105')
  job.areas.lstParentLocation[0]!.ISCHECK = true
  await screen.wayOut.OutputProducts()
  output.outputLocation = 'EL01-01-03'
  await line.InsertLine()
  // The symbol stays in its box while the line isn't proved, so the second `InsertLine` works
  // without another scan.
  expect([output.outputLocation, line.isProved]).toEqual(['EL01-01-03', false])
  isDown = false
  await line.InsertLine()
  expect(line.isProved).toBe(true)
})

test('all has left once the phone has moved it, and the history is told of a product in no package', async () => {
  const { world, wayOut, scanLine, dispatch } = await listed('SC2617000102', 'phoneMoves')
  const chosen = wayOut.output.listOutputProduct.map(({ ProductID }) => ProductID.trim())
  // Takes the last package away, so that one of the chosen products is in none. The history gets
  // two JSON lists, which then differ: one has the ids of both chosen products, the other that of
  // the first alone. The ids are trimmed because they may come padded.
  wayOut.output.lstPackageDetail.pop()
  scanLine('IL01-01-01')
  await wayOut.leave()
  await vi.waitUntil(() => dispatch.history.length > 0)
  const lists = [chosen, [chosen[0]]].map((ids) => JSON.stringify(ids))
  expect(dispatch.history).toMatchObject([
    { listParameters: ['SC2617000102', world.use(Output).vouchers[0]!.code, '1488', '1001', ...lists] },
  ])
  expect(wayOut.output.hasLeft).toBe(true)
})

test('the history names no voucher of the order before for goods that leave without one', async () => {
  const { world, job, wayOut, scanLine, dispatch } = await listed('SC2617000102')
  // The soap stays behind, so the first order leaves a voucher without it. The 5 at the line in
  // the end can therefore only come from the second order, which leaves without a voucher and must
  // not write the first one's code into the history.
  wayOut.output.listOutputProduct[1]!.IsCheck = false
  scanLine('IL01-01-01')
  await wayOut.leave()
  job.clear()
  pickWhole(world, specialOrders.storeChange)
  await job.scan(specialOrders.storeChange)
  for (const area of job.areas.lstParentLocation) area.ISCHECK = true
  await wayOut.OutputProducts()
  scanLine('IL01-01-01')
  await wayOut.leave()
  expect([serverStock(world, 'Xà bông sả')['IL01-01-01'], dispatch.history]).toEqual([5, []])
})

test.for([
  [[2], 0, /^\[EXISTED].*App tự load lại dữ liệu vui lòng xuất lại!$/],
  [[], 0, new RegExp(`^${nothingLeaves}$`)],
  [[], 1, /^\[EXISTED].* đã được xuất$/],
] as const)('when goods were output meanwhile, %j are listed again, and %i missing', async ([left, missing, text]) => {
  const { world, device, job, wayOut, scanLine } = await listed('SC2617000102')
  // As the list leaves them.
  for (const area of job.areas.lstParentLocation) area.ISCHECK = false
  const { lines } = find(world.orders, 'SC2617000102')[0]!
  // Outputs the lines past those that are to be left, behind the page's back: with `[2]` the first
  // line stays and the second is gone, with `[]` both are gone.
  for (const line of lines.slice(left.length)) line.output = line.picked
  // With 1 the first line asks for one more than was picked. There is nothing to leave then, but
  // the order isn't complete either, and the alert differs from that for an order that has nothing
  // left at all.
  lines[0]!.requested += missing
  scanLine('IL01-01-01')
  await wayOut.leave()
  expect(device.alerts).toEqual([expect.stringMatching(text)])
  expect(wayOut.output.listOutputProduct.map(({ Quantity }) => Quantity)).toEqual(left)
})

test('the countdown repeats without a network and ends with the check; until the pallet has left nothing is picked', async () => {
  const { app, device, screen, handOff, dispatch, push } = await listed('SC2617000102', 'pallets', 'alwaysQC')
  await through(handOff.CreatePalletCode())
  await push()
  app.root.IsOnline = false
  // Long enough for the countdown to end once without a network, which gives the first alert in
  // place of a visit to the QC tool.
  await pass(5_000)
  app.root.IsOnline = true
  await handOff.QCDone()
  dispatch.pallets[0]!.hasPassed = true
  await handOff.QCDone()
  // Long enough for several countdowns. That neither a visit nor another alert follows shows that
  // the passed check has stopped them. The pallet still holds picking, though, until it has left.
  await pass(20_000)
  await screen.goPicking()
  expect(device.visits).toEqual([])
  expect(device.alerts).toEqual([
    expect.stringContaining('Chỉ chuyển sang tool QC khi có mạng!'),
    'Hiện tại Pallet PL17000001  vẫn chưa QC. Vui lòng QC để tiếp tục',
    expect.stringContaining('Bạn đã in Pallet chứa hàng [PL17000001]'),
  ])
})

test('the QR code of a pallet shows half a second after its record is stored, and the countdown waits until that is sent', async () => {
  const { app, handOff, queued } = await listed('SC2617000102', 'pallets')
  await handOff.PalletQC(true)
  void handOff.CreatePalletCode()
  await vi.waitUntil(async () => (await queued()).length > 0)
  // Read twice: half a second after the record is stored the stage shows, but the page is still
  // covered and the countdown stands at 0. Two seconds later the cover is gone and the countdown
  // runs, at 4.
  const seen = () => [handOff.stage, handOff.page.counttimedirection, app.working.count]
  await pass(500)
  expect(seen()).toEqual(['checking', 0, 1])
  await pass(2_000)
  expect(seen()).toEqual(['checking', 4, 0])
})

test('a fixed pallet that is in use is not taken from the list; a picker who confirms checks is held also without QC', async () => {
  const { handOff, codes, steps, dispatch } = await listed('SC2617000102', 'pallets', 'fixedPallets', 'confirmsQC')
  await handOff.CancelQC()
  // This code is in use, so choosing it has to leave no trace: no code on the page, none
  // remembered for the order and no pallet at the server. The free one after it is taken.
  await handOff.PrintPalletCodeSelected('PLCD0009')
  expect([codes.PalletCode, codes.lastOf('SC2617000102'), dispatch.pallets]).toEqual(['', undefined, []])
  await through(handOff.PrintPalletCodeSelected('PLCD0001'))
  // The first message has two steps: the record of the pallet, whose parameter is a JSON text, and
  // the queue entry, which joins order and pallet with a hyphen, as in `SC2617000102-PLCD0001`.
  const [[record, queue] = []] = await steps()
  expect(JSON.parse(String(record!.values.I_PARAM))).toMatchObject({
    strPalletNumber: 'PLCD0001',
    intReCycle: 1,
    intPackageType: 5,
  })
  expect([queue!.values.I_VOUCHERCONCERN, handOff.stage]).toEqual(['SC2617000102-PLCD0001', 'checking'])
})

test('a pallet that was taken again isn’t told of as such once another order brings its own', async () => {
  const { screen, job, handOff, codes, steps } = await listed('SC2617000102', 'pallets')
  codes.CachePalletCode('PL1')
  job.clear()
  await job.scan('SC2617000107')
  await handOff.CancelQC()
  // Choosing PL2 from the list marks it as a pallet that is taken again. Back at the first order
  // PL1 comes from the phone's memory, and its record has to say 0 in `intReCycle`, so the mark
  // must not outlive the order it was set for.
  await handOff.PrintPalletCodeSelected('PL2')
  await screen.printers.close()
  job.clear()
  await job.scan('SC2617000102')
  await through(handOff.PalletQC(true))
  const [[record] = []] = await steps()
  expect(JSON.parse(String(record!.values.I_PARAM))).toMatchObject({ strPalletNumber: 'PL1', intReCycle: 0 })
})

test('a pallet that is handed to QC while local storage is full is queued once, and its code shows', async () => {
  const { device, handOff, codes, steps } = await listed('SC2617000102', 'pallets')
  fillLocalStorage(device)
  await handOff.PalletQC(true)
  await through(handOff.CreatePalletCode())
  // With no room in local storage the code can't be kept there, but it has to show all the same,
  // and the failure must not lead to a second message.
  expect([codes.PalletCode, handOff.stage, (await steps()).length]).toEqual(['PL17000001', 'checking', 1])
})

test('two taps on a fixed pallet hand it over once, and in the way that was chosen', async () => {
  const { handOff, steps, asked } = await listed('SC2617000102', 'pallets', 'fixedPallets')
  await handOff.CancelQC()
  // Both taps start before either has ended, and the numbers merely count them. One message and
  // one printed entry must result. The stage `none` shows that the choice made by `CancelQC` held,
  // as a pallet bound for QC would be at `checking`.
  await through(Promise.all([1, 2].map(() => handOff.PrintPalletCodeSelected('PLCD0001'))))
  expect([(await steps()).length, asked('WHSPakagePrintedInsert').length, handOff.stage]).toEqual([1, 1, 'none'])
})

test('the older page has no choice of a pallet, and says each time where to go on', async () => {
  const { app, device, job, screen } = await letterPicker({
    profile: byTap,
    prepare(world) {
      withLines(world, 'pallets', 'alwaysQC')
      pickWhole(world, 'SC2617000102')
    },
  })
  await job.scan('SC2617000102')
  job.areas.lstParentLocation[0]!.ISCHECK = true
  await screen.wayOut.OutputProducts()
  // Listing again has to repeat the hint, so it is expected twice, and no dialog may be left open
  // on a page that has no place for a choice of pallets.
  await screen.wayOut.listAgain()
  const hint = expect.stringContaining('Vui lòng mở lệnh chia bằng tool')
  expect([device.alerts, app.questions.open]).toEqual([[hint, hint], []])
})

test('the older page has no box for a pallet’s code, and brings goods without to the one line that it shows', async () => {
  const order = specialOrders.twoFloors
  const { device, job, screen, asked } = await letterPicker({
    profile: byTap,
    rules: ['palletCheck'],
    prepare(world) {
      withLines(world)
      pickWhole(world, order)
      const dispatch = world.use(Dispatch)
      dispatch.pallets.push({ code: 'PL1', order, user: '1001' })
      // The suggestion is made with the real method first and only then is the method replaced.
      // The new one keeps the main line at the top and drops it from the list of floors, so the
      // scan of `IL01-01-01` passes only if the page goes by the line at the top.
      const [main, upstairs] = dispatch.suggestOnFloors(1).ListSuggestMultiFloor!
      dispatch.suggestOnFloors = () => ({ ...main, ListSuggestMultiFloor: [upstairs!] })
    },
  })
  const { wayOut, pallets } = screen
  await job.scan(order)
  pallets.codes.CachePalletCode('PL1')
  job.areas.lstParentLocation[0]!.ISCHECK = true
  await wayOut.OutputProducts()
  wayOut.output.outputLocation = 'IL01-01-01'
  wayOut.line.CheckLine()
  await wayOut.leave()
  expect([device.alerts, asked('CreateOutputVoucher').length]).toEqual([['Tạo phiếu xuất thành công.'], 1])
})

test('a label that was never printed, or a record that was not stored, lets no goods leave', async () => {
  const { screen, handOff, queued, failStorageOnce } = await listed('SC2617000102', 'pallets')
  await handOff.CancelQC()
  await handOff.CreatePalletCode()
  await screen.printers.SelectPrint('Máy in đang tắt')
  // The printer was off, so there is no label on the pallet, and the stage has to remain `label`
  // whatever is pressed.
  await through(handOff.CancelQC())
  expect(handOff.stage).toBe('label')
  await handOff.CreatePalletCode()
  // The label is printed this time, but the record of the pallet can't be stored. Nothing is
  // queued, so the goods have to stay held as well.
  failStorageOnce()
  await screen.printers.SelectPrint('Máy in kho A')
  expect([handOff.holdsOutput, await queued()]).toEqual([true, []])
})

test('the label of a pallet leaves its store empty when the order names none', async () => {
  const { job, screen, handOff, requests } = await listed('SC2617000102', 'pallets')
  Object.assign(job.listSO[0]!, { StoreID: null, StoreName: null })
  await handOff.CancelQC()
  await handOff.CreatePalletCode()
  await through(screen.printers.SelectPrint('Máy in kho A'))
  const label = requests.find(({ url }) => url.includes('/GetPrintDataPalletCode'))
  // The search parameter has to be an empty text. A null put into a URL unguarded would be sent as
  // the word "null" and end up on the label.
  expect(new URL(label!.url).searchParams.get('strStoreName')).toBe('')
})

test('a voucher is told of once, although there is no printer for its papers, and all has left with it', async () => {
  const { device, job, screen } = await letterPicker({
    prepare: (world) => pickWhole(world, 'SC2617000102'),
    // Both kinds of request for printers get an empty list, itself a JSON text in the reply. The
    // goods are out regardless, so the voucher is told of after the hint about printing, and the
    // next listing says only that nothing is left.
    instead: (url) => (/GetPrintByLinux|GetStorePrinter$/.test(url) ? '{"IsError":false,"lstPrint":"[]"}' : undefined),
  })
  const { wayOut } = screen
  await job.scan('SC2617000102')
  await wayOut.OutputProducts()
  wayOut.output.outputLocation = 'S01-01-01'
  await wayOut.leave()
  expect(wayOut.output.hasLeft).toBe(true)
  await wayOut.OutputProducts()
  const elsewhere = `${noPrinters}\nVui lòng truy cập vào POS để in.`
  expect(device.alerts).toEqual([elsewhere, 'Tạo phiếu xuất thành công.', nothingLeaves])
})

test.for(['NONEXEC', '[EXISTED] Hàng đã được xuất', 'over-pick', 'no seals'])(
  'a full box that is held up by %s leaves after that as a full box, and the walk goes on',
  async (obstacle) => {
    let isHeldUp = true
    const { screen, run, filling, seals, confirm, push, goPicking, locks } = await letterPicker({
      prepare(world) {
        world.stores.get(1488)!.info = { BrandID: 8 }
        if (obstacle === 'no seals') world.storeSettings.strActiveSealPackageStore = ',1488,'
      },
      instead(url) {
        // The first two obstacles are errors of the voucher request and hit it once, as `isHeldUp`
        // is cleared on the way. The other two come from the state of the order and the store, so
        // for them the request is left alone.
        const isVoucher = url.endsWith('/CreateOutputVoucher') && !['over-pick', 'no seals'].includes(obstacle)
        if (!isHeldUp || !isVoucher) return undefined
        isHeldUp = false
        return JSON.stringify({ IsError: true, Message: obstacle })
      },
    })
    const { wayOut } = screen
    // Over-picks need an order that has them. The other three obstacles can do with an ordinary
    // one.
    await goPicking(obstacle === 'over-pick' ? specialOrders.overPicked : 'SC2617000107')
    await filling.scanBarcodeBox('TXL1600001')
    await confirm()
    await push()
    await filling.ScanBox()
    // Each obstacle is lifted in its own way: an approval, two seals and a sync, or simply waiting
    // after the button was pressed. The picker says nothing about a full box again, so the page
    // has to remember that it was one.
    if (obstacle === 'over-pick') await wayOut.approve('1009')
    else if (obstacle === 'no seals') {
      for (const seal of ['1000001', '1000002']) seals.ActiveSealPackage(seal)
      await seals.ConfirmActiveSeal()
      screen.gate.SyncData()
    } else await wayOut.fullBox.CreateOutputVoucher()
    await pass(10_000)
    await vi.waitFor(() => expect(wayOut.fullBox.isFullPackage).toBe(true))
    // The walk is still alive: a next product is set and the order's locks are held, which an
    // ordinary output at the end of an order would not need.
    expect([run.infoProduct?.ProductName, locks().length > 0]).toEqual(['Xà bông sả', true])
  },
)

test('a full box whose voucher got no answer has left at the next press; a new one is asked for, and the voice goes on', async () => {
  // Popped once, so the first voucher is made without its answer arriving, and later requests
  // reach the practice server.
  const answers = [lostAnswer]
  const { screen, app, world, device, boxes, filling, confirm, push, goPicking } = await letterPicker({
    prepare: (world) => (world.stores.get(1488)!.info = { BrandID: 8 }),
    instead: (url) => (url.endsWith('/CreateOutputVoucher') ? answers.pop() : undefined),
  })
  const { fullBox } = screen.wayOut
  await goPicking('SC2617000107')
  await filling.scanBarcodeBox('TXL1600001')
  await confirm()
  await push()
  await filling.ScanBox()
  await fullBox.CreateOutputVoucher()
  expect([fullBox.isFullPackage, boxes.boxnumberID]).toEqual([true, 'TXL1600001'])
  app.root.OSId = 2
  // The next code that the scanner gives. The second press finds that the box has left, drops it
  // and starts the scan for a new one, without a second voucher.
  device.codes.push('TXL1600002')
  await fullBox.CreateOutputVoucher()
  await vi.waitUntil(() => boxes.boxnumberID === 'TXL1600002')
  expect([fullBox.isFullPackage, world.use(Output).vouchers.length]).toEqual([false, 1])
  // Clears what was said so far, so that the sentence compared below proves that the voice took up
  // the walk again.
  device.spoken.length = 0
  await pass(4_000)
  expect(device.spoken).toEqual(['Đến kệ h01 01 02'])
})

interface Leaving {
  /**
   * Set as the store's `BrandID`. Without it the store keeps the information that it has.
   */
  brand?: number
  rule?: DispatchRule
  boxEnd?: BoxEnd
  /** Goods are missing. */
  short?: boolean
  /**
   * Makes the empty reply ask for an area as well. The test then closes the dialog without a
   * choice.
   */
  asksArea?: boolean
}

// The alert is needed only where the page would otherwise show nothing. Goods that are listed as
// missing explain themselves, so those rows expect none, but a pallet or packages hide that list
// and the alert has to come. An area still to be chosen leaves open whether there are goods, so
// nothing is claimed.
test.for<[string, StoreKind, Leaving, string[]]>([
  ['on a voucher', 'plain', {}, [nothingLeaves]],
  ['on a voucher, with the missing goods listed', 'plain', { short: true }, []],
  ['in a full box', 'plain', { boxEnd: 'refused' }, ['Không tìm thấy dữ liệu sản phẩm nào cần xuất hàng']],
  ['to a line', 'testLine', {}, [nothingLeaves]],
  ['to a line, with the missing goods listed', 'testLine', { short: true }, []],
  ['to a line whose area is still to be chosen', 'testLine', { asksArea: true }, []],
  ['on a pallet, which hides the missing goods', 'testLine', { short: true, rule: 'pallets' }, [nothingLeaves]],
  ['in packages, which hide the missing goods', 'packageDelivery', { short: true }, [nothingLeaves]],
  ['to a standby location, with the missing goods listed', 'packageDelivery', { short: true, brand: 8 }, []],
])('the picker reads why nothing leaves %s', async ([, kind, { brand, rule, boxEnd, short, asksArea }, alerts]) => {
  const SuggestLine = { IsChoseParentLocation: asksArea, ListParentLocation: [{ LocationID: 1, LocationSymbol: 'IL' }] }
  const { app, screen, job, device } = await letterPicker({
    prepare(world) {
      withLines(world, ...(rule ? [rule] : []))
      if (brand) world.stores.get(1488)!.info = { BrandID: brand }
    },
    instead: (url) =>
      /GetOutputProducts2|ToStandbyLocation|ProductBySO$/.test(url)
        ? JSON.stringify({ IsError: false, ListOutputProduct: [], ListWarning: short ? [{}] : [], SuggestLine })
        : undefined,
  })
  await job.scan('SC2617000102')
  job.areas.lstParentLocation[0]!.ISCHECK = true
  // Fixes the kind of output for the row, so that the order and the store don't have to be of that
  // kind themselves.
  vi.spyOn(screen.wayOut.output, 'kind', 'get').mockReturnValue(kind)
  const leaving = screen.wayOut.OutputProducts({ boxEnd })
  if (asksArea) await answer(app, LineAreaDialog)
  await leaving
  expect(device.alerts).toEqual(alerts)
})

test.for<[string, Profile, string[], hasLeft: boolean]>([
  ['in an ICT store, whose goods are never listed', byLetter, [], false],
  ['on the older page, which has no ICT output', byTap, [nothingLeaves], true],
])('an empty list tells that all has left, but not %s', async ([, profile, alerts, hasLeft]) => {
  const order = 'SC2617000107'
  const { screen, job, device, asked } = await letterPicker({
    profile,
    rules: ['ict'],
    prepare: (world) => pickWhole(world, order),
    // The reply names no goods at all. On the older page that means everything has left; in an ICT
    // store it is the normal case and must not be read that way, which is why the outcomes differ
    // for the same reply.
    instead: (url) => (url.endsWith('ProductBySO') ? JSON.stringify({ IsError: false }) : undefined),
  })
  await job.scan(order)
  await screen.finish()
  expect(asked('GetAllocatedProductBySO')).toHaveLength(1)
  expect([device.alerts, screen.wayOut.output.hasLeft]).toEqual([alerts, hasLeft])
})

test('an online order keeps to the box that gets its first goods, and to none that is empty or has left by the ICT output', async () => {
  const { screen, device, filling, boxes, confirm, goPicking } = await letterPicker({ rules: ['ecommerce', 'ict'] })
  await goPicking('SC2616000101')
  await filling.scanBarcodeBox('TXL1600001')
  boxes.drop()
  await filling.scanBarcodeBox('TXL1600002')
  await confirm()
  boxes.drop()
  await filling.scanBarcodeBox('TXL1600001')
  // The first box was dropped empty and so binds nothing. The second got goods, and its code
  // became the order's pallet code. Going back to the first is therefore refused and leaves no
  // box, until the ICT output has sent the second one off.
  expect([boxes.boxnumberID, screen.pallets.codes.PalletCode]).toEqual([null, 'TXL1600002'])
  expect(device.alerts).toEqual([expect.stringContaining('đang lấy thùng TXL1600002')])
  void screen.ict.OutProductICT()
  while (!screen.ict.lstVoucherConcern) await pass(1_000)
  await filling.scanBarcodeBox('TXL1600001')
  expect(boxes.boxnumberID).toBe('TXL1600001')
})

test('an affiliate order that is taken up on a later visit is picked on, and its goods reach packing', async () => {
  const order = 'SC2616000303'
  const { open, world, device, filling, confirm, push, goPicking } = await letterPicker({ rules: ['affiliate'] })
  await goPicking(order)
  await filling.scanBarcodeBox('TXL1600001')
  await confirm()
  await push()

  const { config, job, pallets } = open()
  await vi.waitUntil(() => config.isStorePackageTool)
  // The box that was scanned on the first visit must be known here without a new scan, so the
  // order neither asks for it nor is held up.
  await job.scan(order)
  expect([pallets.holdsPicking(), device.alerts]).toEqual([false, []])
  await through(pallets.handOff.ConfirmPutPackageAndQCTool())
  await push()
  expect(serverStock(world, 'Xà bông sả')).toEqual({ 'H01-01-02': 297, 'IL01-01-03': 3 })
})

test('an online order whose box this phone never scanned asks for it, and hands nothing over without', async () => {
  const order = 'SC2616000303'
  const { screen, app, world, device, job, push } = await letterPicker({
    rules: ['affiliate'],
    prepare: (world) => pickWhole(world, order),
  })
  await job.scan(order)
  const { handOff } = screen.pallets
  app.root.OSId = 2
  // What the three scans give: none, a box that isn't empty, and one that will do. Each press of
  // `finish` takes one, so the stage moves on to `packing` only with the third. The refused box
  // adds an alert of its own between the requests to scan.
  device.codes = [null, occupiedBox.PACKAGENUMBER, 'TXL1600001']
  for (const stage of ['none', 'none', 'packing']) {
    await through(screen.finish())
    expect(handOff.stage).toBe(stage)
  }
  await push()
  const ask = expect.stringContaining('Vui lòng quét thùng xanh')
  expect(device.alerts).toEqual([ask, ask, expect.stringContaining('không phải thùng trống'), ask])
  expect(serverStock(world, 'Xà bông sả')).toEqual({ 'H01-01-02': 297, 'IL01-01-03': 3 })
})

test('the wait for an ICT output ends with the page', async () => {
  const { screen, job, asked } = await letterPicker({ rules: ['ict'] })
  await job.scan('SC2617000107')
  void screen.ict.OutProductICT()
  await vi.waitUntil(() => screen.serverWait.text)
  screen.leave()
  // Long enough for further tries if the wait had gone on. The count of 1 shows that leaving the
  // page ended it.
  await pass(20_000)
  expect(asked('OutProductICT')).toHaveLength(1)
})

test('an ICT output covers the page each time it asks, so that every wait can be ended', async () => {
  const covers: number[] = []
  const { app, screen, job } = await letterPicker({
    rules: ['ict'],
    async instead(url) {
      // Puts the reading off by one turn of the microtask queue, so that it doesn't happen in the
      // middle of the call that sends the request. Each of the three requests must find exactly
      // one cover: 0 would leave the page open to taps, and 2 would mean that an earlier one was
      // never taken off.
      await Promise.resolve()
      if (url.endsWith('/OutProductICT')) covers.push(app.working.count)
      return undefined
    },
  })
  await job.scan('SC2617000107')
  void screen.ict.OutProductICT()
  while (!screen.ict.lstVoucherConcern) await pass(1_000)
  expect(covers).toEqual([1, 1, 1])
})

test('an ICT output prints its papers, also where only its transfers name them', async () => {
  const lstVoucherConcern = [
    { StoreChangeOrderID: 'CO1', StoreChangeID: 'CK1' },
    { StoreChangeOrderID: 'CO2', StoreChangeID: 'CK2' },
  ]
  // The list of ids is the word "null" as a text and names no papers. The ids then have to come
  // from the transfers themselves, joined as `CK1,CK2`.
  const reply = { isError: false, data: { lstVoucherConcern, lstStoreChangeID: 'null' } }
  const { screen, job, asked } = await letterPicker({
    rules: ['ict'],
    // Encoded twice: the body is a JSON text that holds another one, which the page has to unpack.
    instead: (url) => (url.endsWith('/OutProductICT') ? Response.json(JSON.stringify(reply)) : undefined),
  })
  screen.printers.printer = 'Máy in A'
  await job.scan('SC2617000107')
  await screen.ict.OutProductICT()
  expect(asked('GetDataPrintVoucherLoadXMLInvoiceBySC')).toMatchObject([{ strVoucherConcern: 'CK1,CK2' }])
})

test.each([true, false])('what an ICT output has taken is listed no more; all has left: %s', async (isDone) => {
  const { screen, job, wayOut } = await listed('SC2617000107')
  expect(wayOut.output.isLoaded).toBe(true)
  // Whether the area is done decides if all has left. In both cases the list is cleared, as its
  // goods may be gone, and the order stays on the page.
  job.areas.lstParentLocation[0]!.ISDONE = isDone
  void screen.ict.OutProductICT()
  while (!screen.ict.lstVoucherConcern) await pass(1_000)
  expect([job.codes.length, wayOut.output.isLoaded, wayOut.output.hasLeft]).toEqual([1, false, isDone])
})

test('a colleague’s pallet is offered only once it stands on a line', () => {
  const rows = [
    { PACKAGENUMBER: 'own', CREATEDUSER: '1001 ' },
    { PACKAGENUMBER: 'own', CREATEDUSER: '1001' },
    { PACKAGENUMBER: 'being filled', CREATEDUSER: '1002', LINEID: 0 },
    { PACKAGENUMBER: 'on a line', CREATEDUSER: '1002', LINEID: 7 },
    { PACKAGENUMBER: 'nobody’s', CREATEDUSER: '' },
  ]
  // The two rows of `own` give one code, and the padded user still counts as the same person. A
  // `LINEID` of 0 means that the pallet isn't on a line, so it is left to the colleague. One
  // without a user belongs to nobody and is offered even without a line.
  expect(reusableCodes(rows, '1001')).toEqual(['own', 'on a line', 'nobody’s'])
})

test('a switch that is worded as off is off', () => {
  // Texts are judged by their wording. `FALSE` and `0` are truthy in JavaScript, so a plain test
  // for truth would switch them on.
  expect([true, 'True', '1', 'FALSE', '0', 0, '', null].filter(isSwitchedOn)).toEqual([true, 'True', '1'])
})

test('the server learns which line was left, for a sub line and on the way back, which forgets the pallet and starts anew', async () => {
  const { wayOut, codes, push, asked, dispatch } = await listed('SC2617000102', 'subLines')
  codes.CachePalletCode('PL1')
  await wayOut.toLine.UpdateVoucherConcernLine('sub')
  await push()
  wayOut.output.outputLocation = 'IL01-01-02'
  await wayOut.line.InsertLine()
  await wayOut.toLine.UpdateVoucherConcernLine('main')
  expect([wayOut.line.IsActiceScanSubLine, wayOut.output.isLoaded, codes.lastOf('SC2617000102')]).toEqual([
    false,
    false,
    undefined,
  ])
  // The ids are those of the lines that were left, not of those gone to: main on the way to the
  // sub line, sub on the way back.
  const left = [dispatch.main, dispatch.sub].map(({ id }) => ({ ToLocationID: id }))
  expect(asked('UpdateVoucherConcernLine')).toMatchObject(left)
})

test.for([
  ['the order couldn’t be loaded since', ends.answered],
  ['its voucher got no answer', ends.lost],
] as const)('after a move to a sub line the rest goes to the main one, also when %s', async ([, end]) => {
  const { app, job, wayOut, scanLine, voucherAnswers, asked, dispatch } = await listed('SC2617000102', 'subLines')
  await wayOut.toLine.UpdateVoucherConcernLine('sub')
  wayOut.output.outputLocation = 'IL01-01-02'
  await wayOut.line.InsertLine()
  wayOut.output.listOutputProduct[1]!.IsCheck = false
  voucherAnswers.push(() => {
    // The network goes down while the voucher is being answered, so the page can't load the order
    // again after it. The move to a sub line has to end all the same, or the rest would follow the
    // first goods there.
    app.root.IsOnline = false
    return end()
  })
  await wayOut.leave()
  app.root.IsOnline = true
  job.areas.lstParentLocation[0]!.ISCHECK = true
  await wayOut.OutputProducts()
  expect(wayOut.line.IsActiceScanSubLine).toBe(false)
  scanLine('IL01-01-01')
  await wayOut.leave()
  expect(asked('CreateOutputVoucher')).toMatchObject(
    [dispatch.sub, dispatch.main].map(({ id }) => ({ ToLocationID: id })),
  )
})

test('an order that comes back from its check leaves on its own output, whatever was listed in between', async () => {
  const [order, other] = ['SC2617000102', 'SC2617000107']
  const { world, job, handOff, record, wayOut, scanLine, asked } = await listed(order, 'pallets')
  // Taken before the other order is listed, whose reply brings a record of its own. Back at the
  // first order nothing is listed again, so the voucher has to carry the id that was kept with
  // this order's output.
  const { traceid } = record.responsecache!
  await handOff.PalletQC(true)
  await through(handOff.CreatePalletCode())
  job.clear()
  pickWhole(world, other)
  await job.scan(other)
  job.areas.lstParentLocation[0]!.ISCHECK = true
  await wayOut.OutputProducts()
  job.clear()
  await job.scan(order)
  scanLine('IL01-01-01')
  await wayOut.leave()
  expect(asked('CreateOutputVoucher')).toMatchObject([{ traceid }])
})

test('a pallet that stands on its line already is forgotten when the picker says so', async () => {
  const { device, job, codes, dispatch } = await listed('SC2617000102', 'pallets')
  dispatch.pallets.push({ code: 'PL1', order: 'SC2617000102', user: '1001', place: dispatch.main })
  codes.CachePalletCode('PL1')
  await job.scan('SC2617000102')
  // The pallet is forgotten after the question has been answered, which may be later than the end
  // of the scan.
  await vi.waitUntil(() => !codes.lastOf('SC2617000102'))
  expect(device.questions).toEqual([expect.stringContaining('Bạn đã xuất Pallet chứa hàng [PL1]')])
})

test('who has printed a pallet picks on after a colleague has output its goods', async () => {
  const order = 'SC2617000102'
  const { screen, world, device, job, run, wayOut, codes } = await listed(order, 'pallets')
  codes.CachePalletCode('PL1')
  // User 1002 outputs the listed goods, so the pallet that this phone still remembers is empty.
  // The 3 added below are then the only ones to pick, and the question about the pallet has to
  // come before picking goes on.
  createVoucher(world, '1002', 'IL01-01-01', wayOut.output.listOutputProduct)
  find(world.orders, order)[0]!.lines[0]!.requested += 3
  for (const step of [wayOut.OutputProducts, screen.goPicking]) {
    job.areas.lstParentLocation[0]!.ISCHECK = true
    await step()
  }
  expect([device.alerts, device.questions]).toEqual([
    [nothingLeaves],
    [expect.stringContaining('Bạn đã xuất Pallet chứa hàng [PL1]')],
  ])
  expect(run.infoProduct?.Quantity).toBe(3)
})

test('a full pallet goes to packing while the walk goes on', async () => {
  const { screen, world, run, filling, confirm, push, goPicking } = await letterPicker({
    prepare: (world) => (world.stores.get(1488)!.info = { CompanyID: 1 }),
  })
  const { handOff } = screen.pallets
  await goPicking('SC2617000107')
  // Servers may pad a code.
  for (const order of screen.job.listSO) order.VoucherConcern += ' '
  await filling.scanBarcodeBox('TXL1600001')
  await confirm()
  await push()
  await handOff.CancelQC()
  await handOff.CreatePalletCode()
  await through(screen.printers.SelectPrint('Máy in kho A'))
  await push()
  // The 2 of the first product have gone from the shelf to the packing line, while the walk is
  // already at the next product. The padded order codes must not get in the way of either.
  expect([serverStock(world, 'Nước giặt 3 kg'), run.stop.ProductName]).toEqual([
    { 'H01-01-01': 98, 'IL01-01-03': 2 },
    'Xà bông sả',
  ])
})
