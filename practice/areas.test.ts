/*
 * Checks how areas work together, by adding a small area of its own to the real list. `withTally`
 * builds a fresh world and backend for a test and sends stock moves through the same book-keeping
 * as the phones' messages. The tests then compare the stock, the state of the added area and the
 * published rows. The last test looks at the real areas alone, for names that clash and pages that
 * fail.
 */
import { expect, test } from 'vitest'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { areas } from './areas'
import { createBackend } from './backend'
import { toggle } from './guide/switches'
import { pass, webService } from './operations'
import type { PracticeArea } from './PracticeArea'
import { World } from './World'

const move = 'WHS.WHS_PAPRODUCT_CHANGELOCATION'

/**
 * The array lies inside an object inside a Map, so undoing a change has to reach nested state. The
 * fields are public because `World.change` does not restore `#private` ones.
 */
class Tally {
  moves = new Map([['all', { quantities: [] as number[] }]])
  isExempt = false
}

const tally: PracticeArea = {
  books: (world) => ({
    [move]: ({ V_QUANTITY }) => world.use(Tally).moves.get('all')!.quantities.push(Number(V_QUANTITY)),
  }),
  // False until the switch is turned on, so at first the other areas book the move as well.
  booksInstead: (world) => ({ [move]: () => world.use(Tally).isExempt }),
  routes: (routes) =>
    webService<{ strGUID: string }>(routes, '/mobile/HandShake.asmx/CheckHandShake', 'record', ({ strGUID }) =>
      strGUID === 'own' ? 'answered below' : pass,
    ),
  guides: (world) => {
    const state = world.use(Tally)
    const switches = [toggle('Miễn', state.isExempt, (isOn) => (state.isExempt = isOn))]
    return [{ id: 'tally', family: 'Máy chủ', title: 'Đếm', steps: [], switches }]
  },
}

function withTally() {
  const world = new World()
  const backend = createBackend(world, [...areas, tally])
  const shelf = world.warehouse.stock[0]!
  // All quantities go into one message, one step each, so `send(3, 10_000)` is booked or refused
  // as a whole.
  const send = (...quantities: number[]) => {
    const messagePushDetails = quantities.map((V_QUANTITY) => {
      const values = {
        V_QUANTITY,
        V_ROOTPRODUCTID: shelf.product.id,
        V_FROMLOCATIONID: shelf.location.id,
        v_TOLOCATIONID: 6001,
      }
      return {
        STORENAME: move,
        PARAM: JSON.stringify(Object.entries(values).map(([name, value]) => ({ name, value }))),
      }
    })
    // Each message gets a new ID, since one that is already known would not be booked again.
    world.received.book({ messagePush: { ID: crypto.randomUUID() }, messagePushDetails } as SentMessage)
  }
  return { world, backend, shelf, send }
}

test('every area books a step, and a refused message leaves nothing in any of them', () => {
  const { world, shelf, send } = withTally()
  const before = shelf.quantity
  send(2)
  // Fetched before the refused message, so the check below also shows that this very object is put
  // back, not a copy.
  const counted = world.use(Tally).moves.get('all')!
  // The step with 3 fits and is booked first; the one with 10,000 fails and has to take it back.
  // The stock therefore stays at `before - 2`, not `before - 5`.
  expect(() => send(3, 10_000)).toThrow('chỉ còn')
  expect([shelf.quantity, counted.quantities]).toEqual([before - 2, [2]])
  expect(world.warehouse.stock).toContain(shelf)
  expect(world.received.booked(move).map(({ values }) => values.V_QUANTITY)).toEqual([2])
})

test('a change inside another is published once', () => {
  const { world, send } = withTally()
  world.change(() => send(2))
  // Booking runs a change of its own inside this one. If that published too, the outer one would
  // find the same differences again and there would be four rows.
  expect(world.published).toHaveLength(2)
})

test('a switch on the page lets an area book in place of the others', async () => {
  const { backend, shelf, send } = withTally()
  const before = shelf.quantity
  await backend.request('/practice/tally', {
    method: 'POST',
    body: new URLSearchParams({ label: 'Miễn', value: 'on' }),
  })
  // More than the shelf holds: without the switch this would throw, as in the first test.
  send(10_000)
  expect(shelf.quantity).toBe(before)
})

test('an area answers its own cases of an operation and passes the rest on', async () => {
  const { backend } = withTally()
  const ask = async (strGUID: string) =>
    (
      await backend.request('/mobile/HandShake.asmx/CheckHandShake', {
        method: 'POST',
        body: JSON.stringify({ strGUID }),
      })
    ).json()
  // The added area stands last in the list and is asked first. For "other" it passes, and the
  // accounts area answers "error" because the world holds no key of that id.
  expect([await ask('own'), await ask('other')]).toEqual([{ d: 'answered below' }, { d: 'error' }])
})

test('no two areas take the same menu id, order code or page, and every page shows', async () => {
  const world = new World()
  const backend = createBackend(world)
  const pages = areas.flatMap((area) => area.guides?.(world) ?? []).map(({ id }) => id)
  const menuIds = areas.flatMap(({ warehouseMenu = [] }) => warehouseMenu).map(({ MenuID }) => MenuID)
  for (const names of [pages, menuIds, world.orders.map(({ code }) => code)])
    expect(names).toEqual([...new Set<unknown>(names)])
  // The empty id stands for the index; the id is also the message, so a failure names its page.
  for (const id of ['', ...pages]) expect((await backend.request(`/practice/${id}`)).status, id).toBe(200)
})
