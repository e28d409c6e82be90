/*
 * Runs changestore in a test app and checks what another store does to the cart, the header,
 * promotions and later sessions. The tests pass the app on with handTo and read the store in force
 * from app.root.STOREINFO, while globals.STOREINFO keeps the one the session came with.
 */
import { expect, test } from 'vitest'
import { CartStore } from '@/module/product/shared/order/CartStore'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { SellingStore } from '@/services/session/SellingStore'
import { earphones, sellerStore, sisterStore } from '@practice/sales/catalogue'
import { sellingApp } from '@tests/product/sellingApp'
import { handTo } from '@tests/support/handTo'
import { StoreChangeController } from './StoreChangeController'

const sister = { storeIDField: sisterStore, storeShortNameField: 'chị em', siteIDField: 7 }

// asks is the number of confirmations expected. Answer 1 accepts and 2 declines; with an empty
// cart no question comes up, so the default answer stays unused.
test.each([
  { when: 'the cart is empty', lines: 0, asks: 0, changes: true },
  { when: 'the user gives the cart up', lines: 1, asks: 1, changes: true },
  { when: 'the user keeps the cart', lines: 1, asks: 1, answer: 2, changes: false },
])('another store when $when', async ({ lines, asks, answer = 1, changes }) => {
  const { app, device, visited, openProduct } = await sellingApp()
  if (lines > 0) (await openProduct(earphones.id)).cart.AddToShoppingCart()
  // Emptied in place, because the app keeps writing to this same array; what is compared below is
  // then just what changestore opened.
  visited.length = 0
  device.answers = [answer]
  await new StoreChangeController(app.forPage()).changestore(sister)
  expect(device.questions).toHaveLength(asks)
  expect(app.root.STOREINFO!.storeIDField).toBe(changes ? sisterStore : sellerStore)
  expect([app.use(CartStore).LoadShoppingCart() === null, visited]).toEqual([changes, changes ? ['/'] : []])
})

test('orders, promotions and the header go by the chosen store, also after a restart', async () => {
  const given = await sellingApp()
  const { app, sent, openProduct } = given
  const sale = async () => {
    ;(await openProduct(earphones.id)).cart.AddToShoppingCart()
    const { STOREID, BRANDID } = app.use(CartStore).LoadShoppingCart()!
    // Removed once it is read, so that the next sale starts a new cart under the store in force by
    // then.
    app.use(CartStore).remove()
    return [
      STOREID,
      BRANDID,
      (sent('GetPromotionByProduct').at(-1) as { iStoreId: number }).iStoreId,
      app.root.StoreName,
    ]
  }
  const bySister = [sisterStore, 7, sisterStore, `${sisterStore}-chị em`]
  await new StoreChangeController(app.forPage()).changestore(sister)
  expect(await sale()).toEqual(bySister)
  await handTo(given, '2101')
  expect(await sale()).toEqual(bySister)
  expect(app.root.globals!.STOREINFO!.storeIDField).toBe(sellerStore)
})

test('a chosen store holds until the session names another, and never comes back', async () => {
  const given = await sellingApp()
  const { app, world, openProduct } = given
  const seller = world.users.get('2101')!
  // Changes the store in the seller's own record, hands the app to that user and returns the store
  // in force afterwards.
  const storeAt = async (StoreID: number) => {
    seller.StoreID = StoreID
    await handTo(given, '2101')
    return app.root.STOREINFO!.storeIDField
  }
  // As after a sign-in on this device.
  delete app.root.globals!.STOREINFO
  await new StoreChangeController(app.forPage()).changestore(sister)
  await handTo(given, 'kt-2102')
  expect(await storeAt(sellerStore)).toBe(sisterStore)
  ;(await openProduct(earphones.id)).cart.AddToShoppingCart()
  // When the session names 501, the choice of the sister store ends: 501 replaces it in
  // SellingStore too, so a later return to the first store doesn't revive it.
  expect([await storeAt(501), app.root.user!.storeid, app.use(SellingStore).chosen?.storeIDField]).toEqual([
    501, 501, 501,
  ])
  expect(await storeAt(sellerStore)).toBe(sellerStore)
  expect(app.use(CartStore).LoadShoppingCart()).toMatchObject({ STOREID: sisterStore })
  // Of the own store the session's record counts, also for who once chose it.
  const { storeIDField, storeShortNameField } = app.root.STOREINFO!
  // The chosen record says site 7, but BRANDID is 2 below: for the user's own store the session's
  // values win.
  await new StoreChangeController(app.forPage()).changestore({ storeIDField, storeShortNameField, siteIDField: 7 })
  expect([await storeAt(sellerStore), app.root.BRANDID]).toEqual([sellerStore, 2])
  expect(app.use(SellingStore).chosen?.storeIDField).toBe(sellerStore)
  // As earlier releases stored it.
  app.use(PersonalRecords).setObject('store_info', sister)
  expect(await storeAt(sellerStore)).toBe(sellerStore)
})
