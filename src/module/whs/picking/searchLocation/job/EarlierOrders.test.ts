/*
 * Checks what the start of a walk does with orders that were taken in on an earlier visit or hours
 * ago. `phone` gives one app on which several screens are opened in turn, so a later one finds
 * what an earlier one has stored, while the test changes the orders at the server in between.
 * `SuggestedLocation` then asks for those orders again. An order whose goods no longer agree loses
 * its lines and must be scanned again, one that was finished elsewhere counts as finished, and the
 * rest go on.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { OrderLine as Line, Order } from '@practice/common/orders'
import { freeBins, groupCode, saleOrder, SaleOrders } from '@practice/saleOrders/SaleOrders'
import { inOtherForms } from '@tests/support/otherForms'
import { nextTry, pass, passUntil } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { workingApp } from '@tests/support/workingApp'
import { orderOf } from '../../shared/run/pickDetails'
import { SearchLocationPickingPackage_Ver2Controller } from '../bins/SearchLocationPickingPackage_Ver2Controller'
import { SearchLocationPickingLightController } from '../light/SearchLocationPickingLightController'
import { packaged, plain, type WalkProfile } from '../profiles'
import { SearchLocationPickingController } from '../SearchLocationPickingController'
import type { SaleOrderJob } from './SaleOrderJob'

/**
 * The code stands directly between "giữ đơn" and the full stop, so the message matches only if it
 * names this one order.
 */
const scanAgain = (order: string) => expect.stringMatching(`giữ đơn ${order}\\..* vui lòng quét lại`)

async function phone(options?: Parameters<typeof workingApp>[0]) {
  const made = await workingApp(options)
  const { app, world, requests } = made
  async function visit<Screen>(open: () => Screen) {
    const screen = open()
    await pass()
    await passUntil(() => app.working.count === 0)
    return screen
  }
  return {
    ...made,
    laterBy(hours: number) {
      // Calls add up, because `Date.now()` in the argument still gives the time that an earlier
      // call has set: 1.5 hours and then 1 hour make 2.5. Between calls the clock stands still.
      const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + hours * 3_600_000)
      onTestFinished(() => clock.mockRestore())
    },
    // This is the server's own order, so a change to it shows in the next answer.
    order: (number: number) => world.use(SaleOrders).named(saleOrder(number))[0]!,
    open: (profile: WalkProfile = plain) => visit(() => new SearchLocationPickingController(app.forPage(), profile)),
    openBins: () => visit(() => new SearchLocationPickingPackage_Ver2Controller(app.forPage(), false)),
    async openLight() {
      const screen = await visit(() => new SearchLocationPickingLightController(app.forPage()))
      await screen.connect()
      return screen
    },
    /** The orders that a step asks for. */
    async asked(step: () => Promise<unknown>) {
      const before = requests.length
      await step()
      // The text also matches the longer `GetAllocatedProductBySOAndLogPickingUser`, so the
      // lookups of the green bin screen are counted too.
      const lookups = requests.slice(before).filter(({ url }) => url.includes('/GetAllocatedProductBySO'))
      return lookups.map(({ body }) => (body as { strVoucherConcern: string }).strVoucherConcern)
    },
  }
}

/**
 * Goes by the lines, not by the held codes: an order that is to be scanned again is missing here
 * but still held.
 */
const ordersOf = ({ lines }: SaleOrderJob) => [...new Set(lines.lstRequestProduct.map(orderOf))].sort()

test.each<[string, (order: Order) => unknown]>([
  ['was picked in part elsewhere', ({ lines }) => (lines[1]!.picked = 1)],
  ['has lost a product', ({ lines }) => lines.pop()],
  ['has nothing left at the server', (order) => (order.lines = [])],
  ['the server refuses', (order) => (order.code = 'cancelled')],
])('an order that %s is to be scanned again, and the others start with the same press', async (_, change) => {
  const { open, order, asked, device } = await phone({ rewrite: inOtherForms })
  const first = await open()
  for (const number of [1, 6]) await first.GetAllocatedProductBySO(saleOrder(number))
  const { job, GetAllocatedProductBySO } = await open()
  await GetAllocatedProductBySO(saleOrder(5))
  change(order(1))
  // Order 5 came in during this visit and isn't asked for. Order 1 then loses its lines but stays
  // held, and a second press asks for nothing, as the others have been compared by now.
  expect(await asked(job.SuggestedLocation)).toEqual([1, 6].map(saleOrder))
  expect(device.alerts).toEqual([scanAgain(saleOrder(1))])
  expect([job.step, ordersOf(job), job.held.codes]).toEqual([2, [5, 6].map(saleOrder), [1, 6, 5].map(saleOrder)])
  expect(await asked(job.SuggestedLocation)).toEqual([])
})

test('an order that was finished elsewhere is finished here, and once all are so, the start says it', async () => {
  const { open, order, asked, device } = await phone({ rewrite: inOtherForms })
  const finish = (number: number) => order(number).lines.forEach((line) => (line.picked = line.requested))
  const first = await open()
  for (const number of [1, 6]) await first.GetAllocatedProductBySO(saleOrder(number))
  finish(1)
  const { job } = await open()
  await job.SuggestedLocation()
  expect([device.alerts, job.step, job.lines.unfinished]).toEqual([[], 2, [saleOrder(6)]])
  // The lines of the finished order are kept, as picked.
  expect([ordersOf(job), job.lines.arePicked(saleOrder(1))]).toEqual([[1, 6].map(saleOrder), true])

  finish(6)
  const last = await open()
  // Order 1 is known to be finished since the visit before, so only order 6 is asked for.
  expect(await asked(last.job.SuggestedLocation)).toEqual([saleOrder(6)])
  expect([device.alerts, last.job.step, last.job.ispicked]).toEqual([['Đã hoàn tất lấy hàng'], 1, true])
  await last.job.ClearAll()
  expect(device.questions).toEqual(['Bạn có chắc muốn hoàn tất việc lấy hàng?'])
})

test('where nothing is left beside what was picked elsewhere, the picker stays at the orders, to scan them', async () => {
  const { open, order, asked, device } = await phone()
  // Order 6 is fully picked before it is taken in, so the start has only order 5 to ask for. With
  // that one gone nothing is left to walk for, and the step stays 1.
  order(6).lines[0]!.picked = 6
  const first = await open()
  for (const number of [5, 6]) await first.GetAllocatedProductBySO(saleOrder(number))
  order(5).lines.pop()
  const { job } = await open()
  expect(await asked(job.SuggestedLocation)).toEqual([saleOrder(5)])
  expect([device.alerts, job.step, ordersOf(job)]).toEqual([[scanAgain(saleOrder(5))], 1, [saleOrder(6)]])
})

test.each([
  { answer: 'lost', given: () => lostAnswer, told: 'Kiểm tra lại kết nối mạng' },
  {
    answer: 'too early',
    // No error, yet no result either: such an answer must not be read as an order without goods.
    given: () => Response.json(JSON.stringify({ IsError: false, NONEXEC: true, Result: null })),
    told: 'Đồng bộ dữ liệu hoàn tất',
  },
])('with one answer $answer nothing starts and nothing is lost, and the next press asks again', async (row) => {
  let isMissing = false
  // Both orders must first be taken in normally, so the replacement waits for the switch, and then
  // touches the answer for order 6 alone.
  const instead = (_: string, { body }: { body: unknown }) =>
    isMissing && JSON.stringify(body).includes(`"strVoucherConcern":"${saleOrder(6)}"`) ? row.given() : undefined
  const { open, order, asked, device } = await phone({ instead })
  const first = await open()
  for (const number of [5, 6]) await first.GetAllocatedProductBySO(saleOrder(number))
  // Order 5 has changed, and its answer does arrive. It still keeps its lines at the first press,
  // because the answers take effect only once both are there.
  order(5).lines[0]!.picked = 3
  const { job } = await open()
  isMissing = true
  expect(await asked(job.SuggestedLocation)).toHaveLength(2)
  await nextTry()
  expect([device.alerts, job.step, ordersOf(job)]).toEqual([
    [expect.stringContaining(row.told)],
    1,
    [5, 6].map(saleOrder),
  ])
  isMissing = false
  expect(await asked(job.SuggestedLocation)).toHaveLength(2)
  expect([device.alerts.slice(1), job.step, ordersOf(job)]).toEqual([[scanAgain(saleOrder(5))], 2, [saleOrder(6)]])
})

test('with green bins its zones are asked for again, without the warning of another picker, and its bins stay', async () => {
  const { openBins, order, world, requests, device } = await phone()
  const { intake } = await openBins()
  for (const [index, code] of [`${saleOrder(2)}-1-M,Y`, `${saleOrder(5)}-1-N`].entries()) {
    await intake.ScanSO(code)
    await intake.ScanPackageNumber(freeBins[index])
    await intake.MessageWarnningConfirm()
  }
  // Another picker now has order 2. Asking again at the start must not raise the warning that a
  // scan could.
  world.use(SaleOrders).pickers.set(saleOrder(2), ['1002'])
  order(5).lines[1]!.picked = 48
  const { job } = await openBins()
  requests.length = 0
  await job.SuggestedLocation()
  const zones = requests.flatMap(({ url, body }) =>
    url.endsWith('/GetAllocatedProductBySOAndLogPickingUser')
      ? (body as { listParentLocationID: string }).listParentLocationID
      : [],
  )
  expect([zones, job.lookup.IsDifferentUser, device.alerts]).toEqual([['M,Y', 'N'], false, [scanAgain(saleOrder(5))]])
  expect([job.step, ordersOf(job)]).toEqual([2, [saleOrder(2)]])
  // Both bins stay, also that of order 5, which has lost its lines.
  expect(job.held.entries.map(({ listPackageNumber }) => listPackageNumber)).toEqual(
    freeBins.slice(0, 2).map((bin) => [bin]),
  )
})

test('by light an order that was picked elsewhere keeps its light until it is scanned again', async () => {
  const { openLight, order, device } = await phone()
  const { orders } = await openLight()
  await orders.GetAllocatedProductBySO(groupCode)
  order(12).lines[0]!.picked = 3
  const screen = await openLight()
  // Taken before the start, to compare with the lights after order 12 has been scanned again.
  const { lstbluetoothSO } = screen.slots
  await screen.SuggestedLocation()
  expect([device.alerts, screen.job.step]).toEqual([[scanAgain(saleOrder(12))], 2])
  expect(ordersOf(screen.job)).toEqual([11, 13].map(saleOrder))
  await screen.orders.GetAllocatedProductBySO(saleOrder(12))
  expect([screen.slots.lstbluetoothSO, ordersOf(screen.job)]).toEqual([lstbluetoothSO, [11, 12, 13].map(saleOrder)])
})

test('orders that came in hours ago are asked for again, and the page stays: an order may still await its bin', async () => {
  const { openBins, order, asked, laterBy, visited, device } = await phone()
  const { intake, job } = await openBins()
  await intake.ScanSO(`${saleOrder(5)}-1-N`)
  await intake.ScanPackageNumber(freeBins[0])
  laterBy(3)
  order(5).lines[1]!.picked = 48
  await intake.ScanSO(`${saleOrder(6)}-1-Y`)
  // Order 6 has no bin yet. Opening the page anew at this moment would lose it, so the old lines
  // of order 5 must not cause that.
  device.fire('online')
  await intake.ScanPackageNumber(freeBins[1])
  await job.SuggestedLocation()
  expect([visited, device.alerts, ordersOf(job)]).toEqual([[], [scanAgain(saleOrder(5))], [saleOrder(6)]])
  expect(await asked(job.SuggestedLocation)).toEqual([])
})

test('a page whose areas were made hours ago opens anew, before their first walk and between two', async () => {
  const { open, device, visited, laterBy } = await phone()
  const opensAfter = (hours: number) => {
    laterBy(hours)
    device.fire('resume')
    // `splice` empties the list, so each call reports only the openings that it caused itself.
    return visited.splice(0).length > 0
  }
  const { job, walk, GetAllocatedProductBySO } = await open()
  await GetAllocatedProductBySO(saleOrder(5))
  await job.SuggestedLocation()
  // The second call comes 2.5 hours after the areas were made, the first only 1.5.
  expect([opensAfter(1.5), opensAfter(1)]).toEqual([false, true])
  job.areas.lstParentLocation[0]!.IsCheck = true
  await walk.PickingProduct()
  await walk.ConfirmPickProduct()
  // The age counts anew after a walk: 1.5 hours later the page stays, though the first areas would
  // be 4 hours old by then.
  expect([job.step, opensAfter(1.5), opensAfter(1)]).toEqual([2, false, true])
})

/** As from a server that pads its codes. */
async function padded(answer: Response): Promise<Response> {
  // The answer is JSON inside a JSON string, so its quotes carry a backslash. The match stops
  // before the closing one and three spaces go in there: `\"ProductID\":\"A1\"` becomes
  // `\"ProductID\":\"A1   \"`.
  const text = (await answer.text()).replace(/\\"(ProductID|VoucherConcern)\\":\\"[^"\\]+/g, '$&   ')
  return new Response(text, answer)
}

test.each([plain, packaged])(
  'orders that are picked on one phone alone go on in each visit: $suggestions.operation',
  async (profile) => {
    const { open, order, device, push, world } = await phone({ rewrite: padded })
    const { lines } = order(1)
    const [porridge, biscuits, water] = lines as [Line, Line, Line]
    // Water comes from two shelves, and biscuits stand in two lines.
    world.warehouse.put('N01-01-02', water.product, 60)
    world.warehouse.stock.find(({ product }) => product === water.product)!.quantity = 30
    // One more than the 30 on the shelf above, so the last one has to come from another shelf.
    water.requested = 31
    lines.push({ ...biscuits, requested: 2 })
    const first = await open(profile)
    for (const number of [1, 5]) await first.GetAllocatedProductBySO(saleOrder(number))
    let visits = 0
    for (let isLeft = true; isLeft; visits++) {
      const screen = await open(profile)
      const { job, walk } = screen
      await job.SuggestedLocation()
      for (const area of job.areas.lstParentLocation) area.IsCheck = true
      await walk.PickingProduct()
      const stop = walk.run.infoProduct
      isLeft = stop !== null
      // Every other visit takes one less than asked where the quantity can be typed, so that a
      // later visit finds a stop picked in part. A quantity of 1 is left alone, as it would become
      // 0.
      if (stop && profile.typedQuantity && visits % 2 === 0 && stop.Quantity > 1) stop.TotalQuantity--
      if (stop) await walk.ConfirmPickProduct()
      await push()
      // A visit makes one stop at most. The next one therefore has to compare what this phone
      // picked itself with the server's count, and must not take it for another picker's work.
      screen.leave()
    }
    expect(device.alerts.filter((text) => text.includes('quét lại'))).toEqual([])
    // The server books the biscuits on the first of their two lines, 9 and 0, and the water from
    // both shelves on one line, 31.
    expect(lines.map(({ picked }) => picked)).toEqual([porridge.requested, 9, 31, 0])
    expect(order(5).lines.map(({ picked }) => picked)).toEqual([3, 48])
  },
)
