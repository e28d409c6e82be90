/*
 * Checks that ordinary work needs no waiting or sending by hand, and that a failing network does
 * not strand the worker. Two roads do whole jobs, picking orders up to their vouchers and
 * refilling by zone, and look at the server's refusals only at the end. The other two take the
 * network away, once by leaving requests unanswered and once by a restart offline, and expect the
 * app to go on when it returns.
 */
import { Output } from '@practice/picking/output'
import { test } from '@tests/support/browser'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { Picker } from './picking/Picker'
import { VoicePicker } from './picking/VoicePicker'
import { LineRefiller } from './replenishment/LineRefiller'

const orderBox = 'Scan mã lệnh chia'

/** With the quantities that the screen suggests. */
async function pickAll(phone: Phone, picker: Picker): Promise<void> {
  const { page, world } = phone
  const isOver = page.getByText('Đã hoàn tất lấy hàng trong khu vừa chọn')
  const atNext = page.getByText('Scan vị trí')
  await phone.see(atNext)
  // isVisible answers at once without waiting, so the page must already show either the next shelf
  // or the end message whenever this is asked.
  while (!(await isOver.isVisible())) {
    await phone.scan(await picker.shelf(), 'Scan vị trí')
    // The label for new goods is cut off, as the name must equal the product's name in the
    // warehouse exactly.
    const name = (await page.locator('.name').innerText()).replace(' - Mới', '')
    await phone.scan(
      world.warehouse.products.find((product) => product.name === name)!.packs[0]!.lot,
      'Scan mã sản phẩm',
    )
    await phone.press('Xác nhận')
    // Waits for whichever comes, another shelf or the end. first() is needed because both texts
    // may be on the page, and one match is required.
    await phone.see(isOver.or(atNext).first())
  }
  await phone.press('OK')
}

test('two orders are picked to their vouchers, and no step has to be repeated or sent for', async ({
  phone,
  expect,
}) => {
  const picker = new Picker(phone)
  await phone.startTool('Lấy hàng theo lệnh chia')
  for (const code of ['SC2603000102', 'SC2603000103']) {
    await phone.scan(code, orderBox)
    await picker.goPicking()
    await pickAll(phone, picker)
    // Follows directly on the last pick, with no wait for the phone to have sent it. The app
    // itself must hold the issue back until the server is ready.
    await phone.press('XUẤT HÀNG')
    await phone.see('Danh sách sản phẩm cần xuất')
    await phone.scan('S01-01-01')
    await phone.press('TẠO PHIẾU XUẤT')
    await phone.press('Đồng ý')
    await phone.press(phone.page.getByLabel('Máy in kho A'))
    await phone.press('Xác nhận')
    await phone.closeAlert('In phiếu xuất thành công')
    await phone.press('KẾT THÚC LỆNH CHIA')
    await phone.press('Đồng ý')
    // The finished order has to be gone before the next is scanned.
    await phone.seeNo(code)
  }
  expect([phone.world.use(Output).vouchers.length, refusals(phone.world)]).toEqual([2, []])
})

test('two products are refilled by zone, each with its pallet back, on nothing but the work itself', async ({
  phone,
  expect,
}) => {
  const worker = new LineRefiller(phone)
  await phone.startTool('Châm hàng Alphabet mới')
  await phone.press('BẮT ĐẦU CHÂM HÀNG')
  await worker.choose('Dầu và giấm')
  await worker.prove('UR01-01-01')
  await worker.scanProduct('Dầu mè 250 ml')
  await phone.press('CHÂM HÀNG')
  await worker.prove('U01-01-01')
  // The full suggestion is put, so no reason is asked for.
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Hoàn tất châm hàng!')
  await worker.prove('UR02-01-01')

  await worker.choose('Dầu và giấm')
  // No shelf is proved before this scan, unlike the first product, and the put shelf is scanned
  // instead of proved.
  await worker.scanProduct('Giấm gạo 500 ml')
  await phone.press('CHÂM HÀNG')
  await worker.scanTo('U-DEM/1488')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Hoàn tất châm hàng!')
  await worker.prove('UR02-01-01')
  await phone.see('Chọn KHU')
  // The first wait for sending in this road, after both products are done.
  await phone.sent()
  expect(refusals(phone.world)).toEqual([])
})

test('a network that swallows requests covers no page for long, and the step goes on once it is back', async ({
  phone,
}) => {
  const { page } = phone
  const picker = new Picker(phone)
  await phone.startTool('Lấy hàng theo lệnh chia')
  await phone.scan('SC2603000102', orderBox)
  await phone.see('TẤT CẢ')
  // The handler neither answers nor passes the request on, so it hangs instead of failing. It is
  // set after the order has loaded, so that only the check before picking is caught.
  await page.route('**/GetCountSyncMessageNonExecByUser', () => {})
  await picker.goPicking()
  await phone.see(page.getByRole('dialog').getByText('Đang kiểm tra đồng bộ dữ liệu…'))
  // The limit of 15 seconds bounds how long the dialog may cover the page before the app gives up
  // waiting.
  await page.getByText('Chưa liên lạc được với máy chủ').waitFor({ timeout: 15_000 })
  await page.unroute('**/GetCountSyncMessageNonExecByUser')
  // Nothing is pressed after the route is lifted, so the app must repeat the check and go on by
  // itself.
  await phone.see('Đến vị trí:')
})

test('a restart in a dead zone leaves a store with green boxes its tool, and the order its buttons', async ({
  phone,
}) => {
  const picker = new VoicePicker(phone)
  await phone.startTool('Lấy hàng theo lệnh chia Voice (THÙNG XANH)')
  await picker.scanOrders('SC2612000301')
  // Cut off before the reload, so the tool and the order have to come from what the phone has
  // stored.
  await phone.loseNetwork()
  await phone.reload()
  await phone.see(phone.button('ĐI LẤY HÀNG'))
  await picker.goPicking()
  // Picking still needs the server, so the app says that it can't reach it and carries on once the
  // network is back.
  await phone.see('Chưa liên lạc được với máy chủ')
  await phone.findNetwork()
  await picker.goTo('E01-01-01')
})
