/*
 * Drives the preparation screen against a simulated server and device, for kits made from combos
 * and for returns that are walked area by area. `preparer` opens the screen and chooses a type, 0
 * for kits and 1 for returns; `returner` goes on to the areas of one return. The tests then act
 * through the screen's parts and compare the server's state, the alerts and questions on the
 * device, and the messages still queued. An `instead` option answers matching requests in the
 * server's place, which is how lost, refused and early answers are staged.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { addDays } from '@/lib/dates'
import SyncDialog from '@/module/whs/shared/gates/SyncDialog.vue'
import { stepsOf } from '@practice/common/ReceivedWork'
import { pickingTypes, Requests } from '@practice/preparation/Requests'
import { Locks } from '@practice/voicePicking/Locks'
import { SkipReports } from '@practice/voicePicking/SkipReports'
import { isShown } from '@tests/support/dialogs'
import { handTo } from '@tests/support/handTo'
import { nextTry, pass, passUntil, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { workingApp } from '@tests/support/workingApp'
import { Product_PreparationController } from './Product_PreparationController'
import { anyStatus } from './returns/ReturnOrders'

/**
 * Matches the alert for a product that has been picked in full, whatever else the text says around
 * it.
 */
const enough = expect.stringContaining('đã đủ số lượng')

/**
 * The options go to workingApp, before the screen exists: its constructor already asks for the
 * types, and an `instead` has to catch that first request too.
 */
async function preparer(type: number, options?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp(options)
  const screen = new Product_PreparationController(made.app.forPage())
  // The type comes from the simulated server's own list, not from the screen's, so this works also
  // while the types are still loading or have failed.
  await screen.ChoicePickingType(pickingTypes[type])
  return { ...made, screen, state: made.world.use(Requests) }
}

/** At the areas of a return, all of them ticked. */
async function returner(order: number, options?: Parameters<typeof workingApp>[0]) {
  const made = await preparer(1, options)
  const { areas, orders } = made.screen
  // Chosen twice at once, as by a double tap. This must still make one request; the test of the
  // area without stock counts them.
  await Promise.all([1, 2].map(() => areas.ChoicePicking(orders.withStatus(-1)[order]!)))
  // CheckAllAreas takes no argument, so the tick is set on AllAreas first.
  areas.list.AllAreas.IsCheck = true
  areas.list.CheckAllAreas()
  return made
}

test('types that got no answer can be asked for again', async () => {
  // Holds one answer: pop() gives it to the first request for the types and undefined to the next,
  // which then reaches the simulated server.
  const lost = [lostAnswer]
  const { screen } = await preparer(0, {
    instead: (url) => (url.endsWith('/GetPickingType') ? lost.pop() : undefined),
  })
  // The constructor doesn't wait for GetPickingType, and hasFailed is set only once its answer is
  // settled.
  await passUntil(() => screen.hasFailed)
  await screen.GetPickingType()
  expect([screen.hasFailed, screen.listpickingtype]).toEqual([false, pickingTypes])
})

test('a kit asks only for combos above 0, and refuses what is short, foreign or too much', async () => {
  const { screen, state, device, queued } = await preparer(0)
  const { combos, kit } = screen
  const [small, large] = [...state.combos.keys()]
  for (const code of [small!.id, large!.id]) await combos.GetInfoProductCombo(code)
  // ChangeQuantity turns the -3 into 0, so no combo is wanted and the first attempt makes no
  // request but only alerts.
  for (const combo of combos.ListCombo) combos.ChangeQuantity(Object.assign(combo, { QUANTITY: -3 }))
  await combos.InsertPickingDetail()
  // The spaces are trimmed when the code is compared, so this raises the large combo from 0 to 1
  // and adds no second row. The small one stays at 0 and is left out of the request.
  await combos.GetInfoProductCombo(` ${large!.id} `)
  await combos.InsertPickingDetail()
  expect(kit.materials.map((row) => [row.RequestQuantity, row.IsFail])).toEqual([
    [2, false],
    [1, true],
  ])

  kit.InputProduct(kit.materials[1]!.ProductID)
  // A combo's own code is not among the materials, which are its components.
  kit.InputProduct(small!.id)
  kit.BeginPickingProduct()
  // The first material asks for 2, so 3 is too much. The empty string is what a cleared field
  // leaves behind.
  for (const QUANTITY of [3, '']) {
    Object.assign(kit.objProductPicking!.listExchangeQuantityUnit[0]!, { QUANTITY })
    await kit.NextProduct()
  }
  const texts = [
    'số lượng cho combo',
    'không còn tồn',
    'không nằm trong danh sách',
    'lớn hơn số lượng yêu cầu',
    'lớn hơn 0',
  ]
  expect(device.alerts).toEqual(texts.map((text) => expect.stringContaining(text)))
  // Refused quantities must not leave a message behind that would book them later.
  expect(await queued()).toEqual([])

  // Without an argument the type chosen before is used again, and its list is loaded anew.
  await screen.ChoicePickingType()
  const [request] = screen.requests.ListPicking
  // Changed on the server only: the row on the screen still has the status it was listed with, so
  // the refusal must rest on the server's present one.
  state.requests[0]!.status = 2
  await screen.requests.DeletePicking(request!)
  expect(request!.ISDELETED).toBeUndefined()
  state.requests[0]!.status = 1
  await screen.requests.DeletePicking(request!)
  expect(state.requests.map(({ isCancelled }) => isCancelled)).toEqual([true])
})

// In turn: the base quantity is missing, the quantity is missing beside a null base quantity, and
// both are 0. ComboEntry treats each as not given and works both out from MASTERQUANTITY and
// EXCHANGEQUANTITY.
test.each(['"QUANTITY":$1', '"BASEQUANTITY":null', '"QUANTITY":0,"BASEQUANTITY":0'])(
  'a combo whose components come with %s asks for them without being changed',
  async (given) => {
    const left = (text: string) => text.replace(/"QUANTITY":(\d+),"BASEQUANTITY":\d+/g, given)
    const { screen, state } = await preparer(0, { rewrite: async (answer) => new Response(left(await answer.text())) })
    await screen.combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
    await screen.combos.InsertPickingDetail()
    expect(screen.kit.materials.map(({ RequestQuantity }) => RequestQuantity)).toEqual([10, 1])
  },
)

test('a combo that is scanned again before its answer has come counts once for each scan', async () => {
  const { screen, state } = await preparer(0)
  const { combos } = screen
  // The scans take turns. The first adds the combo with 1, the next two find it in the list and
  // raise it to 3. Run side by side, each would find an empty list and add a row of its own.
  await Promise.all([1, 2, 3].map(() => combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)))
  expect(combos.ListCombo.map(({ QUANTITY }) => QUANTITY)).toEqual([3])
})

test('a request that was made but did not open is opened by the next tap, not made again', async () => {
  let isDown = true
  const { screen, state } = await preparer(0, {
    // Only the loading of the materials fails. The request has been made by then, and ComboEntry
    // remembers its id together with the combos it was made for.
    instead: (url) => (isDown && url.includes('SuggestLocation') ? new Response('', { status: 503 }) : undefined),
  })
  const { combos, model } = screen
  async function enterCombo() {
    combos.begin()
    await combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
    await combos.InsertPickingDetail()
  }
  await enterCombo()
  expect([model.Step, state.requests.length]).toEqual(['combos', 1])
  isDown = false
  // The lines are the same as before, so the remembered id is opened and nothing is inserted.
  await combos.InsertPickingDetail()
  expect([model.Step, state.requests.length]).toEqual(['materials', 1])

  // begin() forgets the remembered request, so the same combo entered afresh makes a second one.
  await enterCombo()
  expect(state.requests).toHaveLength(2)
})

// The first reply has the id 0 but a message that reads like success; the worker must get the
// general text for a failure, not that message.
test.each([
  ['without an id', { IsError: false, Message: 'Thành công', longPickingID: 0 }, 'Lỗi tạo yêu cầu lấy hàng'],
  ['that was refused', { IsError: true, Message: 'Combo đã ngừng bán' }, 'Combo đã ngừng bán'],
])('a request %s is told in words that fit', async (_, reply, text) => {
  const { screen, state, device } = await preparer(0, {
    instead: (url) => (url.endsWith('/InsertPickingDetail') ? reply : undefined),
  })
  await screen.combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
  await screen.combos.InsertPickingDetail()
  expect(device.alerts).toEqual([expect.stringContaining(text)])
})

test('a request without an answer for its materials stays closed, and says so', async () => {
  const { screen, device } = await preparer(0, {
    // The body is a JSON string whose content is null: the call itself succeeds, but it carries no
    // data.
    instead: (url) => (url.includes('SuggestLocation') ? Response.json('null') : undefined),
  })
  await screen.kit.StartPicking(1)
  expect([screen.model.Step, device.alerts]).toEqual([
    'requests',
    ['Không lấy được dữ liệu sản phẩm cần châm. Vui lòng tắt app thử lại'],
  ])
})

test('a request stays closed when the store has no place to bring its goods to', async () => {
  // Both lists name a product, but nothing names a place where the goods wait for dispatch.
  const reply = { objLocation: [{ ProductID: 'P1' }], Result: [{ ProductID: 'P1' }] }
  const { screen, device } = await preparer(0, {
    instead: (url) => (url.includes('SuggestLocation') ? JSON.stringify(reply) : undefined),
  })
  await screen.kit.StartPicking(1)
  expect([screen.model.Step, device.alerts]).toEqual([
    'requests',
    [expect.stringContaining('Kho 1488 chưa khai báo vị trí chờ xuất')],
  ])
})

test('a request opens again only when the server has booked what was picked for it', async () => {
  const { screen, state, world, device } = await preparer(0)
  const { combos, kit, model } = screen
  await combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
  await combos.InsertPickingDetail()
  // Kept now, because the request is opened again by this id after the screen has gone back to the
  // list.
  const { PickingID } = kit.materials[0]!
  kit.BeginPickingProduct()
  const picked = kit.NextProduct()
  // Time has to move on for the pick to finish. `void` makes the right side undefined, so the
  // waiting goes on until picksMade has risen.
  await passUntil(() => screen.kit.picksMade > 0 || void vi.advanceTimersByTime(100))
  await picked
  await screen.ChoicePickingType()

  // The server now lags behind what the phone has sent. Opened at once, the request would show the
  // picked goods as still to be taken.
  world.received.isBehind = true
  await settled(screen.kit.StartPicking(PickingID))
  expect([model.Step, screen.gate.isHolding]).toEqual(['requests', true])
  world.received.catchUp()
  await nextTry()
  expect([model.Step, kit.materials[0]!.PickedQuantity]).toEqual(['materials', kit.materials[0]!.RequestQuantity])
  kit.InputProduct(kit.materials[0]!.ProductID)
  expect(device.alerts).toEqual([enough])
})

test('the end of a kit names what was left out, which can be picked at its shelf, and what the shelves lack', async () => {
  const { screen, state, device, world } = await preparer(0)
  const { combos, kit } = screen
  // The drink now lies on two shelves, 2 on the first and 8 on another.
  const drink = world.warehouse.stock.find(({ location }) => location.symbol === 'T01-01-01')!
  drink.quantity = 2
  world.warehouse.put('T01-01-03', drink.product, 8)
  for (const { id } of state.combos.keys()) await combos.GetInfoProductCombo(id)
  await combos.InsertPickingDetail()
  async function pick(quantity?: number) {
    const units = kit.objProductPicking!.listExchangeQuantityUnit
    // A given quantity goes wholly into the unit of single pieces, the others get 0. Without one
    // the suggested numbers stay.
    if (quantity) for (const unit of units) unit.QUANTITY = unit.EXCHANGEQUANTITY === 1 ? quantity : 0
    await settled(kit.NextProduct())
  }
  kit.BeginPickingProduct()
  await pick()
  // Takes 2 of the 8 on the second shelf, so 6 are left out, as the first alert says.
  await pick(2)
  await pick()
  // Scanning the product leads back to its shelf for the remaining 6. After that only the tea is
  // named, and another scan finds the drink complete.
  kit.InputProduct(drink.product.id)
  await pick()
  kit.InputProduct(drink.product.id)
  const done = 'Các sản phẩm đã được lấy hết, trừ: '
  expect(device.alerts).toEqual([
    done + '6 Lon Nước yến 190 ml, 1 Hộp Trà sen 200 g',
    done + '1 Hộp Trà sen 200 g',
    enough,
  ])
})

test('a kit and a return go on past goods that aren’t on their shelf, and book nothing of them', async () => {
  const { screen, state, push, device } = await preparer(0)
  const { combos, kit } = screen
  await combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
  await combos.InsertPickingDetail()
  kit.BeginPickingProduct()
  // What is entered has no say in a skip: it goes on where NextProduct refuses a 0.
  kit.objProductPicking!.listExchangeQuantityUnit.at(-1)!.QUANTITY = 0
  kit.skip()
  await settled(kit.NextProduct())
  await push()
  expect(state.requests[0]!.lines.map(({ picked }) => picked)).toEqual([0, 1])
  expect(device.alerts).toEqual(['Các sản phẩm đã được lấy hết, trừ: 10 Lon Nước yến 190 ml'])
  // The 0 entered before the skip is not kept: the whole 10 are offered again, as the booked
  // quantity shows.
  kit.InputProduct(kit.materials[0]!.ProductID)
  await settled(kit.NextProduct())
  await push()
  expect(state.requests[0]!.lines.map(({ picked }) => picked)).toEqual([10, 1])

  const returned = await returner(0)
  const { walk, model } = returned.screen
  await walk.StartPickingByParentLocationIDs()
  await walk.skip()
  await settled(walk.ConfirmQuantity())
  await walk.skip()
  await returned.push()
  expect(returned.state.requests[0]!.lines.map(({ picked }) => picked)).toEqual([0, 4, 0])
  expect([model.Step, returned.device.alerts]).toEqual(['areas', [expect.stringContaining('Không còn sản phẩm')]])
})

test("an area without stock is reported and given back, and a colleague's is left alone", async () => {
  const { screen, world, state, device, requests } = await returner(1)
  await screen.walk.StartPickingByParentLocationIDs()
  // The report is sent in the background, after the start has returned.
  while (world.use(SkipReports).reports.length === 0) await pass(10)
  // Before the areas are loaded again.
  const sent = requests.map(({ url }) => url.split('/').at(-1)).slice(-4, -2)
  // The area is unlocked first and reported second.
  expect(sent).toEqual(['UnlockLocation', 'PutAwayProductSkipSaveImg'])
  expect(world.use(SkipReports).reports).toMatchObject([
    { ErrorType: '2', Quantity: 3, VoucherConcern: 'XT2624000202' },
  ])
  // The picker's own locks are gone; area 243 is the colleague's.
  expect(world.use(Locks).held.filter(({ order }) => order === screen.areas.code)).toMatchObject([{ areaId: 243 }])
  expect([screen.model.Step, state.requests.length, device.alerts]).toEqual(['areas', 1, []])
  // The answer must be ready before the question comes. 2 declines, so the return stays open.
  device.answers.push(2)
  await screen.areas.CompletePickingByPickingID()
  expect(device.questions).toEqual(['Còn 2 SKU chưa lấy. Bạn vẫn muốn hoàn tất?'])
})

test('a stop is stored whole, with its packages once; the next start waits for it', async () => {
  const { screen, device, queued, app, world } = await returner(0)
  const { walk } = screen
  await walk.StartPickingByParentLocationIDs()
  // A carton holds 6 pieces. 2 cartons and 3 pieces make 15, which is too many; 1 and -1 make 5,
  // though 6 were entered as taken; 0 and 0 is no quantity. Only 1 and 1, which is 7, is accepted.
  const [cartons, pieces] = walk.run.infoProduct!.listExchangeQuantityUnit
  for (const [inCartons, loose] of [
    [2, 3],
    [1, -1],
    [0, 0],
    [1, 1],
  ] as const) {
    cartons!.QUANTITY = inCartons
    pieces!.QUANTITY = loose
    // Each confirmation is tapped twice at once: there must be one alert for each refusal, and the
    // accepted stop must be stored once.
    await Promise.all([walk.ConfirmQuantity(), walk.ConfirmQuantity()])
  }
  const texts = ['[15]', 'Số lượng lấy 6 khác với số lượng 5', 'Vui lòng nhập số lượng']
  expect(device.alerts).toEqual(texts.map((text) => expect.stringContaining(text)))
  const quantities = (await queued()).map((message) =>
    stepsOf(message).map(({ values }) => values.V_QUANTITY ?? values.I_QUANTITY),
  )
  // The first message carries the total of 7 together with the 1 carton and 1 piece, so they can't
  // be booked apart.
  expect(quantities).toEqual([
    [7, 7, 1, 1],
    [0, 0],
  ])

  // With the stop not yet booked, a new start must hold at the areas behind the dialog.
  world.received.isBehind = true
  await settled(walk.leave())
  await settled(walk.StartPickingByParentLocationIDs())
  expect([screen.model.Step, isShown(app, SyncDialog)]).toEqual(['areas', true])
})

test('a return with goods left is completed only when the picker says so; old figures ask nothing', async () => {
  let isDown = false
  const { screen, device, state, push } = await returner(0, {
    instead: (url) => (isDown && url.endsWith('/GetPickingArea') ? lostAnswer : undefined),
  })
  const { areas, walk } = screen
  await walk.StartPickingByParentLocationIDs()
  await settled(walk.ConfirmQuantity())
  await push()
  await walk.leave()
  device.answers.push(2)
  await areas.CompletePickingByPickingID()
  // One of three products was picked, so 2 are left; the declined question leaves the status at 2.
  expect([device.questions, state.requests[0]!.status]).toEqual([['Còn 2 SKU chưa lấy. Bạn vẫn muốn hoàn tất?'], 2])

  // From here on the areas can't be loaded again, so the count of goods left may be out of date.
  // Completing then asks no second question and goes through.
  isDown = true
  await walk.StartPickingByParentLocationIDs()
  await walk.leave()
  await areas.CompletePickingByPickingID()
  expect([device.questions.length, state.requests[0]!.status]).toEqual([1, 3])
})

test('a return of an earlier day that was found by its code is there for its label once it is completed', async () => {
  const { screen, state, push } = await preparer(1)
  const { areas, orders, walk } = screen
  const [older] = state.returns
  const found = () => orders.withStatus(anyStatus).map(({ VOUCHERCONCERN, STATUSID }) => [VOUCHERCONCERN, STATUSID])
  // Three days back lies outside the dates that the list covers by default, so only a search by
  // code finds it.
  older!.created = addDays(new Date(), -3)
  await orders.GetSOPicking(older!.code)
  await areas.ChoicePicking(orders.withStatus(anyStatus)[0]!)
  areas.list.AllAreas.IsCheck = true
  areas.list.CheckAllAreas()
  await walk.StartPickingByParentLocationIDs()
  await settled(walk.ConfirmQuantity())
  await push()
  await walk.leave()
  await areas.CompletePickingByPickingID()
  expect(found()).toEqual([[older!.code, 3]])
  // Without a code the dates count again, and the older return disappears from the list.
  await orders.GetSOPicking()
  expect(found()).toEqual([[state.returns[1]!.code, 1]])
})

test('a gift basket stays on a phone that wakes hours after a return was left in the middle of its walk', async () => {
  const { screen, device, visited } = await returner(0)
  await screen.walk.StartPickingByParentLocationIDs()
  // Ends the walk as well, by its run's leave().
  screen.showTypes()
  // Only the clock jumps, by three hours; no timers run. It is restored even if the test fails, so
  // that later tests keep the real time.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3 * 3_600_000)
  onTestFinished(() => clock.mockRestore())
  device.fire('resume')
  expect(visited).toEqual([])
})

test.each([
  ['whose lock got no answer', 0, '/StartPickingByParentLocationIDs', lostAnswer],
  [
    'with nothing in it that the server didn’t take back at once',
    1,
    '/UnlockLocation',
    new Response('', { status: 502 }),
  ],
])('an area %s can be given back', async (_, order, operation, answer) => {
  const { screen, world } = await returner(order, {
    instead: (url) => (url.endsWith(operation) ? answer : undefined),
  })
  const { areas } = screen
  // Only what this user holds: a colleague's lock on the same return would keep the list from ever
  // becoming empty.
  const locks = () =>
    world.use(Locks).held.filter((lock) => lock.order === areas.code && lock.holder.UserName === '1001')
  await screen.walk.StartPickingByParentLocationIDs()
  // Makes sure that there is a lock to give back; otherwise the empty list at the end would prove
  // nothing.
  expect(locks()).not.toEqual([])
  for (const area of areas.list.own) await areas.UnlockLocationAndComplete(area)
  expect(locks()).toEqual([])
})

test('a start that the server finds too early ends in a wait, which starts nothing', async () => {
  const tooEarly = Response.json(JSON.stringify({ IsError: true, Message: 'NONEXEC' }))
  const { screen, device } = await returner(0, {
    instead: (url) => (url.includes('StartPickingBy') ? tooEarly : undefined),
  })
  await screen.walk.StartPickingByParentLocationIDs()
  // The gate lets go by itself. The picker is told that the data is in step, but has to start the
  // walk again.
  while (screen.gate.isHolding) await pass(10)
  expect([screen.model.Step, device.alerts]).toEqual(['areas', [expect.stringContaining('Đồng bộ dữ liệu hoàn tất')]])
})

test('a missing date searches nothing, and can be entered again after a way back to the types', async () => {
  const { screen, device } = await preparer(1)
  screen.orders.dteTo = null
  screen.showTypes()
  await screen.ChoicePickingType()
  // The step changes to the orders although nothing was searched; otherwise the date fields would
  // be out of reach.
  expect([screen.model.Step, device.alerts]).toEqual(['orders', [expect.stringContaining('chọn chính xác ngày')]])
})

/** The first request for it gets no answer, and with `never` hasn't arrived either. */
function losesOne(operation = 'InsertPickingDetail', lost: unknown = lostAnswer) {
  const answers = [lost]
  // The slash keeps operations whose names merely end alike from matching.
  return { instead: (url: string) => (url.endsWith('/' + operation) ? answers.pop() : undefined) }
}
const never = new Response('', { status: 504 })

test('a kit whose request got no answer is named when its maker makes another, and to nobody else', async () => {
  const { screen, state, app, world, device } = await preparer(0, losesOne())
  const [small, large] = [...state.combos.keys()]
  const asked: string[][] = []
  // The first request reaches the server but its answer is lost. Unanswered kits are noted under
  // the user's name, so 1002 is asked nothing, while 1001 is asked even for a different combo.
  for (const [user, kit] of [
    ['1001', small],
    ['1002', small],
    ['1001', large],
  ] as const) {
    await handTo({ app, world }, user)
    screen.combos.begin()
    await screen.combos.GetInfoProductCombo(kit!.id)
    await screen.combos.InsertPickingDetail()
    // splice empties the list, so each round shows only its own questions.
    asked.push(device.questions.splice(0))
  }
  expect(asked).toEqual([[], [], [expect.stringContaining('(1 Giỏ quà An Khang) chưa có trả lời')]])
})

test('a return whose request got no answer is found also after a date was emptied', async () => {
  const { screen, state } = await preparer(1, losesOne())
  const { areas, orders, model } = screen
  const [order] = orders.withStatus(-1)
  await areas.ChoicePicking(order!)
  // A search by dates is refused while one is missing, so the look for the earlier request must
  // not depend on them.
  orders.dteFrom = null
  await areas.ChoicePicking(order!)
  expect([state.requests.length, model.Step]).toEqual([1, 'areas'])
})

test('a request that a colleague has begun to pick is not taken for cancelled when only new ones are listed', async () => {
  // The first cancellation never arrives, so the request is still there when the second is tried.
  const { screen, state, device, world } = await preparer(0, losesOne('DeletePicking', never))
  const made = state.add({ typeId: 1, creator: world.users.get('1001')!, storeId: 1488, lines: [] })
  screen.requests.Status = '1'
  await screen.requests.GetPicking()
  const [row] = screen.requests.ListPicking
  await screen.requests.DeletePicking(row!)
  // The colleague's start takes the request out of the list of new ones. Its absence there must
  // not be read as a cancellation that worked; the row gets the status 2 instead.
  made.status = 2
  await screen.requests.DeletePicking(row!)
  expect(device.alerts).toEqual([expect.stringContaining('Wifi'), 'Yêu cầu đã được lấy hàng, không thể hủy'])
  expect(screen.requests.ListPicking).toMatchObject([{ STATUSID: 2 }])
})
