/*
 * Plays the seller's taps on a PromotionChoices and compares the result as short strings. Every
 * choice has a one-character name, so a string of taps is a sequence of choices, and what is on,
 * shown or still required reads back in the same letters. Rows are made by group(), loaded by
 * offered(), and then tapped in order on the same object, so each tap builds on the state that the
 * earlier ones left.
 */
import { expect, test } from 'vitest'
import { PromotionChoices } from './PromotionChoices'
import type { PromotionERP } from './PromotionERP'
import { isTuckedAway, type Choice } from './promotionLists'

type Fields = Partial<PromotionERP>
const fixed = { ISFIXED: 1 }
const deal = { ISSALEPROMOTIONLISTGROUP: 1 }
const soldOut = { INSTOCKQUANTITY: 0 }

/** A group of promotion 1. Its gifts are single letters; a capital one is sold out. Its discount is "%", "Bỏ chọn" "-". */
function group(type: number, gifts: string, fields: Fields = {}): PromotionERP[] {
  // Two calls with the same ids give rows of one and the same group, so tests that need separate
  // groups override PROMOTIONID or PROMOTIONLISTGROUPID. With a DISCOUNTVALUE of 5, a free group
  // has a discount unless a test sets it to 0 or its type holds it back.
  const common = { PROMOTIONID: 1, PROMOTIONLISTGROUPID: 10, PROMOTIONLISTGROUPTYPE: type, ISSALEPROMOTIONLISTGROUP: 0 }
  const stock = { ISFIXED: 0, DISCOUNTVALUE: 5, INSTOCKQUANTITY: 1, ISCHECKSTOCKQUANTITY: 1 }
  return [...gifts].map(
    (PRODUCTID) =>
      ({ ...common, ...stock, PRODUCTID, ...(/[A-Z]/.test(PRODUCTID) && soldOut), ...fields }) as PromotionERP,
  )
}

/**
 * The list of promotion ids goes on the first row alone, because load() reads it only there. Rows
 * of a promotion that the list doesn't name are dropped.
 */
function offered(rows: PromotionERP[], lstPromotionId = '1,2,3') {
  const choices = new PromotionChoices()
  choices.load([{ ...rows[0]!, lstPromotionId }, ...rows.slice(1)])
  const nameOf = ({ kind, row }: Choice) =>
    ({ PROMOTIONGIFT: row.PRODUCTID, PROMOTIONDISCOUNT: '%', REMOVEGIFT: '-' })[kind]
  // Read anew at each call, so that deals added after loading are found. Free promotions come
  // before deals, which fixes the order of letters in every expected string.
  const all = () =>
    [...choices.free, ...choices.deals]
      .flatMap(({ groups }) => groups)
      .flatMap((group) => group.choices.map((choice) => ({ choice, group, name: nameOf(choice) })))
  const names = (some: ReturnType<typeof all>) => some.map(({ name }) => name).join('')
  return {
    choices,
    shown: () => names(all().filter(({ choice, group }) => !isTuckedAway(choice, group))),
    on: () => names(all().filter(({ choice }) => choice.isOn)),
    missing: () =>
      choices
        .missingGifts()
        .map(({ PRODUCTID }) => PRODUCTID)
        .join(''),
    tap(taps: string) {
      for (const tapped of taps) {
        // The first match wins: with several groups on offer, "%" taps the discount of the first
        // one that has it. A name that isn't there makes the test throw.
        const { choice, group } = all().find(({ name }) => name === tapped)!
        choices.CheckPromotion(choice, group)
      }
    },
  }
}

// What is on and what is missing are compared separately because they can disagree. In "a%%" the
// second "%" switches the discount off and opens the group again, so a and b are both on and
// missing. In "ba" for type 2, tapping a switches b off as a radio, and the discount stays on.
test.each<[string, PromotionERP[], taps: string, on: string, missing: string]>([
  ['nothing chosen', group(0, 'ab'), '', '', 'ab'],
  ['one of discount and gifts', group(0, 'ab'), 'ab%', '%', ''],
  ['a fixed set in place of the discount', group(0, 'ab', fixed), '%a', 'ab', ''],
  ['the discount in place of a fixed set', group(0, 'ab', fixed), 'a%', '%', ''],
  ['both', group(1, 'ab', fixed), '%b', '%ab', ''],
  ['a box taken back asks again', group(1, 'ab', fixed), 'a%%', 'ab', 'ab'],
  ['all together', group(2, 'ab', fixed), 'b', '%ab', ''],
  ['all together, taken back', group(2, 'ab', fixed), 'b%', '', 'ab'],
  ['all together, with the gift that was tapped', group(2, 'ab'), 'ba', '%a', ''],
  ['all together, with the last gift when none was', group(2, 'ab'), '%', '%b', ''],
  ['a deal of that type can be chosen', group(2, 'a', deal), '-a', 'a', ''],
  ['a set of deals without the sold-out one', group(0, 'aBc', { ...deal, ...fixed }), '-a', 'ac', ''],
  ['a set of deals dropped', group(0, 'ab', { ...deal, ...fixed }), 'a-', '-', ''],
  ['two promotions with one group id', [...group(0, 'a'), ...group(0, 'b', { PROMOTIONID: 2 })], 'b', 'b', 'a'],
  [
    'a sold-out deal that came along frees its promotion',
    [...group(0, 'x'), ...group(2, 'aB', { ...deal, ...fixed, PROMOTIONLISTGROUPID: 11 })],
    'a',
    'aB',
    '',
  ],
])('taps: %s', (_, rows, taps, on, missing) => {
  const area = offered(rows)
  area.tap(taps)
  expect([area.on(), area.missing()]).toEqual([on, missing])
})

// When one gift is to be chosen, the discount waits until none is available: "aB" still offers a.
// A fixed set is broken by a single sold-out gift, so there "aB" gives way to the discount.
test.each<[PromotionERP[], shown: string]>([
  [group(3, 'aB'), 'a'],
  [group(3, 'AB'), '%'],
  [group(3, 'ab', fixed), 'ab'],
  [group(3, 'aB', fixed), '%'],
])('the discount stands in for gifts that have run out: %#', (rows, shown) => {
  expect(offered(rows).shown()).toBe(shown)
})

test('only the promotions that are named are shown, in that order', () => {
  // The index serves as promotion id, so a is 0 and d is 3. The gap in "3,,1" must not be read as
  // the number 0, or a would show up between d and b.
  const rows = [...'abcd'].flatMap((gift, PROMOTIONID) => group(0, gift, { PROMOTIONID, DISCOUNTVALUE: 0 }))
  expect(offered(rows, '3,,1').shown()).toBe('db')
})

test('promotions that exclude each other: the later choice wins, and taking it back asks for every gift again', () => {
  const area = offered([...'abc'].flatMap((gift, index) => group(1, gift, { ...fixed, PROMOTIONID: index + 1 })))
  // The last pair names promotion 2 as its own partner. It must not switch off the choice that was
  // just made.
  area.choices.lstPromotionExclude = [
    { PROMOTIONID: 1, EXCLUDEPROMOTIONID: 2 },
    { PROMOTIONID: 2, EXCLUDEPROMOTIONID: 1 },
    { PROMOTIONID: 2, EXCLUDEPROMOTIONID: 2 },
  ]
  // The taps run before the state is read, and the state carries over from one call to the next.
  // Choosing b switches a off and sets 1 aside. Taking b back reopens all three gifts, even c,
  // which is still on.
  const after = (taps: string) => (area.tap(taps), [area.on(), [...area.choices.setAside], area.missing()])
  expect(after('a')).toEqual(['a', [2], 'c'])
  expect(after('cb')).toEqual(['bc', [1], ''])
  expect(after('b')).toEqual(['c', [], 'abc'])
})

test('a deal that was searched for replaces the chosen one, once, and excludes as a tap does', () => {
  const area = offered([...group(0, 'a', deal), ...group(0, 'x', { PROMOTIONID: 2 })])
  area.tap('ax')
  area.choices.lstPromotionExclude = [{ PROMOTIONID: 1, EXCLUDEPROMOTIONID: 2 }]
  // The second b finds its product already in the group and changes nothing. The first goes in
  // before "-", replaces a, and switches x off through the exclusion.
  for (const row of group(0, 'bb', deal)) area.choices.addDeal(row, true)
  expect([area.shown(), area.on(), [...area.choices.setAside]]).toEqual(['%xab-', 'b', [2]])
})
