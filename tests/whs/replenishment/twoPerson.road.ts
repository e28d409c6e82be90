/*
 * Plays a hand-over between two phones: a worker on the floor shows a task as a QR code, a
 * forklift driver reads it, fetches the goods and shows a code back, and the worker spreads the
 * goods over the shelves. The codes are read from one screen and fed to the other phone, so their
 * order matters: a code exists only once its owner has reached that step. Both phones share one
 * world, whose stock and booked moves are checked at the end.
 */
import { test } from '@tests/support/browser'
import { codeOnScreen } from '@tests/support/codeOnScreen'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { diskFull } from '@tests/support/storageFault'
import { LineRefiller } from './LineRefiller'

/**
 * Serves for both roles, since the two screens share the camera, the letter check and the product
 * scan.
 */
class Partner extends LineRefiller {
  async showCode(code: string): Promise<void> {
    await this.phone.press('Quét bằng camera')
    await this.phone.showCamera(code)
  }

  /** As the driver. */
  async confirm(product: string, quantity: number): Promise<void> {
    await this.scanProduct(product)
    // The scan box has to be disabled before the amount is typed, which shows that the app has
    // taken the scan and now expects a number.
    await this.phone.see(this.phone.page.locator('[data-for-scans]:disabled'))
    await this.phone.count('Số lượng thực lấy:', quantity)
    await this.seeWell('Cập nhật')
    await this.phone.pressTwice('Cập nhật')
  }

  /**
   * Checks the shelf by its last letter. It does not work for shelves that have none, which need a
   * scan instead.
   */
  async letterOf(symbol: string): Promise<void> {
    await this.seeWell('Xác nhận chữ cuối')
    await this.phone.see(symbol)
    await this.chooseLetter(symbol)
  }

  /** Who supported the moves that the server has booked. */
  get supporters(): unknown[] {
    const moves = this.phone.world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION')
    return moves.map(({ values }) => values.V_SUPPORTUSERIDLIST)
  }
}

/**
 * Starts both tools side by side, as neither phone needs the other yet. Only the worker then picks
 * a group; the driver waits for a code.
 */
async function atWork(floor: Phone, forklift: Phone): Promise<[worker: Partner, driver: Partner]> {
  await Promise.all([floor.startTool('Châm hàng chẵn lẻ'), forklift.startTool('Châm hàng xe nâng', { user: '1002' })])
  const worker = new Partner(floor)
  await floor.press('BẮT ĐẦU CHÂM HÀNG')
  await worker.choose('Nước chấm')
  return [worker, new Partner(forklift)]
}

test('what the driver confirms of a pallet is spread over shelves and dates', async ({
  phone,
  secondPhone,
  expect,
}) => {
  const [fishSauce, oil, vinegar] = ['Nước mắm nhĩ 500 ml', 'Dầu mè thơm 250 ml', 'Giấm gạo 400 ml']
  const [worker, driver] = await atWork(phone, secondPhone)
  await worker.seeWell('V02 - 1 sản phẩm')
  // V02 is ticked before V01 is chosen, so one task covers both lines and its goods end up on
  // shelves of each.
  await worker.tick('V02')
  await worker.choose('V01')
  const task = await codeOnScreen(phone)
  await worker.seeWell('MÃ QR ĐI LẤY HÀNG TỪ KỆ CHÂM VR01-01-01')
  await driver.showCode(task)

  await driver.letterOf('VR01-01-01')
  // 4 cases of 12 and 2 bottles make 50. The driver later confirms 40, so the hand-back must carry
  // the real amount and not this one.
  await driver.seeWell('4 Thùng + 2 Chai = 50 Chai')
  // By mistake.
  await driver.scanProduct(vinegar)
  await driver.seeWell(`1. ${vinegar}`)
  await driver.showCode(driver.barcode(oil))
  await driver.seeWell(`1. ${oil}`)
  // Accepts the oil as suggested. The 12 and 10 bottles put away below show that this was 22.
  await secondPhone.press('Cập nhật')
  await driver.confirm(fishSauce, 40)
  // The vinegar scanned by mistake is still open, so the driver can't finish until it is deleted.
  expect(await secondPhone.button('ĐÃ XONG').isDisabled()).toBe(true)
  await secondPhone.press(`Xóa ${vinegar}`)
  await secondPhone.answer('Nếu không lấy hoặc chỉ sửa số lượng, hãy scan sản phẩm.')
  await secondPhone.closeAlert('Hoàn tất xóa sản phẩm')
  await driver.seeWell('Số lượng thực lấy: 40 Chai')
  await secondPhone.pressTwice('ĐÃ XONG')
  const handBack = await codeOnScreen(secondPhone)
  await secondPhone.press(secondPhone.page.getByLabel('Quay lại'))
  // Leaving would lose the code before the worker has read it, so the app asks. Declining has to
  // keep the code's page open.
  await secondPhone.answer('Người rải hàng đã quét mã QR này chưa?', 'Bỏ qua')
  // A closed question goes only when the app has its answer. Until then that serves the next way out too.
  await secondPhone.page.getByText('Người rải hàng đã quét mã QR này chưa?').waitFor({ state: 'detached' })
  // As the phone's back button does.
  await secondPhone.page.evaluate(() => void (location.hash = '#/whs'))
  await secondPhone.answer('Người rải hàng đã quét mã QR này chưa?', 'Bỏ qua')
  await driver.seeWell('Trả Pallet về vị trí kệ châm: VR01-01-01/1488')

  await phone.press('QUÉT MÃ QR ĐI RẢI HÀNG')
  await worker.showCode(handBack)
  await worker.seeWell('Thực lấy: (40 Chai)')
  await worker.chooseGoods(fishSauce)
  await worker.letterOf('V01-01-01')
  // Fails just the write that holds a value of 10, the second part of the 40 bottles, which are
  // split into 30 and 10 by date. The backslashes in the pattern match quotes escaped inside a
  // stored string. The second confirmation must complete the move without booking the 30 twice.
  await phone.failStorageOnce(/"value\\+":10,/)
  await worker.seeWell('XÁC NHẬN CHÂM HÀNG')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert(diskFull)
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  // The same oil goes to two shelves, so the row is picked by its shelf and not by its product.
  await worker.chooseGoods('V02-01-01')
  await worker.letterOf('V02-01-01')
  await phone.pressTwice('XÁC NHẬN CHÂM HÀNG')
  // 10 of the 22 bottles of oil are on V02-01-01, which leaves 12, or 2 packs of 6.
  await worker.seeWell('Lấy: 2 Lốc = 12 Chai')
  await phone.page.evaluate(() => void (location.hash = '#/whs'))
  await phone.answer('Hàng còn trên pallet chỉ châm tiếp được khi quét lại mã QR', 'Bỏ qua')
  await worker.letterOf('V01-01-02')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy V01,V02')

  await Promise.all([phone.sent(), secondPhone.sent()])
  await secondPhone.press(secondPhone.page.getByLabel('Quay lại'))
  await secondPhone.answer('Người rải hàng đã quét mã QR này chưa?')
  await secondPhone.see(secondPhone.page.getByLabel('Tìm chức năng'))
  // The older 30 are used up first and 10 come from the next date, which keeps 30 of its 40.
  expect(worker.stock(fishSauce)).toEqual({ 'V01-01-01': [30, 10], 'VR01-01-01': [0, 30] })
  expect(worker.stock(oil)).toEqual({ 'V01-01-02': [12], 'V02-01-01': [10], 'VR01-01-01': [8] })
  expect(worker.stock(vinegar)).toEqual({})
  // Four moves: the fish sauce by two dates and the oil to two shelves. Each names the driver as
  // supporter.
  expect(worker.supporters).toEqual(Array(4).fill(',1002,'))
  expect(refusals(phone.world)).toEqual([])
  await phone.page.goto(phone.address + '/practice/addproductlocationinventorystepbystepmain')
  // The s flag lets the dots run across line breaks in the text of the row.
  await phone.see(phone.page.locator('tr', { hasText: /V02-01-01.*Hỗ trợ: 1002/s }))
})

test('a line that is chosen again asks for the same, also after a stray scan, and the hand-over needs no network', async ({
  phone,
  secondPhone,
  expect,
}) => {
  const [paste, satay] = ['Mắm nêm 250 ml', 'Sa tế tôm 90 g']
  const [worker, driver] = await atWork(phone, secondPhone)
  await Promise.all([phone.loseNetwork(), secondPhone.loseNetwork()])
  await worker.choose('V04')
  const task = await codeOnScreen(phone)
  // Fixes the amount in the first code, so that the comparison below is with a task known to ask
  // for 50.
  expect(decodeURI(task)).toContain('"b":50,')
  await phone.press('Quay lại')
  await worker.tick('V - 1')
  await worker.tick('V04')
  // A shelf code is no hand-over code. It is refused here and again on the next page, and neither
  // scan may change the task.
  await phone.scan('V04-01-01/1488')
  await phone.closeAlert('Mã Qr vừa quét bị sai định dạng')
  await phone.press('ĐI CHÂM HÀNG')
  await phone.scan('V04-01-01/1488')
  await phone.closeAlert('Mã Qr vừa quét bị sai định dạng')
  // Line V is now ticked as well, yet the first task must come out identical to the letter.
  expect(await codeOnScreen(phone)).toBe(task)

  await phone.press('QUÉT MÃ QR ĐI RẢI HÀNG')
  // The worker reads their own task where the driver's answer is due. It must be refused, although
  // it is a valid code for the other phone.
  await worker.showCode(task)
  await phone.closeAlert('Mã Qr vừa quét bị sai định dạng. Nội Dung: {"BASICQUANTITY":2,')
  await driver.showCode(task)
  await driver.letterOf('VR02-01-01')
  await driver.confirm(paste, 45)
  await secondPhone.press('ĐÃ XONG')
  await worker.showCode(await codeOnScreen(secondPhone))
  await worker.letterOf('V04-01-01')
  await phone.press('XÁC NHẬN CHÂM HÀNG')

  // Neither shelf of the next task has a letter, and both phones read with their scanners.
  await secondPhone.press('ĐÃ XONG')
  // This time the driver agrees, which frees the phone for the next task.
  await secondPhone.answer('Người rải hàng đã quét mã QR này chưa?')
  await phone.see('VR-SAN')
  await secondPhone.scan(await codeOnScreen(phone), 'Scan mã lấy hàng')
  await driver.confirm(satay, 12)
  await secondPhone.press('ĐÃ XONG')
  await phone.press('QUÉT MÃ QR ĐI RẢI HÀNG')
  await phone.scan(await codeOnScreen(secondPhone), 'Scan mã rải hàng')
  await worker.seeWell('QUAY LẠI')
  // Going back from the opened goods must not lose them: they are chosen again at once.
  await phone.press('QUAY LẠI')
  await worker.chooseGoods(satay)
  // With no letter to choose, the worker proves the shelf by showing its code.
  await worker.showShelf('V-DEM/1488')
  await phone.press('XÁC NHẬN CHÂM HÀNG')
  await phone.closeAlert('Không còn sản phẩm cần châm tại dãy V04,V')

  await phone.findNetwork()
  await phone.sent()
  // 30 and 15 make the 45 confirmed of the 50 asked for. The later date had 25 and keeps 10.
  expect(worker.stock(paste)).toEqual({ 'V04-01-01': [30, 15], 'VR02-01-01': [0, 10] })
  expect(worker.stock(satay)).toEqual({ 'V-DEM': [12], 'VR-SAN': [8] })
  expect(worker.supporters).toEqual(Array(3).fill(',1002,'))
})
