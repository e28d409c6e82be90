/*
 * Plays whole sales at the counter through a browser, from finding a product to the order that the
 * simulated server receives. A Seller acts on the pages, the phone underneath handles alerts and
 * the network, and the seller's counter exposes what has arrived, so amounts are checked on both
 * sides. Several tests hold back, swallow or fail single service calls by routes on the page; such
 * a route has to be in place before the step that sends the call. Dates of delivery are mostly
 * counted from the day of the run.
 */
import { addDays, boxDay } from '@/lib/dates'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen } from '@tests/support/Phone'
import { Seller } from './Seller'

test('a sale from the scan to the order costs the same on the screen, at the server and by hand', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const seller = new Seller(phone)
  await seller.start()
  // The word below the icon opens the camera too.
  await page.getByText('Barcode', { exact: true }).dispatchEvent('click')
  await phone.showCamera('2100012')
  await phone.see('4,990,000đ')
  await seller.select('Vòng quay', '50,000 đ')
  await seller.tick('Giảm 7%')
  await phone.see('Mỗi máy mua kèm một món')
  await seller.type('ốp lưng', 1)
  await phone.press(/^Ốp lưng Orion/)
  await phone.press('Chọn')

  await phone.press('Nhập thông tin khách hàng')
  await seller.tick('Khách in hóa đơn công ty')
  // Eight digits are refused when the box is left, which fill() does by its blur. The ten digits
  // that follow are accepted, and the company's name is then filled in without being typed.
  await seller.fill('Mã số thuế', '99999999')
  await phone.closeAlert('Mã số thuế không hợp lệ')
  await seller.fill('Mã số thuế', '0312345678')
  await seller.seeValue('Tên công ty', 'Công ty TNHH Sao Mai')
  // Typed with stray spaces and mixed case on purpose: the order at the end must hold 'Lê Thị
  // Hoa'.
  await seller.fill('Họ tên', ' lê  thị HOA')
  await seller.tick('Chị')
  await seller.tick('Sthị đi giao')
  await seller.select('Quận\\Huyện', 'Quận 1')
  await seller.select('Phường\\Xã', 'Phường Bến Nghé')
  await seller.fill('Thời gian giao hàng', boxDay(addDays(new Date(), 1)))
  await seller.select('Giờ giao', '14 giờ')
  await seller.select('Phút giao', '30 phút')
  await page.setViewportSize(handheldScreen)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Lưu')
  // The refused save must also scroll to the missing choice. A precision of -1 lets the group's
  // top edge be just under 5 pixels away from the top of the screen.
  await phone.closeAlert('Vui lòng chọn khuyến mãi tặng quà')
  // Older browsers scroll by whole pixels.
  expect((await page.getByRole('group', { name: 'Chọn một quà' }).boundingBox())!.y).toBeCloseTo(0, -1)
  await seller.tick('Ba lô')
  await phone.pressTwice('Lưu')
  await phone.bounce('Tạo đơn hàng')
  // 4,990,000 - 349,300 - 50,000 goes down to 4,590,000; the case is 100,000.
  await seller.seeTotal('đã làm tròn', '4,690,000đ')

  await seller.find('Tai nghe')
  await seller.tick('Giảm 7%')
  // Changing the condition to display goods and back loads the offer anew. The first attempt to
  // add the earphones is stopped by the promotion alert, and the 7 % is ticked again before the
  // second: 275,000 - 19,250 = 255,750.
  await phone.press('Hàng trưng bày')
  await phone.press('Mới')
  await phone.press(/^Thêm vào đơn hàng/)
  await phone.closeAlert('Sản phẩm có khuyến mãi')
  await seller.tick('Giảm 7%')
  await phone.press(/^Thêm vào đơn hàng/)
  await phone.see('Thông tin đơn hàng')
  // None of the watches is in stock as new, so a used one is sold, and that needs a particular
  // piece. The number ticked here must come back as the IMEI in the order.
  await seller.find('Đồng hồ')
  await phone.see('Sản phẩm không có hàng ở trạng thái này')
  await phone.press('Đã sử dụng')
  await phone.press(/^Thêm vào đơn hàng/)
  await phone.closeAlert('Vui lòng chọn sản phẩm .')
  await seller.tick('490154203237518')
  await phone.press(/^Thêm vào đơn hàng/)
  await phone.see('Thông tin đơn hàng')

  // The cart has to outlast a reload with its amounts: 4,690,000 + 256,000 + 1,650,000 =
  // 6,596,000.
  await phone.reload()
  // The server makes 256,000 of the earphones' 255,750; the watch is 1,650,000.
  await seller.seeTotal('đã làm tròn', '6,596,000đ')
  // The order's promotions are still ahead, further down.
  await phone.see('Giảm 5%')
  await phone.press('Tạo đơn hàng')
  await phone.closeAlert('Vui lòng chọn quầy thanh toán')
  // 5 % of the phone and the earphones is 242,300; the charger is 165,000.
  await seller.tick('Giảm 5%')
  await seller.tick('Sạc nhanh')
  // The 5 % is taken from 4,590,000 + 256,000 = 4,846,000, so the case and the watch don't count
  // towards it. 6,596,000 - 242,300 + 165,000 = 6,518,700; giving up the charger takes its 165,000
  // off again.
  await seller.seeTotal('phải thu', '6,518,700đ')
  await seller.tick('Bỏ chọn')
  await seller.seeTotal('phải thu', '6,353,700đ')

  await seller.select('Quầy thanh toán', 'Quầy số 12')
  await phone.press('Tạo đơn hàng')
  await phone.answer('chính sách bảo hành')
  // The watch needs a member of staff for its label. The attempt stops here, and the question
  // about the warranty is asked once more on the next one.
  await phone.closeAlert('Vui lòng chọn nhân viên dán tem cho Đồng hồ Tempo 2 Bạc')
  await seller.fill('Mã nhân viên', 'kt-2102')
  await phone.press('Thêm')
  await phone.see('kt-2102 - Võ Văn Tâm')
  await page.setViewportSize(handheldScreen)
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Tạo đơn hàng')
  await phone.answer('chính sách bảo hành')
  await phone.closeAlert('Tạo đơn hàng thành công')
  await phone.see('Giỏ hàng chưa có sản phẩm nào')

  // toMatchObject ignores further fields but not further array entries. A second order, or a line
  // for the charger that was given up, would fail.
  expect(seller.counter.orders).toMatchObject([
    {
      total: 6_353_700,
      order: {
        TOTALAMOUNT: 6_353_700,
        FULLNAME: 'Lê Thị Hoa',
        TAXNO: '0312345678',
        DELIVERYADRRESS: '45 Lê Lợi, Phường Bến Nghé, Quận 1, Hồ Chí Minh',
        TIMETO: 14,
        MINUTE: 30,
        CHECKOUTID: '12',
        SALEDETAILBOLIST: ['Điện thoại', 'Ba lô', 'Ốp lưng', 'Tai nghe', 'Đồng hồ'].map((name) => ({
          PRODUCTNAME: expect.stringContaining(name),
        })),
        SALEORDERPROCESSBOLIST: [{ PROCESSUSER: 'kt-2102', IMEI: '490154203237518' }],
      },
    },
  ])
})

test('places and a rounding that fail, and a refused attempt, leave nothing wrong in the order that follows', async ({
  phone,
  expect,
}) => {
  const seller = new Seller(phone)
  // Set before the first product is priced. The earphones then keep their 255,750, where the other
  // test gets 256,000 from the server.
  seller.counter.failsRounding = true
  phone.expectProblem(/503/)
  await seller.start()
  await seller.find('Tivi')
  await phone.see('Tặng Giá treo tường')
  await seller.tick('Giảm 10%')
  await phone.see(phone.page.locator('.promotion-704.aside'))
  await seller.tick('Áo mưa')
  await seller.tick('Giảm 80,000đ')
  // The 10 % excludes the other offers. Ticking the raincoat and the 80,000 afterwards must switch
  // it off and bring back the 300,000 and the backpack. isChecked() reads the state at once and
  // returns a promise, hence the Promise.all.
  const ticked = ['Giảm 10%', 'Giảm 300,000đ', 'Ba lô'].map((words) => seller.choice(words).isChecked())
  expect(await Promise.all(ticked)).toEqual([false, true, true])
  await phone.press('Nhập thông tin khách hàng')
  await seller.fill('Số điện thoại', '0901234567')
  await seller.seeValue('Họ tên', 'Nguyễn Văn Bình')
  // Fails a single time. The first choice of delivery ends in an alert, and the same tick repeated
  // gets the provinces from the server.
  await phone.page.route(/GetAllProvince$/, (route) => route.fulfill({ status: 503 }), { times: 1 })
  await seller.tick('Sau BH giao')
  await phone.closeAlert('Kiểm tra lại kết nối mạng')
  await seller.tick('Sau BH giao')
  await seller.select('Phường\\Xã', 'Phường Tân Phú')
  await seller.fill('Thời gian giao hàng', boxDay(addDays(new Date(), 1)))
  await seller.select('Giờ giao', '9 giờ')
  await phone.press('Lưu')
  await phone.see('Thông tin đơn hàng')
  await seller.find('Tai nghe')
  await seller.tick('Giảm 7%')
  await phone.press(/^Thêm vào đơn hàng/)
  // 8,800,000 - 380,000, and the earphones at their own 255,750.
  await seller.seeTotal('đã làm tròn', '8,675,750đ')
  await phone.see('Giảm: 19,250đ')

  await seller.tick('Giảm 5%')
  await seller.tick('Sạc nhanh')
  await seller.select('Quầy thanh toán', 'Quầy số 1')
  // Collection is refused for this order. The switch to delivery by the store must leave no trace
  // of the refused choice: type and vehicle both arrive as 2, and the date typed as 2031-03-05
  // arrives day first.
  await seller.tick('KH lấy về')
  await phone.press('Tạo đơn hàng')
  await phone.closeAlert('phải giao tận nơi')
  await seller.tick('Sthị đi giao')
  await seller.fill('Thời gian giao hàng', '2031-03-05')
  // The attempt without a network must not count as an order. After it, the double press may
  // create just one, as the length checked below shows.
  await phone.loseNetwork()
  await phone.press('Tạo đơn hàng')
  await phone.closeAlert('Kiểm tra lại kết nối mạng')
  await phone.findNetwork()
  // Nothing has left the phone, so nobody is sent to look for an order.
  await phone.pressTwice('Tạo đơn hàng')
  await phone.closeAlert('Tạo đơn hàng thành công')

  const groupsOf = (list: { PROMOTIONLISTGROUPID: number }[]) => list.map((entry) => entry.PROMOTIONLISTGROUPID)
  expect(seller.counter.orders).toHaveLength(1)
  const { order } = seller.counter.orders[0]!
  // The order of the entries is compared too. Among the five lines, 0 stands for the two products
  // sold in their own right, the television and the earphones; the others carry the group that
  // brought them.
  expect(groupsOf(order.DISCOUNTBOLIST)).toEqual([7041, 7042, 7031, 7111])
  expect(groupsOf(order.SALEDETAILBOLIST)).toEqual([0, 7041, 7041, 0, 7121])
  expect(order).toMatchObject({
    TOTALAMOUNT: 8_675_750 - 433_787.5 + 165_000,
    DELIVERYTYPE: 2,
    DELIVERYVEHICLES: 2,
    DELIVERYDATE: '05-03-2031',
    DELIVERYADRRESS: '12 Nguyễn Thị Thập, Phường Tân Phú, Quận 7, Hồ Chí Minh',
    PROVINCEID: 3,
    DISTRICTID: 37,
  })
})

test('a seller ends the waits that the network has swallowed, and goes on with the sale', async ({ phone }) => {
  const { page } = phone
  const seller = new Seller(phone)
  await seller.start()
  // A handler that neither continues nor fulfils leaves the request open for good, so the page
  // waits until the seller ends it. The route must be removed before 'Thử lại', or the new request
  // would hang as well.
  await page.route(/GetPromotionByProduct$/, () => {})
  await seller.find('Tai nghe')
  await phone.press('Nhập thông tin khách hàng')
  await seller.fill('Họ tên', 'Lê Hoa')
  await phone.press('Ngừng chờ')
  await page.unroute(/GetPromotionByProduct$/)
  await phone.press('Thử lại')
  await page.route(/GetCRMCustomerInfo$/, () => {})
  // Filled directly and not by seller.fill(), which would leave the box: here the press on 'Lưu'
  // comes while the box still has the focus and the customer is not yet looked up.
  await page.getByLabel('Số điện thoại').fill('0901234567')
  await phone.press('Lưu')
  await phone.press('Ngừng chờ')
  await phone.closeAlert('Chưa tra được thông tin khách hàng')
  await phone.press('Lưu')
  // It came while the seller was at the form.
  await phone.closeAlert('Sản phẩm có khuyến mãi')
  await seller.tick('Giảm 7%')
  await phone.press('Lưu')
  await phone.see('Giảm: 19,250đ')
})

test('promotions that come above what the seller is at are shown once, unless the seller has looked back', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const seller = new Seller(phone)
  await seller.start()
  await page.setViewportSize(handheldScreen)
  const discount = page.locator('.promotion-703')
  // Installs a route that keeps matching requests waiting and returns the function that lets them
  // go. The promise runs its executor at once, so the real resolver is in place before the
  // function is returned. With a status the request is answered by that status, otherwise it goes
  // on to the server. The route stays after its release, but a newer one for the same address is
  // asked first.
  const hold = async (operation: RegExp, status?: number) => {
    let answer = () => {}
    const asked = new Promise<void>((resolve) => (answer = resolve))
    await page.route(operation, (route) => asked.then(() => (status ? route.fulfill({ status }) : route.continue())))
    return answer
  }
  // Two nested frames, because the callback of the first runs before that frame is drawn; by the
  // second, the scrolled page has been on the screen.
  const lookAt = async (promotion = page.locator('.promotion-711')) => {
    await promotion.scrollIntoViewIfNeeded()
    // Only then the app notices that they are in sight.
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
  }
  // Lets the promotions arrive only when the seller is already typing in the form below them, and
  // returns when the discount is there.
  const saleBelow = async () => {
    const answer = await hold(/GetPromotionByProduct$/)
    await seller.find('Tai nghe')
    await phone.press('Nhập thông tin khách hàng')
    await seller.fill('Họ tên', 'Lê Hoa')
    answer()
    await phone.see(discount)
    await phone.answered()
  }
  await saleBelow()
  await phone.press('Lưu')
  await phone.closeAlert('Sản phẩm có khuyến mãi')
  expect((await discount.boundingBox())!.y).toBeGreaterThanOrEqual(0)
  // The alert came with the first press and must not come again: this one saves without any
  // discount ticked.
  await phone.press('Lưu')
  await phone.press('Hủy đơn hàng')
  await phone.answer('Bạn muốn hủy giỏ hàng ?')
  await saleBelow()
  // This time the seller scrolls up to the discount and back to the form, so the next save must
  // pass without an alert.
  await lookAt(discount)
  await page.getByLabel('Họ tên').scrollIntoViewIfNeeded()
  // Both are held before the save, since the cart asks for them as soon as it opens.
  const [promotions, counters] = [await hold(/LoadPromotionByOrder$/), await hold(/GetNewStoreCounterCache$/)]
  await phone.press('Lưu')
  // In the cart they come into sight while the press waits for the counters.
  await page.setViewportSize({ width: 360, height: 740 })
  // The press is made before the promotions exist. That they come into sight while it waits
  // doesn't count as having seen them, so the alert must still appear.
  await phone.press('Tạo đơn hàng')
  promotions()
  await lookAt()
  counters()
  await phone.closeAlert('Đơn hàng có khuyến mãi')
  // When that press fails, there is time to look at them before the next.
  phone.expectProblem(/503/)
  // The same order of events, but the counters now fail. The press ends there, the promotions have
  // been in view before the next one, and the order goes through without an alert.
  const [promotionsAgain, failure] = [await hold(/LoadPromotionByOrder$/), await hold(/GetNewStoreCounterCache$/, 503)]
  await phone.reload()
  await phone.press('Tạo đơn hàng')
  promotionsAgain()
  await lookAt()
  failure()
  await phone.see(phone.button('Thử lại'))
  // The released route would go on answering 503, and the retry could never load the counters.
  await page.unroute(/GetNewStoreCounterCache$/)
  await phone.press('Thử lại')
  await seller.select('Quầy thanh toán', 'Quầy số 12')
  await phone.press('Tạo đơn hàng')
  await phone.closeAlert('Tạo đơn hàng thành công')
})

test('services that fail each time stop no sale: after the second failure it goes on without what is missing', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const seller = new Seller(phone)
  phone.expectProblem(/503/)
  await seller.start()
  await page.route(/(GetPromotionByProduct|LoadPromotionByOrder|GetNewStoreCounterCache)$/, (route) =>
    route.fulfill({ status: 503 }),
  )
  await seller.find('Tai nghe')
  await phone.see(phone.button('Thử lại'))
  // count() doesn't wait, so the button for the retry is awaited first. Selling without the
  // promotions is offered only after the second failure.
  expect(await phone.button('Vẫn bán').count()).toBe(0)
  await phone.press('Thử lại')
  await page.setViewportSize(handheldScreen)
  await phone.see(phone.button('Vẫn bán'))
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Vẫn bán')
  await phone.press('Nhập thông tin khách hàng')
  await seller.fill('Họ tên', 'Lê Hoa')
  await phone.press('Lưu')
  // The cart goes through the same two steps for its own services. No counter is chosen, since
  // none could be loaded, and the sale is made at the full 275,000, without the 7 %.
  await phone.press('Thử lại')
  await phone.press('Vẫn bán')
  await phone.press('Tạo đơn hàng')
  await phone.closeAlert('Tạo đơn hàng thành công')
  expect(seller.counter.orders).toMatchObject([{ total: 275_000 }])
})

test('a seller searches for any text, reports on a product and asks about its stock', async ({ phone, expect }) => {
  const { page } = phone
  const seller = new Seller(phone)
  await seller.start()
  // The slash and the question mark have a meaning in addresses. The text must survive the search
  // and the reload after it unchanged.
  await (await seller.type('a/b?')).press('Enter')
  await phone.see('Không tìm thấy kết quả tìm kiếm a/b?')
  await phone.reload()
  await phone.see('Không tìm thấy kết quả tìm kiếm a/b?')
  // What the keyboard leaves of a handheld's screen.
  await page.setViewportSize({ width: 320, height: 273 })
  const search = await seller.type('orion')
  const second = phone.button(/^Ốp lưng Orion/)
  await phone.see(second)
  expect((await second.boundingBox())!.y).toBeLessThan(220)
  // What lies below the list stays in its place until the next answer.
  const below = async () => (await page.getByText('Không tìm thấy kết quả').boundingBox())!.y
  const place = await below()
  // Holding the answer back keeps the page in its searching state long enough to measure. The
  // space changes the text and starts a new search, while what lies below may move by less than
  // half a pixel.
  const answer = await phone.holdBack(/SearchProductNew$/)
  await phone.inOneMoment(async () => {
    await search.press('Space')
    await phone.see(page.getByLabel('Đang tìm'))
    expect(await below()).toBeCloseTo(place, 0)
    answer()
  })
  await page.setViewportSize(handheldScreen)
  await search.press('Enter')
  await phone.press('Xem thêm')
  await phone.see('Kính cường lực')
  await phone.press(page.getByRole('link', { name: 'Điện thoại Orion X5' }))
  await seller.tick('Đen')
  await phone.see('4,990,000đ')
  await phone.press('Cấu hình chi tiết')
  await phone.see(page.getByRole('cell', { name: 'Xuất xứ' }))

  await phone.press(phone.button('Fifo').last())
  await phone.see(page.getByRole('row', { name: /^\d\d-\d\d-\d{4} 4$/ }))
  await phone.press('Đóng')
  await phone.press('Xem lock hàng')
  await phone.press('Cập nhật NVBH mới (2101)')
  await phone.answer('cập nhật nhân viên bán hàng')
  await phone.closeAlert('Cập nhật thành công')
  await phone.see('2101 - Trần Thị Mai')
  await phone.seeNo('Cập nhật NVBH mới')
  await phone.press('Đóng')
  await phone.press('Xem siêu thị còn hàng')
  await phone.press(phone.button('Xin hàng').first())
  await phone.see(page.locator('a[href="tel:0903555666"]', { hasText: '(Anh) Đặng Quốc Huy' }))
  await phone.press(page.getByRole('dialog').getByLabel('Đóng'))

  await phone.press('Báo lỗi cho IT')
  await seller.fill('Nội dung lỗi', 'Sai hình')
  await phone.press('Báo giá cao')
  await seller.fill('Giá bán sản phẩm', '11000000')
  await seller.fill('Khuyến mãi và tên nhà bán lẻ', 'Chợ Lớn')
  await page.setViewportSize(handheldScreen)
  expect(await pageFlaws(page)).toEqual([])
  // Pressed twice, yet the list of reports below must have one entry.
  await phone.pressTwice('Gửi lỗi')
  await phone.closeAlert('Đã gửi thông tin lỗi')
  await phone.press('Gửi')
  await phone.closeAlert('Đã gửi thông tin báo giá')

  const { locks, errorReports, priceReports } = seller.counter
  expect(locks[0]!.STAFFUSER).toBe('2101')
  expect(errorReports).toMatchObject([{ strContent: 'Sai hình', strUrl: 'MobileApp: productID:2100012   ' }])
  // The price typed as 11,000,000 has to arrive as 10,000,000, a tenth of the result less, and the
  // store as a number, not as text. The count after it makes any added or dropped field fail.
  expect(priceReports).toMatchObject([{ SalePrice: 10_000_000, Description: 'Chợ Lớn', StoreID: 2101 }])
  expect(Object.keys(priceReports[0]!)).toHaveLength(54 + 7)
})

test('a cart from another store loses a product, outlasts a store change that is declined, and is given up', async ({
  phone,
  expect,
}) => {
  const seller = new Seller(phone)
  await seller.start()
  // Leaves the product's page open with the other store chosen; each caller then adds the product
  // in its own way.
  const fromSisterStore = async (name: string) => {
    await seller.find(name)
    await phone.press('Xem siêu thị còn hàng')
    await seller.tick('Điện máy Bến Nghé')
  }
  await fromSisterStore('Ba lô')
  await phone.press('Nhập thông tin khách hàng')
  await seller.fill('Họ tên', 'Lê Hoa')
  await phone.press('Lưu xuất hàng từ Điện máy Bến Nghé')
  await seller.seeTotal('đã làm tròn', '220,000đ')
  await fromSisterStore('Áo mưa')
  await seller.select('Số lượng', '2')
  await phone.press(/^Thêm vào đơn hàng/)
  await phone.press('Xóa Ba lô du lịch Xám')
  await phone.answer('Bạn muốn xóa sản phẩm này?')
  // Two raincoats at 55,000 remain once the backpack at 220,000 is gone.
  await seller.seeTotal('đã làm tròn', '110,000đ')

  await phone.page.goto(phone.address + '/#/storechange')
  // A change behind the # alone doesn't load the page again, so the reload makes the app start at
  // this address.
  await phone.reload()
  await phone.see(phone.page.getByRole('textbox'))
  await phone.page.getByRole('textbox').fill('2102')
  await phone.press(/Bến Nghé/)
  await phone.answer('Đổi kho sẽ xóa hết giỏ hàng', 'Bỏ qua')

  // The declined change must have left the cart alone, otherwise there would be nothing here to
  // cancel.
  await phone.page.goto(phone.address + '/#/shoppingcart')
  await phone.press('Hủy đơn hàng')
  await phone.answer('Bạn muốn hủy giỏ hàng ?')
  await phone.see('Giỏ hàng chưa có sản phẩm nào')
  expect(seller.counter.orders).toEqual([])
})
