/*
 * Plays out what becomes of a shelf that the picker calls empty: whether it is counted to 0, when,
 * and what the server's stock looks like afterwards. A count is of the whole product on the shelf,
 * so it must wait for picks made before it and for other batches or devices still to come. The
 * tests therefore compare the number of count requests with the stock that ends up at the output
 * location. Some leave a call pending on purpose, because it waits for a dialog or for the server.
 */
import { expect, test } from 'vitest'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { answer, isShown } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { serverStock } from '@tests/support/serverStock'
import ShelfCountDialog from './ShelfCountDialog.vue'

test('a count to 0 never overtakes the picks from its shelf, which the server would then refuse', async () => {
  const { app, world, device, filling, shelfCount, goPicking, confirm, push, asked } = await letterPicker()
  await goPicking('SC2616000101')
  await filling.scanBarcodeBox('TXL1600001')
  await confirm()

  // Offline, the pick confirmed above can't be known to have arrived, so the count is refused with
  // an alert and no request is sent.
  app.root.IsOnline = false
  await shelfCount.StockCountQuantity()
  expect(asked('StockCountProductInLocation')).toEqual([])
  expect(device.alerts).toEqual([
    expect.stringMatching(/^Kiểm kê sản phẩm Nước giặt 3 kg \(.*\) trên kệ H01-01-01\/1488 không thành công/),
  ])

  app.root.IsOnline = true
  await shelfCount.StockCountQuantity()
  await push()
  expect(asked('StockCountProductInLocation')).toHaveLength(1)
  // The 12 picked before the count did arrive: had the count come first, the server would have
  // refused them.
  expect(serverStock(world, 'Nước giặt 3 kg')['X01-01-01']).toBe(12)
})

test('an empty shelf is reported once, also where the server has to catch up before it is counted', async () => {
  const { world, device, run, shelfCount, goPicking, asked } = await letterPicker()
  await goPicking('SC2616000101')
  const { ProductName } = run.stop
  fallBehind(world)
  const counted = shelfCount.StockCountQuantity()
  // Waits only until nothing moves any more. Awaiting `counted` itself here would hang, as it
  // can't end before the server catches up.
  await settled(counted)
  expect(asked('StockCountProductInLocation')).toEqual([])
  world.received.catchUp()
  await nextTry()
  await counted
  expect(asked('StockCountProductInLocation')).toHaveLength(1)
  // The walk has moved on to another product, and the wait has cost the picker no alert.
  expect([run.stop.ProductName === ProductName, device.alerts]).toEqual([false, []])
})

// Each row gives the amounts taken of the first and second batch, then the expected stock. With 15
// and 5 taken, 20 arrive at the output and 20 stay; with 0 and 5 it is 5 and 35. Where both are
// missing, the count leaves no stock at all.
test.for([
  ['is missing', 0, 5, { 'X01-01-01': 5, 'HB01-01-02': 35 }],
  ['is short', 15, 5, { 'X01-01-01': 20, 'HB01-01-02': 20 }],
  ['is missing, like the second,', 0, 0, {}],
] as const)('the first of two batches %s: the shelf is counted only at the last', async ([, first, second, stock]) => {
  const order = 'SC2616000900'
  const { world, run, filling, proofs, count, confirm, goPicking, push, asked } = await letterPicker({
    rules: ['batches'],
    prepare(world) {
      const goods = world.use(LetterGoods)
      goods.order('000900', {}, [goods.medicine, 25])
    },
  })
  await goPicking(order)
  await filling.ScanBox('TXL1600001')
  // A batch is proved only when some of it was taken.
  if (first) await proofs.ScanMfBatchNo('L120')
  count(first)
  await confirm({ shelfEmpty: true })
  expect([run.stop.BatchNo, run.awaited]).toEqual(['L240', 'product'])
  // The first batch is reported as short even though the shelf isn't counted: that report doesn't
  // touch the stock, so the second batch can still be picked.
  expect(asked('PutAwayProductSkipSaveImg')).toMatchObject([{ objPutAwayProductSkipBO: { Quantity: first } }])
  await proofs.ScanMfBatchNo('L240')
  count(second)
  await confirm(second ? undefined : { shelfEmpty: true })
  await push()
  expect(serverStock(world, 'Siro ho thảo dược')).toEqual(stock)
  // Only a last batch of which nothing was taken leads to a count. After 5 of it, the 35 or 20
  // that remain must not be wiped out.
  expect(asked('StockCountProductInLocation')).toHaveLength(second ? 0 : 1)
})

test.for([
  ['nothing is counted', true, undefined, 'L120'],
  ['some are counted', false, 5, 'L120'],
  ['some are counted, of a batch that nobody can scan', true, 5, null],
] as const)(
  'of what the box takes %s, and its batch isn’t scanned: "Báo hết hàng" asks for the shelf: %s',
  async ([, asksForShelf, counted, BatchNo]) => {
    const { app, device, screen, run, filling, goPicking, count } = await letterPicker({
      rules: ['batches'],
      prepare(world) {
        const goods = world.use(LetterGoods)
        goods.order('000900', {}, [goods.medicine, 20])
        // A small box, so that it can't take the whole order.
        world.storeSettings.objPropertiesPackage = JSON.stringify({ WEIGHT: 0.5, VOLUME: 1 })
      },
    })
    await goPicking('SC2616000900')
    await filling.ScanBox('TXL1600001')
    // Set by hand on the stop: null stands for goods whose batch can't be asked for.
    run.stop.BatchNo = BatchNo
    if (counted) count(counted)
    // Not awaited, because the shelf question stays open in this test and the call would never
    // end.
    void screen.walk.reportEmpty()
    await pass()
    // `IsCancel` is true in all three cases, as `reportEmpty` sets it before it chooses between
    // booking and asking. In the second case the 5 counted have to be booked first, and the
    // unscanned batch stops that with an alert.
    expect([run.IsCancel, isShown(app, ShelfCountDialog), device.alerts]).toEqual([
      true,
      asksForShelf,
      asksForShelf ? [] : ['Sản phẩm yêu cầu quét QR để lấy hàng. Vui lòng kiểm tra lại!'],
    ])
  },
)

test('after a device that is missing the next one can still be picked', async () => {
  const { app, world, run, filling, proofs, shelfCount, confirm, goPicking, push } = await letterPicker()
  await goPicking('SC2616000201')
  await filling.ScanBox('TXL1600001')
  // Kept as a promise, since it ends only after the dialog below is answered.
  const asked = shelfCount.ask()
  await answer(app, ShelfCountDialog, true)
  await settled(asked)
  // The stop is already the next device here. The shelf was called empty, yet no count was made,
  // because the walk still comes to other goods of this product there; so 2 devices remain and 1
  // is picked.
  await proofs.ScanIMEI(run.stop.IMEI!)
  await confirm()
  await push()
  expect(serverStock(world, 'Điện thoại Sao Mai S5')).toMatchObject({ 'H01-02-01': 2, 'X01-01-01': 1 })
})
