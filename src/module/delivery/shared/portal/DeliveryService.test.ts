/*
 * Runs the background loops of `DeliveryService` against a practice portal and counts requests to
 * see what was tried again. Queues are put straight into local storage under the keys that the
 * loops read, and what is left there afterwards shows what each loop still owes.
 */
import { expect, test, vi } from 'vitest'
import { codeOf } from '@practice/storeDelivery/sampleDeliveries'
import { deliveryApp, serverDown } from '@tests/delivery/deliveryApp'
import { pass, passUntil } from '@tests/support/pass'
import { newRecord, newShot } from '../evidence/records'
import { DeliveryService } from './DeliveryService'

/** In steps so small that no request runs out of time. */
function runUntil(reached: () => unknown) {
  // The comma moves the clock by 20 ms and then gives the value of `reached()`, so the condition
  // is looked at after every small step.
  return passUntil(() => (vi.advanceTimersByTime(20), reached()))
}

test('the time back at the store goes soon after the network is back, outlasts a failure and arrives once', async () => {
  const { app, portal, instead } = await deliveryApp()
  const failures = [serverDown()]
  instead.UpdateUserAvailableTime = () => failures.pop()
  app.root.IsOnline = false
  app.use(DeliveryService).announceReturn({ HourComeStore: 0, MinuteComteStore: 30 })
  // Offline, the loop looks at 3, 6 and 9 seconds and posts nothing, so the prepared failure is
  // still unused. The next look at 12 seconds falls into the three seconds that pass below.
  await pass(10_000)
  expect(failures).toHaveLength(1)
  app.root.IsOnline = true
  await pass(3000)
  expect(failures).toHaveLength(0)
  // No timer left means that the chain has ended, so the time can't be sent twice.
  await runUntil(() => portal.returns.length > 0 && vi.getTimerCount() === 0)
  expect(portal.returns).toEqual([{ user: '1401', hours: 0, minutes: 30 }])
})

test('queued statuses go in their order, and a refused one holds up the rest', async () => {
  const { app, portal, requests } = await deliveryApp()
  const step = (StatusID: number) => newRecord({ StatusID, SaleOrderID: codeOf(2), DeliveryID: 14_002 })
  // The first record has both parts of the return time and posts it before its status. The second
  // lacks the minutes, so only its status goes.
  const queue = [
    { ...step(10), HourComeStore: 1, MinuteComteStore: 0 },
    { ...step(11), HourComeStore: 2 },
    step(99),
    step(3),
  ]
  app.$localstorage.setObject('Delivery_StatusBOList', queue)
  app.use(DeliveryService).PosStatusToServer(100)
  // Five requests are one each for 10 and 11, then three tries of 99. Status 3 never gets its
  // turn.
  await runUntil(() => requests.filter(({ url }) => url.endsWith('/UpdateStatusFromFile')).length === 5)
  expect(portal.evidence.map(({ record }) => record.StatusID)).toEqual([10, 11])
  expect(portal.returns).toHaveLength(1)
  expect(app.$localstorage.getObject('Delivery_StatusBOList')).toEqual(queue.slice(2))
})

test('of the queued photos only the refused one stays', async () => {
  const { app, portal, requests } = await deliveryApp()
  const queue = ['/9j/a', 'no JPEG', '/9j/c'].map((ImageData) => ({ ImageData, ...newShot(14_002, 3) }))
  app.$localstorage.setObject('Delivery_UpImageMore', queue)
  app.use(DeliveryService).UpImageMore(100)
  // The first pass posts three photos, the next two only the refused one: 3 + 1 + 1 = 5.
  await runUntil(() => requests.filter(({ url }) => url.endsWith('/UploadImage')).length === 5)
  expect(portal.evidence.map(({ picture }) => picture)).toEqual(['/9j/a', '/9j/c'])
  expect(app.$localstorage.getObject('Delivery_UpImageMore')).toEqual([queue[1]])
})
