/*
 * Plays a picker who proves goods by serial number, batch or barcode, and checks what the screen,
 * the phone's memory and the practice warehouse make of it. Each test starts with its own
 * `letterPicker` and opens an order. Where goods are picked, a box is scanned before the serial
 * number, and the confirmation comes last. `push` comes before a test looks at the warehouse or
 * leaves the walk.
 */
import { expect, test } from 'vitest'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { byTap } from '../profiles'

/**
 * Numbers differ only in their ending, so `imei(3)` is the one that ends in 3. `map` also hands
 * over an index, which is ignored.
 */
const imei = (number: number) => `35160000000000${number}`

test('a serial number is remembered only once its pick is stored, and travels in place of the suggested one', async () => {
  const picker = await letterPicker()
  const { proofs, device, imeis, run } = picker
  await picker.goPicking('SC2616000201')
  await picker.filling.ScanBox('TXL1600001')
  await picker.confirm()
  expect(device.alerts).toEqual(['Sản phẩm yêu cầu quét QR để lấy hàng. Vui lòng kiểm tra lại!'])
  await proofs.ScanIMEI(imei(3))
  // The first confirmation fails to store and must leave no memory of the device, or the picker
  // could not take it again. The second succeeds without a new scan, so the proof outlasts the
  // failure.
  picker.failStorageOnce()
  await picker.confirm()
  expect(imeis.wasPicked(run.stop.ProductID, imei(3))).toBe(false)
  await picker.confirm()
  expect(imeis.wasPicked(run.stop.ProductID, imei(3))).toBe(true)
  // A step carries its serial number under one of two names. All three must hold the scanned
  // number 3, though the stop had suggested 1.
  const serials = (await picker.steps()).flat().map(({ values }) => values.v_IMEI ?? values.I_IMEI)
  expect(serials).toEqual([imei(3), imei(3), imei(3)])
})

test('devices of one model are taken in any order, and no stop asks for one that is in the box', async () => {
  const { goPicking, filling, proofs, confirm, run, device, push, world } = await letterPicker()
  await goPicking('SC2616000201')
  await filling.ScanBox('TXL1600001')
  const asked: (string | null | undefined)[] = []
  // Lines begin with 1, 2, 3. Taking 3 gives its line the 1 that was left, so the second stop
  // still asks for 2. Taking 1 there hands 2 on to the last line, hence 1, 2, 2 were asked.
  for (const taken of [3, 1, 2]) {
    asked.push(run.stop.IMEI)
    await proofs.ScanIMEI(imei(taken))
    await confirm()
  }
  expect([asked, device.alerts, run.infoProduct]).toEqual([[1, 2, 2].map(imei), [], null])
  await push()
  expect(world.use(LetterGoods).imeisAt(world.warehouse.location('X01-01-01').id)).toEqual([1, 2, 3].map(imei))
})

test.for(['the end of its order', 'another order'])(
  'a device that was picked can be picked again after %s',
  async (end) => {
    const picker = await letterPicker()
    const { screen, imeis, proofs, run, goPicking } = picker
    await goPicking('SC2616000201')
    await picker.filling.ScanBox('TXL1600001')
    await proofs.ScanIMEI(imei(1))
    // Read before the confirmation, after which the run may stand at another stop.
    const { ProductID } = run.stop
    await picker.confirm()
    await picker.push()
    await screen.leaveWalk()
    await goPicking('SC2616000201')
    // Opening the same order again keeps the memory: `keepOrderLines` clears it only when the
    // order's code differs.
    expect(imeis.wasPicked(ProductID, imei(1))).toBe(true)
    if (end === 'another order') {
      screen.job.clear()
      await goPicking('SC2616000401')
    } else {
      await screen.leaveWalk()
      await screen.orderEnd.ClearAll()
      await screen.completion.answer()
    }
    expect(imeis.wasPicked(ProductID, imei(1))).toBe(false)
  },
)

test.for([
  [['branch'], true],
  [['branch', 'ict'], false],
] as const)('a store that is %o shows the serial number with its scan: %s', async ([rules, shown]) => {
  const { goPicking, proofs } = await letterPicker({ rules: [...rules] })
  await goPicking('SC2616000201')
  // The scan is awaited in both stores. It is hidden only where the store is both a branch and
  // ICT.
  expect([proofs.awaitsImei, proofs.showsImei]).toEqual([true, shown])
})

test('a batch that has to be scanned is shown, whatever the brand and without a supplier’s code', async () => {
  const { goPicking, proofs, run } = await letterPicker()
  await goPicking('SC2616000201')
  // Batch management and a batch number aren't enough: without `isMultipleBatchNo` the scan stays
  // hidden.
  Object.assign(run.stop, { isBatchManagement: true, BatchNo: 'L1' })
  expect(proofs.showsBatch).toBe(false)
  run.stop.isMultipleBatchNo = true
  expect(proofs.showsBatch).toBe(true)
})

// A serial number or batch that is asked for but not named can't be proved by a scan, so the goods
// may be reported missing. A required barcode can still be scanned, which turns the offer off in
// the last row.
test.for([
  [{}, false],
  [{ IsRequestImei: 1 }, true],
  [{ isBatchManagement: true, BatchNo: null }, true],
  [{ BasicQuantity: 1 }, true],
  [{ BasicQuantity: 1, isRequiredBarcode: true }, false],
])('goods of which %o is known can be reported missing where nothing else leads on: %s', async ([facts, isOffered]) => {
  const { screen, goPicking, run } = await letterPicker()
  await goPicking('SC2616000401')
  await run.passOver()
  Object.assign(run.stop, facts)
  expect(screen.walk.mayReportEmpty).toBe(isOffered)
})

test('the older page can’t scan a serial number, and says where to go on', async () => {
  const { device, filling, goPicking, confirm, queued } = await letterPicker({ profile: byTap })
  await goPicking('SC2616000201')
  await filling.ScanBox('TXL1600001')
  await confirm()
  expect([device.alerts, await queued()]).toEqual([[expect.stringContaining('Vui lòng mở lệnh chia bằng tool')], []])
})

test('the counter keeps the whole order over a second walk, and forgets another order’s lines', async () => {
  const picker = await letterPicker({ rules: ['ict'] })
  const { screen, imeis, run } = picker
  // A line left by another order. It must be dropped, or it would pass for the kept lines and the
  // counter would lack this order's products.
  picker.app.$localstorage.setTwice('LstProductByLocation', [{ VoucherConcernList: [{ VoucherConcern: 'SC1' }] }])
  await picker.goPicking('SC2616000201')
  await picker.filling.ScanBox('TXL1600001')
  // No confirmation follows, because at an ICT store the scan itself confirms.
  await picker.proofs.ScanIMEI(imei(1))
  await picker.push()
  await screen.leaveWalk()
  await screen.goPicking()
  // The second walk loads only the two lines still to pick, yet the counter says 3, since it
  // counts the lines kept from the first load.
  expect(run.lstRequestProduct).toHaveLength(2)
  expect(imeis.GetListImeiScannedByProductAndLocationSymbol(run.stop)).toEqual({
    LstImeiScanned: [imei(1)],
    TotalImei: 3,
  })
})
