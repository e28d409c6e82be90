import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { StoreChangeController } from './StoreChangeController'

const before = { storeIDField: 501, storeShortNameField: 'NT' }
const after = { storeIDField: 502, storeShortNameField: 'LVS' }

test.each([
  { when: 'the cart is empty', lines: 0, asks: 0, store: after },
  { when: 'the user gives the cart up', lines: 2, asks: 1, answer: 1, store: after },
  { when: 'the user keeps the cart', lines: 2, asks: 1, answer: 2, store: before },
])('another store when $when', async ({ lines, asks, answer = 1, store }) => {
  const { app, device, visited } = testApp()
  app.root.globals = { currentUser: { UserName: '2001', username: '2001', FullName: 'Lê Minh Khoa', storeid: 501 } }
  Object.assign(app.root, { STOREINFO: before, StoreName: '501-NT' })
  app.$localstorage.setObject('store_info', before)
  const cart = JSON.stringify({ SALEDETAILBOLIST: Array(lines).fill({}) })
  app.$localstorage.set('shoppingcart_data', cart)
  device.answers = [answer]
  await new StoreChangeController(app).changestore(after)
  const changed = store === after
  expect(device.questions).toHaveLength(asks)
  expect(app.root).toMatchObject({
    STOREINFO: store,
    StoreName: '501-NT',
    globals: { currentUser: { storeid: store.storeIDField } },
  })
  expect(app.$localstorage.getObject('store_info')).toEqual(store)
  expect([app.$localstorage.get('shoppingcart_data'), visited]).toEqual(changed ? [null, ['/']] : [cart, []])
})
