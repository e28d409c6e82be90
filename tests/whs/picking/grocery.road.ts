/*
 * Drives a phone through the picking of online grocery orders against a practice server, and
 * checks both what the screen says and what the server holds afterwards. One road runs three
 * baskets in a row: one finished offline, one weighed on a scale across a reload, and one handed
 * on to the packing page. The other covers an order that is sent to the call centre and one that
 * the stock can't fill. The order of steps matters, because a test first prepares the orders in
 * its world, then changes them through the phone and reads them at the end.
 */
import { OnlineOrders } from '@practice/grocery/OnlineOrders'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen, type Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { serverStock } from '@tests/support/serverStock'

const tool = 'Lấy hàng GROVI Online'

/**
 * Waits for the warehouse line after the camera has read the basket, so callers act on an opened
 * order and not on the screen before it.
 */
async function takeOrder(phone: Phone, basket: string) {
  await phone.press('BẮT ĐẦU LẤY HÀNG')
  await phone.showCamera(basket)
  await phone.see('Kho: 1488')
}

async function complete(phone: Phone) {
  await phone.press('Đã lấy xong')
  await phone.answer('Bạn xác nhận muốn hoàn tất lấy hàng?')
}

/**
 * The button showing the current scale opens the list and afterwards bears the new scale's name.
 * That is why the caller passes the label shown so far, and why the same label can be passed twice
 * to choose a scale over again.
 */
async function chooseScale(phone: Phone, shown: string, label: string) {
  await phone.press(shown)
  await phone.see(phone.page.getByRole('combobox'))
  await phone.page.getByRole('combobox').selectOption({ label })
  await phone.see(phone.button(label))
}

test('a basket is completed offline, the next one is weighed across a restart, and a third goes to packing', async ({
  phone,
  expect,
}) => {
  const online = phone.world.use(OnlineOrders)
  const [plain, weighed, promoted, urgent] = online.orders
  // The third order is put at the call centre before the tool starts, and the baskets taken below
  // are 1, 2 and 4.
  promoted!.status = 'Call Center'
  plain!.mayShrink = true
  online.clashes = 2
  await phone.startTool(tool)
  await takeOrder(phone, 'ROL0000001')
  // Yoghurt is asked for in packs of four, and counted in cups.
  await phone.see(/^Hũ/)
  await phone.loseNetwork()
  await complete(phone)
  // The finished basket is still waiting on the phone, so asking for the next one is held up until
  // the network is back and the data is synchronised.
  await phone.press('BẮT ĐẦU LẤY HÀNG')
  await phone.see('Dữ liệu lấy hàng chưa được đồng bộ')
  await phone.findNetwork()
  await phone.closeAlert('Đồng bộ dữ liệu hoàn tất')
  expect(Object.values(plain!.packed)).toEqual([2, 8])

  // The reading is set before the button is pressed, and the screen shows it in kilograms: 340
  // grams appear as 0.34 kg.
  const weigh = async (grams: number) => {
    online.grams = grams
    await phone.pressTwice('Lấy cân')
    await phone.see(`${grams / 1000} kg`)
  }
  await takeOrder(phone, 'ROL0000002')
  await chooseScale(phone, 'Kết nối cân', 'Cân quầy thịt')
  await phone.press(phone.button('Lấy cân').first())
  await weigh(340)
  await phone.closeAlert('Khối lượng sp nhỏ hơn 70%')
  await weigh(610)
  await phone.bounce('Lấy cân')
  // Weighings have to outlive the restart: the second one, 610 g, is still there to be deleted,
  // and 512 g takes its place.
  await phone.reload()
  await takeOrder(phone, 'ROL0000002')
  await phone.press(phone.button('Lấy cân').first())
  await phone.press('Xóa lần 2')
  await weigh(512)
  // The scale's answer is held back, which keeps the finish button disabled. Choosing another
  // scale has to free the button before the old answer arrives.
  const answerScale = await phone.holdBack('**/scale')
  await phone.press('Lấy cân')
  const finish = (disabled: boolean) => phone.page.getByRole('button', { name: 'Hoàn tất', disabled })
  await phone.see(finish(true))
  await chooseScale(phone, 'Cân quầy thịt', 'Cân đang tắt')
  await phone.see(finish(false))
  answerScale()
  await phone.press('Lấy cân')
  await phone.closeAlert('vui lòng chọn lại cân!')
  await chooseScale(phone, 'Cân đang tắt', 'Cân đang tắt')
  await phone.press('Lấy cân')
  await phone.closeAlert('vui lòng chọn lại cân!')
  await phone.page.getByLabel('Dữ liệu cân').fill('0.487')
  await phone.page.setViewportSize(handheldScreen)
  await phone.pressTwice('Xác nhận cân')
  await phone.see('Lần 3')
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press('Hoàn tất')
  await phone.closeAlert('Hoàn tất cân thành công')
  await phone.see('0.85 (kg)')
  await phone.count('Đậu hũ non 220 g', 9)
  await phone.closeAlert('"vượt" quá số lượng yêu cầu 4 Hộp')
  expect(await phone.page.getByRole('spinbutton', { name: 'Đậu hũ' }).inputValue()).toBe('4')
  await phone.count('Đậu hũ non 220 g', 3)
  // Both ways out ask first, because leaving loses the lowered number. Declining keeps the page,
  // which the second round and the completion after it need.
  for (const leave of [() => phone.press('Quay lại'), () => phone.pressBack()]) {
    await leave()
    await phone.answer('Nếu thoát, số lượng đã giảm phải nhập lại.', 'Bỏ qua')
  }
  expect(await pageFlaws(phone.page)).toEqual([])
  await complete(phone)
  await phone.see('BẮT ĐẦU LẤY HÀNG')
  await phone.sent()
  expect(
    Object.values(weighed!.weighings)
      .flat()
      .map(({ weight }) => weight),
  ).toEqual([0.34, 0.512, 0.487])
  expect(weighed!.lines.map(({ picked }) => picked)).toEqual([3, 3, 0])
  expect(Object.values(weighed!.packed)).toEqual([3, 3])
  expect(serverStock(phone.world, 'Thịt ba rọi 500 g')).toEqual({ 'Q02-01-02': 9, 'X01-01-01': 3 })

  await takeOrder(phone, 'ROL0000004')
  await complete(phone)
  await phone.until(() => phone.page.url().endsWith('/#/packinggrovionline/ROL0000004'))
  expect(urgent!.status).toBe('Đã lấy xong')
  expect(serverStock(phone.world, 'Đậu hũ non 220 g')).toEqual({ 'Q01-01-03': 25, 'X01-01-01': 5 })
  expect(refusals(phone.world)).toEqual([])
})

test('an order that loses its promotion goes to the call centre, and no stock moves', async ({ phone, expect }) => {
  const [plain, weighed, promoted, urgent] = phone.world.use(OnlineOrders).orders
  for (const order of [plain!, weighed!, urgent!]) order.status = 'Đã lấy xong'
  await phone.startTool(tool)
  await takeOrder(phone, 'ROL0000003')
  await phone.count('Trứng gà hộp 10 quả', 2)
  await complete(phone)
  await phone.see('khuyến mãi đích danh sản phẩm')
  await phone.press(/Call Center/)
  await phone.closeAlert('Chuyển Call Center thành công!')

  await takeOrder(phone, 'ROL0000005')
  await phone.see('Kho không đủ tồn sản phẩm')
  await phone.press('Quay lại')
  await phone.press('BẮT ĐẦU LẤY HÀNG')
  await phone.see('CHƯA CÓ ĐƠN HÀNG TIẾP THEO ĐỂ LẤY')
  await phone.page.keyboard.press('Escape')
  await phone.seeNo('CHƯA CÓ ĐƠN HÀNG TIẾP THEO ĐỂ LẤY')
  expect(promoted!.status).toBe('Call Center')
  expect(phone.world.received.messages).toEqual([])
  // The whole map is compared, so any entry for X01-01-01 would fail this too.
  expect(serverStock(phone.world, 'Trứng gà hộp 10 quả')).toEqual({ 'Q01-01-01': 40 })
})
