/*
 * Runs the factory's operations against a faked server that gives one fixed reply, then looks at
 * the recorded request or at the text of the failure. The later tests need no app: they feed
 * replies straight to `listIn` and send a JSON text through the key shortening and back.
 */
import { expect, test } from 'vitest'
import { failureText, unreadableText, wifiText } from '@/app/failures'
import { listIn } from '@/services/servers/listIn'
import { testApp } from '@tests/support/testApp'
import { upToDate } from '@tests/support/upToDate'
import { AddProductLocationFactory } from './AddProductLocationFactory'
import { LongPropertyNameObject, ShortPropertyNameObject } from './shortKeys'

function answering(reply: unknown) {
  const { app, requests } = testApp({ servers: () => Response.json(reply) })
  return { factory: app.use(AddProductLocationFactory), requests }
}

// The number 0 is falsy and counts as no type, but '0' is a non-empty string other than '1', so it
// goes to the top products.
test.each([
  [undefined, 'CheckMinStock'],
  ['1', 'CheckMinStock'],
  [0, 'CheckMinStock'],
  [2, 'CheckMinStockByTopProduct'],
  ['0', 'CheckMinStockByTopProduct'],
])('suggestions of type %j come from %s', async (type, path) => {
  const { factory, requests } = answering('{}')
  await factory.CheckMinStock({ strStoreIDs: '1488' }, upToDate, type)
  expect(requests[0]!.url.split('/').at(-1)).toBe(path)
})

test('a product id can’t alter the address that it stands in, and keeps its blanks in the body', async () => {
  const { factory, requests } = answering([])
  const fields = { intStoreID: 1488, intFromLocationID: 7, strProductIDExcept: 'A&B #1  ' }
  await factory.SuggestAddProductRemain(fields, upToDate)
  // `postQuery` trims the id for the address only; the body below keeps both trailing blanks.
  expect(requests[0]!.url.split('?')[1]).toBe('intStoreID=1488&intFromLocationID=7&strProductIDExcept=A%26B%20%231')
  expect(requests[0]!.body).toEqual(fields)
})

test('an empty stock answer is a failure that the worker can read', async () => {
  const { factory } = answering(null)
  const asked = factory.WHSPutAwayProductByLocationID({ StoreID: 1488, FromLocationID: 7, ListProduct: [] }, upToDate)
  expect(await asked.catch(failureText)).toBe(wifiText)
})

test.each([
  [{ IsError: true, Message: 'Kho đang khóa' }, 'Kho đang khóa'],
  [null, unreadableText],
  [{ IsError: false }, unreadableText],
  [{ ListObj: '[{"a":' }, unreadableText],
  [{ ListObj: '[null]' }, unreadableText],
])('%j holds no list', async (reply, text) => {
  // The async wrapper turns a throw of `listIn` into a rejection, which `catch` can hand to
  // `failureText`.
  expect(await (async () => listIn(reply, 'ListObj'))().catch(failureText)).toBe(text)
})

test('names are shortened at every depth and come back; values stay', () => {
  const json = JSON.stringify({
    PRODUCTNAME: '"QUANTITY": 1',
    EXCHANGEDQUANTITY: 2,
    listProductGroupInPallet: [{ PRODUCTID: 'a', EXCHANGEDQUANTITYUNIT: 'Thùng', Z: 1 }],
  })
  // Inside a value the quotes are escaped, so `"QUANTITY":` doesn't match there. The opening quote
  // in the pattern also keeps QUANTITY from matching the end of EXCHANGEDQUANTITY.
  const short = ShortPropertyNameObject(json)
  expect(JSON.parse(short)).toEqual({ n: '"QUANTITY": 1', z: 2, W: [{ a: 'a', A: 'Thùng', Z: 1 }] })
  expect(LongPropertyNameObject(short)).toBe(json)
})
