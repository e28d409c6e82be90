/*
 * Drives the product page, its order form and the cart against a practice server, and judges them
 * by what a seller would notice: alerts, visited routes, the stored cart and the bodies that were
 * sent. Replies are queued with replyOnce, or kept back with holdOnce, before the action that asks
 * for them, so that a failed or late answer strikes at a known moment. passUntil then waits for a
 * flag of the page to settle before the next step. The tests about delivery hours stop the clock
 * before the page opens, because the hour that is offered depends on the moment of opening.
 */
import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { addDays, addHours, atTime } from '@/lib/dates'
import type { Company } from '@/module/common/shared/lookups'
import { failed } from '@/services/servers/failed'
import { cable, charger, earphones, phone, phoneCase, sisterStore, television, watch } from '@practice/sales/catalogue'
import { company, customer, districts, provinces, wards } from '@practice/sales/customers'
import { serverDate } from '@practice/sales/SalesCounter'
import { sellerOf, sellingApp, tapFirst } from '@tests/product/sellingApp'
import { answer } from '@tests/support/dialogs'
import { handTo } from '@tests/support/handTo'
import { passUntil } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { CartStore } from '../shared/order/CartStore'
import { newCustomer, type CustomerInfo } from '../shared/order/CustomerInfo'
import { LastCustomer } from '../shared/order/LastCustomer'
import type { SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import { newGoods } from '../shared/ProductERP'
import type { Promotions } from '../shared/promotions/Promotions'
import RetryDialog from '../shared/promotions/RetryDialog.vue'
import { SalesSession } from '../shared/SalesSession'
import type { ProductColor, StoreInStock } from '../shared/servers/productReplies'
import type { ProductAtStore } from '../shared/servers/ProductService'
import { ProductController } from './ProductController'

/**
 * A function and not a shared constant: the body of a Response can be read only once, so a second
 * request needs an object of its own.
 */
const down = () => new Response('down', { status: 500 })

// The press on the cart while the first colour is still unanswered must lead nowhere. The second
// colour is then answered with empty lists, so whatever turned up in the choices later could only
// come from the first colour's late answer.
test('a colour gets only its own promotions, however late the others come; a chosen support stays in sight', async () => {
  const { openProduct, holdOnce, replyOnce, visited, requests } = await sellingApp()
  const screen = await openProduct(phone.id)
  await passUntil(() => screen.support.levels.length > 0)
  screen.support.SelectPriceSupport(screen.support.levels[0])
  // The hold has to stand before the colour changes, because the change itself sends the request.
  // Waiting for its arrival then proves that the request has left before the next step.
  const black = holdOnce('GetPromotionByProduct')
  screen.ChangeColor('2100012')
  await black.arrived()
  screen.cart.AddToShoppingCart()
  expect(visited).toEqual([])

  replyOnce('GetPromotionByProduct', { d: '[]' })
  replyOnce('GetPriceProduct', { d: '[]' })
  screen.ChangeColor('2100011')
  await passUntil(() => !screen.promotions.iswating)
  // Released only when the second colour has settled. Earlier, the second answer might simply
  // overwrite the first, and the test would pass without the late one having been turned away.
  black.release()
  // Two whole requests more give the late answer its time.
  await screen.nearby.loadProductInStock(screen.goods.objProductERP!)
  await screen.catalogue.load()
  expect(screen.promotions.choices.isEmpty).toBe(true)
  // The prices were answered with an empty list, yet the level of 50,000 remains, because it had
  // been selected before the colour changed.
  expect(screen.support.levels).toMatchObject([{ PRICESUPPORT: 50_000 }])
  expect(requests.findLast(({ url }) => url.endsWith('ByProduct'))!.body).toMatchObject({ dprice: 5_190_000.2 })
})

// While the exclusions are held, the list is empty and iswating is true. The two must be read
// together: an empty list alone would look like a product without promotions, and it could be sold
// as such.
test('of two promotions that exclude each other both are offered only once that is known', async () => {
  const { app, holdOnce } = await sellingApp()
  const exclusions = holdOnce('LoadExcludePromotionProgram')
  const route = { productid: television.id, inventorystatusid: newGoods }
  // The controller is made by hand here, so the test has its promotions at hand while the request
  // for the exclusions is still held.
  const { promotions } = new ProductController(app.forPage(), route)
  await exclusions.arrived()
  expect([promotions.choices.isEmpty, promotions.iswating]).toEqual([true, true])
  exclusions.release()
  await passUntil(() => !promotions.iswating)
  // Three groups are tapped in turn, but a single discount is left in the selection, so promotions
  // that exclude each other don't add up.
  for (const group of [7041, 7042, 7051]) tapFirst(promotions, group)
  const { lstPromotionDiscount } = promotions.choices.GetAllPromotionSelected()
  expect(lstPromotionDiscount.map(({ PROMOTIONID }) => PROMOTIONID)).toEqual([705])
})

// The list of five lines also proves that a second press on the first product adds nothing: one
// television with two gifts, then one phone with its gift. toMatchObject compares the length of an
// array, so a doubled line would fail here.
test('the lines of a first and a further product', async () => {
  const { app, device, openProduct } = await sellingApp()
  const first = await openProduct(television.id)
  first.form.CustomerInfo.Quantity = 2
  tapFirst(first.promotions, 7041)
  tapFirst(first.promotions, 7042)
  first.cart.AddToShoppingCart()
  first.cart.AddToShoppingCart()
  const further = await openProduct(phone.id)
  further.cart.AddMoreShoppingCart()
  // The phone is refused at first because its gift hasn't been chosen. That costs one alert and
  // one reminder, and the same call goes through once group 7012 is tapped.
  expect([device.alerts, further.promotions.reminders]).toEqual([['Vui lòng chọn khuyến mãi tặng quà'], 1])
  tapFirst(further.promotions, 7012)
  further.support.SelectPriceSupport(undefined)
  further.cart.AddMoreShoppingCart()

  const { SALEDETAILBOLIST: lines, DISCOUNTBOLIST } = app.use(CartStore).LoadShoppingCart()!
  // APPLYSALEDETAILID ties a gift to its main line, and giftsIn groups by that same member. The
  // quantity of 2 follows from the two televisions that were ordered.
  const gift = { APPLYSALEDETAILID: lines[0]!.SALEDETAILID, APPLYPRODUCTID: '2100041', QUANTITY: 2, ISFIXED: true }
  expect(lines).toMatchObject([
    { QUANTITY: 2, PRICESUPPORTREASON: '', PRODUFTGIFTID: '2100110', PRODUFTGIFTIDNAME: 'Giá treo tường' },
    gift,
    gift,
    { PRICESUPPORTREASON: 0, DELIVERYVEHICLES: 1 },
    { APPLYSALEDETAILID: lines[3]!.SALEDETAILID, APPLYPRODUCTID: '2100011   ', ISOUTPUT: false },
  ])
  // toMatchObject passes over members that it isn't told of, so their absence needs a check of its
  // own.
  expect(['DELIVERYVEHICLES' in lines[0]!, 'PRODUFTGIFTID' in lines[3]!]).toEqual([false, false])
  // Both discounts hang on the television's line. withListMarks numbers discounts within their
  // line, so these two would get the IDs 1 and 2 when the order is sent.
  expect(DISCOUNTBOLIST.map(({ SALEDETAILID }) => SALEDETAILID)).toEqual(Array(2).fill(lines[0]!.SALEDETAILID))
  // Counts the two main products, neither the five lines nor the three pieces.
  expect(app.root.totalproduct).toBe(2)
})

// Three refusals, each for a reason of its own. Six pieces were accepted before, so three more
// fail only because those in the cart count too. Three are then too many for the two at the sister
// store. Two would fit there, but the cart already goes out from another store.
test('a further product is held against the stock and the output store of the cart, which stays', async () => {
  const { app, device, openProduct } = await sellingApp()
  const first = await openProduct(earphones.id)
  first.form.CustomerInfo.Quantity = 6
  first.cart.AddToShoppingCart()
  const cart = app.use(CartStore).LoadShoppingCart()

  const screen = await openProduct(earphones.id)
  const add = async (Quantity: number) => {
    // Another output store makes the promotions come anew. A press during that wait would be
    // stopped by the wait and not by the stock that is meant here.
    await passUntil(() => !screen.promotions.iswating)
    screen.form.CustomerInfo.Quantity = Quantity
    screen.cart.AddMoreShoppingCart()
  }
  await add(3)
  screen.AddStoreOutPut({ STOREID: sisterStore, STORENAME: '', QUANTITY: 2, BRANDID: 2 })
  await add(3)
  await add(2)
  expect(device.alerts).toEqual([
    'Tồn kho Tai nghe Echo Trắng không đủ để bán.',
    'Tồn kho không đủ bán.',
    'Không thể tạo đơn hàng ở 2 kho xuất khác nhau, vui lòng kiểm tra lại',
  ])
  expect(app.use(CartStore).LoadShoppingCart()).toEqual(cart)
})

test('used phones of one model go into one cart, each of them once', async () => {
  const { app, counter, device, openProduct } = await sellingApp()
  const [first] = counter.itemsOf(phone.id, 2)
  // A copy with a serial number of its own: the two used phones differ in nothing else, so only
  // that number can keep them apart in the cart.
  counter.items.push({ ...first!, imei: '356938035649999' })
  // The third round offers the second phone again. It must end in the alert about stock, and the
  // cart keeps two lines.
  for (const item of [0, 1, 1]) {
    // AddProductIMEI is taken off the controller and called alone, as are ChangeColor, ReloadForm
    // and the store functions further down. They must therefore work without a receiver; turned
    // into ordinary methods that use this, they would break.
    const { goods, promotions, cart, AddProductIMEI } = await openProduct(phone.id, 2)
    AddProductIMEI(goods.lstProductERP[item]!)
    await passUntil(() => !promotions.iswating)
    if (app.root.totalproduct === 0) cart.AddToShoppingCart()
    else cart.AddMoreShoppingCart()
  }
  const lines = app.use(CartStore).LoadShoppingCart()!.SALEDETAILBOLIST
  expect(lines.map(({ IMEI }) => IMEI)).toEqual([first!.imei, '356938035649999'])
  expect(device.alerts).toEqual([expect.stringContaining('không đủ để bán')])
})

// The store is chosen with 5 pieces, and the next colour has 2 there, so the store stays and the
// quantity becomes 2. An empty answer and a failed request both drop the store, but with different
// words, since only the first says that there is no stock.
test("another colour keeps the chosen store with that colour's stock, and drops it when it has none", async () => {
  const { app, device, openProduct, replyOnce, visited } = await sellingApp()
  const screen = await openProduct(phone.id)
  const session = app.use(SalesSession)
  const storeWith = (QUANTITY: number) => ({ STOREID: sisterStore, STORENAME: 'Q5', QUANTITY, BRANDID: 2 })
  const choose = async (code: string, reply: unknown) => {
    replyOnce('GetStoresInStockNearest', reply)
    screen.ChangeColor(code)
    // Not awaited, so that the press on the cart which follows falls into the time when the stock
    // of the new colour is unknown.
    void screen.nearby.ShowFancy(screen.goods.objProductERP!)
    // Its stock isn't known yet.
    screen.cart.AddToShoppingCart()
    await passUntil(() => screen.nearby.lstProductInStock && !screen.promotions.iswating)
    return [session.outputStoreId, session.OtherQuantity]
  }
  await screen.nearby.loadProductInStock(screen.goods.objProductERP!)
  screen.AddStoreOutPut(storeWith(5))
  expect(await choose('2100012', { d: JSON.stringify([storeWith(2)]) })).toEqual([sisterStore, 2])
  // The press during the wait was silent, and a store that is kept isn't worth an alert either.
  // The two alerts that are expected at the end thus belong to the two dropped choices.
  expect(device.alerts).toEqual([])
  expect(await choose('2100011', { d: '[]' })).toEqual([null, null])
  screen.AddStoreOutPut(storeWith(5))
  expect(await choose('2100012', down())).toEqual([null, null])
  const dropped = 'Đã bỏ chọn siêu thị xuất hàng'
  expect(device.alerts).toEqual([`${dropped}: không tìm thấy tồn kho của màu này.`, `${dropped}. ${networkText}`])
  // Three colours were chosen, each with a press while its stock was unknown, and none of these
  // presses opened the cart.
  expect(visited).toEqual([])
})

test('a display item is for sale unless the store has new goods of its code', async () => {
  const { counter, openProduct } = await sellingApp()
  const isForSale = async ({ id }: { id: number }) => {
    const { goods } = await openProduct(id, 3)
    return goods.CheckBuyProductOld(goods.lstProductERP[0]!)
  }
  // The server has no records of the watch as new goods, but a text.
  expect([await isForSale(phone), await isForSale(watch)]).toEqual([false, true])
  // The whole stock is replaced: two new pieces at the sister store and none here. New goods
  // elsewhere don't forbid the sale of the display item, so the answer turns from false to true.
  counter.find('2100012', 1)!.stock = { [sisterStore]: 2 }
  expect(await isForSale(phone)).toBe(true)
})

test('display items wait for an answer about new goods', async () => {
  let isDown = true
  const { app } = await workingApp({
    user: '2101',
    // Only the request for new goods fails, while the one for the display items is answered as
    // usual. The failure on the page can therefore come only from the missing answer about new
    // goods.
    instead: (url, { body }) =>
      isDown && url.endsWith('/GetProductInfo') && (body as ProductAtStore).intInventoryStatusId === newGoods
        ? down()
        : undefined,
  })
  app.root.STOREINFO = app.root.globals!.STOREINFO!
  const { goods, retry } = await sellerOf(app).openProduct(phone.id, 3)
  // The display items themselves have been answered, yet the list stays empty. Shown without
  // knowledge of the new goods, an item could be sold that mustn't be.
  expect([goods.hasFailed, goods.lstProductERP]).toEqual([true, []])
  isDown = false
  retry()
  await passUntil(() => !goods.isLoading)
  expect([goods.hasFailed, goods.CheckBuyProductOld(goods.lstProductERP[0]!)]).toEqual([false, false])
})

test('a searched deal is added chosen, unchosen when it is sold out, and not at all when it is none', async () => {
  const { device, openProduct } = await sellingApp()
  const { deals, promotions } = await openProduct(phone.id)
  // Each search is awaited, which keeps rows and alerts in the order of the calls. Four searches
  // end in two alerts, so the cable that is searched twice is reported as sold out only once.
  for (const { id } of [charger, cable, cable, watch]) await deals.SelectedPromotion(id, 7021)
  expect(promotions.choices.deals[0]!.groups[0]!.rows).toHaveLength(3)
  // Only one deal is chosen after the searches. Its price of 200,000 is above 0, so
  // filterPromotionGift would count it among the gifts that the customer pays for, and
  // filterPromotionGiftFree would leave it out.
  expect(promotions.choices.GetAllPromotionSelected().lstPromotionGift).toMatchObject([{ PROMOTIONPRICE: 200_000 }])
  expect(device.alerts).toEqual([expect.stringContaining('đã hết tồn kho'), expect.stringContaining('Không tồn tại')])
})

// The delivery goes from type 2 to type 41 and back before the customer is kept, so places that
// were tied to one kind would already be lost here. Opening the product again gives a new form,
// which has to get them from the kept customer.
test('a customer keeps the places with each kind of delivery, and comes back with them and the agreed time', async () => {
  const { openProduct, sent } = await sellingApp()
  const { form: before, cart } = await openProduct(phone.id)
  Object.assign(before.CustomerInfo, { DeliveryType: 2, DeliveryAdrress: '1 Hàng Bè' })
  await before.deliveryChosen()
  await before.places.SelectProvince(before.places.lstProvince[1])
  await before.places.SelectDistrict(before.places.lstDistrict[0])
  before.CustomerInfo.WardBO = before.places.lstWard[0]
  before.CustomerInfo.DeliveryType = 41
  await before.deliveryChosen()
  before.CustomerInfo.DeliveryType = 2
  // Tomorrow at nine lies ahead at whatever hour the test runs; a time of today might have passed
  // and would not be brought back.
  before.time = atTime(addDays(new Date(), 1), 9, 0)
  // Refused for its gift, and kept all the same.
  cart.AddToShoppingCart()

  const { form } = await openProduct(phone.id)
  await form.GetOldCustommer()
  expect(form.time).toEqual(before.time)
  // One entry in the list means that the hours were asked for once, with the full address of
  // street, ward, district and province.
  expect(sent('LoadDeliveryTimeDefault')).toMatchObject([
    { strCustomerAddress: '1 Hàng Bè, Phường Hàng Bạc, Quận Hoàn Kiếm, Hà Nội' },
  ])
  // Choosing the same delivery again must not put the store's own district and ward in the place
  // of the customer's.
  await form.deliveryChosen()
  expect(form.CustomerInfo).toMatchObject({ DistrictBO: { DISTRICTID: 51 }, WardBO: { WARDID: 511 } })
})

test.each([
  ['FillBoxFullName', 'GetCRMCustomerInfo', { PhoneNumber: '0901234567' }],
  ['FillCompanyInfo', 'SearchCompanyByTaxNo', { Taxid: '0312345678' }],
] as const)('the late answer of %s leaves what was typed meanwhile', async (lookUp, operation, number) => {
  const { openProduct, holdOnce } = await sellingApp()
  const { CustomerInfo, lookups } = (await openProduct(phone.id)).form
  const typedMeanwhile = async (typed: Partial<CustomerInfo>) => {
    Object.assign(CustomerInfo, number)
    const held = holdOnce(operation)
    const lookup = lookups[lookUp](CustomerInfo)
    // From here on the request carries the old number. Only what is written after this point
    // counts as typed meanwhile.
    await held.arrived()
    Object.assign(CustomerInfo, typed)
    held.release()
    await lookup
    return CustomerInfo
  }
  // Of another number it says nothing.
  const anotherNumber = { PhoneNumber: '', Taxid: '' }
  // The number was cleared during the wait, so the answer belongs to nobody on the form: the name
  // stays as it was, and the address remains unset.
  expect(await typedMeanwhile(anotherNumber)).toMatchObject({ ...anotherNumber, FullName: 'Lê Hoa' })
  expect(CustomerInfo.Address).toBeUndefined()
  const typed = { FullName: 'Trần Thị Mai', DeliveryAdrress: '99 Đồng Khởi' }
  // The number still fits this time. The answer may fill the address, which was empty, but not the
  // name and the street that were typed during the wait.
  expect(await typedMeanwhile(typed)).toMatchObject({ ...typed, Address: expect.any(String) })
  // Typed before: still the street of the chosen ward.
  expect(await typedMeanwhile({})).toMatchObject({ DeliveryAdrress: typed.DeliveryAdrress })
})

test('another number brings the street of its customer, unless the seller has typed one', async () => {
  const { openProduct, replyOnce } = await sellingApp()
  const byPhone = { PhoneNumber: customer.MAINMOBILE }
  const byTax = { Taxid: company.TAXNO }
  const { form: before, cart } = await openProduct(phone.id)
  const { CustomerInfo, lookups } = before
  await lookups.FillBoxFullName(Object.assign(CustomerInfo, byPhone))
  await lookups.FillCompanyInfo(Object.assign(CustomerInfo, byTax, { Address: '7 Hàng Bè' }))
  // The buyer's street had been filled in by a lookup and not typed, so the company's address may
  // replace it.
  expect(CustomerInfo.DeliveryAdrress).toBe(company.ADDRESS)
  const street = '99 Đồng Khởi'
  // The same street is typed into both members, but only DeliveryAdrress keeps it. The buyer's own
  // address follows the number.
  await lookups.FillBoxFullName(Object.assign(CustomerInfo, byPhone, { Address: street, DeliveryAdrress: street }))
  expect(CustomerInfo).toMatchObject({ Address: customer.ADDRESS, DeliveryAdrress: street })

  // Refused for its gift, and kept all the same.
  cart.AddToShoppingCart()
  const { form } = await openProduct(phone.id)
  await form.GetOldCustommer()
  form.CustomerInfo.PhoneNumber = '0907654321'
  replyOnce('GetCRMCustomerInfo', { d: customer })
  await form.lookups.FillBoxFullName(form.CustomerInfo)
  // The typed street came back with the former customer and counts as theirs. A new number means
  // another buyer, so the street is replaced, although a minute earlier the same text withstood a
  // lookup.
  expect(form.CustomerInfo.DeliveryAdrress).toBe(customer.ADDRESS)
})

const otherCompany = { COMPANYNAME: 'Công ty Hừng Đông', ADDRESS: '8 Lê Lai' }

/** An order form in which numbers are entered whose customers live in that street. */
async function orderForm() {
  const { app, openProduct, replyOnce, holdOnce } = await sellingApp()
  const { form } = await openProduct(earphones.id)
  // The default reply is built at the call, so it carries the ADDRESS that is passed. With a reply
  // of its own, such as a failure or an unknown number, the ADDRESS goes unused. The promise is
  // returned, so a caller may act before the answer.
  const enter = (PhoneNumber: string, ADDRESS: string | null, reply: unknown = { d: { ...customer, ADDRESS } }) => {
    replyOnce('GetCRMCustomerInfo', reply)
    return form.lookups.FillBoxFullName(Object.assign(form.CustomerInfo, { PhoneNumber }))
  }
  const invoice = (found?: Partial<Company>) => {
    // A reply is queued only when a company is passed. Otherwise the practice server answers the
    // same tax number with its own record, and so calling invoice twice can stand for a company
    // that was corrected.
    if (found) replyOnce('SearchCompanyByTaxNo', { d: { ...company, ...found } })
    return form.lookups.FillCompanyInfo(Object.assign(form.CustomerInfo, { Taxid: company.TAXNO }))
  }
  const chooseWard = () => form.SelectWard({ WARDID: 372, WARDNAME: 'Phường Tân Phú' })
  return { app, form, enter, invoice, chooseWard, holdOnce, replyOnce }
}

// The rows follow one question: where did the street on the form come from? A street that a lookup
// brought gives way to a better one or is taken back; a street that was typed stays. Each row gets
// a new form, plays its lookups in order, and is judged only by the street at the end.
test.each<[string, string | null, (given: Awaited<ReturnType<typeof orderForm>>) => Promise<void>]>([
  [
    'of the number, though the company came late',
    '1 Pasteur',
    async ({ enter, invoice, holdOnce }) => {
      const held = holdOnce('SearchCompanyByTaxNo')
      const late = invoice()
      await held.arrived()
      await enter('0901111111', '9 Hàng Bè')
      held.release()
      await late
      await enter('0902222222', '1 Pasteur')
    },
  ],
  [
    'of no one, when the number was corrected to that of a customer without an address',
    null,
    async ({ enter }) => {
      await enter('0901111111', '9 Hàng Bè')
      await enter('0902222222', null)
    },
  ],
  [
    'of the number that was answered, after one that was not',
    '1 Pasteur',
    async ({ enter }) => {
      await enter('0901111111', '9 Hàng Bè')
      // A failed request says nothing about the buyer. The first street must still be known as a
      // looked-up one afterwards, or the third number could not replace it.
      await enter('0902222222', null, down())
      await enter('0903333333', '1 Pasteur')
    },
  ],
  [
    'that was typed, though the first customer lives there',
    '99 Đồng Khởi',
    async ({ form, enter }) => {
      // The lookup brings exactly the text that was typed. Equal text must not turn a typed street
      // into a looked-up one, which the next number would then overwrite.
      form.CustomerInfo.DeliveryAdrress = '99 Đồng Khởi'
      await enter('0901111111', '99 Đồng Khởi')
      await enter('0902222222', '1 Pasteur')
    },
  ],
  [
    'that was typed on, also when the invoice comes last',
    '1 Pasteur, lầu 2',
    async ({ form, enter, invoice }) => {
      await enter('0901111111', '1 Pasteur')
      // Adding to a looked-up street makes it the seller's own, so the company's address no longer
      // replaces it.
      form.CustomerInfo.DeliveryAdrress += ', lầu 2'
      await invoice()
    },
  ],
  [
    'of the company, when its buyer was corrected to one whom nobody knows',
    company.ADDRESS!,
    async ({ enter, invoice }) => {
      await invoice()
      await enter('0901111111', '9 Hàng Bè')
      // This number is answered with nobody, unlike a failure. The street of the first buyer has
      // lost its owner, and the invoice that follows may fill in the company's.
      await enter('0902222222', null, { d: null })
      await invoice()
    },
  ],
  [
    'of the number that replaces a former customer, whatever was asked or refused before them',
    '1 Pasteur',
    async ({ app, form, enter, holdOnce }) => {
      const former = { PhoneNumber: '0909999999', DeliveryAdrress: '9 Hàng Bè' }
      app.use(LastCustomer).write({ ...newCustomer(), ...former })
      await form.lookups.checkTaxNumber(form.CustomerInfo)
      const held = holdOnce('GetCRMCustomerInfo')
      const late = form.lookups.FillBoxFullName(Object.assign(form.CustomerInfo, { PhoneNumber: '0901111111' }))
      await held.arrived()
      await form.GetOldCustommer()
      // Bringing back a customer ends what was under way: no lookup is awaited any more, and the
      // tax number that was checked before no longer counts against the form.
      expect([form.lookups.awaited, form.lookups.isValidTax]).toEqual([null, true])
      held.release()
      await late
      // The number 0901111111 is answered only now, when another customer stands on the form, so
      // its answer must change nothing.
      expect(form.CustomerInfo).toMatchObject(former)
      await enter('0902222222', '1 Pasteur')
    },
  ],
])('goods go to the street %s', async (_, street, fill) => {
  const given = await orderForm()
  await fill(given)
  expect(given.form.CustomerInfo.DeliveryAdrress).toBe(street)
})

// A ward belongs to a street. The rows change the street in several ways, and the ward has to go
// when the street it was chosen for is replaced, but stays when that street stays or when there
// was no street before.
test.each<[string, string, boolean, (given: Awaited<ReturnType<typeof orderForm>>) => Promise<void>]>([
  [
    'stays with its street when the invoice is asked for last, and its company is corrected',
    '9 Hàng Bè',
    true,
    async ({ enter, invoice, chooseWard }) => {
      await enter('0901111111', '9 Hàng Bè')
      chooseWard()
      // Neither company touches the buyer's street, and so the ward has no reason to go, though
      // the company changes from one answer to the next.
      await invoice(otherCompany)
      await invoice()
    },
  ],
  [
    'goes with the street of another buyer',
    '1 Pasteur',
    false,
    async ({ enter, chooseWard }) => {
      await enter('0901111111', '9 Hàng Bè')
      chooseWard()
      await enter('0902222222', '1 Pasteur')
    },
  ],
  [
    'goes with the street of a former buyer whose number nobody knows now',
    company.ADDRESS!,
    false,
    async ({ enter, invoice, chooseWard }) => {
      await enter('0901111111', '9 Hàng Bè')
      chooseWard()
      await enter('0902222222', null, { d: null })
      await invoice()
    },
  ],
  [
    'goes with it also when the company was found before the number was changed',
    company.ADDRESS!,
    false,
    async ({ enter, invoice, chooseWard }) => {
      await enter('0901111111', '9 Hàng Bè')
      chooseWard()
      await invoice()
      await enter('0902222222', null, { d: null })
      await invoice()
    },
  ],
  [
    'goes with the street of a company that was corrected, whose own address the seller has mended',
    company.ADDRESS!,
    false,
    async ({ form, invoice, chooseWard }) => {
      await invoice(otherCompany)
      chooseWard()
      // Only the company's address is mended, while the street is still what the first answer
      // brought. The two texts now differ, so the street's origin can't be found by comparing
      // them; the corrected company must replace it all the same.
      form.CustomerInfo.CompanyAddress += ', lầu 2'
      await invoice()
    },
  ],
  [
    'goes with such a street also when a former customer has brought it',
    company.ADDRESS!,
    false,
    async ({ app, form, invoice, chooseWard, replyOnce }) => {
      const mended = { CompanyAddress: '8 Lê Lai, lầu 2', DeliveryAdrress: '8 Lê Lai, lầu 2' }
      app.use(LastCustomer).write({ ...newCustomer(), IsCompany: true, Taxid: '0399999998', ...mended })
      replyOnce('SearchCompanyByTaxNo', { d: { ...company, ...otherCompany } })
      await form.GetOldCustommer()
      // The return of the customer starts a lookup of the company without waiting for it. The ward
      // may be chosen only after that answer, or the order of events would be another one.
      await form.lookups.awaited
      chooseWard()
      await invoice()
    },
  ],
  [
    'that was chosen first stays for the street that is found',
    company.ADDRESS!,
    true,
    async ({ invoice, chooseWard }) => {
      // There is no street yet when the ward is chosen, so the company's address completes the
      // ward and doesn't contradict it.
      chooseWard()
      await invoice()
    },
  ],
])('a ward %s', async (_, street, stays, fill) => {
  const given = await orderForm()
  await fill(given)
  const { DeliveryAdrress, WardBO } = given.form.CustomerInfo
  expect([DeliveryAdrress, WardBO !== undefined]).toEqual([street, stays])
})

test("a company's phone number comes and goes with the company; the buyer's own stays with the same one", async () => {
  const { app, form, enter, invoice } = await orderForm()
  const other = { COMPANYNAME: 'Công ty Hừng Đông', MAINPHONE: ' ' }
  // The lookup is already running when this is called, because the argument is evaluated first.
  // The number is read only after the answer has been worked in.
  const phoneAfter = async (answered: Promise<void>) => (await answered, form.CustomerInfo.PhoneNumber)

  form.CustomerInfo.PhoneNumber = '0909999999'
  // A phone number of one blank counts as none, so the typed number stays. At the end of the test
  // the same blank answer removes the number, because there it had come from the company.
  expect(await phoneAfter(invoice(other))).toBe('0909999999')
  expect(await phoneAfter(invoice())).toBe(company.MAINPHONE)
  await enter(customer.MAINMOBILE!, '9 Hàng Bè')
  expect(await phoneAfter(invoice())).toBe(customer.MAINMOBILE)
  expect(form.CustomerInfo).toMatchObject({ Address: '9 Hàng Bè', DeliveryAdrress: '9 Hàng Bè' })

  const { CompanyName, CompanyAddress } = form.CustomerInfo
  const former = { CompanyName, CompanyAddress, PhoneNumber: company.MAINPHONE, Address: '7 Hàng Bè' }
  app.use(LastCustomer).write({ ...newCustomer(), IsCompany: true, Taxid: company.TAXNO, ...former })
  await form.GetOldCustommer()
  await form.lookups.awaited
  await invoice()
  // An answer without a name and a number is too little to change the form: the former customer
  // stays exactly as kept.
  await invoice({ COMPANYNAME: '', MAINPHONE: '' })
  expect(form.CustomerInfo).toMatchObject(former)
  expect(await phoneAfter(invoice(other))).toBeUndefined()
})

test.each([undefined, null, ' '])(
  'the typed phone number stays when its customer comes with %j',
  async (MAINMOBILE) => {
    const { form, enter } = await orderForm()
    // With undefined, null or a blank in the answer the typed number stays, but the name is still
    // filled in. A missing number must not be taken for an answer about someone else.
    await enter('0901111111', null, { d: { ...customer, MAINMOBILE } })
    expect(form.CustomerInfo).toMatchObject({ PhoneNumber: '0901111111', FullName: customer.FULLNAME })
  },
)

test("a phone number comes without the blanks of the server's columns", async () => {
  const { openProduct, replyOnce } = await sellingApp()
  const { CustomerInfo, lookups } = (await openProduct(phone.id)).form
  CustomerInfo.PhoneNumber = customer.MAINMOBILE
  // Five blanks are added to the number. Kept as they come, they would make the number on the form
  // differ from the one that was typed.
  replyOnce('GetCRMCustomerInfo', { d: { ...customer, MAINMOBILE: customer.MAINMOBILE + '     ' } })
  await lookups.FillBoxFullName(CustomerInfo)
  expect(CustomerInfo).toMatchObject({ PhoneNumber: customer.MAINMOBILE, FullName: customer.FULLNAME })
  replyOnce('SearchCompanyByTaxNo', { d: { ...company, MAINPHONE: company.MAINPHONE + ' ' } })
  await lookups.FillCompanyInfo(Object.assign(CustomerInfo, { Taxid: company.TAXNO }))
  expect(CustomerInfo.PhoneNumber).toBe(company.MAINPHONE)
})

test('"Lưu" waits for the answer about a number; only a good one takes the seller to the cart', async () => {
  const { app, device, openProduct, replyOnce, visited } = await sellingApp()
  const { form, cart } = await openProduct(earphones.id)
  const { CustomerInfo, lookups } = form
  // Presses and then waits until no work is left. The two counts run on through the test, so [0,
  // 2] after [0, 1] means one more alert and still no visit.
  const save = async () => {
    cart.AddToShoppingCart()
    await passUntil(() => app.working.count === 0)
    return [visited.length, device.alerts.length]
  }
  // Inside this test the name hides the imported company. The tax number is one that gets refused,
  // so both presses end in an alert.
  const company = { IsCompany: true, CompanyName: 'Sao Mai', CompanyAddress: '45 Lê Lợi', Taxid: '0399999999' }
  void lookups.FillCompanyInfo(Object.assign(CustomerInfo, company))
  expect([await save(), await save()]).toEqual([
    [0, 1],
    [0, 2],
  ])
  // The form no longer asks for an invoice, and thereby the refused tax number stops blocking the
  // sale.
  Object.assign(CustomerInfo, { IsCompany: false, PhoneNumber: customer.MAINMOBILE })
  void lookups.FillBoxFullName(CustomerInfo)
  expect(await save()).toEqual([1, 2])
  // The press came before the answer, and the cart still has the name that was found. Had the
  // order been put together at the press, the name would be missing.
  expect(app.use(CartStore).LoadShoppingCart()).toMatchObject({ FULLNAME: customer.FULLNAME })

  const next = await openProduct(earphones.id)
  next.form.CustomerInfo.PhoneNumber = customer.MAINMOBILE
  replyOnce('GetCRMCustomerInfo', down())
  void next.form.lookups.FillBoxFullName(next.form.CustomerInfo)
  next.cart.AddToShoppingCart()
  await passUntil(() => app.working.count === 0)
  // Without an answer the first press only warns, and the seller may look over the name and
  // address. The second press then goes through at once, so a server that is down can't stop a
  // sale for good.
  expect([visited.length, device.alerts.slice(2)]).toEqual([
    1,
    ['Chưa tra được thông tin khách hàng. Vui lòng xem lại tên và địa chỉ rồi bấm Lưu lần nữa.'],
  ])
  // The next press counts.
  next.cart.AddToShoppingCart()
  expect(visited).toHaveLength(2)
})

test.each<[string, string, unknown, Partial<CustomerInfo>]>([
  ['promotions have failed', 'GetPromotionByProduct', down(), {}],
  ['a tax number is refused', 'SearchCompanyByTaxNo', { d: { TAXNO: 'NOTVALID' } }, { Taxid: '0399999999' }],
  ['nobody answers about a number', 'SearchCompanyByTaxNo', down(), { Taxid: company.TAXNO }],
])('"Lưu" keeps the customer to be brought back also when %s', async (_, operation, reply, typed) => {
  const { app, openProduct, replyOnce, visited } = await sellingApp()
  // Queued before the product opens, because the promotions are asked for on opening. The tax
  // replies simply wait until the lookup uses them.
  replyOnce(operation, reply)
  const { form, cart } = await openProduct(earphones.id)
  if (typed.Taxid) void form.lookups.FillCompanyInfo(Object.assign(form.CustomerInfo, typed))
  cart.AddToShoppingCart()
  await passUntil(() => app.working.count === 0)
  // None of the three presses reaches the cart, but the customer has been stored. The storing must
  // therefore not depend on the checks that stop the sale.
  expect([visited, app.use(LastCustomer).read()]).toEqual([[], expect.objectContaining({ FullName: 'Lê Hoa' })])
})

// The failure is queued after the page has opened, so it strikes while the customer is brought
// back. The first further tap has to fetch what is missing; the second finds everything there.
test.each(['GetStoreByID', 'GetAllProvince', 'GetAllWardByDistrictId'])(
  "a customer's own places come at another tap on the same delivery after %s has failed, and the hours with them",
  async (operation) => {
    const { app, openProduct, replyOnce, sent } = await sellingApp()
    const own = { ProvinceBO: provinces[1], DistrictBO: districts[5]![0], WardBO: wards[51]![0] }
    app.use(LastCustomer).write({ ...newCustomer(), DeliveryType: 2, DeliveryAdrress: '1 Hàng Bè', ...own })
    const { form } = await openProduct(phone.id)
    replyOnce(operation, down())
    await form.GetOldCustommer()
    await form.chosenAgain()
    // Nothing is missing any more.
    await form.chosenAgain()
    expect([form.places.lstProvince, form.places.lstWard, form.CustomerInfo]).toEqual([
      provinces,
      wards[51],
      expect.objectContaining(own),
    ])
    // Three calls lead to two requests for hours, so the form doesn't ask on each call.
    expect(sent('LoadDeliveryTimeDefault')).toHaveLength(2)
  },
)

test("a former customer of another province without a district gets no wards of the store's own", async () => {
  const { app, openProduct } = await sellingApp()
  app.use(LastCustomer).write({ ...newCustomer(), DeliveryType: 2, ProvinceBO: provinces[1] })
  const { form } = await openProduct(phone.id)
  // The store's own places are loaded first, so that there are wards which could wrongly be left
  // behind.
  await form.places.BindProvinceData()
  expect(form.places.lstWard).toEqual(wards[37])
  await form.GetOldCustommer()
  const { lstDistrict, lstWard } = form.places
  // The districts follow the customer's province, but without a district there is nothing to list
  // wards for. An empty list keeps the seller from joining a ward of the store's district to
  // another province.
  expect([form.CustomerInfo.ProvinceBO, lstDistrict, lstWard]).toEqual([provinces[1], districts[5], []])
})

test("while a former customer's places have failed, none of the store's own can be chosen with their province", async () => {
  const { app, openProduct, replyOnce } = await sellingApp()
  app.use(LastCustomer).write({ ...newCustomer(), DeliveryType: 2, ProvinceBO: provinces[1] })
  const { form } = await openProduct(phone.id)
  await form.places.BindProvinceData()
  replyOnce('GetAllProvince', down())
  await form.GetOldCustommer()
  // With the provinces unanswered both lists are emptied. The store's districts would still be
  // selectable otherwise, under a province to which they don't belong.
  expect([form.places.lstDistrict, form.places.lstWard]).toEqual([[], []])
})

test('the empty entry of a list of places is sent as it is shown', async () => {
  const { openProduct } = await sellingApp()
  const { form } = await openProduct(phone.id)
  await form.places.BindProvinceData()
  form.SelectWard(form.places.lstWard[0])
  // A ward is chosen first, so that undefined has something to clear; a form that took undefined
  // for no choice would go on sending the old ward.
  form.SelectWard(undefined)
  expect(form.CustomerInfo.WardBO).toBeUndefined()
  await form.places.SelectDistrict(undefined)
  await form.places.SelectProvince(undefined)
  expect([form.CustomerInfo.DistrictBO, form.CustomerInfo.ProvinceBO]).toEqual([undefined, undefined])
})

test('a search for all products asks before it leaves choices behind', async () => {
  const { device, openProduct } = await sellingApp()
  const { deals, promotions } = await openProduct(phone.id)
  // Nothing has been chosen yet, so leaving is allowed without a question. After the tap there is
  // something to lose, one question is asked, and the answer 2 keeps the seller on the page.
  expect([await deals.mayLeave(), device.questions]).toEqual([true, []])
  tapFirst(promotions, 7011)
  device.answers = [2]
  expect([await deals.mayLeave(), device.questions.length]).toEqual([false, 1])
})

test.each(['GetAllDistrictByProvinceId', 'GetAllWardByDistrictId'])(
  'a district of the former province gives way to the new province, also when %s comes late',
  async (late) => {
    const { openProduct, holdOnce } = await sellingApp()
    const { places, CustomerInfo } = (await openProduct(phone.id)).form
    await places.BindProvinceData()
    const held = holdOnce(late)
    // Both choices start before either is awaited, and the second entry reads lstDistrict while it
    // still has the former province's districts. It is thus a district that doesn't fit the new
    // province.
    const choices = [places.SelectProvince(places.lstProvince[1]), places.SelectDistrict(places.lstDistrict[0])]
    // Lets the choice that isn't held finish first, so the held answer is surely the later one in
    // both rows.
    await Promise.race(choices)
    held.release()
    await Promise.all(choices)
    expect([CustomerInfo.ProvinceBO?.PROVINCENAME, CustomerInfo.DistrictBO, places.lstWard]).toEqual([
      'Hà Nội',
      undefined,
      [],
    ])
  },
)

test('the earliest delivery is suggested only when it is today, not on this day of another year', async () => {
  const { openProduct, replyOnce } = await sellingApp()
  const { form } = await openProduct(television.id)
  Object.assign(form.CustomerInfo, { DeliveryType: 41, DeliveryAdrress: '1 Lê Lợi', WardBO: { WARDNAME: 'Phường 1' } })
  const suggested = async (years: number) => {
    const now = new Date()
    const earliest = new Date(now.getFullYear() + years, now.getMonth(), now.getDate(), 15, 30)
    replyOnce('GetDeliveryTime', { d: { DELIVERYTIMEEARLIEST: serverDate(earliest) } })
    await form.GetSuggestTimeDelivery()
    return [form.hour, form.minute]
  }
  const own = [form.hour, form.minute]
  // The calls run in this order on one form. The earliest time of today is shown as 15:30; the
  // same day and month four years later is not, and the form goes back to its own time.
  expect([await suggested(0), await suggested(4)]).toEqual([[15, 30], own])
  // What the seller has picked stays.
  form.minute = 45
  // The minutes were picked by hand, so a fitting suggestion changes neither them nor the hour.
  expect(await suggested(0)).toEqual([own[0], 45])
})

/** An order form that was opened at this time, for earphones that the store delivers. */
async function deliveryAt(hour: number, minute: number, [month, date]: [month: number, date: number] = [10, 1]) {
  const made = await sellingApp()
  const now = new Date(2026, month - 1, date, hour, minute)
  // The clock is stopped after the app is made but before the product opens, since the form works
  // out its hour on opening. Only Date and the two timeout functions are faked.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now })
  const { form, cart } = await made.openProduct(earphones.id)
  const WardBO = { WARDID: 1, WARDNAME: 'Phường 1' }
  Object.assign(form.CustomerInfo, { DeliveryType: 2, DeliveryAdrress: '1 Lê Lợi', WardBO })
  // A function, so that it reads the orders sent up to the moment of the call and can be asked
  // again after another press.
  const sentTimes = () =>
    made.sent('CreateSaleOrder').map((body) => {
      const { DELIVERYDATE, TIMETO, MINUTE } = (body as { objSaleInfoBO: SaleOrderInfo }).objSaleInfoBO
      return [DELIVERYDATE, TIMETO, MINUTE]
    })
  return { ...made, form, cart, sentTimes }
}

const timeless = 'Vui lòng chọn thời gian giao hàng.'

// The hour shown is the full hour of the time four hours ahead. At 16:59 that is 20:59, shown as
// 20:00 and still accepted; one minute later it is 21:00 and refused. At 23:59 the sum passes
// midnight, 27 less 24, and gives 3:00.
test.each<[now: Parameters<typeof deliveryAt>, shown: [hour: number, minute: number], alerts: string[]]>([
  [[3, 59], [7, 0], [timeless]],
  [[4, 0, [12, 31]], [8, 0], []],
  [[16, 59], [20, 0], []],
  [[17, 0], [21, 0], [timeless]],
  [[19, 5, [2, 28]], [23, 0], [timeless]],
  [[23, 59, [12, 31]], [3, 0], [timeless]],
])('the store delivers from 8 to 20: at %j the form shows %j and tells %j', async (now, shown, alerts) => {
  const { device, form, cart, visited } = await deliveryAt(...now)
  await form.GetSuggestTimeDelivery()
  cart.AddToShoppingCart()
  // Visits and alerts exclude each other: with no alert there is one visit, with one alert there
  // is none.
  expect([[form.hour, form.minute], device.alerts, visited.length]).toEqual([shown, alerts, 1 - alerts.length])
})

test('a delivery goes out at the time that is shown, at first the full hour four hours from now', async () => {
  const { form, cart, openCart, sentTimes } = await deliveryAt(15, 10)
  await form.GetSuggestTimeDelivery()
  cart.AddToShoppingCart()
  const { delivery, CreateOrderErp } = await openCart()
  expect([delivery.hour, delivery.minute]).toEqual([19, 0])
  await CreateOrderErp()
  // From 15:10 the sum is 19:10, cut to 19:00. The cart shows it and the order carries the same,
  // with the day written before the month. An hour that was picked passes through withListMarks
  // unchanged.
  expect(sentTimes()).toEqual([['01-10-2026', 19, 0]])
})

/** The cart sends nothing until the hour is picked. */
async function asksForHour({ device, openCart, sentTimes }: Awaited<ReturnType<typeof deliveryAt>>) {
  // The seller who is passed in must have had no alert yet, since the whole list is compared. The
  // day must already be the second of October, because only the hour is picked here.
  const { delivery, CreateOrderErp } = await openCart()
  await CreateOrderErp()
  expect([device.alerts, sentTimes()]).toEqual([[timeless], []])
  delivery.hour = 9
  await CreateOrderErp()
  expect(sentTimes()).toEqual([['02-10-2026', 9, 0]])
}

test.each([
  [2, 'no time'],
  [41, 'no time'],
  [41, 'a day'],
])(
  'the cart refuses a night that the form let pass before the hours of type %i had come, with %s picked',
  async (type, picked) => {
    // Four hours after 22:05 it is past two at night. The form passes that, as it hasn't asked for
    // hours yet; the cart must not rely on the form's check.
    const seller = await deliveryAt(22, 5)
    const { form, cart } = seller
    form.CustomerInfo.DeliveryType = type
    if (picked === 'a day') form.chooseDay(new Date(2026, 9, 2))
    cart.AddToShoppingCart()
    await asksForHour(seller)
  },
)

test('the hours of one way of delivery, also as text, refuse no other whose own have not come', async () => {
  const { form, replyOnce } = await deliveryAt(10, 5)
  const refusals = async (operation: string, hour: number) => {
    // The hours are given as JSON text here and as a plain array in the next test; the form has to
    // accept both.
    const LSTSUGGESTTIME = JSON.stringify([{ HOUR: hour, ISWARNING: false }])
    replyOnce(operation, { d: { LSTSUGGESTTIME, DELIVERYTIMEEARLIEST: null } })
    await form.GetSuggestTimeDelivery()
    // One answer is tested under both types. The form opened at 10:05 shows 14:00, and the only
    // hour offered is 8, so a refusal shows for which type the hours count.
    return [2, 41].map((DeliveryType) => {
      form.CustomerInfo.DeliveryType = DeliveryType
      return form.check()
    })
  }
  expect(await refusals('LoadDeliveryTimeDefault', 8)).toEqual([timeless, ''])
  // The loop left the type at 41, which is why the second round asks the other operation. Its
  // hours now count for type 41, and those of type 2 from the first round refuse nothing any more.
  expect(await refusals('GetDeliveryTime', 8)).toEqual(['', timeless])
})

test("the after-sales service's hours may be those of another day: its own earliest time and a picked one stand", async () => {
  const { form, replyOnce } = await deliveryAt(10, 5)
  form.CustomerInfo.DeliveryType = 41
  const refusal = async (earliest: Date, hours: number[]) => {
    const LSTSUGGESTTIME = hours.map((HOUR) => ({ HOUR, ISWARNING: false }))
    replyOnce('GetDeliveryTime', { d: { LSTSUGGESTTIME, DELIVERYTIMEEARLIEST: serverDate(earliest) } })
    await form.GetSuggestTimeDelivery()
    return form.check()
  }
  // The service's own earliest time is 21:30, which isn't among the hours 8 and 14. It stands
  // nevertheless, because those hours may be meant for another day.
  expect(await refusal(new Date(2026, 9, 1, 21, 30), [8, 14])).toBe('')
  const tomorrow = new Date(2026, 9, 2, 8, 0)
  // An earliest time of tomorrow isn't taken over for today. Whether the list has hours or is
  // empty, the seller still has to pick one.
  for (const hours of [[8, 14], []]) expect(await refusal(tomorrow, hours)).toBe(timeless)
  form.hour = 22
  // Hour 22 isn't in the list either, but the seller has picked it, so it stands.
  expect(await refusal(tomorrow, [8, 14])).toBe('')
})

test('whoever picks the day and the minutes of a delivery has chosen no hour yet', async () => {
  const { form, replyOnce } = await deliveryAt(22, 5)
  const [tonight, tomorrow] = [new Date(2026, 9, 1, 23, 15), new Date(2026, 9, 2)]
  // Neither the store nor the service delivers four hours from now.
  form.chooseDay(tomorrow)
  form.CustomerInfo.DeliveryType = 41
  await form.GetSuggestTimeDelivery()
  form.minute = 30
  // A day and minutes don't make an hour. If they counted as one, the order would go out for an
  // hour that the seller never saw as a choice.
  expect([form.isOffered, form.check()]).toEqual([false, timeless])
  // The service offers 23:15 tonight, but the seller has chosen tomorrow. The offer is for another
  // day and therefore doesn't count as the missing hour.
  replyOnce('GetDeliveryTime', { d: { DELIVERYTIMEEARLIEST: serverDate(tonight) } })
  await form.GetSuggestTimeDelivery()
  expect(form.check()).toBe(timeless)
  form.hour = 9
  form.chooseDay(addDays(tomorrow, 1))
  // Once picked, the hour outlasts a change of day: 9:30 moves from the second to the third of
  // October.
  expect([form.time, form.check()]).toEqual([new Date(2026, 9, 3, 9, 30), ''])
})

test('the hour that the after-sales service offers moves along to another day', async () => {
  const { form } = await deliveryAt(18, 5)
  form.CustomerInfo.DeliveryType = 41
  await form.GetSuggestTimeDelivery()
  form.chooseDay(new Date(2026, 9, 2))
  // The offered 20:30 counts as an hour and keeps doing so on the new day, unlike an hour that
  // nobody offered or picked.
  expect([form.time, form.check()]).toEqual([new Date(2026, 9, 2, 20, 30), ''])
})

test('the cart keeps a day without an hour, and sends no order until one is picked', async () => {
  const seller = await deliveryAt(22, 5)
  const { form, cart, openCart } = seller
  form.CustomerInfo.DeliveryType = 1
  cart.AddToShoppingCart()
  const first = await openCart()
  first.delivery.CustomerInfo.DeliveryType = 41
  first.delivery.chooseDay(new Date(2026, 9, 2))
  // The cart is left with a day but no hour. It is opened anew in asksForHour, whose order for the
  // second of October shows that the day was kept.
  first.leave()
  await asksForHour(seller)
})

test('an hour that nobody has picked is 0 in all that the cart sends, though a day was picked', async () => {
  const { form, cart, openCart, sent } = await deliveryAt(10, 5)
  form.chooseDay(new Date(2026, 9, 2))
  form.CustomerInfo.DeliveryType = 1
  cart.AddToShoppingCart()
  await (await openCart()).CreateOrderErp()
  const bodies = [...sent('LoadPromotionByOrder'), ...sent('CreateSaleOrder')]
  // The order itself holds -1 for an hour nobody picked, and withListMarks turns that into 0. Two
  // zeros mean that the request for promotions and the order both took that way.
  expect(bodies.map((body) => (body as { objSaleInfoBO: SaleOrderInfo }).objSaleInfoBO.TIMETO)).toEqual([0, 0])
})

test('a delivery at a time that has passed is refused, on the form and in the cart', async () => {
  const { device, form, cart, openCart, sentTimes } = await deliveryAt(14, 0)
  form.hour = 13
  cart.AddToShoppingCart()
  form.hour = 15
  cart.AddToShoppingCart()
  // The 15:00 that passed on the form lies behind at 19:28, so the cart has to compare it with the
  // clock again. Together with the 13:00 refused at 14:00 this gives two equal alerts.
  vi.setSystemTime(new Date(2026, 9, 1, 19, 28))
  const { delivery, CreateOrderErp } = await openCart()
  await CreateOrderErp()
  expect(device.alerts).toEqual(Array(2).fill('Thời gian giao hàng phải lớn hơn thời gian hiện tại.'))
  delivery.hour = 20
  await CreateOrderErp()
  expect(sentTimes()).toEqual([['01-10-2026', 20, 0]])
})

test("what the after-sales service can't meet is no refusal for the store's own delivery, and holds until its next answer", async () => {
  const { form, replyOnce } = await deliveryAt(9, 0)
  const answered = async (ISERROR: boolean) => {
    form.CustomerInfo.DeliveryType = 41
    const DELIVERYTIMEEARLIEST = serverDate(new Date(2026, 9, 1, 15, 30))
    replyOnce('GetDeliveryTime', { d: { ISERROR, WARNINGNOTE: 'Ngoài khu vực giao hàng', DELIVERYTIMEEARLIEST } })
    await form.GetSuggestTimeDelivery()
  }
  // Leaves the type at 41, so the requests that follow go to the after-sales service again.
  const refusals = () =>
    [2, 41].map((DeliveryType) => {
      form.CustomerInfo.DeliveryType = DeliveryType
      return form.check() !== ''
    })
  await answered(true)
  expect(refusals()).toEqual([false, true])
  replyOnce('GetDeliveryTime', down())
  await form.GetSuggestTimeDelivery()
  // A failed request is no answer, so the earlier refusal holds. An answer of null is one: it ends
  // the refusal and empties the warning, as the last step shows.
  expect(refusals()).toEqual([false, true])
  await answered(false)
  expect(refusals()).toEqual([false, false])
  await answered(true)
  replyOnce('GetDeliveryTime', { d: null })
  await form.GetSuggestTimeDelivery()
  expect([refusals(), form.warning]).toEqual([[false, false], ''])
})

test('a pick-up that becomes a delivery in the cart is not for this morning', async () => {
  const { form, cart, openCart } = await deliveryAt(20, 28)
  form.CustomerInfo.DeliveryType = 1
  cart.AddToShoppingCart()
  const { delivery } = await openCart()
  delivery.CustomerInfo.DeliveryType = 2
  // Four hours after 20:28 is past midnight, which gives hour 0. A pick-up may have that hour, but
  // once the type is 2 it must be picked anew.
  expect([delivery.hour, delivery.minute, delivery.check()]).toEqual([0, 0, timeless])
})

test('a former customer brings no time that has passed, and no vehicle', async () => {
  const { form, cart, openProduct } = await deliveryAt(9, 0)
  form.hour = 11
  form.CustomerInfo.Quantity = 100
  cart.AddToShoppingCart()
  // The kept time, 11:00 on the first of October, is now long past. The form takes its own
  // instead: 10:00 plus four hours, on the new day.
  vi.setSystemTime(new Date(2026, 11, 26, 10, 0))
  const next = (await openProduct(television.id)).form
  await next.GetOldCustommer()
  const { DeliveryType, VehiclesType, DELIVERYDATE } = next.CustomerInfo
  // On the form the date is written year first, unlike in the order that is sent.
  expect([DeliveryType, VehiclesType, next.hour, DELIVERYDATE.slice(0, 10)]).toEqual([2, 2, 14, '2026-12-26'])
})

test('a report that does not arrive is told, and keeps its text', async () => {
  const { device, openProduct, replyOnce } = await sellingApp()
  const { reports } = await openProduct(phone.id)
  Object.assign(reports.error, { isOpen: true, text: 'Sai giá' })
  replyOnce('ReportError', down())
  await reports.ReportError()
  // The dialog stays open with its text, so the seller can send it again without typing it anew.
  expect([device.alerts, reports.error]).toEqual([[networkText], { isOpen: true, text: 'Sai giá' }])

  const price = { isOpen: true, SalePrice: '11000000', Note: 'Chợ Lớn' }
  Object.assign(reports.highPrice, price)
  replyOnce('ReportHighPrice', down())
  await reports.ReportHighPrice()
  expect([device.alerts.length, reports.highPrice]).toEqual([2, price])
})

test('a page without its product says why: a foreign code, a server that is down, no token', async () => {
  const { app, device, openProduct, replyOnce } = await sellingApp()
  const { goods } = await openProduct(phone.id, 1, '999')
  // A code that the store doesn't know is an answer and no failure: the page has a message, also
  // told as the one alert, and hasFailed stays false. A retry would change nothing here, unlike in
  // the two cases below.
  expect([goods.ErrorMessage, goods.hasFailed]).toEqual([...device.alerts, false])
  replyOnce('GetProductInfo', down())
  expect((await openProduct(phone.id)).goods.hasFailed).toBe(true)
  // Comes last, because without the token later requests of this app would fail too.
  app.root.globals!.currentUser!.Token = undefined
  expect((await openProduct(phone.id)).goods.hasFailed).toBe(true)
})

test.each(['GetPromotionByProduct', 'LoadExcludePromotionProgram'])(
  'nothing is sold while %s has failed: the seller is asked to try again',
  async (operation) => {
    const { app, device, openProduct, replyOnce, visited } = await sellingApp()
    replyOnce(operation, down())
    const { cart, promotions } = await openProduct(earphones.id)
    // Opening the page already brings the dialog once. It is answered without a retry, so the
    // dialog that follows can only come from the press.
    await answer(app, RetryDialog)
    cart.AddToShoppingCart()
    const { retry } = (await answer(app, RetryDialog)) as { retry: () => void }
    expect(visited).toEqual([])
    retry()
    await passUntil(() => !promotions.iswating)
    // The seller is far below the discount that has come.
    cart.AddToShoppingCart()
    // The retry brings a discount that the seller hasn't seen. The first press only points to it,
    // and the second sells without it.
    expect([visited, device.alerts]).toEqual([[], [expect.stringContaining('Sản phẩm có khuyến mãi')]])
    cart.AddToShoppingCart()
    expect(visited).toEqual(['/shoppingcart'])
  },
)

test.each([
  ['something is chosen', (promotions: Promotions) => tapFirst(promotions, 7031)],
  ['there is nothing to choose', (promotions: Promotions) => promotions.choices.load([])],
])('promotions that come late keep nobody who has seen them: %s', async (_, settle) => {
  const { device, openProduct, replyOnce, visited } = await sellingApp()
  replyOnce('GetPromotionByProduct', down())
  const { cart, promotions, ReloadForm } = await openProduct(earphones.id)
  ReloadForm()
  await passUntil(() => !promotions.iswating)
  // Either a choice is made or the list becomes empty. In both cases there is nothing left to
  // point out, so the first press goes through.
  settle(promotions)
  cart.AddToShoppingCart()
  expect([visited, device.alerts]).toEqual([['/shoppingcart'], []])
})

// Choosing another store and dropping it again fetches the promotions anew. A discount that was
// chosen is lost by this, so one press is stopped to tell the seller. If nothing was chosen,
// nothing is lost, and the same list in sight is no reason to stop.
test.each([
  ['a discount', 1, [7031]],
  ['nothing', 0, []],
])('promotions that come anew, also in sight, after %s was chosen stop a sale %i times', async (_, stops, chosen) => {
  const { device, openProduct, visited } = await sellingApp()
  const { cart, promotions, AddStoreOutPut, RemoveStoreOutPut } = await openProduct(earphones.id)
  for (const group of chosen) tapFirst(promotions, group)
  AddStoreOutPut({ STOREID: sisterStore, STORENAME: 'Q5', QUANTITY: 2, BRANDID: 2 })
  RemoveStoreOutPut()
  await passUntil(() => !promotions.iswating)
  for (let press = 0; press < stops; press++) cart.AddToShoppingCart()
  const told = Array(stops).fill(expect.stringContaining('Sản phẩm có khuyến mãi'))
  expect([device.alerts, promotions.reminders, visited]).toEqual([told, stops, []])
  cart.AddToShoppingCart()
  expect([device.alerts, visited]).toEqual([told, ['/shoppingcart']])
})

// The choices are made on pages that are then left. The loss must be told once for each product,
// whichever order they are opened in, and looking at a page or failing at another check must not
// use up that one warning.
test('a discount that was chosen before a look at other products stops the sale of each once', async () => {
  const { device, openProduct, visited } = await sellingApp()
  const compared = [
    [earphones, 7031],
    [phone, 7012],
  ] as const
  for (const [{ id }, group] of compared) {
    const page = await openProduct(id)
    tapFirst(page.promotions, group)
    page.leave()
  }
  // A page that was only looked at changes nothing, nor does a display item whose sale is refused.
  ;(await openProduct(phone.id)).leave()
  const display = await openProduct(phone.id, 3)
  display.AddProductIMEI(display.goods.lstProductERP[0]!)
  await passUntil(() => !display.promotions.iswating)
  display.form.CustomerInfo.FullName = ''
  display.cart.AddToShoppingCart()
  display.leave()
  // splice returns the alerts and empties the list, so the counts that follow start at none.
  expect(device.alerts.splice(0)).toEqual(['Vui lòng nhập họ tên.'])
  const first = await openProduct(earphones.id)
  first.cart.AddToShoppingCart()
  const told = [expect.stringContaining('Sản phẩm có khuyến mãi')]
  expect([device.alerts, first.promotions.reminders, visited]).toEqual([told, 1, []])
  first.cart.AddToShoppingCart()
  first.leave()
  const further = await openProduct(phone.id)
  further.cart.AddMoreShoppingCart()
  expect([device.alerts, visited]).toEqual([[...told, ...told], ['/shoppingcart']])
  // Told once, also if the page is left after that.
  further.leave()
  ;(await openProduct(phone.id)).cart.AddMoreShoppingCart()
  // The discount was told before the page was left, so it isn't told again. What stops the sale
  // now is the gift that has to be chosen.
  expect(device.alerts.slice(2)).toEqual(['Vui lòng chọn khuyến mãi tặng quà'])
})

type Selling = Awaited<ReturnType<typeof sellingApp>>
type ProductPage = Awaited<ReturnType<Selling['openProduct']>>

// Each row gives one step on the old page and one on the new, after which the lost choice no
// longer matters. In the first row the second tap on group 7031 undoes the choice.
test.each<[string, (selling: Selling, page: ProductPage) => unknown, (page: ProductPage) => unknown]>([
  ['nothing was chosen', (_, { promotions }) => tapFirst(promotions, 7031), () => {}],
  ['it is chosen again', () => {}, ({ promotions }) => tapFirst(promotions, 7031)],
  ['nothing is on offer any more', () => {}, ({ promotions }) => promotions.choices.load([])],
  ['the product went into the cart', (_, { cart }) => cart.AddToShoppingCart(), () => {}],
  [
    'an order was created',
    async ({ openProduct, openCart }, page) => {
      page.leave()
      ;(await openProduct(phoneCase.id)).cart.AddToShoppingCart()
      await (await openCart()).CreateOrderErp()
    },
    () => {},
  ],
  ['another seller has the phone', (selling, page) => (page.leave(), handTo(selling, 'kt-2102')), () => {}],
])('a product whose page was left stops no sale when %s', async (_, before, after) => {
  const selling = await sellingApp()
  const { app, device, openProduct, visited } = selling
  const page = await openProduct(earphones.id)
  tapFirst(page.promotions, 7031)
  await before(selling, page)
  // Some rows have left the page already, so leaving has to bear a second call.
  page.leave()
  app.use(CartStore).remove()
  // Both arrays are emptied in place, because the app goes on writing to these same objects.
  device.alerts.length = visited.length = 0
  const next = await openProduct(earphones.id)
  after(next)
  next.cart.AddToShoppingCart()
  expect([device.alerts, visited]).toEqual([[], ['/shoppingcart']])
})

test('another colour takes a discount and a required gift back: the discount is named before the gift, once', async () => {
  const { device, openProduct, visited } = await sellingApp()
  const { cart, promotions, form, ChangeColor } = await openProduct(phone.id)
  for (const group of [7011, 7012]) tapFirst(promotions, group)
  ChangeColor('2100012')
  await passUntil(() => !promotions.iswating)
  form.CustomerInfo.FullName = ''
  cart.AddToShoppingCart()
  cart.AddToShoppingCart()
  form.CustomerInfo.FullName = 'Lê Hoa'
  cart.AddToShoppingCart()
  // Three presses meet three obstacles in a fixed order: the lost discount, the empty name, the
  // gift. The discount is told only once, so the second press gets past it.
  expect(device.alerts).toEqual([
    expect.stringContaining('Sản phẩm có khuyến mãi'),
    'Vui lòng nhập họ tên.',
    'Vui lòng chọn khuyến mãi tặng quà',
  ])
  expect(visited).toEqual([])
})

test('a product page that wakes on another day opens anew, for the prices of that day', async () => {
  const { app, device, openProduct, visited } = await sellingApp()
  app.root.currentpath = '/product/210002'
  const evening = new Date(2026, 9, 1, 23, 50)
  vi.useFakeTimers({ toFake: ['Date'], now: evening })
  await openProduct(earphones.id)
  device.fire('resume')
  expect(visited).toEqual([])
  // One hour after 23:50 it is 0:50 of the next day. The first wake-up, still on the same day,
  // left the page alone.
  vi.setSystemTime(addHours(evening, 1))
  device.fire('resume')
  expect(visited).toEqual([expect.stringMatching(/^\/product\/210002\?./)])
})

test('stock and contacts that could not be had are not told as none', async () => {
  const { openProduct, replyOnce } = await sellingApp()
  const { dialogs } = await openProduct(phone.id)
  replyOnce('GetProductFifo', down())
  replyOnce('GetUserManagerWoking', down())
  await dialogs.ShowFifo({ ProductId: '2100011', ColorName: '' } as ProductColor)
  await dialogs.ShowListManagerWorking({ STOREID: sisterStore } as StoreInStock)
  // The mark failed is kept in place of a list. An empty list would tell the seller that there is
  // no stock or nobody on duty, which the server never said.
  expect([dialogs.lstFifo, dialogs.lstUserManager]).toEqual([failed, failed])
})
