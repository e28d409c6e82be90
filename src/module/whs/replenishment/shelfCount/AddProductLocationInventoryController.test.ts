/*
 * Plays whole trips of the controller offline and checks the queued messages, the step reached and
 * the texts told. Each test begins with `atTake`, which saves rows, chooses an area and a line,
 * and stops at the first take. From there a test proves the product, takes and puts, or skips to
 * the count. Recording takes the screen to the pallet step, and only `NextAddProduct` goes on to
 * the next group or ends the area.
 */
import { expect, test } from 'vitest'
import { stepsOf } from '@practice/common/ReceivedWork'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import type { Suggestion } from '../shared/rows/suggestions'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { AddProductLocationInventoryController } from './AddProductLocationInventoryController'
import { bufferShelf, shelfCount, type Profile } from './profiles'

/** Offline, at the first take of these saved rows. */
async function atTake(profile: Profile, rows: Suggestion[], user = '1001') {
  const made = await workingApp({ user })
  // The rows must be saved before the loader initialises, or there would be no area and line to
  // choose.
  made.app.use(SavedSuggestions).write(rows)
  made.app.root.IsOnline = false
  const screen = new AddProductLocationInventoryController(made.app.forPage(), profile)
  await screen.lines.loader.initialise()
  screen.lines.toggleSelection(10)
  screen.lines.CreateLocationLine()
  screen.lines.toggleSelectionLine('A01')
  screen.GetProductSelectedLocationLine()

  async function takeAndPut(): Promise<void> {
    await screen.scanProduct('P')
    screen.BeginAddProduct()
    // Stands for the scan of the pick shelf; without it `confirmed` gives null and `Accept` books
    // nothing.
    stepAt(screen, 'put').entry.prove()
    // A double press: the second call finds the step still at 'put' while the first one waits for
    // its record. The tests that read `steps` expect each move once.
    await Promise.all([screen.Accept(), screen.Accept()])
    await screen.NextAddProduct()
  }
  const steps = async () => (await made.queued()).flatMap(stepsOf).map(({ values }) => values)
  return { ...made, screen, takeAndPut, steps }
}

test.each([
  ['apart, each under its own', shelfCount, [2, 1]],
  ['together, as new goods, to a buffer shelf', bufferShelf, [1, 1]],
])('two statuses of a product are moved %s, and end their area', async (_, profile, statuses) => {
  // Work left in another area, so that only the chosen area runs out and not the whole list.
  const elsewhere = suggestion({ PARENTLOCATIONID: 11, TOLOCATIONSYMBOL: 'B01-01-01', FROMLOCATIONID: 9 })
  const rows = [suggestion({ INVENTORYSTATUSID: 2 }), suggestion({ EXPIREDDATE: '2026-07-31T00:00:00' }), elsewhere]
  const { screen, takeAndPut, steps, device } = await atTake(profile, rows)
  await takeAndPut()
  // The status is part of the group key, so two statuses are two takes here. For the buffer shelf
  // both rows go in one take, with a move for each date.
  if (profile === shelfCount) await takeAndPut()
  expect(await steps()).toMatchObject(statuses.map((V_INVENTORYSTATUSID) => ({ V_INVENTORYSTATUSID, V_QUANTITY: 29 })))
  expect([screen.step.at, device.alerts.at(-1)]).toEqual(['start', 'Không còn sản phẩm cần châm tại khu vừa chọn'])
})

test('a trip with goods in hand is only left after a question, and one with an empty pallet without', async () => {
  const { screen, device } = await atTake(shelfCount, [suggestion()])
  await screen.scanProduct('P')
  await screen.mayLeave()
  expect(device.questions).toEqual([])
  screen.BeginAddProduct()
  // An answer of 2 keeps the worker on the trip: the first question comes at the put, the second
  // at the choice.
  device.answers = [2, 2]
  await screen.leaveTrip()
  screen.backToChoice()
  await screen.leaveTrip()
  expect([screen.step.at, device.questions.length]).toEqual(['choose', 2])
  screen.ChoicePickedProduct(0)
  stepAt(screen, 'put').entry.prove()
  // The put takes the goods out of the worker's hands, so the next `leaveTrip` asks nothing.
  await screen.Accept()
  await screen.leaveTrip()
  expect([screen.step.at, device.questions.length]).toEqual(['start', 2])
})

test('a put leaves less on the reserve shelf for the very next row', async () => {
  const { screen, takeAndPut, device } = await atTake(shelfCount, [suggestion(), suggestion({ TOLOCATIONID: 3 })])
  await takeAndPut()
  await screen.scanProduct('P')
  screen.BeginAddProduct()
  // Both rows draw on one reserve shelf: 50 less the 29 just put leaves 21, too few for the second
  // 29.
  expect(device.alerts.at(-1)).toContain('Số lượng lấy [29] không được lớn hơn tồn hệ thống [21]')
})

test.each([
  ['1001', [{ COUNTQUANTITY: 0, FROMLOCATIONID: 0, EXPIREDDATE: null }], 'pallet'],
  ['1301', [], 'count'],
])('a group gets one count, and only an exempt store may leave it empty (user %s)', async (user, queued, step) => {
  const rows = [suggestion(), suggestion({ EXPIREDDATE: '2026-07-31T00:00:00' })]
  const { screen, steps } = await atTake(shelfCount, rows, user)
  // Both dates are one group, so one count stands for them. Where it is refused, nothing is queued
  // and the step stays at 'count'.
  screen.skip()
  await screen.StockCountQuantity()
  expect([await steps(), screen.step.at]).toMatchObject([queued, step])
})

test('goods without packing units are counted in their base unit', async () => {
  const { screen, steps } = await atTake(shelfCount, [suggestion()], '1301')
  screen.skip()
  // This store may not leave the count empty, so the step is only passed if there is a box even
  // without packing units.
  for (const unit of screen.count.units) unit.COUNTQUANTITY = 7
  await screen.StockCountQuantity()
  expect([await steps(), screen.step.at]).toMatchObject([[{ COUNTQUANTITY: 7 }], 'pallet'])
})

test('a count of several dates takes no goods from other pick shelves', async () => {
  const july = { EXPIREDDATE: '2026-07-31T00:00:00' }
  const rows = [suggestion(), suggestion(july), suggestion({ ...july, TOLOCATIONID: 3 })]
  const { screen } = await atTake(shelfCount, rows)
  screen.skip()
  await screen.StockCountQuantity()
  // The skipped shares name 29 for each of the two dates, 58 in all. Taken off the 50, they would
  // leave nothing for shelf 3, whose take of 29 must still pass below.
  expect(screen.lines.loader.lstProduct).toMatchObject([{ TOLOCATIONID: 3, FROMLOCATIONINSTOCKQUANTITY: 50 }])
  await screen.NextAddProduct()
  await screen.scanProduct('P')
  screen.BeginAddProduct()
  expect(screen.step.at).toBe('put')
})

test.each([
  ['of its status', shelfCount, [4, 5]],
  ['of any status', bufferShelf, [5]],
])(
  'a product that was counted 0 is on its shelf for no pick shelf: all its rows %s leave, for the next load too',
  async (_, profile, left) => {
    const units = [{ QUANTITYUNIT: 'Gói', EXCHANGEQUANTITY: 1 }] as Suggestion['LSTEXCHANGEQUANTITY']
    const rows = [
      suggestion({ LSTEXCHANGEQUANTITY: units }),
      suggestion({ TOLOCATIONID: 3, EXPIREDDATE: '2026-07-31T00:00:00' }),
      suggestion({ TOLOCATIONID: 4, INVENTORYSTATUSID: 2 }),
      suggestion({ TOLOCATIONID: 5, FROMLOCATIONID: 9 }),
    ]
    const { screen } = await atTake(profile, rows)
    screen.skip()
    // A typed 0 says that the shelf is empty, unlike a box left untouched. Shelf 5 stays because
    // its goods come from another reserve shelf, and shelf 4 only where the status counts.
    screen.count.units[0]!.COUNTQUANTITY = 0
    await screen.StockCountQuantity()
    // These lists are picked up before the reload, so they show what recording the count did by
    // itself; the loader's own list is read after it.
    const { lstProduct, lstProductSeletedForLine, lstProductSeleted } = screen.lines.work
    await screen.lines.loader.reload()
    for (const list of [lstProduct, lstProductSeletedForLine, lstProductSeleted, screen.lines.loader.lstProduct])
      expect(list.map(({ TOLOCATIONID }) => TOLOCATIONID)).toEqual(left)
  },
)
