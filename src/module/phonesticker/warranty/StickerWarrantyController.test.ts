/*
 * Follows a sticker warranty from lookup to order, with `stateOf` as the measure of what each
 * group shows. `lookedUp` prepares a screen whose list is already loaded, and can put a server's
 * answer in place of the usual one. The cases cover grouping, a failed and a doubled order, and a
 * repeat order after a new lookup.
 */
import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { StickerWork } from '@practice/storeTasks/stickers/StickerWork'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { StickerWarrantyController } from './StickerWarrantyController'
import { stateOf } from './warrantyEntries'

async function lookedUp(instead?: Servers) {
  const made = await workingApp({ user: '2001', instead })
  const screen = new StickerWarrantyController(made.app.forPage())
  // The blanks around and within the number must not hinder the lookup.
  Object.assign(screen, { searchType: 1, keyword: ' 0903 220 220 ' })
  await screen.getStickerWarrantyByIMEIPhone()
  return { ...made, screen }
}

test('rows are grouped by device, the latest first, and by sold sticker', async () => {
  const { screen } = await lookedUp()
  expect(
    screen.lstSaleOrder!.map(({ objSticker, lstGroup }) => [objSticker.APPLYPRODUCTNAME, ...lstGroup.map(stateOf)]),
  ).toEqual([
    ['Điện thoại Sao Mai S9', 'choosing', 'no replacement'],
    ['KH ngoài', 'choosing'],
    ['Máy tính bảng Hạ Long 10', 'expired'],
  ])
})

test('an order that got no answer can be tried again, and a double tap creates one', async () => {
  let fail = () => {}
  // Holds the first order open until `fail` is called, then answers it with status 500.
  const answers = [new Promise((resolve) => (fail = () => resolve(new Response('', { status: 500 }))))]
  // The queue has one entry, so from the second order on `shift` gives undefined and the usual
  // answer applies.
  const { screen, device, world } = await lookedUp((url) =>
    url.includes('/CreateSticker') ? answers.shift() : undefined,
  )
  const group = screen.lstSaleOrder![0]!.lstGroup[0]!
  const attempt = screen.createOrder(group)
  await vi.waitUntil(() => stateOf(group) === 'creating', 10_000)
  expect(screen.disableSearch).toBe(true)
  // A scan would offer the same sticker for a second order.
  await screen.getStickerWarrantyByIMEIPhone()
  expect(stateOf(screen.lstSaleOrder![0]!.lstGroup[0]!)).toBe('creating')
  fail()
  await attempt
  // The group is back at its start: it can be tapped, the search is enabled and the failure was
  // told once.
  expect([stateOf(group), screen.disableSearch, device.alerts]).toEqual(['choosing', false, [networkText]])

  // `clicked` is set before the first call waits, so the second returns at once and a single order
  // exists.
  await Promise.all([screen.createOrder(group), screen.createOrder(group)])
  expect([stateOf(group), world.use(StickerWork).orders.length]).toEqual(['created', 1])
})

test('an order that was accepted can be made again after a new lookup, and the question tells of it', async () => {
  const { app, screen, device, world } = await lookedUp()
  // Orders for the first group and returns its state before, its state after and the last question
  // asked.
  const order = async (on: StickerWarrantyController) => {
    const group = on.lstSaleOrder![0]!.lstGroup[0]!
    const before = stateOf(group)
    await on.createOrder(group)
    return [before, stateOf(group), device.questions.at(-1)]
  }
  const question = 'Bạn muốn tạo đơn hàng bảo hành cho "Kính cường lực" bằng "Kính cường lực"?'
  expect(await order(screen)).toEqual(['choosing', 'created', question])
  const again = new StickerWarrantyController(app.forPage())
  // The notice must appear on the same screen after a new lookup and on a newly made one, as the
  // record is held outside the screen.
  for (const visit of [screen, again]) {
    Object.assign(visit, { searchType: 1, keyword: '0903220220' })
    await visit.getStickerWarrantyByIMEIPhone()
    const told = 'Máy này đã tạo đơn hàng bảo hành cho miếng dán này. ' + question
    expect(await order(visit)).toEqual(['choosing', 'created', told])
  }
  // One order from the first round and one from each of the two visits.
  expect(world.use(StickerWork).orders.length).toBe(3)
})
