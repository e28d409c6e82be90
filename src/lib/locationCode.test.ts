/*
 * Checks how shelf codes are read, sorted and compared. The table sends each code through `parse`
 * and hands the keys to `checkLetter`, so one row covers both. The order test spreads the keys
 * into line objects, the shape that `compare` sorts.
 */
import { describe, expect, test } from 'vitest'
import { checkLetter, compare, parse, shelfPart } from './locationCode'

describe('a location code', () => {
  // A12-03-04 gives 12 * 100 + 65 + 4 + (3 - 1) * 10 = 1289, and 1289 % 26 = 15 is P. With two
  // parts the row is read again as the tier: 12A gives 12, but 1A2 gives 1, since reading stops at
  // the letter.
  test.each([
    // code, store, row letters, row number, tier, slot, check letter
    ['A12-03-04', 4014, 'A', 12, 3, 4, 'P'],
    ['4014-A12-03-04/4014', 4014, 'A', 12, 3, 4, 'P'],
    ['A12-05-03-04', 4014, 'A', 12, 3, 4, 'P'],
    ['a12-03-04', 4014, 'a', 12, 3, 4, 'V'],
    ['A12-00-04', 4014, 'A', 12, 0, 4, 'L'],
    ['AB12-03-4/4015', 4014, 'AB', 12, 3, 4, 'P'],
    ['1234-A01-02-03/1234', '1234', 'A', 1, 2, 3, 'W'],
    ['12A-04', 4014, 'A', 12, 12, 4, 'B'],
    ['1A2-5', 4014, 'A', 12, 1, 5, 'W'],
    ['KA-5', 4014, 'KA', undefined, undefined, 5, null],
    ['12-03-04', 4014, '', 12, 3, 4, null],
    ['A12-X-04', 4014, 'A', 12, undefined, 4, null],
  ])('%s of store %s', (code, store, CharSymbol, NumberSymbol, MidSymbol, LastNumberSymbol, letter) => {
    const keys = parse(code, store)!
    expect(keys).toEqual({ CharSymbol, NumberSymbol, MidSymbol, LastNumberSymbol })
    expect(checkLetter(keys)).toBe(letter)
  })

  test.each(['A12', '', undefined, '4014-A12/4014'])('%s has no keys', (code) => {
    expect(parse(code, 4014)).toBeNull()
  })

  test('gives the walking order: by row, tier and slot, without a key last, otherwise as it was', () => {
    const codes = ['hall', 'B1-1-1', 'ab2-1-1', 'KA-5', 'A10-1-1', 'A9-2-1', 'AB2-1-1', 'A9-1-10', 'A9-1-9', 'gate']
    // `parse` gives null for hall and gate, and spreading null adds no keys. They tie, as ab2 and
    // AB2 do, and keep their order because the sort is stable.
    const lines = codes.map((code) => ({ code, ...parse(code, 4014) }))
    expect(
      lines
        .sort(compare)
        .map((line) => line.code)
        .join(' '),
    ).toBe('A9-1-9 A9-1-10 A9-2-1 A10-1-1 ab2-1-1 AB2-1-1 B1-1-1 KA-5 hall gate')
  })

  test('is compared without the store after it', () => {
    expect([shelfPart('A12-03-04/4014'), shelfPart('A12-03-04')]).toEqual(['A12-03-04', 'A12-03-04'])
  })
})
