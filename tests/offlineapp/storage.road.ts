/*
 * Puts the warehouse database through what can happen to it on a phone: a start without a network,
 * spoilt pages, a full disk and files closed under the app. Most roads queue picks offline, do the
 * damage, let the network return and then compare what reached the server with what was picked.
 * The damage is done to the browser's real files and quota, not to the code of the app. Picks that
 * can still be read must arrive, and the user must be told when some may be lost.
 */
import type { Route } from 'playwright-core'
import { diskIsFull } from '@/device/database/storageFailures'
import { workMayBeLost } from '@/module/offlineapp/database/DatabaseFile'
import { test } from '@tests/support/browser'
import type { Phone } from '@tests/support/Phone'
import { refusals } from '@tests/support/refusals'
import { Picker } from '../whs/picking/Picker'

/**
 * What the server has booked for the first order, line by line. A pick that still waits on the
 * phone shows as 0 here.
 */
const picked = ({ world }: Phone) => world.orders[0]!.lines.map((line) => line.picked)

async function startPicking(phone: Phone): Promise<Picker> {
  const picker = new Picker(phone)
  await phone.startTool('Lấy hàng theo lệnh chia')
  await phone.scan(phone.world.orders[0]!.code, 'Scan mã lệnh chia')
  await picker.goPicking()
  await phone.see('A01-01-01')
  return picker
}

/** The steps of the first three fit on one page of the database; the last two need another. */
const stops = [
  ['A01-01-01', 'Mì ăn liền tôm chua cay 75 g'],
  ['A01-01-02', 'Phở bò ăn liền 65 g'],
  ['A02-01-03', 'Đường cát trắng 1 kg'],
  ['A02-02-03', 'Mì ăn liền tôm chua cay 75 g'],
  ['B01-01-01', 'Sữa tươi có đường 180 ml'],
] as const

/**
 * Leaves the phone without a network, so the picks stay in the queue until the caller brings it
 * back. It returns once the rows are in the database, not merely when the last button was pressed.
 */
async function queuePicks(phone: Phone, count: number = stops.length): Promise<void> {
  const picker = await startPicking(phone)
  await phone.loseNetwork()
  for (const [shelf, name] of stops.slice(0, count)) await picker.take(shelf, name)
  await phone.until(async () => (await phone.select('SELECT ID FROM OFFLINE_SYNC_MESSAGEPUSH')).length === count)
}

/** The page opens without a network, which then comes back. */
async function goOnAfterOfflineStart(phone: Phone): Promise<void> {
  await phone.page.goto(phone.address + '/#/pickingproduct')
  await phone.closeAlert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')
  await phone.findNetwork()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  await phone.scan(phone.world.orders[0]!.code, 'Scan mã lệnh chia')
}

/** Closes the app and overwrites the last page of the warehouse database that holds this text. */
async function spoilPage(phone: Phone, text: string): Promise<void> {
  // The page tries to send before the worker has answered.
  phone.expectProblem(/malformed/i)
  // A plain picture of the same origin ends the app but still has access to its files.
  await phone.page.goto(phone.address + '/icon.svg')
  // Runs inside the page and is sent there as text, so its constants and its argument must all be
  // within it.
  const spoil = async (text: string) => {
    const [poolHeader, pageSize] = [4096, 8192]
    const pool = await (await navigator.storage.getDirectory()).getDirectoryHandle('.kaltu')
    for await (const handle of (await pool.getDirectoryHandle('.opaque')).values()) {
      const file = handle as FileSystemFileHandle
      // One character per byte, so a position in the text is also a position in the file. UTF-8
      // would shift it.
      const content = new TextDecoder('latin1').decode(await (await file.getFile()).arrayBuffer())
      if (!/^\/OfflineApp\.db\.\d+\0/.test(content)) continue
      // The database begins after a header of 4096 bytes. Text at byte 30000 gives (30000 - 4096)
      // / 8192, rounded down to 3, so the page starts at 4096 + 3 * 8192 = 28672. Text in the
      // header itself gives page -1, and the lower bound of 0 then makes the write cover the
      // header.
      const page = Math.floor((content.lastIndexOf(text) - poolHeader) / pageSize)
      const position = Math.max(0, poolHeader + page * pageSize)
      // Without the existing data the file would end after the spoilt page, and more than that
      // page would be lost.
      const writer = await file.createWritable({ keepExistingData: true })
      await writer.write({ type: 'write', position, data: new Uint8Array(pageSize).fill(0xab) })
      await writer.close()
      return true
    }
  }
  // The app's worker lets go of its files a moment after the page.
  await phone.until(() => phone.page.evaluate(spoil, text).catch(() => false), 'the database file')
}

/** As a phone may while the app sleeps: the browser refuses whatever the app's worker then does with its files. */
async function closeFiles({ page }: Phone): Promise<void> {
  const worker = page.workers().at(-1)!
  await worker.evaluate(() => {
    const { prototype } = FileSystemSyncAccessHandle
    for (const name of ['read', 'write', 'truncate', 'getSize', 'flush'] as const) {
      const use = prototype[name]
      // Closes the handle first and then makes the real call on it, so the error is the browser's
      // own. The change lasts as long as this worker and also meets handles that it opens later.
      Reflect.set(prototype, name, function (this: FileSystemSyncAccessHandle, ...given: unknown[]) {
        this.close()
        return Reflect.apply(use, this, given)
      })
    }
  })
}

test('picks that wait on a page which opened without a network are sent once it comes', async ({ phone, expect }) => {
  await queuePicks(phone, 3)
  // Going straight to the next address would change no more than the part after the hash, which
  // doesn't load the page again.
  await phone.page.goto('about:blank')
  await phone.page.goto(phone.address + '/#/pickingproduct')
  await phone.closeAlert('Vui lòng kiểm tra kết nối mạng trước khi quét lệnh chia!')
  await phone.findNetwork()
  await phone.sent()
  expect(picked(phone)).toEqual([65, 80, 3, 0, 0, 0])
})

test('a spoilt page of the queue leads to a new database with the picks that could be read', async ({
  phone,
  expect,
}) => {
  await queuePicks(phone)
  await spoilPage(phone, 'V_PICKEDQUANTITY')
  await goOnAfterOfflineStart(phone)
  await phone.answer('Xác nhận khởi động lại dữ liệu')
  await phone.closeAlert(workMayBeLost['OfflineApp.db'])
  await phone.closeAlert('Ứng dụng đã sẵn sàng!')
  await phone.sent()
  // Five picks were queued and three arrive: those of the last two stops were on the spoilt page.
  // None of the three may be refused by the server.
  expect([picked(phone), refusals(phone.world)]).toEqual([[65, 80, 3, 0, 0, 0], []])
})

// The last value is the number of messages that can be saved. Without its name or its head nothing
// can be read from the database, while a spoilt queue page still leaves three of five.
test.for([
  ['the name under which the browser keeps it', '/OfflineApp.db.', 0],
  ['its head', 'SQLite format 3', 0],
  ['a page of its queue', 'V_PICKEDQUANTITY', 3],
] as const)(
  'a start with a database spoilt in %s renews it and tells of the loss',
  async ([, text, saved], { phone, expect }) => {
    await queuePicks(phone)
    await spoilPage(phone, text)
    await phone.findNetwork()
    await phone.signIn({ module: 'whs' })
    await phone.closeAlert(workMayBeLost['OfflineApp.db'])
    await phone.sent()
    expect(phone.world.received.messages).toHaveLength(saved)
  },
)

test('a phone that is full at the start says so, and sends its picks once there is room', async ({ phone, expect }) => {
  // Chromium 109 doesn't name the reason.
  phone.expectProblem(/quota|^DOMException /i)
  await queuePicks(phone, 3)
  const browser = await phone.page.context().newCDPSession(phone.page)
  // A quota of one byte leaves no room for anything new. The same call without a size, further
  // down, lifts the limit.
  await browser.send('Storage.overrideQuotaForOrigin', { origin: phone.address, quotaSize: 1 })
  await phone.page.goto('about:blank')
  await phone.findNetwork()
  await phone.page.goto(phone.address + '/#/pickingproduct')
  await phone.see('Bộ nhớ của máy đã đầy.')
  await browser.send('Storage.overrideQuotaForOrigin', { origin: phone.address })
  // The notice has to go by itself once there is room; nothing is pressed here.
  await phone.seeNo('Bộ nhớ của máy đã đầy.')
  await phone.sent()
  expect(picked(phone)).toEqual([65, 80, 3, 0, 0, 0])
})

test('a full disk is called so, and the pick is booked once there is room again', async ({ phone, expect }) => {
  phone.expectProblem(/quota|write\(\) failure/i)
  const picker = await startPicking(phone)
  await picker.find('A01-01-01', 'Mì ăn liền tôm chua cay 75 g')
  const browser = await phone.page.context().newCDPSession(phone.page)
  await browser.send('Storage.overrideQuotaForOrigin', { origin: phone.address, quotaSize: 1 })
  // The browser keeps some room in hand for each file: this pick needs more than that.
  await phone.select(`CREATE TRIGGER LARGE AFTER INSERT ON OFFLINE_SYNC_MESSAGEPUSH
    BEGIN INSERT INTO SYNC_PUBLISHERDETAIL (SQL) VALUES (zeroblob(5000000)); END`)
  // The insert into the queue fires the trigger, and its five million bytes find no room. The pick
  // fails along with it, so nothing half done is left in the queue.
  await phone.press('Xác nhận')
  await phone.closeAlert(diskIsFull)
  await browser.send('Storage.overrideQuotaForOrigin', { origin: phone.address })
  await phone.press('Xác nhận')
  await phone.see('A01-01-02')
  await phone.sent()
  // The pick was confirmed twice but booked once: 65, not 130.
  expect(picked(phone)).toEqual([65, 0, 0, 0, 0, 0])
})

test('a new database that finds no room says so, and leaves the old one with its picks', async ({ phone, expect }) => {
  phone.expectProblem(/quota|write\(\) failure/i)
  await queuePicks(phone)
  await spoilPage(phone, 'V_PICKEDQUANTITY')
  await goOnAfterOfflineStart(phone)
  const browser = await phone.page.context().newCDPSession(phone.page)
  await browser.send('Storage.overrideQuotaForOrigin', { origin: phone.address, quotaSize: 1 })
  // More than the room that the browser keeps in hand for each file.
  phone.world.warehouse.products.at(-1)!.name += ' '.repeat(2_000_000)
  await phone.answer('Xác nhận khởi động lại dữ liệu')
  await phone.closeAlert(diskIsFull)
  await phone.closeAlert('Không tải được DB từ phía Server')
  // What could be read has been sent meanwhile.
  const waiting = (await phone.select('SELECT ID FROM OFFLINE_SYNC_MESSAGEPUSH')).map(({ ID }) => ID)
  const sent = phone.world.received.messages.map(({ message }) => message.messagePush.ID)
  // Each of the five picks must be either still on the phone or already on the server. The set
  // counts a pick that is in both places once.
  expect(new Set([...waiting, ...sent]).size).toBe(stops.length)
})

test('files that the phone closed are opened again, for a new database as for the first write to it', async ({
  phone,
}) => {
  phone.expectProblem(/already closed/)
  const scanBox = () => phone.scan('TH1501', 'Quét nhận thùng hoặc đơn hàng')
  // Closes the files while the request for the new database is under way, then lets it go on, so
  // the app meets closed files when it wants to store the answer.
  const sleep = (route: Route) => closeFiles(phone).then(() => route.continue())
  await phone.page.context().route(/DeliveryTemplateV1/, sleep, { times: 1 })
  await phone.signIn({ module: 'deliverynevra' })
  // From here on a read needs no file.
  await phone.select('SELECT * FROM LSM_DELIVERY_JSON')
  await scanBox()
  await phone.see(phone.button('NHẬN THÙNG'))
  // Waits for the button first, so that the next thing to touch the files is the write behind it.
  await closeFiles(phone)
  await phone.press('NHẬN THÙNG')
  // The first write after the files were closed is reported as failed. The same scan then has to
  // work without a restart of the app.
  await phone.closeAlert('unable to open database file')
  await scanBox()
  await phone.see('(3 ĐH - 4 Kiện)')
})
