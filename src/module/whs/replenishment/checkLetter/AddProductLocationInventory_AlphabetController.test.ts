/*
 * Plays the refill of pick shelves from reserve pallets against the practice server, through the
 * steps take, put, pallet and count. `atTake` brings a screen to the first take of a line; tests
 * then press the screen's own buttons, with failures, lost goods or colleagues in between. Results
 * are read in three places: the phone's queue, the rows on the screen, and the server's stock,
 * which shows puts only after `push` has sent them. Shelves starting with L hold the reserve and
 * those with K are the ones to fill.
 */
import { expect, test } from 'vitest'
import { wifiText } from '@/app/failures'
import { sum } from '@/lib/exact'
import SyncDialog from '@/module/whs/shared/gates/SyncDialog.vue'
import { stepsOf } from '@practice/common/ReceivedWork'
import type { Stock } from '@practice/common/Warehouse'
import { ShelfLines } from '@practice/lineRefill/ShelfLines'
import type { World } from '@practice/World'
import { isShown } from '@tests/support/dialogs'
import { nextTry, passUntil, settled } from '@tests/support/pass'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { notRecorded } from '../shared/booking/WorkRecorder'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import type { Share } from '../shared/take/takes'
import { AddProductLocationInventory_AlphabetController } from './AddProductLocationInventory_AlphabetController'

/** At the first take of a line. `failOnce` makes the next call of an operation fail. */
async function atTake(
  area: number,
  line: string,
  prepare?: (world: World) => void,
  rewrite?: (answer: Response) => Promise<Response>,
) {
  // Part of a url; an empty text means that no call is to fail.
  let failing = ''
  const logged: unknown[] = []
  const made = await workingApp({
    prepare,
    rewrite,
    instead(url, { body }) {
      if (url.includes('WriteLogMessageAppoffline')) logged.push(body)
      if (!failing || !url.includes(failing)) return undefined
      // Cleared before the answer is given, so that a retry of the same operation gets through.
      failing = ''
      return new Response('', { status: 500 })
    },
  })
  const screen = new AddProductLocationInventory_AlphabetController(made.app.forPage())
  // These steps build on each other: the areas must be loaded before one is chosen, the line is
  // created from the chosen area, and its goods are asked for last.
  await screen.lines.loader.initialise()
  screen.lines.toggleSelection(area)
  screen.lines.CreateLocationLine()
  screen.lines.toggleSelectionLine(line)
  screen.GetProductSelectedLocationLine()
  /** A further press may come when the put is stored already. */
  async function put(): Promise<void> {
    // `prove` belongs to the put step alone; at any other step `put` is just a press of the accept
    // button.
    if (screen.step.at === 'put') screen.step.put.prove()
    await screen.Accept()
  }
  return { ...made, screen, put, logged, failOnce: (operation: string) => void (failing = operation) }
}

test('a take whose pallet couldn’t be read, and a put that couldn’t be stored, are booked once: by date and unit', async () => {
  const { screen, put, failOnce, failStorageOnce, queued, device, logged } = await atTake(180, 'K01')
  // On to the second product, which has two dates.
  await screen.TakeReturnPallet()
  // The read of the pallet fails once, so the first press stays at the take with an alert and the
  // second one reaches the put.
  failOnce('WHSPutAwayProductByLocationID')
  await screen.BeginAddProduct()
  expect([screen.step.at, device.alerts]).toEqual(['take', [wifiText]])
  await screen.BeginAddProduct()
  failStorageOnce()
  await put()
  expect([screen.step.at, device.alerts.at(-1)]).toEqual(['put', notRecorded])
  await passUntil(() => logged.length > 0)
  expect(logged).toMatchObject([{ strFunction: 'PushMessage', strModel: screen.constructor.name }])

  // Two presses at once must book one put. The storage failure before them has left nothing in the
  // queue, so what is read next comes from this pair.
  await Promise.all([put(), put()])
  // Shows the pieces booked for each message. The 15 of L90 go as one pack of 12 and 3 single
  // ones, and the 12 of L180 as one pack; the pallet keeps 40 - 12 = 28 of L180.
  const moves = (await queued()).map((message) =>
    stepsOf(message).map(({ values }) => [values.V_QUANTITY, values.v_REALQUANTITY, values.V_BATCHNO]),
  )
  // prettier-ignore
  expect(moves).toEqual([[[12, 1, 'L90'], [3, 3, 'L90']], [[12, 1, 'L180']]])
  expect(screen.pallet.ListPutawayProductSearch).toMatchObject([{ QUANTITY: 28, BATCHNO: 'L180' }])
})

test('of a date that isn’t there to put nothing is booked', async () => {
  const { screen, put, push, world } = await atTake(180, 'K01')
  await screen.TakeReturnPallet()
  await screen.BeginAddProduct()
  // The first line is the batch L90 with 15. Setting its units to 0 leaves just the 12 of L180 to
  // move, so 55 - 12 = 43 stay in the reserve.
  for (const unit of stepAt(screen, 'put').put.lines[0]!.units) unit.QUANTITY = 0
  await put()
  await push()
  expect(serverStock(world, 'Tương đen 250 g')).toEqual({ 'L01-01-02': 43, 'K01-01-02': 12 })
})

// The pallet starts with 60 and gives 24 to the pick shelf, which leaves 36. Merged with the 12 on
// L02-02-03 they make 48; without a shelf from the server both places keep their own amounts.
test.each([
  ['is merged', '', { 'L02-02-03': 48 }],
  ['goes back when the server names no shelf', 'SuggestToLocationReturn', { 'L02-01-01': 36, 'L02-02-03': 12 }],
])('the one product left on a pallet %s', async (_, failing, reserve) => {
  const { screen, put, failOnce, push, world, device } = await atTake(182, 'KC01')
  await screen.BeginAddProduct()
  await put()
  screen.ChoicePickedProduct(0)
  failOnce(failing)
  await put()
  // The second press comes while the first is still at work and must not disturb it.
  await Promise.all([screen.NextAddProduct(), screen.NextAddProduct()])
  await push()
  expect(serverStock(world, 'Bún gạo lứt 400 g')).toEqual({ 'KC01-01-01': 24, ...reserve })
  expect([stepAt(screen, 'take').take.goods.total.PRODUCTNAME, device.alerts]).toEqual(['Bột bánh xèo 400 g', []])
})

// The number in each case is how many questions were asked. Giving up the put asks in both; the
// second press asks again only if the server named a shelf to merge on.
test.each([
  ['before it gives up the way to the shelf of a merge', '', ['pallet', 2]],
  ['not about a pallet that goes back', 'SuggestToLocationReturn', ['start', 1]],
])('the arrow asks before it gives up a put, and %s', async (_, failing, left) => {
  const { screen, put, failOnce, device } = await atTake(182, 'KC01')
  await screen.BeginAddProduct()
  await put()
  screen.ChoicePickedProduct(0)
  // One answer for each question that may come. In the second case one of them is left over.
  device.answers = [2, 2]
  await screen.leaveTrip()
  failOnce(failing)
  await put()
  await screen.leaveTrip()
  expect([screen.step.at, device.questions.length]).toEqual(left)
})

test('a rest from which another pick shelf is still to be filled goes back to its own shelf', async () => {
  const { screen, put } = await atTake(182, 'KC01', (world) => {
    const { needs } = world.use(ShelfLines)
    const noodles = needs.find(({ product }) => product.name === 'Bún gạo lứt 400 g')!
    // Copies the need for the same product and changes just shelf and amount, so the rest of the
    // pallet still has a use on this line and no shelf for a merge is offered.
    needs.push({ ...noodles, shelf: world.warehouse.location('KC01-02-02'), target: 10 })
  })
  await screen.BeginAddProduct()
  await put()
  screen.ChoicePickedProduct(0)
  await put()
  expect(stepAt(screen, 'pallet').target).toBeUndefined()
})

test.each(['BeginAddProduct', 'IgnoreProduct'] as const)(
  '%s reads a pallet only once the server has the puts that were made from it',
  async (step) => {
    const { screen, put, app, queued } = await atTake(182, 'KC01')
    const onPallet = () => sum(screen.pallet.ListPutawayProductSearch, ({ QUANTITY }) => QUANTITY)
    await screen.BeginAddProduct()
    await put()
    await screen.TakeReturnPallet()
    await screen.NextAddProduct()
    // Noted while the put is still on the phone. If the pallet were read before the server had
    // that put, the goods already moved would be listed again and the sum would be higher.
    const left = onPallet()
    app.root.IsOnline = false
    // The step hangs on the sync dialog while offline, so awaiting it directly would never end.
    await settled(screen[step]())
    expect([isShown(app, SyncDialog), screen.step.at]).toEqual([true, 'take'])
    app.root.IsOnline = true
    await nextTry()
    expect([onPallet(), await queued()]).toEqual([left, []])
  },
)

test('a removal that failed books no 0 later, and a failed read leaves no rows of an earlier count', async () => {
  const { screen, failOnce, world } = await atTake(182, 'KC01')
  const { count } = screen
  // Leaves a count that may still be open before skipping again, so that each part of the test
  // reads the shelf afresh.
  const skip = () => {
    screen.leaveCount()
    return screen.IgnoreProduct()
  }
  await skip()
  await count.UpdateProductOfLocation(count.products[0]!)
  // The read of the shelf fails. The row checked a moment ago must be gone too, or its old count
  // could be confirmed for a shelf that nobody has read.
  failOnce('GetPutAwatyProductOfLocationVer2')
  await skip()
  expect([count.products, count.IsCheckAllProduct]).toEqual([[], false])

  await skip()
  await count.UpdateProductOfLocation(count.products[0]!)
  // The removal fails on its way to the server. The confirmation after it must not send a 0 for
  // that row, so the server still has all 60.
  failOnce('BeforeStartStockCount')
  await count.RemoveProductOfLocationWhenScan(count.products[0]!)
  await count.ConfirmStartStockCount()
  expect([screen.step.at, serverStock(world, 'Bún gạo lứt 400 g')['L02-01-01']]).toEqual(['take', 60])

  // The same removal without a failure: the 60 are gone from L02-01-01, and the 10 that remain on
  // the pallet bring up the pallet step.
  await skip()
  await count.RemoveProductOfLocationWhenScan(count.products[0]!)
  expect(serverStock(world, 'Bún gạo lứt 400 g')).toEqual({ 'L02-02-03': 12 })
  expect([screen.step.at, screen.pallet.ListPutawayProductSearch]).toMatchObject(['pallet', [{ QUANTITY: 10 }]])
})

test.each([
  ['a reserve shelf', true, 5],
  ['another shelf', false, 1],
])('finding nothing on %s, the worker reads that its pallet may be away: %j', async (_, told, ZONETYPEID) => {
  const { screen, device } = await atTake(180, 'K01')
  const { count } = screen
  await screen.IgnoreProduct()
  // Only the zone of the row differs between the two cases; the same shelf and product are used
  // for both.
  const row = Object.assign(count.products[0]!, { ZONETYPEID })
  for (const unit of row.EXCHANGEQUANTITYUNIT) unit.EDITQUANTITY = 0
  device.answers = [2, 2]
  // Counting 0 and removing the row are two ways to say that nothing is there. Both ask first, so
  // two questions are checked, and the answers leave the row open for the second way.
  await count.UpdateProductOfLocation(row)
  await count.RemoveProductOfLocationWhenScan(row)
  const lastLine = '\nNếu đồng nghiệp đã mang pallet đi, hãy quay lại sau.'
  expect(device.questions.map((question) => question.endsWith(lastLine))).toEqual([told, told])
})

test('only a product that needs no date is counted without one', async () => {
  const { screen } = await atTake(180, 'K01')
  const { count } = screen
  await screen.IgnoreProduct()
  // The same row is used twice, first as one that needs a date. That round must leave it
  // unchecked, or the second would prove nothing.
  for (const ISCHECKPRIREDATE of [true, false]) {
    await count.UpdateProductOfLocation(Object.assign(count.products[0]!, { ISCHECKPRIREDATE, MINEXPIREDATE: null }))
    expect(count.IsCheckAllProduct).toBe(!ISCHECKPRIREDATE)
  }
})

test('goods with serial numbers open with all of them in the base unit, so that nothing typed books what was there', async () => {
  const { screen, world } = await atTake(182, 'KC01')
  const { count } = screen
  await screen.IgnoreProduct()
  const [row] = count.products
  row!.ISREQUESTIMEI = 1
  // Opening the row fills in 0 packs and 60 base units. Confirmed as it stands, that books 60, the
  // amount that was there before.
  count.ConfirmEditQuantity(row!)
  expect(row!.EXCHANGEQUANTITYUNIT.map(({ EDITQUANTITY }) => EDITQUANTITY)).toEqual([0, 60])
  await count.UpdateProductOfLocation(row!)
  await count.ConfirmStartStockCount()
  expect(serverStock(world, 'Bún gạo lứt 400 g')['L02-01-01']).toBe(60)
})

test('goods that a colleague has taken are passed without a count, whatever else lies there, and the pallet goes back', async () => {
  const { screen, world, device } = await atTake(182, 'KC01')
  const { warehouse } = world
  const taken = warehouse.stock.filter(({ product }) => product.name === 'Bún gạo lứt 400 g')
  // Empties the product on all shelves, then lays 5 of another batch on the pallet. These must not
  // make the worker count, as they aren't the goods that were to be taken.
  for (const stock of taken) stock.quantity = 0
  warehouse.put('L02-01-01', taken[0]!.product, 5, 300).batch = 'L300'
  await screen.IgnoreProduct()
  // The pallet is read with the 5 still on it, next to 10 of its other goods, and no alert is
  // shown.
  expect([device.alerts, screen.pallet.ListPutawayProductSearch.map(({ QUANTITY }) => QUANTITY)]).toEqual([[], [10, 5]])
  await screen.NextAddProduct()
  expect(stepAt(screen, 'take').take.goods.total.PRODUCTNAME).toBe('Miến dong 200 g')
})

test('when a colleague has taken one of two batches, the other can still be put', async () => {
  const { screen, world, device, put, push } = await atTake(180, 'K01')
  await screen.TakeReturnPallet()
  const [{ row: gone }, { row: left }] = stepAt(screen, 'take').take.goods.shares as [Share, Share]
  // The product id is trimmed because the row's text may be padded, and the padded form would
  // match no stock.
  const isGone = ({ product, batch }: Stock) => product.id === gone.PRODUCTID.trim() && batch === gone.BATCHNO
  world.warehouse.stock.find(isGone)!.quantity = 0
  await screen.IgnoreProduct()
  expect(device.alerts).toEqual([expect.stringContaining(`Lô ${gone.BATCHNO} của vị trí`)])
  screen.leaveCount()
  await screen.BeginAddProduct()
  // The first line is the batch that is gone, so it is put with 0 and the other one moves alone.
  for (const unit of stepAt(screen, 'put').put.lines[0]!.units) unit.QUANTITY = 0
  await put()
  await push()
  // `reserve: false` leaves the reserve shelves out, so the expectation names the pick shelf
  // alone.
  expect(serverStock(world, left.PRODUCTNAME, { reserve: false })).toEqual({ 'K01-01-02': left.QUANTITY })
})

test('goods whose count was booked under another date move under that one', async () => {
  // 24 are to be taken: 20 of the nearest date, 4 of a later one.
  const { screen, app, put, push, world } = await atTake(180, 'K01', ({ warehouse }) => {
    const salt = warehouse.stock.find(({ product }) => product.name === 'Muối hột 500 g')!
    salt.quantity = 20
    // The second lot lies on the same shelf under the same batch and differs by its date. A count
    // by batch therefore books the two dates as one.
    warehouse.put('L01-01-01', salt.product, 10, 200).batch = salt.batch
  })
  const saved = app.use(SavedSuggestions)
  // The suggestions are saved beforehand so that the last check can tell a cleared store from one
  // that was never filled.
  saved.write(stepAt(screen, 'take').take.suggested.shares.map(({ row }) => row))
  await screen.IgnoreProduct()
  await screen.count.UpdateProductOfLocation(screen.count.products[0]!)
  await screen.count.ConfirmStartStockCount()
  await screen.BeginAddProduct()
  await put()
  await push()
  // 20 + 10 = 30 lay there and 24 have moved, so 6 stay. The 4 suggested for the later date had to
  // go under the date that the count left.
  expect(serverStock(world, 'Muối hột 500 g')).toEqual({ 'L01-01-01': 6, 'K01-01-01': 24 })
  expect(saved.read()).toEqual([])
})

test('a count takes nothing: what it has found of each date is there for other pick shelves, until a put lowers it', async () => {
  const salt = 'Muối hột 500 g'
  // 40 lie there: 25 for the first shelf, 10 and then 5 of a later date for two others.
  const { screen, put } = await atTake(180, 'K01', (world) => {
    const { warehouse } = world
    const { needs } = world.use(ShelfLines)
    const stock = warehouse.stock.find(({ product }) => product.name === salt)!
    stock.quantity = 35
    warehouse.put('L01-01-01', stock.product, 5, 200).batch = stock.batch
    // 35 of the first date cover 25 and 10; the 5 of the later date go to the third shelf.
    needs.find(({ product }) => product === stock.product)!.target = 25
    needs.push({ shelf: warehouse.location('K02-02-01'), product: stock.product, target: 10 })
    needs.push({ shelf: warehouse.location('K02-02-02'), product: stock.product, target: 5 })
  })
  // Reads the lines still to be done for this product, with the amount that each believes to be on
  // the reserve shelf.
  const others = () =>
    screen.lines.loader.lstProduct
      .filter((row) => row.PRODUCTNAME === salt)
      .map((row) => [row.TOLOCATIONSYMBOL, row.FROMLOCATIONINSTOCKQUANTITY])
  await screen.IgnoreProduct()
  await screen.count.UpdateProductOfLocation(screen.count.products[0]!)
  await screen.count.ConfirmStartStockCount()
  // The count books all 40 under one date, so the line of the later date is dropped and the other
  // sees the full 40. The put then lowers that to 40 - 25 = 15.
  expect(others()).toEqual([['K02-02-01', 40]])
  await screen.BeginAddProduct()
  await put()
  expect(others()).toEqual([['K02-02-01', 15]])
})

test('a suggestion without a date may be of any: after a count it moves without one, and others keep theirs', async () => {
  const salt = 'Muối hột 500 g'
  const { screen, put, queued } = await atTake(180, 'K01', (world) => {
    const { needs } = world.use(ShelfLines)
    const need = needs.find(({ product }) => product.name === salt)!
    needs.push({ ...need, shelf: world.warehouse.location('K02-02-01'), target: 5 })
  })
  const { loader } = screen.lines
  // Dates are removed from the lines still waiting and from the take already on the screen, since
  // a step may use either.
  for (const row of [...loader.lstProduct, ...stepAt(screen, 'take').take.suggested.shares.map(({ row }) => row)])
    row.EXPIREDDATE = null
  await screen.IgnoreProduct()
  await screen.count.UpdateProductOfLocation(screen.count.products[0]!)
  await screen.count.ConfirmStartStockCount()
  expect(loader.lstProduct.filter((row) => row.PRODUCTNAME === salt)).toMatchObject([{ TOLOCATIONSYMBOL: 'K02-02-01' }])
  await screen.BeginAddProduct()
  await put()
  const moves = (await queued()).flatMap(stepsOf)
  // A set with null as its one member shows that no step of any message was given a date by the
  // count.
  expect(new Set(moves.map(({ values }) => values.V_EXPIREDDATE))).toEqual(new Set([null]))
})

test('of goods that a count has found short, the next pick shelf gets what is left after a count of its own', async () => {
  const salt = 'Muối hột 500 g'
  // 40 should lie there: 25 for the first shelf and 10 for another. The worker finds 30, and then 5.
  const { screen, put, push, device, world } = await atTake(180, 'K01', (world) => {
    const { warehouse } = world
    const { needs } = world.use(ShelfLines)
    const stock = warehouse.stock.find(({ product }) => product.name === salt)!
    stock.quantity = 40
    needs.find(({ product }) => product === stock.product)!.target = 25
    needs.push({ shelf: warehouse.location('K01-01-03'), product: stock.product, target: 10 })
  })
  // The amounts follow the order of the row's units, the pack of 12 first: (2, 6) is 30 pieces and
  // (0, 5) is 5.
  async function count(...found: number[]): Promise<void> {
    await screen.IgnoreProduct()
    const [row] = screen.count.products
    found.forEach((quantity, unit) => (row!.EXCHANGEQUANTITYUNIT[unit]!.EDITQUANTITY = quantity))
    await screen.count.UpdateProductOfLocation(row!)
    await screen.count.ConfirmStartStockCount()
  }
  // The product has to be scanned before the take. After a refused take it is awaited again, so
  // this can be repeated.
  async function scanAndTake(): Promise<void> {
    const { take } = stepAt(screen, 'take')
    take.scanProduct(take.goods.total.PRODUCTID.trim())
    await screen.BeginAddProduct()
  }
  // 30 are found where 40 should be. The first shelf takes its 25, so just 5 are left for the next
  // one, which wants 10 and is refused until a second count.
  await count(2, 6)
  await scanAndTake()
  await put()
  await screen.NextAddProduct()
  // The sauce comes in between.
  await screen.TakeReturnPallet()
  await screen.NextAddProduct()
  await scanAndTake()
  expect(device.alerts.at(-1)).toContain('Số lượng lấy [10] không được lớn hơn tồn hệ thống [5]')
  // Only before its scan can a product be skipped.
  expect(stepAt(screen, 'take').take.awaited).toBe('product')
  await count(0, 5)
  await scanAndTake()
  await put()
  await push()
  expect(serverStock(world, salt)).toEqual({ 'K01-01-01': 25, 'K01-01-03': 5 })
})

test('a count of one batch leaves the others as they are: for other pick shelves, and for the take itself', async () => {
  const sauce = 'Tương đen 250 g'
  const { screen, put, push, world } = await atTake(180, 'K01', (world) => {
    const { needs } = world.use(ShelfLines)
    const need = needs.find(({ product }) => product.name === sauce)!
    needs.push({ ...need, shelf: world.warehouse.location('K02-02-01'), target: 10 })
  })
  // On to the second product: 15 of the nearest date are due, all that there are, and 12 of a later batch.
  await screen.TakeReturnPallet()
  await screen.IgnoreProduct()
  const [counted] = screen.count.products
  // Changes the packs alone: 2 × 12 and the 3 single pieces already filled in make 27 of the
  // nearest batch. The take of 15 leaves 12 of them.
  counted!.EXCHANGEQUANTITYUNIT[0]!.EDITQUANTITY = 2
  await screen.count.UpdateProductOfLocation(counted!)
  await screen.count.ConfirmStartStockCount()
  expect(screen.lines.loader.lstProduct.filter((row) => row.PRODUCTNAME === sauce)).toMatchObject([
    { TOLOCATIONSYMBOL: 'K02-02-01', FROMLOCATIONINSTOCKQUANTITY: 40 },
  ])
  await screen.BeginAddProduct()
  await put()
  await push()
  // The later batch was not counted and keeps its 40 for the other shelf. This take lowers it by
  // 12 to 28.
  const left = world.warehouse.stock.filter(
    ({ product, location }) => product.name === sauce && location.symbol === 'L01-01-02',
  )
  expect(left.map(({ quantity }) => quantity)).toEqual([12, 28])
})

// Each case gives the suggested batch, the other batch on the shelf and the name that the count
// should show. An absent, blank or "null" batch on either side counts as none, and two equal ones
// need no telling apart.
test.each([
  ['L90', 'L180', 'L90'],
  ['L90', 'L90', undefined],
  ...[null, '  ', 'null'].flatMap((none) => [
    ['L90', none, undefined],
    [none, 'L180', undefined],
  ]),
])('a count names its batch only beside another one: %j beside %j', async (suggested, beside, told) => {
  const { screen, world } = await atTake(180, 'K01')
  // On to the sauce, which has two batches.
  await screen.TakeReturnPallet()
  stepAt(screen, 'take').take.goods.total.BATCHNO = suggested
  const isBeside = ({ product, batch }: Stock) => product.name === 'Tương đen 250 g' && batch === 'L180'
  // Renames the second batch on the server before the shelf is read, so the count meets it as
  // stock lying there and not as part of the suggestion.
  world.warehouse.stock.find(isBeside)!.batch = beside!
  await screen.IgnoreProduct()
  expect(screen.count.countedBatch).toBe(told)
})

/** With used goods in place of the damaged ones. */
async function withUsedGoods(answer: Response) {
  // The rows may sit as text inside the JSON, where quotes are preceded by backslashes; the
  // pattern allows for any number of them.
  const text = (await answer.text()).replace(/(?<=INVENTORYSTATUSID\\*":)2/g, '0').replaceAll('Móp vỏ', 'Cũ')
  // A body can be read only once, so a new answer is built, with the status and headers of the old
  // one.
  return new Response(text, answer)
}

test.each([
  ['damaged', 'stay on the pallet as they were counted', 20, { 'L02-02-01': 25 }, undefined],
  ['damaged', 'leave it when there are none either', 0, { 'L02-02-01': 5 }, undefined],
  ['used', 'stay on the pallet as they were counted', 20, { 'L02-02-01': 25 }, withUsedGoods],
])('%s goods aren’t those that were to be taken: with no others found, they %s', async (...given) => {
  // The first two values serve the title alone.
  const [, , found, stock, rewrite] = given
  const sugar = 'Đường phèn 500 g'
  const prepare = (world: World) => {
    const need = world.use(ShelfLines).needs.find(({ product }) => product.name === sugar)!
    need.target = 8
    world.warehouse.put('L02-02-01', need.product, 5, 180)
  }
  const { screen, push, world } = await atTake(180, 'K02', prepare, rewrite)
  // The server counts all batches of a row that names none.
  stepAt(screen, 'take').take.goods.total.BATCHNO = null
  await screen.IgnoreProduct()
  // Loops over a copy, so that a change of `count.products` during a count can't make the loop
  // skip a row.
  for (const row of [...screen.count.products]) {
    // The goods that were wanted are counted as 0 and those in the other condition as `found`.
    // With 20 found, they join the 5 on L02-02-01 and make 25; with 0 found just those 5 are left.
    row.EXCHANGEQUANTITYUNIT[0]!.EDITQUANTITY = row.INVENTORYSTATUSID === 1 ? 0 : found
    await screen.count.UpdateProductOfLocation(row)
  }
  await screen.count.ConfirmStartStockCount()
  await screen.NextAddProduct()
  await push()
  expect(serverStock(world, sugar)).toEqual(stock)
})
