/*
 * Plays a whole take with a worker who always answers yes: the proposed quantity is entered, the
 * shelf is counted, then fewer are put. The rest joins the count only where put and count together
 * don't make up the known stock: 20 + 40 is 60, but 20 + 31 is not, so the 9 left of 29 give 40.
 */
import { expect, test } from 'vitest'
import type { App } from '@/app/App'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { CountedTake } from './CountedTake'

const packs = [24, 6, 1].map((EXCHANGEQUANTITY) => ({ QUANTITYUNIT: 'Lốc', EXCHANGEQUANTITY }))

test.each<[string, stock: unknown, proposed: number, put: number, boxes: number[], booked: number, asks: boolean]>([
  ['the whole stock', 60, 29, 20, [1, 2, 4], 40, false],
  ['the whole stock, in kilos', 0.9, 0.5, 0.3, [0, 0, 0.6], 0.6, false],
  ['less than the stock', 60, 29, 20, [1, 1, 1], 40, true],
  ['a stock that the server left out', undefined, 29, 20, [1, 2, 4], 49, true],
  ['a stock that the server wrote as none', 'null', 29, 20, [1, 2, 4], 49, true],
  ['a stock of 0, though goods were there', 0, 29, 0, [0, 0, 0], 29, true],
])('fewer are put than proposed; with the count they are %s', async (_, stock, proposed, put, boxes, booked, asks) => {
  const questions: string[] = []
  const choose = (question: string) => Promise.resolve(questions.push(question) > 0)
  const take = new CountedTake({ choose } as unknown as App)
  take.begin(proposed, suggestion({ LSTEXCHANGEQUANTITY: packs, FROMLOCATIONINSTOCKQUANTITY: stock as number }))
  boxes.forEach((typed, at) => (take.units![at]!.COUNTQUANTITY = typed))
  // Has to come before the entry is lowered: the rest is measured from the quantity that stands
  // there now.
  take.countTyped()
  take.entry.Quantity = put
  const taken = await take.withRest(take.confirmed()!)
  expect([taken, questions.length]).toEqual([{ quantity: put, count: booked }, asks ? 1 : 0])
})
