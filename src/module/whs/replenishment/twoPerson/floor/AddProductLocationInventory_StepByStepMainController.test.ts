/*
 * Drives the two-person refill screen from the task code to the booked put, against a simulated
 * server. `atTask` brings a screen to its first task and returns helpers that play the driver's
 * hand-back and the worker's put. The tests then compare three things: the moves queued for the
 * server, the step the screen stands at, and the rows still to be refilled. Those rows live in two
 * lists that a put lowers: `loader.lstProduct` holds the loaded work, `work.lstProductSeleted`
 * that of the current trip.
 */
import { expect, test } from 'vitest'
import { stepsOf } from '@practice/common/ReceivedWork'
import type { World } from '@practice/World'
import { pass } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import type { Typed } from '../../shared/quantity/quantityChecks'
import { groupOf } from '../../shared/rows/groupOf'
import { productOf, remainder, type Suggestion } from '../../shared/rows/suggestions'
import { SavedSuggestions } from '../../shared/start/SavedSuggestions'
import { allRefilled } from '../../shared/start/SuggestionLoader'
import { readTask, writeHandBack, writeTask, type Outcome } from '../handover/handoverQr'
import { AddProductLocationInventory_StepByStepMainController } from './AddProductLocationInventory_StepByStepMainController'
import { taskKey } from './spreadPallet'
import { UsedHandBacks } from './UsedHandBacks'

/**
 * The cast checks nothing at run time. An outcome that failed shows up only later, where its
 * missing value is used.
 */
const valueOf = <Value>(outcome: Outcome<Value>) => (outcome as { value: Value }).value
/**
 * Its 12 pieces are one larger unit and no loose ones. Tests that want another amount, such as 10,
 * therefore restate all three fields: QUANTITY 10, EXCHANGEDQUANTITY 0 and BASICQUANTITY 10.
 */
const other = suggestion({ PRODUCTID: 'R', TOLOCATIONID: 3, QUANTITY: 12, EXCHANGEDQUANTITY: 1, BASICQUANTITY: 0 })
/**
 * A plain `suggestion()` asks for 29 of product P, so the two dates make one task of 58.
 */
const twoDates = [suggestion(), suggestion({ EXPIREDDATE: '2027-01-31T00:00:00' })]

/** The server takes all work, also of goods that it doesn't know. */
function takeAll({ received }: World): void {
  received.exceptions.push({ 'WHS.WHS_PAPRODUCT_CHANGELOCATION': () => true, 'WHS.NONEEXCUTEPROCEDURE': () => true })
}

/** At the first task of these saved rows. `pallet`: what else the server suggests for any pallet. `sends`: the queue gets through. */
async function atTask(rows: Suggestion[], pallet: Suggestion[] = [], { user = '1001', sends = true } = {}) {
  const made = await workingApp({
    user,
    prepare: takeAll,
    // Only these requests are answered here; for others it returns nothing. With `sends` off the
    // 502 keeps booked puts waiting in the queue.
    instead(url) {
      if (url.includes('SuggestAddProductRemain')) return Response.json(pallet)
      if (!sends && url.includes('PushData')) return new Response('', { status: 502 })
    },
  })
  made.app.use(SavedSuggestions).write(rows)
  // Being offline makes the loader take the rows saved just above instead of asking the server.
  // The network must be back before the task is opened, since the tests expect an online screen
  // unless they cut it themselves.
  made.app.root.IsOnline = false
  const screen = new AddProductLocationInventory_StepByStepMainController(made.app.forPage())
  await screen.lines.loader.initialise()
  made.app.root.IsOnline = true
  screen.lines.toggleSelection(10)
  screen.lines.CreateLocationLine()
  screen.lines.toggleSelectionLine('A01')
  await screen.GetProductSelectedLocationLine()

  // Kept because the code is gone from `step` once the screen moves on, while the driver's phone
  // can still answer it. Tests that go back to the lines and only then hand back rely on this.
  let lastCode = screen.step.at === 'task' ? screen.step.code : ''
  function shownCode(): string {
    if (screen.step.at === 'task') lastCode = screen.step.code
    return lastCode
  }
  // The default is worked out at every call, so `task()` follows the screen to its next task.
  const task = (code = shownCode()) => valueOf(readTask(code))
  // Plays the driver: a product left out of `quantities` was removed from the pallet, one given as
  // 0 was confirmed as not brought. The code carries user 7, who is later booked as helper.
  function handBack(quantities: Record<string, number>, code?: string): Promise<void> {
    const confirmed = Object.entries(quantities).map(([PRODUCTID, QUANTITY]) => ({ PRODUCTID, QUANTITY }))
    const handBackCode = valueOf(writeHandBack(task(code), confirmed, { UserName: '7' }))
    screen.awaitHandBack()
    return screen.ScanQRPicking(handBackCode)
  }
  // Quantities go to the dates in their order; without any, the amounts that the screen proposes
  // are accepted. `Accept` is called even when no put is open.
  async function put(...quantities: Typed[]): Promise<void> {
    if (screen.step.at === 'put') {
      const { put } = screen.step
      quantities.forEach((quantity, date) => (put.lines[date]!.INPUTEDQUANTITY = quantity))
      put.prove()
    }
    await screen.Accept()
  }
  // Product ids can come padded, as 'P ' does, hence the trim. `remainder` gives what is still to
  // be refilled of a row, not its original quantity.
  const left = () => screen.lines.loader.lstProduct.map((row) => `${row.PRODUCTID.trim()} ${remainder(row)}`)
  const steps = async () => (await made.messages()).flatMap(stepsOf).map(({ values }) => values)
  return { ...made, screen, task, handBack, put, left, steps }
}

// The 20 come off the first date: 29 - 20 leaves 9, and with the untouched 29 of the second date
// 38 are asked for. The booking still states 58 as suggested.
test('a short pallet is booked as confirmed, and only the rest is asked for when the line is chosen again', async () => {
  const { screen, task, handBack, put, steps } = await atTask([...twoDates, other])
  await handBack({ P: 20 })
  await put()
  expect(await steps()).toMatchObject([{ V_QUANTITY: 20, V_SUGGESTEDQUANTITY: 58, V_SUPPORTUSERIDLIST: ',7,' }])
  expect(task().PRODUCTID).toBe('R')
  await screen.goBack()
  screen.lines.toggleSelectionLine('A01')
  await screen.GetProductSelectedLocationLine()
  expect(task()).toMatchObject({ QUANTITY: 38, lstinfoProductLocation: [{ QUANTITY: 9 }, { QUANTITY: 29 }] })
})

test('only the stock limits a task that goes straight to its put; once chosen, its suggestion does', async () => {
  const { screen, handBack, put, steps, device } = await atTask(twoDates)
  await handBack({ P: 58 })
  await put(29, '')
  expect(device.alerts.at(-1)).toBe('Vui lòng nhập đầy đủ số lượng sản phẩm đang châm')
  // Together 101, one more than the stock of 100. That 51 exceeds the 29 suggested for its date
  // raises no complaint yet; after the load is chosen by hand, 30 against 29 does.
  await put(51, 50)
  expect(device.alerts.at(-1)).toContain('[101] không được lớn hơn tồn hệ thống [100]')
  screen.backToChoice()
  screen.ChoicePickedProduct(0)
  await put(29, 30)
  expect(device.alerts.at(-1)).toContain('Hạn sử dụng [31/01/2027] số lượng thực tế (30) lớn hơn')
  expect(await steps()).toEqual([])
})

// Each case gives what came, what is put of the second date, and what is left. The first date is
// entered as 0, so its 29 stay. In the last case 20 of the second date's 29 are put, which leaves
// 9.
test.each<[Record<string, number>, number, string[]]>([
  [{ P: 58 }, 29, ['P 29', 'R 12']],
  [{ P: 29 }, 29, ['P 29', 'R 12']],
  [{ P: 29, R: 12 }, 29, ['P 29', 'R 12']],
  [{ P: 20, R: 12 }, 20, ['P 29', 'P 9', 'R 12']],
])(
  'of %o brought, only what was there is booked: %i; the rest is asked for when the line is chosen again',
  async (came, quantity, rest) => {
    const { screen, handBack, put, steps, left } = await atTask([...twoDates, other], [other])
    await handBack(came)
    screen.ChoicePickedProduct(0)
    await put(0, quantity)
    expect(await steps()).toMatchObject([{ V_EXPIREDDATE: '2027-01-31T00:00:00', V_QUANTITY: quantity }])
    expect(left()).toEqual(rest)
    // P's rows stay in the loaded list but are off this trip, so the worker goes on with R instead
    // of being sent for P again at once.
    expect(screen.lines.work.lstProductSeleted.map(productOf)).toEqual(['R'])
  },
)

// The columns are: what came, the pieces put of the dates of 12 and 4, what is left in the loaded
// list, and what is left on this trip. In the second case 4 of the 12 are put: 8 and 4 are left,
// but only the 4 stay on the trip.
test.each([
  [{ R: 4 }, [0, 4], [12], [12]],
  // What is left of a date that came comes again with its line, as ever.
  [{ R: 4 }, [4, 0], [8, 4], [4]],
  [{ R: 12 }, [12, 0], [4], [4]],
  [{ P: 29, R: 4 }, [0, 4], [12], [12]],
  [{ P: 29, R: 12 }, [12, 0], [4], [4]],
])(
  'of another product’s two dates %o came, put as %j: %j are left, %j on this trip',
  async (came, boxes, left, trip) => {
    const dates = [12, 4].map((QUANTITY, date) => ({
      ...other,
      ...{ QUANTITY, EXCHANGEDQUANTITY: 0, BASICQUANTITY: QUANTITY, EXPIREDDATE: `2027-0${date + 1}-31T00:00:00` },
    }))
    const { screen, handBack, put } = await atTask([suggestion(), ...dates], dates)
    // Without a real reload the lists show just what the put took off, not a fresh answer of the
    // server.
    screen.lines.loader.reload = async () => {}
    await handBack(came)
    // R's place on the pallet depends on whether P came too, so it is looked up.
    screen.ChoicePickedProduct(screen.pallet.ListProductInPallet.findIndex(({ total }) => total.PRODUCTID === 'R'))
    await put(...boxes)
    const asked = (rows: Suggestion[]) => rows.filter(({ PRODUCTID }) => PRODUCTID === 'R').map(remainder)
    const { loader, work } = screen.lines
    expect([asked(loader.lstProduct), asked(work.lstProductSeleted)]).toEqual([left, trip])
  },
)

// The 49 of P are 29 of the first date and 20 of the second, so only 29 - 20 = 9 of the second
// remain.
test('of a chosen task’s two dates the one that came in part is asked for again', async () => {
  const { screen, handBack, put, left } = await atTask([...twoDates, other], [other])
  await handBack({ P: 49, R: 12 })
  screen.ChoicePickedProduct(0)
  await put(29, 20)
  expect(left()).toEqual(['P 9', 'R 12'])
  expect(screen.lines.loader.lstProduct[0]!.EXPIREDDATE).toBe('2027-01-31T00:00:00')
})

test('a task that is put with another date of its product leaves nothing to fetch from a further reserve shelf', async () => {
  const task = suggestion()
  // Ten more of the same product, to be fetched from shelf 8. The pallet brings ten of another
  // date from the task's own shelf instead, and 29 + 10 = 39 settles both rows.
  const further = { ...task, FROMLOCATIONID: 8, QUANTITY: 10, EXCHANGEDQUANTITY: 0, BASICQUANTITY: 10 }
  const brought = { ...further, FROMLOCATIONID: task.FROMLOCATIONID, EXPIREDDATE: '2027-01-31T00:00:00' }
  const { screen, handBack, put, left } = await atTask([task, further], [brought, other])
  await handBack({ P: 39, R: 12 })
  screen.ChoicePickedProduct(0)
  await put()
  expect([left(), screen.lines.work.lstProductSeleted]).toEqual([[], []])
})

test('a date that the app has counted as missing can be put in full after all', async () => {
  const row = (TOLOCATIONID: number, EXPIREDDATE: string, QUANTITY: number) =>
    suggestion({ ...other, TOLOCATIONID, EXPIREDDATE, QUANTITY, FROMLOCATIONINSTOCKQUANTITY: 12 })
  const pallet = [row(3, '2027-04-08', 12), row(3, '2027-06-07', 4), row(4, '2027-06-07', 2), row(4, '2027-08-06', 12)]
  const { screen, handBack, put, steps } = await atTask([suggestion()], pallet)
  await handBack({ P: 29, R: 18 })
  screen.ChoicePickedProduct(screen.pallet.ListProductInPallet.findIndex(({ total }) => total.TOLOCATIONID === 3))
  // Of the 30 pieces of R suggested for the two shelves 18 came, so 12 are missing. They are taken
  // from the earliest date, which leaves 4 for shelf 3 and 2 + 12 for shelf 4. These shares are
  // only a proposal: the worker may enter the 12 all the same.
  expect(stepAt(screen, 'put').load.shares.map(({ quantity }) => quantity)).toEqual([0, 4])
  await put(12, 4)
  expect(await steps()).toMatchObject([
    { V_EXPIREDDATE: '2027-04-08', V_QUANTITY: 12, V_SUGGESTEDQUANTITY: 16 },
    { V_EXPIREDDATE: '2027-06-07', V_QUANTITY: 4, V_SUGGESTEDQUANTITY: 16 },
  ])
})

test('a load chosen from the pallet lowers each list once, and only when its put is stored', async () => {
  const brought = { ...other, QUANTITY: 10, EXCHANGEDQUANTITY: 0, BASICQUANTITY: 10 }
  const { screen, task, handBack, put, left, failStorageOnce } = await atTask([suggestion(), other], [brought])
  await handBack({ P: 29, R: 10 })
  screen.ChoicePickedProduct(1)
  // Choosing, going back and choosing again must not lower anything, and neither must the put
  // whose storing fails. Both lists still show the full 29 and 12 after it.
  screen.backToChoice()
  screen.ChoicePickedProduct(1)
  failStorageOnce()
  await put()
  expect(left()).toEqual(['P 29', 'R 12'])
  await put()
  // This one books P: as the last load on the pallet it has opened by itself. R then needs 12 - 10
  // = 2 more, too few for a larger unit.
  await put()
  expect([left(), task()]).toMatchObject([['R 2'], { PRODUCTID: 'R', QUANTITY: 2, EXCHANGEDQUANTITY: 0 }])
})

test('goods of a pallet answer the rows of their own reserve shelf; another shelf’s are still asked for', async () => {
  const brought = suggestion({ PRODUCTID: 'R', TOLOCATIONID: 3, QUANTITY: 20, EXCHANGEDQUANTITY: 0, BASICQUANTITY: 20 })
  // Same product and pick shelf as `brought`, but fetched from reserve shelf 8. The 20 that are
  // put clear the row of shelf 1 and leave these 12 alone.
  const elsewhere = { ...other, FROMLOCATIONID: 8 }
  const { screen, handBack, put } = await atTask([suggestion(), brought, elsewhere], [brought])
  await handBack({ P: 29, R: 20 })
  screen.ChoicePickedProduct(1)
  await put()
  const left = screen.lines.loader.lstProduct.map((row) => [row.PRODUCTID, row.FROMLOCATIONID, remainder(row)])
  expect(left).toEqual([
    ['P ', 1, 29],
    ['R', 8, 12],
  ])
})

// In both cases 5 of R's 12 are put, which leaves 7. A removed P loses its row; a P confirmed with
// 0 keeps its 29 in the loaded list, yet is not shown again on this run.
test.each([
  ['removed', { R: 5 }, ['R 7']],
  ['confirmed with 0', { P: 0, R: 5 }, ['P 29', 'R 7']],
])(
  'a task whose product was %s leaves the run, and the other product is proposed as confirmed',
  async (_, brought, rows) => {
    const { screen, handBack, put, left, device } = await atTask([suggestion(), other], [other])
    screen.lines.loader.reload = async () => {}
    await handBack(brought)
    await put()
    expect([left(), device.alerts.at(-1)]).toEqual([rows, 'Không còn sản phẩm cần châm tại khu A'])
  },
)

test('a pallet’s other goods are not offered to who doesn’t wait until their put is sent; the task still is', async () => {
  const next = suggestion({ PRODUCTID: 'S', TOLOCATIONID: 4 })
  const { screen, handBack, put } = await atTask([other, next], [other], { sends: false })
  await handBack({ R: 12 })
  await put()
  // Not awaited here, because the reading waits for the earlier put of R to be sent, which never
  // happens with `sends` off. Dismissing the gate is the worker's choice not to wait.
  const read = handBack({ S: 29, R: 12 })
  await pass(3_000)
  screen.lines.loader.gate.dismiss()
  await read
  expect(screen.pallet.ListProductInPallet.map(({ total }) => total.PRODUCTID)).toEqual(['S'])
  expect(screen.step.at).toBe('put')
})

// The last column tells whether the advice to scan again is due. The pallet's other goods need the
// server: 39 of P are 10 more than the task's 29, so they count as such, while an R of 0 does not.
test.each([
  ['another product', { P: 29, R: 12 }, true],
  ['only another product', { R: 12 }, true],
  ['a further date of the task’s product', { P: 39 }, true],
  ['none of the other product', { P: 29, R: 0 }, false],
])('without a network the code is needed once more when the pallet brings %s: %o %s', async (_, brought, again) => {
  const { app, handBack, device } = await atTask([suggestion(), other], [other])
  app.root.IsOnline = false
  await handBack(brought)
  const advice = device.alerts.filter((text) => text.includes('hãy quét lại mã QR'))
  expect(advice).toEqual(again ? [expect.stringMatching(/Nhờ xe nâng giữ mã QR\.$/)] : [])
})

// P's row was read from the saved ones and shows no alias. R's row comes with the server's answer
// about the pallet, and its load has one.
test('only a row of the server knows its buffer shelf', async () => {
  const { app, screen, handBack } = await atTask([suggestion()], [other])
  app.settings.bufferAreas = { bySymbol: [10], byName: [] }
  await handBack({ P: 29 })
  expect(stepAt(screen, 'put').load.alias).toBeUndefined()
  await handBack({ R: 5 })
  expect(stepAt(screen, 'put').load.alias).toBe('A01-01')
})

test('a pallet is left only when the worker says so: its code may be gone from the driver’s phone', async () => {
  const short = suggestion({ FROMLOCATIONINSTOCKQUANTITY: 20 })
  const { screen, handBack, device } = await atTask([short, other], [other])
  await screen.goBack()
  expect([screen.step.at, device.questions]).toEqual(['start', []])
  // Answer 2 stays with the pallet, 1 leaves it. The final count of four questions shows that each
  // later `goBack` asked once, and that reading the second hand-back asked nothing.
  device.answers = [2, 2, 2, 1]
  await handBack({ P: 29 })
  await screen.goBack()
  expect(screen.step.at).toBe('take')
  // The first hand-back stopped at 'take', since 29 exceed the stock of 20. Now 20 fit, and two
  // products on the pallet lead to the choice.
  await handBack({ P: 20, R: 12 })
  await screen.goBack()
  expect(screen.step.at).toBe('choose')
  screen.ChoicePickedProduct(1)
  await screen.goBack()
  expect(screen.step.at).toBe('put')
  await screen.goBack()
  expect([screen.step.at, device.questions.length]).toEqual(['start', 4])
})

test('an empty pallet ends the task that was handed back, not the one that is shown', async () => {
  const { screen, task, handBack, put } = await atTask([suggestion(), other])
  // The code is that of R's task while P's is on the screen. R is thereby done, so after P's put
  // the screen returns to the start and not to a task for R.
  await handBack({ R: 0 }, valueOf(writeTask(groupOf(other, [], taskKey))))
  expect([screen.step.at, task().PRODUCTID]).toEqual(['task', 'P'])
  await handBack({ P: 29 })
  await put()
  expect([screen.step.at, screen.lines.loader.helpers.listUser.length]).toEqual(['start', 1])
})

test('a hand-back read at the lines is put, and leads back to them', async () => {
  const { screen, handBack, put, left, device } = await atTask([suggestion(), other])
  await screen.goBack()
  await handBack({ P: 29 })
  await put()
  expect([left(), screen.step.at, device.alerts.at(-1)]).toEqual([
    ['R 12'],
    'start',
    'Không còn sản phẩm cần châm tại dãy vừa chọn',
  ])
})

test('after the last goods, handed back at the lines, a load that brings nothing leaves no lines to go back to', async () => {
  const { app, screen, handBack, put } = await atTask([suggestion()])
  await screen.goBack()
  await handBack({ P: 29 })
  // Cut only now, so that the put is still made from a read pallet while the load after it finds
  // nothing.
  app.root.IsOnline = false
  await put()
  expect([screen.lines.loader.ErrorMessage, screen.lines.showsLines]).toEqual([allRefilled, false])
})

test('a hand-back whose goods were put is taken again only when the worker insists, also on a later visit', async () => {
  const { app, screen, task, put, device } = await atTask([suggestion(), other])
  const code = valueOf(writeHandBack(task(), [{ PRODUCTID: 'P', QUANTITY: 29 }], { UserName: '7' }))
  // Reading a code twice before its put is no reuse; only the put marks it as used.
  for (let scans = 0; scans < 2; scans++) await screen.ScanQRPicking(code)
  await put()
  expect(device.questions).toEqual([])

  // A new controller on the same app stands for a later visit, so the mark must have outlived the
  // first screen.
  const later = new AddProductLocationInventory_StepByStepMainController(app.forPage())
  device.answers = [2, 1]
  await later.ScanQRPicking(code)
  expect([later.step.at, device.questions]).toEqual(['start', [expect.stringContaining('Bánh (A01-01-01)')]])
  await later.ScanQRPicking(code)
  // Once the worker insists, even a single load waits at the choice and isn't opened for its put.
  expect(later.step.at).toBe('choose')
})

test('of a hand-back that was used before no load opens by itself: the last one may lie on its shelf already', async () => {
  const { app, screen, task, put } = await atTask([suggestion(), other], [other])
  const confirmed = [suggestion(), other].map(({ PRODUCTID, QUANTITY }) => ({ PRODUCTID, QUANTITY }))
  const code = valueOf(writeHandBack(task(), confirmed, { UserName: '7' }))
  // Marks the code as used beforehand. After R's put one load remains, which would otherwise open
  // by itself; here the screen stays at the choice.
  new UsedHandBacks(app).add(code, suggestion())
  await screen.ScanQRPicking(code)
  screen.ChoicePickedProduct(1)
  await put()
  expect([screen.step.at, screen.pallet.ListProductInPallet.length]).toEqual(['choose', 1])
})

test('a refused take is tried again against the counted stock, and a count of 0 ends its task', async () => {
  const LSTEXCHANGEQUANTITY = [{ QUANTITYUNIT: 'Thùng', EXCHANGEQUANTITY: 12 }]
  const short = suggestion({ FROMLOCATIONINSTOCKQUANTITY: 20, LSTEXCHANGEQUANTITY })
  const { screen, task, handBack, steps, device } = await atTask([short, other], [], { user: '1301' })
  // Counts in cartons of 12; without an argument the field is left empty, which is refused, unlike
  // a 0.
  const count = (cartons?: number) => {
    screen.skip()
    screen.count.units[0]!.COUNTQUANTITY = cartons
    return screen.StockCountQuantity()
  }
  await handBack({ P: 29 })
  expect(screen.step.at).toBe('take')
  await count()
  expect(device.alerts.at(-1)).toBe('Vui lòng nhập số lượng kiểm kê kệ châm!')
  // Two cartons are 24 pieces and replace the system's stock of 20 as the limit, still too few for
  // the 29 that came. Both counts are booked, each with a moved quantity of 0.
  await count(2)
  screen.BeginAddProduct()
  expect(device.alerts.at(-1)).toContain('[29] không được lớn hơn tồn hệ thống [24]')
  await count(0)
  expect(task().PRODUCTID).toBe('R')
  const record = { V_QUANTITY: 0, V_SUGGESTEDLOCATIONID: 1, FROMLOCATIONID: 1, FROMSTOREID: 1522, TOSTOREID: 1522 }
  expect(await steps()).toMatchObject([24, 0].map((COUNTQUANTITY) => ({ ...record, COUNTQUANTITY })))
})

test('a count of two dates is one record under the first, and needs a number for each', async () => {
  const { screen, handBack, steps, device } = await atTask(
    twoDates.map((row) => ({ ...row, FROMLOCATIONINSTOCKQUANTITY: 5 })),
  )
  await handBack({ P: 29 })
  screen.skip()
  // A negative number is treated like a missing one, whereas the 0 entered next is a valid count.
  stepAt(screen, 'count').take.lines[1]!.INPUTEDQUANTITY = -1
  await screen.StockCountQuantity()
  expect(device.alerts.at(-1)).toBe('Vui lòng nhập đầy đủ số lượng sản phẩm đang châm')
  stepAt(screen, 'count').take.lines[1]!.INPUTEDQUANTITY = 0
  await screen.StockCountQuantity()
  expect(await steps()).toMatchObject([{ V_QUANTITY: 29, EXPIREDDATE: null, FROMLOCATIONID: 0, COUNTQUANTITY: 0 }])
})

test('a task that fits no code leaves the lines as they were ticked', async () => {
  // In UTF-8 each of these letters takes three bytes, so the name alone fills 990. No code can be
  // made, and `atTask` ends at the lines instead of at a task.
  const { screen, device } = await atTask([suggestion({ PRODUCTNAME: 'ữ'.repeat(330) })])
  expect(device.alerts.at(-1)).toBe('Dữ liệu quá dài, không tạo được mã QR.')
  expect([screen.step.at, screen.lines.showsLines, screen.lines.selectionLine]).toEqual(['start', true, ['A01']])
})
