/*
 * Plays a seller's work on the cart page against a simulated server and checks what is sent,
 * stored and told. withEarphones fills the cart through the product page; openCart or a new
 * controller then opens the cart, which reads the stored order once. A test that changes the
 * stored cart therefore opens the page again to see the change. replyOnce and holdOnce replace or
 * delay one reply, so they come before the step that asks for it. Results are read from the
 * requests sent, the orders at the counter, the alerts of the device and the store.
 */
import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { addDays, atTime, dashedDay } from '@/lib/dates'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { earphones, phone, phoneCase } from '@practice/sales/catalogue'
import { sellingApp, tapFirst } from '@tests/product/sellingApp'
import { answer, isShown } from '@tests/support/dialogs'
import { handTo } from '@tests/support/handTo'
import { pass, passUntil } from '@tests/support/pass'
import { CartStore } from '../shared/order/CartStore'
import { storeDelivery } from '../shared/order/CustomerInfo'
import { LastCustomer } from '../shared/order/LastCustomer'
import RetryDialog from '../shared/promotions/RetryDialog.vue'
import { ShoppingCartController } from './ShoppingCartController'

/**
 * A function and not a constant, because the body of a Response can be read only once: every
 * failing request needs a new one.
 */
const down = () => new Response('down', { status: 500 })

/** The cart holds earphones with a discount: 255,750, which the server makes 256,000. */
async function withEarphones() {
  const made = await sellingApp()
  const screen = await made.openProduct(earphones.id)
  // The discount has to be ticked before the product goes into the cart, since the cart line takes
  // it along. Later tests find it there as promotion 703.
  tapFirst(screen.promotions, 7031)
  screen.cart.AddToShoppingCart()
  return { ...made, store: made.app.use(CartStore) }
}

test('"Tạo đơn hàng" waits for a rounding, and a second tap adds nothing', async () => {
  const { openCart, holdOnce, counter, sent } = await withEarphones()
  const screen = await openCart()
  const rounding = holdOnce('RoundPriceAccessory')
  tapFirst(screen.promotions, 7111)
  // Both presses start before the rounding is released. The first sets dataLoading and waits in
  // totals.settled(); the second finds dataLoading set and returns at once. The order carries the
  // total after the choice: 256,000 less 5 percent, which is 12,800, makes 243,200.
  const taps = [screen.CreateOrderErp(), screen.CreateOrderErp()]
  await rounding.arrived()
  rounding.release()
  await Promise.all(taps)
  expect(sent('CreateSaleOrder')).toHaveLength(1)
  expect(counter.orders).toMatchObject([{ total: 243_200, order: { TOTALAMOUNT: 243_200, DELIVERYVEHICLES: 0 } }])
})

test('the next seller finds no cart and no customer; the former one finds both again', async () => {
  const given = await withEarphones()
  const customer = given.app.use(LastCustomer)
  const found = () => [given.store.LoadShoppingCart()?.FULLNAME, customer.read()?.FullName, given.app.root.totalproduct]
  expect(found()).toEqual(['Lê Hoa', 'Lê Hoa', 1])
  // Handing the phone over hides the records of the former seller but must not delete them, or the
  // last check would find nothing to bring back.
  await handTo(given, 'kt-2102')
  expect(found()).toEqual([undefined, undefined, 0])
  await handTo(given, '2101')
  expect(found()).toEqual(['Lê Hoa', 'Lê Hoa', 1])
})

const created = 'Tạo đơn hàng thành công'
const unseen = 'Đơn hàng có khuyến mãi. Vui lòng xem trước khi tạo đơn hàng.'
// The number of expected alerts is also the number of presses needed. Missing promotions or
// exclusions leave isKnown false, so the press that brings them marks them late and only shows the
// reminder; the next one sends. Missing counters leave the promotions known, so a single press is
// enough.
test.each([
  ['LoadPromotionByOrder', [unseen, created]],
  ['LoadExcludePromotionProgram', [unseen, created]],
  ['GetNewStoreCounterCache', [created]],
])(
  'no order is sent while %s has failed, or before the seller has seen what "Tạo đơn hàng" got',
  async (operation, alerts) => {
    const { app, device, sent, replyOnce } = await withEarphones()
    // This failure meets the load that the constructor starts; the one set after the dialog meets
    // the load that the press starts. The third attempt gets real answers.
    replyOnce(operation, down())
    const screen = new ShoppingCartController(app.forPage())
    await answer(app, RetryDialog)
    replyOnce(operation, down())
    await screen.CreateOrderErp()
    // load() gave false, so CreateOrderErp returned before it looked at reminders, counter or
    // order. The open dialog is the second one, as the first has been answered.
    expect([isShown(app, RetryDialog), sent('CreateSaleOrder')]).toEqual([true, []])
    // A controller that is built directly starts with an empty Checkout, and the store has
    // counters. Without a choice the press would end in the request to pick one.
    screen.Checkout = '1'
    for (let taps = alerts.length; taps > 0; taps--) await screen.CreateOrderErp()
    expect([device.alerts, sent('CreateSaleOrder').length]).toEqual([alerts, 1])
  },
)

test('promotions that "Thử lại" has brought are shown to the seller before an order is sent without them', async () => {
  const { app, device, sent, replyOnce } = await withEarphones()
  replyOnce('LoadPromotionByOrder', down())
  const screen = new ShoppingCartController(app.forPage())
  await answer(app, RetryDialog)
  replyOnce('LoadPromotionByOrder', down())
  await screen.CreateOrderErp()
  const { retry } = (await answer(app, RetryDialog)) as { retry: () => Promise<boolean> }
  // The retry handler is loadAgain, which marks the promotions as late before it loads, because
  // they are not known at that moment. The next press finds them known, so this mark alone is what
  // makes it stop and show the reminder.
  await retry()
  screen.Checkout = '1'
  await screen.CreateOrderErp()
  expect([device.alerts, sent('CreateSaleOrder')]).toEqual([[unseen], []])
  await screen.CreateOrderErp()
  expect(sent('CreateSaleOrder')).toHaveLength(1)
})

test('promotions that come once more start without a choice, and the total follows', async () => {
  const { app, openCart, replyOnce, counter } = await withEarphones()
  // The promotions are shown and can be ticked although the exclusions are missing, but isKnown
  // stays false. The press below therefore runs price() again, which begins by emptying the
  // choices.
  replyOnce('LoadExcludePromotionProgram', down())
  const screen = await openCart()
  await answer(app, RetryDialog)
  tapFirst(screen.promotions, 7111)
  // A tap starts the new calculation without waiting for it, so the total can be compared only
  // after it has settled.
  await screen.totals.settled()
  expect(screen.totals.TotalAmountNew).toBe(243_200)
  await screen.CreateOrderErp()
  // The first press reloads, drops the tick and shows the reminder; this one sends. The total is
  // back at 256,000, so the discount of 12,800 is neither lost to the store nor promised by an old
  // figure.
  await screen.CreateOrderErp()
  expect(counter.orders).toMatchObject([{ total: 256_000, order: { TOTALAMOUNT: 256_000 } }])
})

test('"Vẫn bán" keeps the promotions and the counters when only the exclusions are missing', async () => {
  const { app, device, openCart, replyOnce, counter } = await withEarphones()
  replyOnce('LoadExcludePromotionProgram', down())
  const screen = await openCart()
  await answer(app, RetryDialog)
  replyOnce('LoadExcludePromotionProgram', down())
  await screen.CreateOrderErp()
  const { goOn } = (await answer(app, RetryDialog)) as { goOn: () => void }
  // goOn declares the promotions known and fills in an empty counter list only if none has come.
  // Here the counters had come, so an empty Checkout must still be refused below.
  goOn()
  // The tick comes after the failed press on purpose: that press loaded the promotions anew and
  // would have removed an earlier one.
  tapFirst(screen.promotions, 7111)
  screen.Checkout = ''
  await screen.CreateOrderErp()
  expect(device.alerts).toEqual(['Vui lòng chọn quầy thanh toán'])
  screen.Checkout = '1'
  await screen.CreateOrderErp()
  expect(counter.orders).toMatchObject([{ total: 243_200 }])
})

test('an order that may exist is named to its seller before the next one, and after that no more', async () => {
  const { device, openProduct, openCart, replyOnce, sent, counter } = await withEarphones()
  replyOnce('CreateSaleOrder', down())
  await (await openCart()).CreateOrderErp()
  // The memory of the unanswered order belongs to the seller and not to the page, so a new opening
  // of the cart asks as well.
  const screen = await openCart()
  device.answers = [2]
  await screen.CreateOrderErp()
  // The answer 2 declines, so the only request is still the one that failed. The question quotes
  // the customer and total that were given with that first attempt.
  expect([device.questions, sent('CreateSaleOrder').length]).toEqual([
    [expect.stringContaining('Lần gửi trước (Lê Hoa, 256,000đ) chưa có trả lời')],
    1,
  ])
  // This press is asked a second time and goes through, which settles the matter: the sale after
  // it raises no question. Two questions and two orders remain, as the failed request left no
  // order at the counter.
  await screen.CreateOrderErp()
  ;(await openProduct(earphones.id)).cart.AddToShoppingCart()
  await (await openCart()).CreateOrderErp()
  expect([device.questions.length, counter.orders.length]).toEqual([2, 2])
})

test('an order that is created after the page was left still empties the cart, and the next sale asks who buys', async () => {
  const { app, device, openCart, openProduct, holdOnce, store } = await withEarphones()
  const screen = await openCart()
  const creation = holdOnce('CreateSaleOrder')
  void screen.CreateOrderErp()
  await creation.arrived()
  screen.leave()
  expect(app.working.count).toBe(1)
  const { cart, form } = await openProduct(earphones.id)
  // The order is still on its way, so the stored cart is full and the product page takes the
  // customer as known. That becomes untrue once the creation is released, which is the case the
  // next steps go through.
  expect(form.isHashProduct).toBe(true)
  creation.release()
  await passUntil(() => device.alerts.length > 0)
  // The page was opened while there was a cart, but now there is none to add to. The press must
  // store nothing and turn the form back to asking for the customer.
  cart.AddMoreShoppingCart()
  expect(form.isHashProduct).toBe(false)
  expect([device.alerts, store.LoadShoppingCart(), app.working.count]).toEqual([['Tạo đơn hàng thành công'], null, 0])
})

test('a product that was added while the order was being created stays in the cart', async () => {
  const { device, openProduct, openCart, holdOnce, store } = await withEarphones()
  const screen = await openCart()
  const creation = holdOnce('CreateSaleOrder')
  void screen.CreateOrderErp()
  await creation.arrived()
  screen.leave()
  const product = await openProduct(phone.id)
  for (const group of [7011, 7012]) tapFirst(product.promotions, group)
  product.cart.AddMoreShoppingCart()
  // The first line is the earphones, which the order on its way contains. The two others were
  // added later, and takeOut gets only the lines of the order, so they must survive unchanged.
  const added = store.LoadShoppingCart()!.SALEDETAILBOLIST.slice(1)
  creation.release()
  await passUntil(() => device.alerts.length > 0)
  expect([added.length, store.LoadShoppingCart()?.SALEDETAILBOLIST]).toEqual([2, added])
})

test('whatever keeps an order from being created is told; the cart stays and nothing is sent again', async () => {
  const { app, device, openCart, replyOnce, counter, sent, store } = await withEarphones()
  const cart = store.LoadShoppingCart()
  const screen = await openCart()
  // A server error, a body of null and an object without a result all count as no usable answer
  // and give the same network text. None of them may empty the cart.
  for (const reply of [down(), new Response('null'), {}]) {
    replyOnce('CreateSaleOrder', reply)
    await screen.CreateOrderErp()
  }
  counter.find('2100021', 1)!.stock[2101] = 0
  await screen.CreateOrderErp()
  app.root.globals!.currentUser!.Token = undefined
  await screen.CreateOrderErp()
  // A long wait, so that a repeated request in the background would show in the count below. Of
  // five presses four were sent: three without a usable answer and one refused for lack of stock.
  // The press without a token never left the phone.
  await pass(300_000)
  expect(device.alerts).toEqual([
    ...Array(3).fill(networkText),
    'Kho xuất không đủ tồn Tai nghe Echo Trắng',
    networkText,
  ])
  expect([sent('CreateSaleOrder').length, store.LoadShoppingCart(), app.working.count]).toEqual([4, cart, 0])
})

test('a delivery without an address or at an impossible time, and an order worth nothing, are not sent', async () => {
  const { device, openCart, replyOnce, sent, store } = await withEarphones()
  const screen = await openCart()
  screen.delivery.CustomerInfo.DeliveryType = 41
  await screen.CreateOrderErp()
  screen.delivery.CustomerInfo.DeliveryAdrress = '1 Lê Lợi'
  // With the address filled in, the check reaches the time. The failed suggestion leaves no valid
  // time, so the order is stopped there.
  replyOnce('GetDeliveryTime', { d: { ISERROR: true } })
  await screen.delivery.GetSuggestTimeDelivery()
  await screen.CreateOrderErp()

  const order = store.LoadShoppingCart()!
  // More support than the earphones cost. SaveData refuses a total that is falsy, so the total
  // must not come out as a negative number. It is tested before the delivery, so the state of the
  // delivery does not matter here.
  order.SALEDETAILBOLIST[0]!.PRICESUPPORT = 300_000
  store.write(order)
  await (await openCart()).CreateOrderErp()
  expect(device.alerts).toEqual([
    'Vui lòng nhập địa chỉ nhận hàng.',
    'Thời gian giao hàng phải lớn hơn thời gian hiện tại.',
    'Số tiền đơn hàng không hợp lệ !',
  ])
  expect(sent('CreateSaleOrder')).toEqual([])
})

test('a delivery that is set in the cart stays while products come and go; a time that nobody picked stays open', async () => {
  const { openProduct, openCart, counter } = await withEarphones()
  const set = { DeliveryType: storeDelivery, DeliveryAdrress: '5 Lý Thường Kiệt' }
  const first = await openCart()
  Object.assign(first.delivery.CustomerInfo, set)
  first.leave()
  ;(await openProduct(phoneCase.id)).cart.AddMoreShoppingCart()
  const second = await openCart()
  // Minute -1 stands for a time that is still open. Leaving the first page must not turn a merely
  // suggested time into one that the seller picked.
  expect(second.delivery.CustomerInfo).toMatchObject({ ...set, Minute: -1 })
  const time = atTime(addDays(new Date(), 2), 15, 30)
  second.delivery.time = time
  await second.DelDetailCart(second.lstProduct[1]!.line)
  second.leave()
  await (await openCart()).CreateOrderErp()
  const delivery = { DELIVERYTYPE: 2, DELIVERYADRRESS: set.DeliveryAdrress, DELIVERYDATE: dashedDay(time) }
  expect(counter.orders).toMatchObject([{ order: { ...delivery, TIMETO: 15, MINUTE: 30 } }])
  expect(counter.orders[0]!.order.SALEDETAILBOLIST).toHaveLength(1)
})

// Each inner list holds the taps of one opening of the cart, and stops counts the reminders
// expected. The first case opens the cart twice more without a tap: the note of a lost choice has
// to pass through the middle opening too. In the third case the second tap unticks the first, so
// nothing is lost.
test.each<[string, openings: number[][], stops: number]>([
  ['was chosen before the cart was last looked at', [[7111], [], []], 1],
  ['is chosen again', [[7111], [7111]], 0],
  ['was taken back before the cart was left', [[7111, 7111], []], 0],
])('a discount on the order that %s', async (_, openings, stops) => {
  const { device, openCart, counter } = await withEarphones()
  let screen: ShoppingCartController | undefined
  for (const taps of openings) {
    screen?.leave()
    screen = await openCart()
    for (const group of taps) tapFirst(screen.promotions, group)
  }
  await screen!.CreateOrderErp()
  // Told once, also if the cart is left after that.
  screen!.leave()
  // Where the first press only reminded, a new opening sends the order. It must not remind again,
  // so the list of alerts holds the reminder once and then the success.
  if (stops > 0) await (await openCart()).CreateOrderErp()
  expect([device.alerts, screen!.promotions.reminders]).toEqual([[...Array(stops).fill(unseen), created], stops])
  // The note about chosen promotions is for the phone only and may not travel with the order.
  expect(counter.orders.map(({ order }) => order.hasChosenPromotions)).toEqual([undefined])
})

test('a discount on the order is not forgotten when the phone ends the app', async () => {
  const { device, openCart } = await withEarphones()
  tapFirst((await openCart()).promotions, 7111)
  // The page is not left here: a phone that ends the app gives no other chance to store the note
  // than this event.
  device.fire('pause')
  expect((await openCart()).promotions.choices.hasLostChoice).toBe(true)
})

test('a delivery that is set in the cart is still there when the phone has ended the app in the background', async () => {
  const { device, openCart } = await withEarphones()
  const set = { DeliveryType: storeDelivery, DeliveryAdrress: '5 Lý Thường Kiệt' }
  Object.assign((await openCart()).delivery.CustomerInfo, set)
  device.fire('pause')
  expect((await openCart()).delivery.CustomerInfo).toMatchObject(set)
})

test('the code of the stamp staff stays in its box until it has got an answer', async () => {
  const { openCart, replyOnce, device } = await withEarphones()
  const { stamp } = (await openCart()).lstProduct[0]!
  stamp.UserStamp = 'kt-2102'
  replyOnce('GetUserByUserName', down())
  await stamp.SearchUserStamp()
  // A failed search keeps the code, so the seller can simply press again; a found user empties the
  // box.
  expect([device.alerts, stamp.UserStamp]).toEqual([[networkText], 'kt-2102'])
  await stamp.SearchUserStamp()
  expect([stamp.user?.Username, stamp.UserStamp]).toEqual(['kt-2102', ''])
})

test('a product leaves the cart with its gifts and discounts, and the cart goes with the last', async () => {
  const { app, openProduct, openCart, store } = await withEarphones()
  const product = await openProduct(phone.id)
  for (const group of [7011, 7012]) tapFirst(product.promotions, group)
  product.cart.AddMoreShoppingCart()
  const deleteLast = async () => {
    // Opened anew for each deletion, because an opened cart keeps its list of products even after
    // the stored cart has changed.
    const screen = await openCart()
    await screen.DelDetailCart(screen.lstProduct.at(-1)!.line)
  }
  await deleteLast()
  expect(store.LoadShoppingCart()).toMatchObject({
    SALEDETAILBOLIST: [{ MAINGROUPID: 16 }],
    DISCOUNTBOLIST: [{ PROMOTIONID: 703 }],
  })
  await deleteLast()
  expect([app.$localstorage.get('shoppingcart_data'), app.root.totalproduct]).toEqual([null, 0])
})

test('promotions that name no products: their fixed discount is reckoned, their percentage is unticked', async () => {
  const { device, openCart, replyOnce, sent } = await withEarphones()
  const common = { PROMOTIONLISTGROUPTYPE: 1, ISSALEPROMOTIONLISTGROUP: 0, PRODUCTID: null, ISFIXED: 0 }
  // Neither row has a ProductIDList. The fixed discount needs none: 256,000 less 100,000 gives
  // 156,000. The percentage cannot be reckoned, so CheckPromotion takes its tick back before any
  // new total is started, and only promotion 1 joins the 703 of the product.
  const rows = [
    { ...common, PROMOTIONID: 1, PROMOTIONLISTGROUPID: 11, DISCOUNTVALUE: 100_000, lstPromotionId: '1,2' },
    { ...common, PROMOTIONID: 2, PROMOTIONLISTGROUPID: 21, DISCOUNTVALUE: 5, ISPERCENTDISCOUNT: 1 },
  ]
  replyOnce('LoadPromotionByOrder', { d: JSON.stringify(rows) })
  const screen = await openCart()
  tapFirst(screen.promotions, 11)
  tapFirst(screen.promotions, 21)
  await screen.CreateOrderErp()
  expect(device.alerts[0]).toMatch(/^Lỗi khi tính lại tổng tiền lúc chọn khuyến mãi/)
  expect(sent('CreateSaleOrder')).toMatchObject([
    { objSaleInfoBO: { TOTALAMOUNT: 156_000, DISCOUNTBOLIST: [{ PROMOTIONID: 703 }, { PROMOTIONID: 1 }] } },
  ])
})

test('an order whose gift is still to choose is not sent: the seller is led there', async () => {
  const { device, openCart, replyOnce, sent } = await withEarphones()
  const common = { PROMOTIONID: 1, ISSALEPROMOTIONLISTGROUP: 0, PRODUCTID: '2100101', ISFIXED: 0, DISCOUNTVALUE: 0 }
  const gift = { ...common, PROMOTIONLISTGROUPID: 11, PROMOTIONLISTGROUPTYPE: 0, lstPromotionId: '1' }
  replyOnce('LoadPromotionByOrder', { d: JSON.stringify([gift]) })
  // CreateOrderErp is called below without its object, so this works only as long as the screen
  // has its methods bound to it.
  const { promotions, CreateOrderErp } = await openCart()
  await CreateOrderErp()
  expect([device.alerts, promotions.reminders]).toEqual([['Vui lòng chọn khuyến mãi tặng quà'], 1])
  tapFirst(promotions, 11)
  await CreateOrderErp()
  expect(sent('CreateSaleOrder')).toHaveLength(1)
})

test('the page is opened anew for another order with as many products', async () => {
  const { app, openProduct, store } = await withEarphones()
  const before = app.root.cartLines
  store.remove()
  ;(await openProduct(earphones.id)).cart.AddToShoppingCart()
  // The number of products is 1 before and after, so it cannot tell the page that the order is
  // another one; cartLines can. Reading the same cart again must leave it equal, or the page would
  // reopen for nothing.
  expect([app.root.totalproduct, app.root.cartLines === before]).toEqual([1, false])
  const { cartLines } = app.root
  store.LoadShoppingCart()
  expect(app.root.cartLines).toBe(cartLines)
})

test('a cart of an earlier day is sold as it was put together, also one of a release that kept its day', async () => {
  const { app, store, openCart, openProduct, sent, counter } = await withEarphones()
  const cart = store.LoadShoppingCart()
  // Only the date is faked. Timers keep running, so waits for replies still end.
  vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 3) })
  expect([store.LoadShoppingCart(), app.root.totalproduct]).toEqual([cart, 1])
  app.use(PersonalRecords).setObject('shoppingcart_data', { ...cart, changedOn: '01-01-2026' })
  expect((await openProduct(phone.id)).form).toMatchObject({ isHashProduct: true, buyer: 'Lê Hoa' })
  await (await openCart()).CreateOrderErp()
  expect(counter.orders).toMatchObject([{ total: 256_000, order: { TOTALAMOUNT: 256_000 } }])
  expect(JSON.stringify([sent('LoadPromotionByOrder'), sent('CreateSaleOrder')])).not.toContain('changedOn')
})

test('main groups that the office adds reach a phone that keeps a list, and change no total that is shown', async () => {
  const { app, openCart, replyOnce, store } = await withEarphones()
  const order = store.LoadShoppingCart()!
  order.SALEDETAILBOLIST[0]!.INVENTORYSTATUSID = 2
  store.write(order)
  const cartWith = async (groups: unknown) => {
    // Each opening of the cart asks for both lists once, so both replies are set anew for each
    // call.
    for (const list of ['GetAccessoryMainGroup', 'GetProcessStampMainGroup']) replyOnce(list, groups)
    const screen = await openCart()
    // Reckons anew.
    tapFirst(screen.promotions, 7111)
    await screen.totals.settled()
    return [screen.totals.TotalAmount, screen.totals.TotalAmountNew, screen.lstProduct[0]!.stamp.CheckShowInputStamp()]
  }
  const rounded = [256_000, 243_200]
  app.$localstorage.set('cache_accessorymaingroup', ',16,')
  app.$localstorage.set('cache_stampmaingroup', ',304,')
  expect(await cartWith(down())).toEqual([...rounded, false])
  expect(await cartWith({ d: ',304,16,' })).toEqual([...rounded, true])
  expect(await cartWith({ d: 'null' })).toEqual([...rounded, true])
  // The new list lacks group 16, so the stamp goes at once, while the total keeps the rounding
  // with which this opening began. The next opening starts from the stored list: 255,000, and less
  // 5 percent 242,250.
  expect(await cartWith({ d: ',304,' })).toEqual([...rounded, false])
  expect(await cartWith(down())).toEqual([255_000, 242_250, false])
})

test('a stored cart that cannot be read counts as empty', async () => {
  const { app, store } = await withEarphones()
  // In turn: broken JSON, valid JSON that is no object, a line that is null, and discounts that
  // are not a list. Parsing alone would let the last three through.
  for (const text of ['{"SALED', '7', '{"SALEDETAILBOLIST":[null]}', '{"SALEDETAILBOLIST":[{}],"DISCOUNTBOLIST":3}']) {
    app.$localstorage.set('shoppingcart_data', text)
    expect([store.LoadShoppingCart(), app.root.totalproduct]).toEqual([null, 0])
  }
})
