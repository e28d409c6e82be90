/*
 * Walks through a change of tool in the middle of an order, in a browser against the practice
 * world, and checks what the next tool still knows. Both tests leave a tool through changeTo,
 * without finishing what is open there. They then expect an alert naming the order that the device
 * no longer holds, and look at which order or shelf the picker can go on with.
 */
import { saleOrder } from '@practice/saleOrders/SaleOrders'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import { test } from '@tests/support/browser'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { Picker } from './Picker'
import { biscuits, porridge, SaleOrderPicker } from './SaleOrderPicker'
import { VoicePicker } from './VoicePicker'

const [byScanner, byVoice, bySaleOrder] = ['Lấy hàng theo lệnh chia', 'Lấy hàng theo lệnh chia Voice', 'Lấy hàng lẻ']

/** From the middle of whatever is going on. */
async function changeTo(phone: Phone, tool: string): Promise<void> {
  // Only the hash changes, so the page is not loaded anew and what the running app holds in memory
  // lives through the change.
  await phone.page.evaluate(() => (location.hash = '#/whs'))
  await phone.openTool(tool)
}

test('a sale order whose lines a walk of another tool has cleared is named, and goes on where it was left', async ({
  phone,
  expect,
}) => {
  const { world } = phone
  const [seller, picker] = [new SaleOrderPicker(phone), new Picker(phone)]
  const order = saleOrder(1)
  await phone.startTool(bySaleOrder)
  await phone.scan(order, 'Scan mã đơn hàng')
  await phone.see(biscuits)
  await seller.start()
  await seller.choose('M/1488')
  await seller.take('M01-01-01', porridge, order)
  await phone.see('M01-01-02')

  await changeTo(phone, byScanner)
  await phone.sent()
  await phone.scan(world.orders[0]!.code, 'Scan mã lệnh chia')
  await picker.goPicking()
  await picker.take('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')
  await phone.see('A01-01-02')

  await changeTo(phone, bySaleOrder)
  await phone.closeAlert('Máy không còn giữ đơn ' + order)
  await phone.sent()
  await phone.scan(order, 'Scan mã đơn hàng')
  await phone.see('Đã lấy xong')
  await seller.start()
  await seller.choose('M/1488')
  await phone.see('M01-01-02')
  // 65 of the 80 packets lay on the first shelf.
  const [noodles] = world.orders[0]!.lines
  // The sale order still stands at the 5 taken before the change: scanning it again neither loses
  // that pick nor books it twice.
  expect([seller.picked(order), noodles!.picked, refusals(world)]).toEqual([[[5, 0, 0]], 65, []])
})

test('of two voice orders the scanner tool takes up the first, and names the other', async ({ phone }) => {
  setStoreKind(phone.world, 'plain')
  await phone.startTool(byVoice)
  await new VoicePicker(phone).scanOrders('SC2612000101', 'SC2612000102')
  await changeTo(phone, byScanner)
  await phone.closeAlert('Máy không còn giữ đơn SC2612000102. Nếu đơn chưa xong, vui lòng quét lại để làm tiếp.')
  await phone.see('SC2612000101')
})
