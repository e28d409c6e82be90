/*
 * Sends move and count messages through the app's offline queue and checks what is left of each
 * delivery in the practice warehouse. The quantities are compared per delivery, since a correct
 * total could hide goods taken from the wrong one.
 */
import { expect, test } from 'vitest'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { countMessage, putMessage } from '@/module/whs/replenishment/shared/booking/replenishMessages'
import { refusals } from '@tests/support/refusals'
import { workingApp } from '@tests/support/workingApp'
import { suggestionRow } from './suggestionRows'

test('a move takes the delivery that it names and never a minus; a lower count takes from the other dates first', async () => {
  const { app, world, push } = await workingApp()
  const { warehouse } = world
  const old = warehouse.stock.find(({ location }) => location.symbol === 'G01-01-02')!
  // Same product and shelf as the old delivery, so only batch and date tell them apart.
  const fresh = warehouse.put('G01-01-02', old.product, 20, 300)
  const row = suggestionRow(fresh, warehouse.location('FB01-01-01'), 5, 1488)
  const terms = { user: '1001', supporters: ',', status: 1, actionType: 8 }

  await app.use(OfflineAppService).PushMessageMulti([putMessage(row, 5, terms, {})])
  await push()
  expect([old.quantity, fresh.quantity]).toEqual([200, 15])
  await app.use(OfflineAppService).PushMessageMulti([countMessage(row, 0, 190, terms), putMessage(row, -1, terms, {})])
  // The refused move may make the push fail; the refusal itself is checked below.
  await push().catch(() => {})
  // The shelf holds 215 and 190 are counted, so 25 are missing. They come off the old delivery,
  // 200 to 175, because the row names the date of the fresh one. The move of -1 changes nothing.
  expect([old.quantity, fresh.quantity, refusals(world)[0]]).toEqual([175, 15, 'Số lượng -1 không hợp lệ'])
})

test('a count says nothing of goods under another status', async () => {
  const { app, world, push } = await workingApp()
  const { warehouse } = world
  const sugar = warehouse.stock.filter(({ product }) => product.name === 'Đường phèn 500 g')
  const row = suggestionRow(sugar[0]!, warehouse.location('K02-01-01'), 8, 1488)
  await app
    .use(OfflineAppService)
    .PushMessageMulti([countMessage(row, 0, 0, { user: '1001', supporters: ',', status: 1, actionType: 8 })])
  await push()
  // The count of 0 empties the first delivery; the 30 under the other status stay.
  expect(sugar.map(({ quantity }) => quantity)).toEqual([0, 30])
})
