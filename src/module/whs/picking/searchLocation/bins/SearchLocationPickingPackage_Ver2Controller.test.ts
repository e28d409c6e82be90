/*
 * Runs the green bin screen in a whole app with a practice server and checks what the picker is
 * told, which orders are held with which bins, and what is stored. Each test opens the screen
 * through `opened`, which can put held orders in the storage beforehand to stand for a restart.
 * Orders and bins then go through `intake`, by argument or through the camera queue
 * `device.codes`. The alerts are compared as one list, so an unexpected message fails a test as
 * surely as an absent one.
 */
import { expect, test } from 'vitest'
import { DataUpdates } from '@/module/offlineapp/engine/DataUpdates'
import { freeBins, saleOrder, SaleOrders, usedBin } from '@practice/saleOrders/SaleOrders'
import { pass, passUntil } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import type { SaleOrderJob } from '../job/SaleOrderJob'
import { SearchLocationPickingPackage_Ver2Controller } from './SearchLocationPickingPackage_Ver2Controller'

const [bin, otherBin] = freeBins as [string, string]
const order = saleOrder(6)

async function opened(listSO: unknown[] = [], assignedFirst = false) {
  const made = await workingApp()
  made.app.root.OSId = 2
  made.app.$localstorage.setTwice('listSO', { listSO })
  const screen = new SearchLocationPickingPackage_Ver2Controller(made.app.forPage(), assignedFirst)
  // The constructor starts to read the stored orders and keeps the promise to itself, so the
  // helper waits until no work is left. The storage has to be filled before that.
  await pass()
  await passUntil(() => made.app.working.count === 0)
  return { ...made, screen, job: screen.job, intake: screen.intake }
}

const entry = (listPackageNumber: string[]) => ({
  SaleOrderID: order,
  listParentLocationID: 'Y',
  printType: 2,
  listPackageNumber,
})

test('bad barcodes and bins are refused, by the print type of the orders that were held before a restart', async () => {
  const { intake, job, device } = await opened([saleOrder(1), entry([bin])])
  await intake.ScanSO(`${order}-2-Y`)
  // One text for each way out: no dashes; print type 1 beside the held type 2; "SO" in the zones
  // only, so that the text counts as an order barcode but its code X doesn't; type 3, which goes
  // with all, on an order that has its lines; a bin without an order. The last is accepted, and
  // order 5 now waits for a bin.
  for (const text of [order, `${saleOrder(5)}-1-M`, 'X-2-SO', `${order}-3-Y`, otherBin, `${saleOrder(5)}-3-M`])
    await intake.ScanSO(text)
  // The scans are for order 5, which goes on waiting after a refusal: nothing scanned, a special
  // character, a wrong form, the bin of another order. The fifth is taken.
  for (const code of [null, 'TXL-190001', 'TXl1900001', bin, otherBin]) {
    device.codes.push(code)
    await intake.ScanPackageNumber()
  }
  expect(device.alerts).toEqual(
    [
      `không còn giữ đơn ${saleOrder(1)}, ${order}`,
      `Mã ${order} không đúng định dạng`,
      'thuộc khu lấy hàng khác',
      'Mã X không phải đơn hàng',
      'đã có trong danh sách lấy hàng',
      'không chứa đơn hàng nào',
      'Quét mã thùng thất bại',
      'chứa ký tự đặc biệt',
      'sai định dạng',
      `${bin} thuộc đơn hàng ${order}`,
    ].map((text) => expect.stringContaining(text)),
  )
  // Order 5 is held with print type 2 although its barcode says 3: the first order sets the type
  // for all.
  expect(job.held.listSO).toEqual([
    entry([bin]),
    { SaleOrderID: saleOrder(5), listParentLocationID: 'M', printType: 2, listPackageNumber: [otherBin] },
  ])
  expect(job.lines.lstRequestProduct).toHaveLength(3)
})

test('a bin brings its order once', async () => {
  const { intake, job, device } = await opened()
  await intake.ScanSO(usedBin)
  await intake.ScanSO(usedBin)
  expect(job.held.listSO).toEqual([
    { SaleOrderID: saleOrder(7), listParentLocationID: -1, printType: -1, listPackageNumber: [usedBin] },
  ])
  expect(device.alerts).toEqual([expect.stringContaining(`chứa đơn hàng ${saleOrder(7)} đã có trong danh sách`)])
})

// The order of type 2 goes before or after a bin brings order 7, whose type is -1. Either way only
// order 7 is left, and since -1 doesn't count as printed, the type falls back to 1 and order 5
// with type 1 may join.
test.each([
  ['with its job', async (job: SaleOrderJob, takeInNext: () => Promise<void>) => (await job.ClearAll(), takeInNext())],
  ['by itself', async (job: SaleOrderJob, takeInNext: () => Promise<void>) => (await takeInNext(), job.drop(order))],
])(
  'the print type of an order that has gone %s refuses no other, also beside one that its bin brought',
  async (_, go) => {
    const { intake, job, device } = await opened()
    const takeIn = async (barcode: string, code: string) => {
      await intake.ScanSO(barcode)
      await intake.ScanPackageNumber(code)
    }
    await takeIn(`${order}-2-Y`, bin)
    await go(job, () => intake.ScanSO(usedBin))
    await takeIn(`${saleOrder(5)}-1-M`, otherBin)
    expect([job.held.codes, device.alerts]).toEqual([[saleOrder(7), saleOrder(5)], []])
  },
)

test('an order that has lost its bin takes the next good one before anything is confirmed', async () => {
  const { screen, intake, job, device, app } = await opened([entry([bin])])
  await intake.ScanSO(`${order}-2-Y`)
  // Only the bin is lost here; the lines stay, so the walk can start and has to ask for a bin at
  // the stop.
  job.held.entries[0]!.listPackageNumber = []
  await job.SuggestedLocation()
  await screen.walk.PickingProduct()
  screen.walk.scanSOConfirm('TX1')
  expect(device.alerts).toEqual([
    expect.stringContaining('không còn giữ đơn'),
    expect.stringContaining('bị mất dữ liệu thùng xanh'),
    expect.stringContaining('sai định dạng'),
  ])
  expect(screen.walk.run.awaited).not.toBe('quantity')
  screen.walk.scanSOConfirm(otherBin)
  expect(screen.walk.run.awaited).toBe('quantity')
  // The new bin is in the storage before any quantity is confirmed, so a restart at this point
  // keeps it.
  expect(app.$localstorage.getTwice('listSO')).toMatchObject({ listSO: [entry([otherBin])] })
})

test('goods that are left in an area that no barcode ticks come with the next "CHỌN"', async () => {
  const { screen, intake, job, device } = await opened()
  await intake.ScanSO(usedBin)
  await job.SuggestedLocation()
  // An order that came by its bin has -1 for its zones, so the area has to be ticked by hand.
  job.areas.unfinished[0]!.IsCheck = true
  await screen.walk.PickingProduct()
  const { ProductID } = screen.walk.run.infoProduct!
  await screen.walk.skip()
  expect(device.alerts).toEqual([expect.stringContaining('bấm CHỌN để lấy tiếp!')])
  await screen.walk.PickingProduct()
  expect(screen.walk.run.infoProduct).toMatchObject({ ProductID })
})

test('an assigned order whose first bin isn’t there can be left, and is offered again', async () => {
  const { screen, intake, job, app } = await opened([], true)
  const offered = () => screen.assigned.listSOForUser.map(({ VOUCHERCONCERN }) => VOUCHERCONCERN)
  const before = offered()
  await screen.choose(screen.assigned.listSOForUser[0]!)
  // A chosen order is held at once, without a bin, and so drops out of the offer before it has any
  // lines.
  expect([intake.SaleOrderID, offered().length]).toEqual([before[0]!.trim(), before.length - 1])
  await screen.showAssigned()
  expect([intake.SaleOrderID, offered(), job.step, job.held.listSO]).toEqual([null, before, 0, []])
  expect(app.$localstorage.getTwice('listSO')).toMatchObject({ listSO: [] })
})

test('an assigned order without goods leads back to the choice, and its bin is free for another', async () => {
  const { screen, intake, job, world, device } = await opened([], true)
  const [empty, next] = screen.assigned.listSOForUser
  world.use(SaleOrders).named(empty!.VOUCHERCONCERN.trim())[0]!.lines = []
  await screen.choose(empty!)
  await intake.ScanPackageNumber(bin)
  expect([device.alerts, job.step]).toEqual([[expect.stringContaining('không có sản phẩm cần lấy')], 0])
  // The same bin passes without a second alert, which shows that the empty order no longer owns
  // it.
  await screen.choose(next!)
  await intake.ScanPackageNumber(bin)
  expect([device.alerts.length, job.held.codes]).toEqual([1, [next!.VOUCHERCONCERN.trim()]])
})

test('assigned orders that newer data has emptied are offered again, also on opening, and keep their bins', async () => {
  const { screen, intake, app, world, device } = await opened([], true)
  const offered = () => screen.assigned.listSOForUser.map(({ VOUCHERCONCERN }) => VOUCHERCONCERN.trim())
  const [first, second] = offered()
  // Its barcode may name another print type than an assigned order has.
  await intake.ScanSO(`${first}-2-M,N`)
  await intake.ScanPackageNumber(bin)
  expect(offered()).toEqual([second])
  world.renewData()
  await app.use(DataUpdates).checkVersion()
  // Going back reads the lines again. The order now has a bin but no lines, which puts it back
  // among the offered ones.
  await screen.showAssigned()
  expect(offered()).toEqual([first, second])

  const next = new SearchLocationPickingPackage_Ver2Controller(app.forPage(), true)
  await passUntil(() => next.assigned.rows)
  expect([next.job.step, next.assigned.listSOForUser.length]).toEqual([0, 2])
  device.alerts.length = 0
  // The choice names print type 1 while the order is held with type 2. That refuses nothing, since
  // the type is compared only for orders that aren't held yet. Its bin is still known, so the
  // lines are fetched without asking for one.
  await next.choose(next.assigned.listSOForUser[0]!)
  expect([device.alerts, next.intake.SaleOrderID, next.bins.packageOf(first!)]).toEqual([[], null, bin])
  expect([next.job.lines.lstRequestProduct.length, next.job.held.codes]).toEqual([2, [first]])
})
