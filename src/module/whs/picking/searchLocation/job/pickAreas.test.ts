/*
 * Checks how areas are read from pick lines and when an area counts as finished. One table gives
 * GetParentLocation lists of ids and codes and compares the areas as text. The other changes one
 * field of a line at a time and asks CheckStatusLocation about area A of store 1488.
 */
import { expect, test } from 'vitest'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { pickLine } from '@tests/support/pickLine'
import { allAreas, CheckStatusLocation, GetParentLocation } from './pickAreas'

const named: [string, [string | null, string | null][], string | null][] = [
  [
    'each area once, under the code that it had first',
    [
      ['12,3', 'A1/4014,B/1488'],
      [null, null],
      ['12', 'X/4014'],
    ],
    '12 A1/4014 A 4014; 3 B/1488 B 1488',
  ],
  ['a short code', [['7', ' C1']], '7  C1 C  C1'],
  ['no areas', [['', '']], ''],
  ['an area without a code', [['12,3', 'A1/4014']], null],
  ['areas without codes', [['12', null]], null],
]
test.each(named)('lines name %s', (_, lines, expected) => {
  const areas = GetParentLocation(
    lines.map(([LstLocationID, LstLocationSymbol]) => ({ LstLocationID, LstLocationSymbol })),
  )
  // An empty list becomes '' while null stays null, so "no areas" and "an area without its code"
  // can't pass for each other.
  const shown =
    areas
      ?.map((area) =>
        [area.ParentLocationID, area.ParentLocationSymbol, area.charLocationSymbol, area.StoreID].join(' '),
      )
      .join('; ') ?? null
  expect(shown).toBe(expected)
})

// The first row changes nothing and is unfinished, so each true below it is due to the one field
// that its row changes.
test.each<[string, boolean, Partial<RequestProduct>]>([
  ['something to pick', false, {}],
  ['nothing left at its shelf', true, { InstockQuantity: 0 }],
  ['all of it picked', true, { PickedQuantity: 5 }],
  ['no shelf', true, { LocationID: 0 }],
  ['another area', true, { LstLocationSymbol: 'B/1488' }],
  ['another store', true, { LstLocationSymbol: 'A/4014' }],
  ['no area', false, { LstLocationSymbol: null }],
])('an area whose line has %s is finished: %s', (_, finished, given) => {
  expect(
    CheckStatusLocation([pickLine('SC1', 5, given)], { ...allAreas, charLocationSymbol: 'A', StoreID: '1488' }),
  ).toBe(finished)
})
