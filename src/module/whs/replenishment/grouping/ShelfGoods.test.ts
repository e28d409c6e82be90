/*
 * Checks the shelf's goods together with the messages that are built from them. Each test loads
 * rows through shelfWith, acts as the worker does by typing, scanning and ticking, and then reads
 * the groups or the messages. The helpers batches and confirmed unpack those messages, so the
 * expectations name the values that are sent. Position matters throughout: groups are addressed by
 * index in the order of the given rows.
 */
import { expect, test } from 'vitest'
import type { GroupingRow } from '@/module/whs/data/replenishment/records'
import { stepsOf } from '@practice/common/ReceivedWork'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { confirmationMessage, stockCountMessages, type StockCountRow } from './groupingMessages'
import { ShelfGoods } from './ShelfGoods'

/** Each row moves 6 of 10 unless it says otherwise. */
function shelfWith(...rows: Partial<GroupingRow>[]): ShelfGoods {
  const goods = new ShelfGoods()
  const row = suggestion({ QUANTITY: 6, FROMLOCATIONINSTOCKQUANTITY: 10, EXPIREDDATE: null })
  // Ids start at 1 because a confirmation closes only rows with an id above 0. What a test gives
  // is spread last and so wins.
  goods.load(rows.map((given, index) => ({ ...row, REQUESTSTOCKPROCESSID: index + 1, ...given })))
  return goods
}

/**
 * An IMEI turns a row into a unit; units of one product with the same two shelves fall into one
 * group.
 */
const unit = (IMEI: string, TOLOCATIONID = 2) => ({ IMEI, QUANTITY: 1, TOLOCATIONID })

/**
 * The outer list has one entry per message, the inner one its counted rows. PARAM is the second
 * parameter and its value is JSON inside JSON, hence the two parses.
 */
function batches({ lstProductGroup }: ShelfGoods): StockCountRow[][] {
  return stockCountMessages(lstProductGroup, {
    dtmStartTime: new Date(0),
    intLoginStoreID: 1488,
    strUsername: '1',
    strLocationSymbol: 'R01-01-01',
  }).map(
    ({ messagedetail }) =>
      JSON.parse(JSON.parse(messagedetail[0]!.ADDITIONALPARAM!)[1].value).listPutAwayProductDetailBO,
  )
}

/**
 * Lists the values of the closed requests first and those of the moves after them, in the
 * message's own order.
 */
function confirmed({ toPut }: ShelfGoods) {
  const messagePushDetails = confirmationMessage(toPut, {
    user: '007',
    supporters: '',
    status: 1,
    actionType: 8,
  }).messagedetail
  return stepsOf({ messagePushDetails } as never).map(({ values }) => values)
}

// Only 6 of 10 are due of 'a part', so its 5 is no count. 'two shelves' has 6 + 4 = 10 due, and 6
// + 3 typed makes one row with 9. 'untouched' adds up to 10 again and is left out. The four rows
// that remain fill one message of three and one of one.
test('a number is a count where all of a stock is due, its shelves together; elsewhere it is what moves', () => {
  const batch = (BATCHNO: string, ...quantities: number[]) =>
    quantities.map((QUANTITY, index) => ({ BATCHNO, QUANTITY, TOLOCATIONID: 2 + index }))
  const goods = shelfWith(
    ...batch('a part', 6),
    ...batch('two shelves', 6, 4),
    ...batch('untouched', 6, 4),
    ...batch('gone', 10),
    { ...batch('no date', 10)[0], EXPIREDDATE: '0001-01-01T00:00:00' },
    { ...batch('dated', 10)[0], EXPIREDDATE: '2025-03-05 00:00:00' },
  )
  // One number for each group, so the stocks with two shelves take two of them.
  for (const [index, typed] of [5, 6, 3, 6, 4, 0, 8, 12].entries()) goods.lstProductGroup[index]!.QUANTITY = typed
  expect(batches(goods)).toMatchObject([
    [
      { BATCHNO: 'two shelves', QUANTITY: 10, EDITQUANTITY: 9, EXPIREDDATE: null, ISDATENULL: false },
      { BATCHNO: 'gone', EDITQUANTITY: 0 },
      { BATCHNO: 'no date', EDITQUANTITY: 8, EXPIREDDATE: null, ISDATENULL: true },
    ],
    [{ BATCHNO: 'dated', EDITQUANTITY: 12, EXPIREDDATE: new Date(2025, 2, 5, 7).toISOString() }],
  ])
})

// With 5 + 2 typed of 10, both cards of the shared stock show 3. Raising the 2 to 5 makes 10
// again, and both show 0.
test('a card tells how many the count takes off the books, of one stock together, and of devices until the server has heard it', () => {
  const goods = shelfWith(
    { BATCHNO: 'two shelves', QUANTITY: 8 },
    { BATCHNO: 'two shelves', QUANTITY: 2, TOLOCATIONID: 3 },
    { BATCHNO: 'a part' },
    unit('A'),
    unit('B'),
  )
  const missing = () => goods.lstProductGroup.map(goods.missingOf)
  expect(missing()).toEqual([0, 0, 0, 0])
  const [eight, two, part, units] = goods.lstProductGroup
  for (const group of [eight!, part!]) group.QUANTITY = 5
  goods.markMissing(units!, units!.lstImei[0]!)
  expect(missing()).toEqual([3, 3, 0, 1])
  two!.QUANTITY = 5
  goods.addImei(units!, 'new')
  // Now A is off the books and the added unit is on them. That is why marking the added one
  // missing afterwards counts as 1 instead of just dropping it from the list.
  goods.counted()
  expect(missing()).toEqual([0, 0, 0, 0])
  goods.markMissing(units!, units!.lstImei[2]!)
  expect(missing()).toEqual([0, 0, 0, 1])
})

// The 10 that lie there are dealt out in row order: 7 is met in full, 6 gets the remaining 3, and
// 2 gets 0. Typing 8 where 5 are booked then reports a surplus.
test('the boxes of one stock start with no more than lies there, and so tell no count by themselves', () => {
  const goods = shelfWith(
    { BATCHNO: 'short', QUANTITY: 8, FROMLOCATIONINSTOCKQUANTITY: 5 },
    { BATCHNO: 'two shelves', QUANTITY: 7 },
    { BATCHNO: 'two shelves', QUANTITY: 6, TOLOCATIONID: 3 },
    { BATCHNO: 'two shelves', QUANTITY: 2, TOLOCATIONID: 4 },
    unit('A'),
  )
  expect(goods.lstProductGroup.map(({ QUANTITY }) => QUANTITY)).toEqual([5, 7, 3, 0, 1])
  expect(batches(goods)).toEqual([])
  goods.lstProductGroup[0]!.QUANTITY = 8
  expect(batches(goods)).toMatchObject([[{ BATCHNO: 'short', QUANTITY: 5, EDITQUANTITY: 8 }]])
})

test('a product is proposed with all its dates for one shelf; ticked before the put are those that it moves, each with its own quantity', () => {
  const goods = shelfWith(
    { EXPIREDDATE: '2025-03-05T00:00:00' },
    { QUANTITY: 4, EXPIREDDATE: '0001-01-01T00:00:00' },
    { TOLOCATIONID: 3 },
    { PRODUCTID: 'Q' },
  )
  const ticked = () => goods.lstProductGroup.map(({ ISCHECK }) => Number(ISCHECK)).join('')
  goods.propose()
  const seen = [ticked()]
  // Touching a group of the current put flips only its own tick. Touching one for another shelf or
  // of another product starts a new proposal, as the last touch of 0 does after Q.
  for (const touched of [0, 1, 1, 2, 3, 3, 0]) {
    goods.choose(goods.lstProductGroup[touched]!)
    seen.push(ticked())
  }
  expect(seen).toEqual(['1100', '0100', '0000', '0100', '0010', '0001', '0000', '1100'])
  expect(confirmed(goods)).toMatchObject([
    { I_REQUESTSTOCKPROCESSID: 1, I_CONFIRMQUANTITY: 6 },
    { I_REQUESTSTOCKPROCESSID: 2, I_CONFIRMQUANTITY: 4 },
    { V_QUANTITY: 6, V_EXPIREDDATE: new Date(2025, 2, 5).toISOString(), V_ACTIONTYPE: 31, V_PUTAWAYUSER: '007' },
    { V_QUANTITY: 4, V_EXPIREDDATE: null, V_IMEI: null, V_SUPPORTUSERIDLIST: '' },
  ])
})

test('units go to their own shelves; one that is missing is confirmed with 0', () => {
  const goods = shelfWith(unit('A'), unit('B', 3), unit('C '), unit('C'), {})
  // Going backwards leaves the first group as the current one, so the unknown IMEI is added there
  // and not to the group of B.
  for (const group of goods.lstProductGroup.toReversed()) goods.CheckProduct(group)
  for (const imei of ['A', 'B']) {
    const group = goods.groupFor(imei)!
    goods.markMissing(
      group,
      group.lstImei.find(({ IMEI }) => IMEI === imei)!,
    )
  }
  // The second scan finds the IMEI already listed and adds nothing. Its quotes and backslash must
  // survive both layers of JSON.
  for (let scans = 0; scans < 2; scans++) goods.addImei(goods.groupFor('new')!, 'new "1" \\')
  expect(batches(goods)).toMatchObject([
    [
      { IMEI: 'A', QUANTITY: 1, EDITQUANTITY: 0 },
      { IMEI: 'new "1" \\', QUANTITY: 0, EDITQUANTITY: 1 },
      { IMEI: 'B', QUANTITY: 1, EDITQUANTITY: 0 },
    ],
  ])
  goods.propose()
  // A is confirmed with 0, the two rows of C with 1 each, and the counted goods with 6. B is
  // absent because it goes to shelf 3, and the added unit has a move but no request to close.
  expect(confirmed(goods)).toMatchObject([
    ...[0, 1, 1, 6].map((I_CONFIRMQUANTITY) => ({ I_CONFIRMQUANTITY })),
    ...['C', 'new "1" \\', null].map((V_IMEI) => ({ V_IMEI })),
  ])
})
