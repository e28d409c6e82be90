/*
 * Drives the controller through walks of a floor on a working app, from loaded suggestions to what
 * the server holds. A shared start loads the rows and ticks one floor, so each case begins at a
 * take. The cases then prove, count or put, and read the outcome from the step, the alerts and the
 * queue. Stock on the server is compared only after a push, since confirmed work waits in the
 * queue until then.
 */
import { expect, test } from 'vitest'
import { stepsOf } from '@practice/common/ReceivedWork'
import { serverStock } from '@tests/support/serverStock'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { SavedSuggestions } from '../shared/start/SavedSuggestions'
import { AddProductLocationLightController } from './AddProductLocationLightController'

const gum = 'Kẹo cao su bạc hà'

/** 30 jars of gum are to be taken. */
async function onFirstFloor() {
  const made = await workingApp()
  const screen = new AddProductLocationLightController(made.app.forPage())
  await screen.loader.initialise()
  // Needs the loaded rows: ticking filters them by floor and makes the first one the take.
  await screen.toggleSelection(1)
  return { ...made, screen }
}

// With 30 asked for, a fifth more is 36, which 37 exceeds. 91 breaks that limit too, yet the text
// about the stock of 90 is the one shown.
test.each([
  [0, 'Vui lòng nhập số lượng châm hàng'],
  [37, 'nhiều hơn 20%'],
  [91, 'lớn hơn tồn hệ thống [90]'],
])('a take of %s is refused where it can still be changed', async (quantity, text) => {
  const { screen, device } = await onFirstFloor()
  const { take } = stepAt(screen, 'take')
  take.Quantity = quantity
  screen.RightChoiceLOTID()
  expect([screen.step.at, device.alerts]).toEqual(['take', [expect.stringContaining(text)]])
})

test('a shelf counted empty is left for the next row, but only when the worker says the 0 again', async () => {
  const { screen, device, queued, push, world } = await onFirstFloor()
  screen.StockCountQuantity()
  screen.count.units[0]!.COUNTQUANTITY = 0
  // Declines the first question, so the count stays open and nothing is queued.
  device.answers = [2]
  await screen.Accept(0)
  expect([screen.step.at, await queued()]).toEqual(['count', []])
  // Both calls run at once, yet two questions in all show that they share one.
  await Promise.all([screen.Accept(0), screen.Accept(0)])
  expect(device.questions).toEqual(Array(2).fill(expect.stringContaining('về 0')))
  await push()
  expect([stepAt(screen, 'take').take.row.TOLOCATIONSYMBOL, serverStock(world, gum)]).toEqual(['FL-DEM', {}])
})

test.each([
  [2, 24, { 'FL01-01-01': 24 }],
  [3, 30, { 'FL01-01-01': 30, 'G01-02-01': 6 }],
])('after a count of %s boxes of 12 the take is %s, and no more than was counted', async (boxes, quantity, stock) => {
  const { screen, device, push, world } = await onFirstFloor()
  screen.StockCountQuantity()
  screen.count.units.find((unit) => unit.EXCHANGEQUANTITY === 12)!.COUNTQUANTITY = boxes
  await screen.Accept(0)
  // The count replaces the take by a new object, so it has to be fetched again. Its quantity is
  // the smaller of 30 and the count: 24 of 24, or 30 of 36.
  const { take } = stepAt(screen, 'take')
  expect(take.Quantity).toBe(quantity)
  take.Quantity = boxes * 12 + 1
  screen.RightChoiceLOTID()
  expect(device.alerts).toEqual([expect.stringContaining(`lớn hơn tồn hệ thống [${boxes * 12}]`)])
  take.Quantity = quantity
  screen.RightChoiceLOTID()
  await screen.Accept(1)
  await push()
  expect(serverStock(world, gum)).toEqual(stock)
})

test('a count opens without a figure, which is refused; in an exempt store it names no shelf', async () => {
  const { screen, app, device, queued, push, world } = await onFirstFloor()
  screen.StockCountQuantity()
  // Emptied in place and refilled below, so that the same open count is first refused and then
  // accepted.
  const exempt = app.settings.countExempt.stores.splice(0)
  await screen.Accept(0)
  expect(device.alerts).toEqual(['Vui lòng nhập số lượng kiểm kê kệ châm!'])

  app.settings.countExempt.stores.push(...exempt)
  await screen.Accept(0)
  expect((await queued()).flatMap(stepsOf)).toMatchObject([
    { procedure: 'WHS.NONEEXCUTEPROCEDURE', values: { V_QUANTITY: 30, COUNTQUANTITY: 0, FROMLOCATIONID: 0 } },
  ])
  await push()
  expect(serverStock(world, gum)).toEqual({ 'G01-02-01': 90 })
})

test('saved rows make one floor, on which the same move is asked for once', async () => {
  const { screen, app, queued } = await onFirstFloor()
  app
    .use(SavedSuggestions)
    .write([suggestion({ PRODUCTID: 'Q', TOLOCATIONSYMBOL: 'B1-1-1' }), suggestion(), suggestion()])
  app.root.IsOnline = false
  await screen.loader.initialise()
  expect(screen.listSelectLocation).toMatchObject([{ name: '', CountProduct: 2 }])
  await screen.toggleSelection(screen.listSelectLocation[0]!.id)
  screen.RightChoiceLOTID()
  await screen.Accept(1)
  // The step is already the take of Q, so this second confirmation does nothing. The twin row left
  // the walk with the first one.
  await screen.Accept(1)
  expect([screen.loader.work.lstProductSeleted.map((row) => row.PRODUCTID), (await queued()).length]).toEqual([
    ['Q'],
    1,
  ])

  await screen.loader.reload()
  expect(screen.loader.lstProduct.map((row) => row.PRODUCTID)).toEqual(['Q'])
})
