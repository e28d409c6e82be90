/*
 * Checks how replies of the warehouse service and of the colleague search become rows, `failed`,
 * an empty list or null. One scripted server answers every request of a test alike, so operations
 * that read the same reply differently can be compared.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { failed } from './failed'
import { SuggestTextBoxFactory } from './SuggestTextBoxFactory'

const rows = [{ id: 1 }]

// `nested` is for a search that expects JSON text, so bare rows fail there while their text is
// parsed. `plain` is for one that takes the reply as it is, so the text passes through unparsed.
test.each([
  { reply: rows, nested: failed, plain: rows },
  { reply: JSON.stringify(rows), nested: rows, plain: JSON.stringify(rows) },
  { reply: 'error', nested: failed, plain: failed },
  { reply: new Response('', { status: 500 }), nested: failed, plain: failed },
])('the warehouse service answering $reply', async ({ reply, nested, plain }) => {
  // A response body can be read only once, and two searches are sent, so each gets its own copy.
  const { app, requests } = testApp({ servers: () => (reply instanceof Response ? reply.clone() : reply) })
  const factory = app.use(SuggestTextBoxFactory)
  expect(await factory.searchDeliveryUser({ strKeyword: 'an', lstStoreID: '1488' })).toEqual(nested)
  expect(await factory.searchStore({ strKeyword: 'an' })).toEqual(plain)
  expect(requests[0]).toMatchObject({
    url: 'https://warehouse.test/WHSService.asmx/SearchDeliveryUser',
    body: { strKeyword: 'an', lstStoreID: '1488' },
  })
})

test('colleagues come as JSON inside JSON; a refusal names nobody', async () => {
  const found = testApp({ servers: () => JSON.stringify({ IsError: false, lstUser: JSON.stringify(rows) }) })
  expect(await found.app.use(SuggestTextBoxFactory).searchUser('an')).toEqual(rows)
  // No list without an error means that nobody was found, which differs from the null of a
  // refusal.
  const none = testApp({ servers: () => JSON.stringify({ IsError: false, lstUser: null }) })
  expect(await none.app.use(SuggestTextBoxFactory).searchUser('an')).toEqual([])
  const refused = testApp({ servers: () => JSON.stringify({ IsError: true }) })
  expect(await refused.app.use(SuggestTextBoxFactory).searchUser('an')).toBeNull()
})
