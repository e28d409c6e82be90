/*
 * Drives the picking pages in a browser against a simulated warehouse, and checks the outcome in
 * that world and not only on the screen. The tests act through a picker whose scans are plain
 * keystrokes, so they also prove that the page keeps the focus where the next code belongs. Picks
 * are stored on the phone and sent later in the background, which is why the tests poll the
 * messages received before they compare picked quantities, stock or the printed voucher.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { Printers } from '@practice/printing/printing'
import type { World } from '@practice/World'
import { test } from './support/browser'

/** A picker with a hardware scanner, which types into whatever has the focus. */
class Picker {
  constructor(
    readonly page: Page,
    readonly world: World,
  ) {}

  /**
   * No field is named here: a page that has lost the focus, or has it in the wrong box, makes the
   * steps after the scan time out.
   */
  async scan(code: string): Promise<void> {
    await this.page.keyboard.type(code)
    await this.page.keyboard.press('Enter')
  }

  /**
   * Exact also means the same case, which keeps 'Xác nhận' and 'XÁC NHẬN' apart; both are pressed
   * in these tests.
   */
  button(name: string) {
    return this.page.getByRole('button', { name, exact: true })
  }

  press(name: string): Promise<void> {
    return this.button(name).click()
  }

  /** As a thumb in a glove does. What comes up under it must stay unpressed. */
  pressTwice(name: string): Promise<void> {
    // The delay is the time the button is held down in each click. The second click goes to the
    // same spot, whatever is there by then.
    return this.button(name).dblclick({ delay: 30 })
  }

  /** From the menu of the warehouse tools. */
  async openPicking(): Promise<void> {
    await this.press('Lấy hàng theo lệnh chia')
    await this.page.getByPlaceholder('Scan mã lệnh chia').waitFor()
  }

  /** In all areas of the order. */
  async goPicking(): Promise<void> {
    await this.page.getByLabel('TẤT CẢ').check()
    await this.press('ĐI LẤY HÀNG')
  }

  /** Goes to the shelf and proves it, then scans the product there: the code on its smallest unit, or a larger one. */
  async scanAt(shelf: string, name: string, unit = 0): Promise<void> {
    // Each wait holds back the next scan. The product's name has to be on the screen before its
    // code is typed, or the code could still land in the box for the shelf.
    await this.page.getByText(`Đến vị trí: ${shelf}/1488`).waitFor()
    await this.scan(shelf)
    await this.page.getByText(name).waitFor()
    await this.scan(this.world.warehouse.products.find((product) => product.name === name)!.packs[unit]!.lot)
  }

  /**
   * Stops before the confirmation, so that a test can change the quantity first; take() confirms
   * what the page offers.
   */
  async find(shelf: string, name: string): Promise<void> {
    await this.scanAt(shelf, name)
    await this.page.getByLabel('Đúng sản phẩm').waitFor()
  }

  async take(shelf: string, name: string): Promise<void> {
    await this.find(shelf, name)
    await this.press('Xác nhận')
  }

  /** There are so many of a unit. */
  count(unit: string, quantity: number): Promise<void> {
    return this.page.getByRole('spinbutton', { name: unit, exact: true }).fill(String(quantity))
  }
}

/** Where the products of the first order are, without the reserve: { 'Trà xanh …': { 'B01-02-03': 46 } }. */
function places({ warehouse, orders }: World): Record<string, Record<string, number>> {
  // Stock of several deliveries on one shelf is added up. Emptied stock is left out, since a shelf
  // with 0 would fail the exact comparison: after the first test A01-01-01 is simply absent for
  // the noodles, of which 15 remain at A02-02-03.
  return Object.fromEntries(
    orders[0]!.lines.map(({ product }) => {
      const there: Record<string, number> = {}
      for (const stock of warehouse.stock) {
        if (stock.product === product && stock.quantity !== 0 && stock.location.area.kind !== 'reserve')
          there[stock.location.symbol] = (there[stock.location.symbol] ?? 0) + stock.quantity
      }
      return [product.name, there]
    }),
  )
}

test('an order is picked to the unit, through a lost network, a restart, an empty shelf and a skip', async ({
  phone,
  expect,
}) => {
  const { page, world } = phone
  const picker = new Picker(page, world)
  const { messages } = world.received
  const [order] = world.orders
  // Listening starts before the sign-in that sets off the download, and is awaited after it; a
  // wait begun later could miss the response.
  const database = page.waitForResponse(/OfflineApp\.db/)
  await phone.signIn({ module: 'whs' })
  await database
  await picker.openPicking()
  await picker.scan(order!.code)
  await picker.goPicking()
  await picker.take('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')

  // The page's own files are on the device.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}))
  // Not before the service worker is ready: the reload further down has no network and can only be
  // served from the device.
  await phone.loseNetwork()
  // 35 of one delivery and 45 of another. The code on the carton stands for another product too.
  await picker.scanAt('A01-01-02', 'Phở bò ăn liền 65 g', 1)
  // This first confirmation settles which product the carton's code means. The pick itself is
  // confirmed only after 'Đúng sản phẩm' has appeared.
  await page.getByRole('radio', { name: 'Phở bò ăn liền 65 g' }).check()
  await picker.press('Xác nhận')
  await page.getByLabel('Đúng sản phẩm').waitFor()
  await picker.press('Xác nhận')
  // Three are asked for.
  await picker.find('A02-01-03', 'Đường cát trắng 1 kg')
  await picker.count('Gói', 2)
  await picker.press('Xác nhận')
  await page.getByText('A02-02-03').waitFor()
  // Only A02-02-03 may be skipped. If the second click counted too, B01-01-01 would be passed over
  // and the next wait would fail.
  await picker.pressTwice('Bỏ qua')
  await page.getByText('B01-01-01').waitFor()
  await page.reload()
  await page.getByText('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!').waitFor()
  await picker.press('OK')

  await phone.findNetwork()
  await page.getByLabel('Quay lại').click()
  await picker.openPicking()
  // One message for each shelf confirmed so far: A01-01-01, A01-01-02 with both its deliveries,
  // and A02-01-03. The skip sends none. The four shelves taken below bring the count to 7.
  await expect.poll(() => messages.length, { timeout: 20_000 }).toBe(3)
  await picker.goPicking()
  // Two of the three packs of sugar were taken, so this shelf comes up again for the last one. It
  // is skipped this time, and the shelf skipped before the restart follows.
  await page.getByText('A02-01-03').waitFor()
  await picker.press('Bỏ qua')
  await picker.take('A02-02-03', 'Mì ăn liền tôm chua cay 75 g')
  await picker.take('B01-01-01', 'Sữa tươi có đường 180 ml')
  await picker.take('B01-02-03', 'Trà xanh không đường 455 ml')
  await picker.take('C02-01-01', 'Kem đánh răng bạc hà 180 g')
  await page.getByText('Đã hoàn tất lấy hàng trong khu vừa chọn').waitFor()
  await expect.poll(() => messages.length, { timeout: 20_000 }).toBe(7)
  await picker.press('OK')

  await picker.press('XUẤT HÀNG')
  await page.getByText('Danh sách sản phẩm cần xuất').waitFor()
  await picker.scan('S01-01-01')
  await picker.press('TẠO PHIẾU XUẤT')
  await picker.pressTwice('Đồng ý')
  await page.getByLabel('Máy in kho A').check()
  await picker.press('Xác nhận')
  await page.getByText('In phiếu xuất thành công').waitFor()
  await picker.pressTwice('OK')
  await picker.press('KẾT THÚC LỆNH CHIA')
  await picker.press('Đồng ý')
  await page.getByText(order!.code).waitFor({ state: 'hidden' })

  // The server must have accepted all seven messages. The same table of quantities is then held
  // against the order's lines and the printed voucher.
  expect(messages.filter(({ refusal }) => refusal)).toEqual([])
  const quantities = {
    'Mì ăn liền tôm chua cay 75 g': 80,
    'Phở bò ăn liền 65 g': 80,
    'Đường cát trắng 1 kg': 2,
    'Sữa tươi có đường 180 ml': 54,
    'Trà xanh không đường 455 ml': 7,
    'Kem đánh răng bạc hà 180 g': 36,
  }
  expect(Object.fromEntries(order!.lines.map(({ product, picked }) => [product.name, picked]))).toEqual(quantities)
  expect(places(world)).toEqual({
    'Mì ăn liền tôm chua cay 75 g': { 'A02-02-03': 15, 'S01-01-01': 80 },
    'Phở bò ăn liền 65 g': { 'A01-01-02': 20, 'S01-01-01': 80 },
    'Đường cát trắng 1 kg': { 'A02-01-03': 1, 'S01-01-01': 2 },
    'Sữa tươi có đường 180 ml': { 'B01-01-01': 47, 'B02-02-03': 48, 'S01-01-01': 54 },
    'Trà xanh không đường 455 ml': { 'B01-02-03': 46, 'S01-01-01': 7 },
    'Kem đánh răng bạc hà 180 g': { 'C02-01-01': 41, 'S01-01-01': 36 },
  })
  const [paper] = world.use(Printers).printed
  // Reads the last two cells of a table row: '<td>name</td><td>80 unit</td></tr>' gives the name
  // and 80, without the word for the unit.
  const rows = [...readFileSync(paper!, 'utf8').matchAll(/<td>([^<]*)<\/td><td>(\d+) [^<]*<\/td><\/tr>/g)].map(
    ([, name, quantity]) => [name, Number(quantity)],
  )
  expect(Object.fromEntries(rows)).toEqual(quantities)
})

test('a pick that the phone can’t store is confirmed again, and booked once', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new Picker(page, world)
  const [order] = world.orders
  // The download has to be over before the change is published, so that the change reaches a
  // database that is already on the phone.
  const database = page.waitForResponse(/OfflineApp\.db/)
  await phone.signIn({ module: 'whs' })
  await database
  // The next page brings this change into the phone's database: the last step of the pick can't be stored with 45.
  world.published.push({
    PULLDETAILID: 1,
    PULLID: 1,
    CREATEDDATE: new Date().toISOString(),
    SQLSTATEMENT: `CREATE TRIGGER FULL_DISK BEFORE INSERT ON OFFLINE_SYNC_MESSAGEPUSHDETAIL WHEN NEW.PARAM LIKE '%"V_PICKEDQUANTITY","value":45,%'
      BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`,
  })
  await picker.openPicking()
  await picker.scan(order!.code)
  await picker.goPicking()
  await page.getByText('A01-01-01').waitFor()
  await picker.press('Bỏ qua')
  await picker.take('A01-01-02', 'Phở bò ăn liền 65 g')
  await page.getByText('database or disk is full').waitFor()
  await picker.press('OK')

  // Two cartons of 30 and, after a slip, 15 packets.
  await picker.count('Gói', 0)
  await picker.count('Gói', 15)
  // 2 x 30 + 15 makes 75 instead of 80. The trigger is still in place, but after 35 of the first
  // delivery only 40 are left for the second, not 45.
  await picker.pressTwice('Xác nhận')
  await page.getByText('A02-01-03').waitFor()
  await expect.poll(() => world.received.messages.length, { timeout: 20_000 }).toBe(1)
  // The poll is content as soon as one message is there. This pause gives a second one, from the
  // failed attempt or the double press, time to arrive and be noticed.
  await page.waitForTimeout(2_500)
  // One message with its four steps and no refusal: steps left over from the failed attempt would
  // show as a second message or a larger number.
  expect(world.received.messages.map(({ refusal, message }) => [refusal, message.messagePushDetails.length])).toEqual([
    [undefined, 4],
  ])
  expect(order!.lines.map(({ picked }) => picked)).toEqual([0, 75, 0, 0, 0, 0])
  expect(places(world)['Phở bò ăn liền 65 g']).toEqual({ 'A01-01-02': 25, 'X01-01-01': 75 })
})

test('work that waits on the phone holds the order back until it is sent', async ({ phone, expect }) => {
  const { page, world } = phone
  const picker = new Picker(page, world)
  const database = page.waitForResponse(/OfflineApp\.db/)
  await phone.signIn({ module: 'whs' })
  await database
  await picker.openPicking()
  await picker.scan('SC2603000103')
  // A helper taken by mistake: the next name is typed at once.
  await picker.press('THÊM NGƯỜI LẤY HÀNG')
  // Typed without a click into a field, here and after the removal below, so the box for the name
  // must have the focus both times.
  await page.keyboard.type('1002')
  await page.getByRole('listitem').getByRole('button').click()
  await page.getByRole('button', { name: /^Bỏ / }).click()
  await page.keyboard.type('2001')
  await page.getByRole('listitem').getByRole('button').click()
  await picker.press('XÁC NHẬN')
  await picker.goPicking()
  await page.getByText('D02-02-01').waitFor()
  await phone.loseNetwork()
  await picker.take('D02-02-01', 'Hộp thủy tinh 640 ml')
  await page.getByText('Đã hoàn tất lấy hàng trong khu vừa chọn').waitFor()
  await picker.press('OK')

  // Nothing but sending closes this dialog, not even the phone's way back.
  const waiting = page.getByRole('dialog', { name: 'Thông báo' })
  await waiting.getByText('Total: ').waitFor()
  // Pressed several times, because a browser may close a dialog on a later Escape although the
  // page has refused the first.
  for (let press = 0; press < 3; press++) await page.keyboard.press('Escape')
  await picker.press('ĐỒNG BỘ NGAY')
  await page.getByText('Không có kết nối wifi. Vui lòng kiểm tra lại kết nối wifi.').waitFor()
  await picker.press('OK')
  await phone.findNetwork()
  await picker.press('ĐỒNG BỘ NGAY')
  await waiting.waitFor({ state: 'hidden' })
  await expect.poll(() => world.received.messages.length, { timeout: 20_000 }).toBe(1)
  await picker.button('ĐI LẤY HÀNG').waitFor()
})
