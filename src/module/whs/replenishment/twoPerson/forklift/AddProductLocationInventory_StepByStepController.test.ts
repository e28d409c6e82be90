/*
 * Drives the forklift driver's screen against a practice app and checks its list, its questions
 * and what it queues. atPallet turns the practice suggestions into a task code, scans it and
 * proves the shelf, so that a test begins at the pallet step. From there products are scanned,
 * confirmed or removed, and the effects are read from the screen's step, the device's alerts and
 * questions, and the queue of messages. Answers for the device are queued before the call that
 * asks: 2 declines, and with none queued a question is agreed to.
 */
import { expect, test } from 'vitest'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import ProductChooser from '@/module/whs/shared/productProof/ProductChooser.vue'
import { stepsOf } from '@practice/common/ReceivedWork'
import { ShelfLines } from '@practice/lineRefill/ShelfLines'
import { answer } from '@tests/support/dialogs'
import { workingApp } from '@tests/support/workingApp'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { groupOf } from '../../shared/rows/groupOf'
import { decoded } from '../../shared/rows/suggestions'
import { writeTask } from '../handover/handoverQr'
import { AddProductLocationInventory_StepByStepController } from './AddProductLocationInventory_StepByStepController'
import { MergeDataProductInPallet } from './palletGroups'

/** At the pallet of the task for this pick shelf. */
async function atPallet(shelf: string) {
  const made = await workingApp()
  const rows = made.world.use(ShelfLines).suggestions(1488).map(decoded)
  const head = rows.find((row) => row.TOLOCATIONSYMBOL === shelf)!
  const screen = new AddProductLocationInventory_StepByStepController(made.app.forPage())
  await screen.ScanPutQC((writeTask(groupOf(head, rows, ['TOLOCATIONID'])) as { value: string }).value)
  // Moves on from the letter step; it does nothing when the scan already led straight to the
  // pallet.
  screen.shelfProved()
  const codeOf = (name: string, pack = 0) =>
    made.world.warehouse.products.find((one) => one.name.startsWith(name))!.packs[pack]!.lot
  const scan = (name: string) => screen.scanProductInPallet(codeOf(name))
  return { ...made, screen, codeOf, scan, rows }
}

test('a quantity lies between 0 and what is asked for, and a further scan opens it again', async () => {
  const { screen, scan, device } = await atPallet('V04-01-01')
  await screen.scanProductInPallet('404')
  await scan('Dầu mè thơm')
  await scan('Mắm nêm')
  const group = screen.ListProductGroupInPallet[0]!
  // An empty or negative entry fails the check for 0 or more and is left as typed. 51 is above the
  // 50 asked for, so it is set back to 50, but the group still isn't confirmed.
  for (const typed of ['', -1, 51] as const) {
    group.INPUTEDQUANTITY = typed
    screen.ConfirmQuantity()
  }
  expect(device.alerts).toEqual([
    expect.stringContaining('[404] vừa quét không tồn tại'),
    expect.stringContaining('không có trong danh sách sản phẩm cần châm'),
    ...Array(2).fill('Vui lòng nhập số lượng sản phẩm đã lấy!'),
    'Vui lòng không lấy quá số lượng ứng dụng gợi ý!',
  ])
  expect([group.INPUTEDQUANTITY, screen.ISSCANALL]).toEqual([50, false])
  // 0 passes both checks: the driver may confirm that nothing of a product was taken.
  group.INPUTEDQUANTITY = 0
  screen.ConfirmQuantity()
  expect(screen.ISSCANALL).toBe(true)
  // Scanning reopens the same group object and clears ISCONFIRM, which alone turns ISSCANALL false
  // again.
  await scan('Mắm nêm')
  expect(screen.ISSCANALL).toBe(false)
})

test('a code of two products opens the one that the driver chooses, and none when the choice is closed', async () => {
  const { screen, app, device, codeOf } = await atPallet('KB02-01-01')
  const code = codeOf('Sữa mè đen', 1)
  const { data: lots } = await app.use(PickingTables).ExChangeLOT(code)
  for (const lot of [undefined, lots.find(({ PRODUCTNAME }) => PRODUCTNAME?.startsWith('Sữa mè đen'))!]) {
    // Not awaited yet: the scan ends only after the chooser is answered, so waiting here would
    // block the test.
    const scanned = screen.scanProductInPallet(code)
    await answer(app, ProductChooser, lot)
    await scanned
    // A closed choice is no mistake of the driver's, so it opens nothing and gives no alert
    // either.
    expect([screen.ISSCANPRODUCT, device.alerts]).toEqual([lot !== undefined, []])
  }
  expect(screen.ListProductGroupInPallet[0]!.total.PRODUCTNAME).toBe('Sữa mè đen 180 ml')
})

test('a removal counts every row of the product 0, all or none, and the last one ends the task', async () => {
  const { screen, rows, queued, failStorageOnce, device } = await atPallet('V01-01-01')
  const [task, oil, vinegar] = screen.ListProductGroupInPallet
  // The first removal is declined and the second can't be stored. Both must leave the three groups
  // and an empty queue, since a group leaves the list only after its counts are recorded.
  device.answers.push(2)
  await screen.StockCountQuantity(oil!)
  failStorageOnce()
  await screen.StockCountQuantity(oil!)
  expect([screen.ListProductGroupInPallet.length, await queued()]).toEqual([3, []])
  await screen.StockCountQuantity(oil!)
  // The system's quantity stays in V_QUANTITY beside the count of 0, one entry for each row of the
  // oil.
  expect((await queued()).flatMap(stepsOf).map(({ values }) => values)).toMatchObject(
    rows
      .filter((row) => row.PRODUCTNAME.startsWith('Dầu mè thơm'))
      .map((row) => ({
        V_SUGGESTEDLOCATIONID: row.TOLOCATIONID,
        V_QUANTITY: row.QUANTITY,
        V_SUPPORTUSERIDLIST: '',
        COUNTQUANTITY: 0,
      })),
  )
  // The task stands in the pallet as one row for two dates. datesOf splits it again, so two counts
  // follow the oil's two messages, which slice(2) skips.
  await screen.StockCountQuantity(task!)
  const sauce = rows.filter((row) => row.TOLOCATIONSYMBOL === 'V01-01-01')
  expect(sauce).toHaveLength(2)
  expect(
    (await queued())
      .slice(2)
      .flatMap(stepsOf)
      .map(({ values }) => values),
  ).toMatchObject(sauce.map(({ QUANTITY, EXPIREDDATE }) => ({ V_QUANTITY: QUANTITY, EXPIREDDATE, COUNTQUANTITY: 0 })))
  // With the last group gone nothing is left to hand back, so the screen resets itself to the
  // scan.
  await screen.StockCountQuantity(vinegar!)
  expect([screen.step.at, device.alerts.at(-1)]).toEqual([
    'scan',
    'Pallet không còn hàng để rải. Vui lòng báo người rải hàng quay lại chọn KHU để nhận việc khác.',
  ])
})

test('what was confirmed, and later its code, goes only when the driver says so, who then has to know the pallet’s shelf', async () => {
  const { screen, scan, device } = await atPallet('V04-01-01')
  await scan('Mắm nêm')
  expect([await screen.mayLeave(), device.questions]).toEqual([true, []])
  screen.ConfirmQuantity()
  // One refusal for the confirmed quantities, one for the code. The last endTask finds no answer
  // queued, is agreed to and resets the step.
  device.answers = [2, 2]
  expect(await screen.mayLeave()).toBe(false)
  screen.CreateQRPickingCode()
  await screen.endTask()
  expect([screen.step.at, device.questions]).toEqual([
    'handBack',
    [
      expect.stringContaining('xác nhận lại từ đầu'),
      expect.stringMatching(/mã QR này sẽ mất\. Nhớ trả pallet về kệ VR02-01-01\.$/),
    ],
  ])
  await screen.endTask()
  expect(screen.step.at).toBe('scan')
})

test('a product is told with its earliest date, in the packs of the first row that has any', () => {
  // Without packs of its own, this row can't set the pack size. The third row does: 5 + 29 = 34,
  // which is 2 packs of 12 and 10 loose, under the earlier of the two dates.
  const loose = { QUANTITY: 5, EXCHANGEDQUANTITY: 0, EXPIREDDATE: '2027-03-01' }
  const rows = [
    suggestion(loose),
    suggestion({ PRODUCTID: 'R' }),
    suggestion({ PRODUCTID: 'P', EXPIREDDATE: '2027-01-01' }),
  ]
  expect(MergeDataProductInPallet(rows).map(({ total }) => total)).toMatchObject([
    { QUANTITY: 34, EXCHANGEDQUANTITY: 2, BASICQUANTITY: 10, EXPIREDDATE: '2027-01-01' },
    { PRODUCTID: 'R' },
  ])
})
