/*
 * Takes deliveries through the app and a practice server, from the choice of a driver to the
 * photos that arrive as evidence. StorePhone holds the steps that several tests share, while the
 * Deliveries object is the server's side, which the tests read directly or change to set up a
 * case. Several tests cut the network, hold an answer back or let a write fail, and then check
 * that nothing shown or photographed is lost or stored twice.
 */
import { contentSecurityPolicy } from '@practice/deployment/contentSecurityPolicy'
import { Deliveries } from '@practice/storeDelivery/Deliveries'
import { codeOf, driver, manager, outsideOrder } from '@practice/storeDelivery/sampleDeliveries'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { StorePhone } from './StorePhone'

test('a manager assigns an order, and its driver delivers it without a network', async ({
  phone,
  secondPhone: office,
  expect,
}) => {
  // The first order goes through the whole job; the second one merely sets off, to show that one
  // photo can serve both.
  const [code, other] = [codeOf(1), codeOf(2)]
  await new StorePhone(office).openList(manager)
  await office.page.getByPlaceholder('SĐT, tên KH, mã ĐH').fill(code)
  await office.press('Tìm')
  await office.see('Chuyển sang DVSBH')
  await office.press('Nhập mã, tên nhân viên')
  expect(await pageFlaws(office.page)).toEqual([])
  const search = office.page.getByRole('searchbox', { name: 'Chọn nhân viên giao' })
  // The employee has to be found by what driver holds as well as by a part of the name in small
  // letters.
  for (const typed of [driver, 'tài']) {
    await search.fill(typed)
    await office.see(office.button(/1401 - Trần Văn Tài/))
  }
  await office.press(/1401 - Trần Văn Tài/)
  await office.pressTwice('Thêm')
  await office.see(office.button('Xóa'))

  const { page } = phone
  const store = new StorePhone(phone)
  // The list has to be opened while there is a network, so that the reload without one has
  // something to show.
  await store.openList(driver)
  await phone.loseNetwork()
  await phone.reload()
  await phone.see(/Cập nhật cách đây \d+ giây/)
  for (const ticked of [code, other]) await phone.press(store.card(ticked).getByLabel('Chọn'))
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press('Chụp hình bắt đầu đi')
  await phone.takePhoto()
  // The card of the other order is checked, because the single photo has to set off both ticked
  // orders.
  await phone.see(store.card(other).getByText('Bắt đầu đi giao'))

  await phone.press(store.card(code).getByRole('link').first())
  await phone.see(page.getByRole('definition').getByText('10,489,500đ'))
  await phone.pressTwice('Tới nhà khách')
  await phone.takePhoto()
  await phone.closeAlert('Cập nhật thành công')
  await phone.press('Đã giao xong')
  await phone.see('Còn nợ: 10,489,500đ')
  for (const button of ['Chụp hình', 'Chụp thêm', 'Chụp thêm']) await store.addPhoto(button)
  // The first attempt is refused because no time of return is chosen. The three photos have to
  // survive that, since they are not taken again.
  await phone.press('Cập nhật')
  await phone.closeAlert('Vui lòng chọn thời gian về tới siêu thị')
  await page.getByLabel('Số phút').selectOption('30')
  expect(await pageFlaws(phone.page)).toEqual([])
  // Pressed twice, but it may store once: a doubled write would raise the six records counted at
  // the upload.
  await phone.pressTwice('Cập nhật')
  await phone.closeAlert('Cập nhật thành công')
  await phone.press('Chụp thêm hình')

  await phone.findNetwork()
  await phone.see('Xem bản đồ')
  await phone.press('Xem hình')
  // Five pictures belong to this order: one of setting off, one of arriving and three of the
  // handover. They are shown before the upload, so they come from the phone itself.
  await phone.until(async () => (await page.getByRole('img', { name: /\d\. Hình/ }).count()) === 5)
  await phone.pressTwice('Trở về')
  await phone.see(store.card(other).getByText('Bắt đầu đi giao'))
  // Each row holds order, status and photo type. Setting off gives one record for each of the two
  // orders, arriving one and the handover three, six in all. Of the three handover photos one
  // carries status 3 and the others 0. Both sides are sorted because the order of arrival doesn't
  // matter.
  expect((await store.upload(6)).sort()).toEqual(
    [
      [code, 10, 1],
      [other, 10, 1],
      [code, 11, 2],
      [code, 3, 3],
      [code, 0, 3],
      [code, 0, 3],
    ].sort(),
  )

  // The other phone took none of the photos, so all five have to come to it from the server.
  await office.reload()
  await office.see('Đã giao xong')
  await office.press('Xem hình')
  await office.until(async () => (await office.page.getByRole('img', { name: /\d\. Hình/ }).count()) === 5)
  await office.press('Xem lịch sử')
  expect(await pageFlaws(office.page)).toEqual([])
})

test('an order that is on its way can change its only driver, and one that is handed over leads back to the list', async ({
  phone,
  expect,
}) => {
  const store = new StorePhone(phone)
  // This is the server's own record. It is looked up before the change and read again afterwards,
  // when it has to show the new driver.
  const order = phone.world.use(Deliveries).find(codeOf(4))!
  await store.openList(manager)
  await phone.press(store.card(order.code).getByRole('link').first())
  await phone.see(phone.button('Xóa'))
  // An order takes one driver here: as long as there is one to remove, none can be added, so the
  // old one has to go first.
  expect(await phone.button('Thêm').count()).toBe(0)
  await phone.press('Xóa')
  await phone.answer('Bạn thật sự muốn xóa nhân viên này?')
  await phone.press('Nhập mã, tên nhân viên')
  await phone.press(/1403 - Huỳnh Quốc Bảo/)
  await phone.pressTwice('Thêm')
  await phone.see(phone.button('Xóa'))
  await phone.seeNo(phone.button('Thêm'))
  // The change of driver must leave the status at 10, the one that setting off gives.
  expect([order.drivers, order.status]).toEqual([['1403'], 10])
  await phone.press('Trở về')

  await phone.press(store.card(codeOf(1)).getByRole('link').first())
  await phone.press('Chuyển sang DVSBH')
  await phone.answer('Bạn thật sự muốn chuyển đổi')
  // Waits for another order's card first. On a list that isn't drawn yet, the check for the
  // missing card would pass without proving anything.
  await phone.see(store.card(order.code))
  await phone.seeNo(store.card(codeOf(1)))
})

test('a step back finds all deliveries that were shown, also when the next order was opened before they had come', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const store = new StorePhone(phone)
  const rows = page.getByRole('article')
  const seeRows = (count: number) => phone.until(async () => (await rows.count()) === count, `${count} deliveries`)
  const look = (code: string) => phone.press(store.card(code).getByRole('link').first())
  await store.openList(driver)
  await seeRows(8)
  await phone.press('Xem thêm')
  await seeRows(11)
  await look(codeOf(14))

  let bring = () => {}
  // The function given to a promise runs at once, so bring already holds the real resolve when the
  // route is set up.
  const slow = new Promise<void>((resolve) => (bring = resolve))
  // Page 0 goes through at once, while further pages wait until bring is called. That leaves eight
  // rows on the screen for as long as the test needs.
  await page.route('**/LoadDeliveryForUser', (route) =>
    (route.request().postDataJSON().intPage === 0 ? Promise.resolve() : slow).then(() => route.continue()),
  )
  await phone.press('Trở về')
  await seeRows(8)
  // Opens the next order while the second page of the list is still on its way.
  await look(codeOf(2))
  await phone.see('Xem lịch sử')
  // The held answer is released while the order is open and the list isn't shown. Going back still
  // has to give all eleven rows.
  bring()
  await phone.press('Trở về')
  await seeRows(11)
  await phone.see(/Cập nhật cách đây \d+ giây/)
  await phone.loseNetwork()
  await phone.reload()
  // Without a network the rows come from what the phone has kept, and that has to include the
  // second page.
  await seeRows(11)
  await phone.findNetwork()
  await phone.seeNo('Vui lòng kiểm tra lại kết nối mạng')
  await phone.press('Tải lại')
  await seeRows(8)
  // The history entry has to remember two pages although the list was loaded anew.
  expect(await page.evaluate(() => history.state.pages)).toBe(2)
})

test('after a write that failed the form stays, and the next press writes only the rest', async ({ phone, expect }) => {
  const store = new StorePhone(phone)
  const code = codeOf(5)
  await store.openList(driver)
  await phone.press(store.card(code).getByRole('link').first())
  await phone.press('Đã giao xong')
  await phone.see('Cập nhật trạng thái')
  // This customer has paid too much.
  expect(await phone.page.getByRole('dialog').getByText('Còn nợ').count()).toBe(0)
  // It closes only the form.
  await phone.pressBack()
  await phone.press('Đã giao xong')
  for (const button of ['Chụp hình', 'Chụp thêm', 'Chụp thêm']) await store.addPhoto(button)
  await phone.openNotification('#/delivery/' + codeOf(1))
  // Declining to leave keeps the form open with its three photos, which the rest of the test
  // relies on.
  await phone.answer('Hình chưa lưu sẽ mất.', 'Bỏ qua')
  await phone.page.getByLabel('Số tiếng').selectOption('1')
  // One write succeeds and the second fails. The counter goes from 1 to 0 with the good write,
  // fails at 0 and is negative afterwards, so later writes go through again.
  await store.failFileOnce(1)
  await phone.press('Cập nhật')
  await phone.closeAlert('Lỗi khi chụp hình, vui lòng thử lại')
  // The form still has photos and time, so nothing is entered again. What was written before the
  // failure must not be written twice, which the three uploaded records confirm.
  await phone.press('Cập nhật')
  await phone.closeAlert('Cập nhật thành công')

  const { returns } = phone.world.use(Deliveries)
  // The report about the return reaches the server some time after the alert, so it is waited for.
  await phone.until(() => returns.length)
  await store.openPhotos()
  expect((await store.upload(3)).sort()).toEqual([
    [code, 0, 3],
    [code, 0, 3],
    [code, 3, 3],
  ])
  // One hour was chosen and no minutes. There is a single entry, although the button was pressed
  // twice.
  expect(returns).toEqual([{ user: driver, hours: 1, minutes: 0 }])
})

test('a notification leads to an order and its map, where it is postponed; other codes are explained', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const store = new StorePhone(phone)
  await phone.signIn({ user: driver })
  await phone.press(/Thông báo/)
  await phone.press(/Bạn có đơn giao mới/)
  await phone.press('Xem bản đồ')
  await phone.see(page.frameLocator('iframe').getByText('19 Lê Hồng Phong'))
  // Frame 0 is the page itself, frame 1 the map. An origin of null means that the map is shut off
  // from the app's storage and scripts.
  expect(await page.frames()[1]!.evaluate(() => origin)).toBe('null')
  await phone.press('Trở về')

  await page.getByLabel('Trạng thái khác').selectOption('Đổi giờ giao')
  await page.getByLabel('Thời gian giao mới:').selectOption({ index: 1 })
  await page.getByPlaceholder('Ghi chú').fill('Khách đi vắng')
  await phone.press('Cập nhật')
  await phone.closeAlert('Cập nhật thành công')
  await phone.see('* Người giao: Khách đi vắng')
  await phone.see(/Giao: 8:0 \d\d-\d\d-\d{4}/)
  await store.openPhotos()
  // Postponing takes no photo, so the type is undefined. The status arrives as text here, unlike
  // the numbers that come with photos.
  expect(await store.upload(1)).toEqual([[codeOf(2), '4', undefined]])
  await store.openList(driver)
  // With everything sent, the list must not offer the upload any more.
  await phone.seeNo('Cập nhật hình lên hệ thống')

  await page.goto(`${phone.address}/#/delivery/${outsideOrder.SALEORDERID}`)
  await phone.see('- Tình trạng: Chưa thu tiền; Chưa duyệt')
  await page.goto(`${phone.address}/#/delivery/${codeOf(96)}`)
  await phone.see(`Đơn hàng ${codeOf(96)} không tồn tại trong hệ thống`)
})

test('orders without a code are listed, also without a network, but lead nowhere and are not chosen', async ({
  phone,
  expect,
}) => {
  const portal = phone.world.use(Deliveries)
  const { row } = portal
  const coded = ({ code }: { code: string }) => code !== codeOf(2) && code !== codeOf(3)
  // The method was taken out of its object, so it needs portal handed back as this. Rows of orders
  // 2 and 3 then lose their code, and the others pass unchanged. This has to be in place before
  // the list is opened.
  portal.row = (order) => ({ ...row.call(portal, order), ...(!coded(order) && { SALEORDERID: undefined as never }) })
  await new StorePhone(phone).openList(driver)
  const rows = phone.page.getByRole('article')
  const counts = async () =>
    Promise.all([
      rows.count(),
      rows.locator('a[href*="/delivery/"]').count(),
      rows.filter({ has: phone.page.getByLabel('Chọn') }).count(),
    ])
  const shown = await counts()
  // Six of the eight have a code, and four of these can be set off.
  expect(shown).toEqual([8, 6, 4])
  await phone.loseNetwork()
  await phone.reload()
  await phone.see(/Cập nhật cách đây \d+ giây/)
  // All three counts have to be the same from the phone's storage, so rows without a code are kept
  // there too.
  expect(await counts()).toEqual(shown)
})

test("the customers' site reaches its own server and storage for the map", async ({ phone }) => {
  const { page, address } = phone
  const site = 'http://localhost:5000'
  phone.expectProblem(/request to http:\/\/localhost:5000/)
  // The real settings are fetched and passed on with one server exchanged, so the rest of the app
  // runs as usual.
  await page.route('**/settings.json', async (route) => {
    const settings = await (await route.fetch()).json()
    await route.fulfill({ json: { ...settings, servers: { ...settings.servers, customerSite: site } } })
  })
  // The page's policy has to allow the other site in a frame, or the browser would refuse to show
  // it. The replacement relies on the exact text "frame-src 'self'" being in the policy.
  await page.route(address + '/', async (route) => {
    const response = await route.fetch()
    const policy = contentSecurityPolicy.replace("frame-src 'self'", 'frame-src ' + site)
    await route.fulfill({ response, headers: { ...response.headers(), 'content-security-policy': policy } })
  })
  // Runs inside the framed page. It asks its own server for the place and writes the answer to
  // localStorage before showing it. In a frame with a null origin that write would throw, and the
  // text would not appear.
  const showPlace = `fetch('/place')
    .then((reply) => reply.text())
    .then((place) => document.body.append((localStorage.place = place)))`
  // The same site answers twice: with plain text for the place, and with the page that asks for it
  // for any other address.
  await page.route(site + '/**', (route) =>
    route.request().url().endsWith('/place')
      ? route.fulfill({ body: 'Quận 5' })
      : route.fulfill({ contentType: 'text/html', body: `<body><script>${showPlace}</script>` }),
  )
  await phone.signIn({ user: driver })
  await page.goto(`${address}/#/delivery/${codeOf(1)}`)
  await phone.press('Xem bản đồ')
  await phone.see(page.frameLocator('iframe').getByText('Quận 5'))
})
