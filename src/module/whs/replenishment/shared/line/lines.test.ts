/*
 * Checks how rows are grouped into shelf lines, which row may join a trip to a buffer shelf, and
 * which scans prove where goods are put. Symbols are tried with and without store 1488.
 */
import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { bufferAlias, putScanRefusal, sameBuffer } from './bufferAlias'
import { shelfLines } from './shelfLines'

const to = (TOLOCATIONSYMBOL: string, more = {}) => suggestion({ TOLOCATIONSYMBOL, ...more })

test('lines stand by their number, with or without the store before them', () => {
  // Letters don't decide the order: B1 comes before A2, 2 before 10 as numbers, and DEM last for
  // want of digits.
  const rows = [to('DEM-1'), to('A10-01-01'), to('A2-01-01'), to('1488-A2-01-02', { PRODUCTID: 'Q' }), to('B1-01-01')]
  expect(shelfLines(rows, 1488).map(({ name, CountProduct }) => `${name} ${CountProduct}`)).toEqual([
    'B1 1',
    'A2 2',
    'A10 1',
    'DEM 1',
  ])
})

test.each([
  ['by symbol', { bySymbol: [10], byName: [10] }, 'A01-02', 2],
  ['by name', { bySymbol: [], byName: [10] }, 'KD01', 1],
  ['in an area without any', { bySymbol: [], byName: [] }, undefined, 0],
])('a trip keeps to the buffer shelf of its first take: %s', (_, areas, alias, found) => {
  const base = to('A01-02-03', { TOLOCATIONNAME: 'KD01' })
  const rows = [to('A01-020-1'), to('A01-03-01', { TOLOCATIONNAME: 'KD01' }), to('A01-02-07')]
  expect(bufferAlias(areas, rows[0]!, base)).toBe(alias)
  // 'A01-020-1' begins like A01-02 but lacks the dash after it, so the symbol rule goes on to
  // index 2.
  expect(sameBuffer(rows, areas, rows[0]!, base)).toBe(rows[found])
})

// Codes match by whole parts between dashes, either way round: '02' lies in A01-02 and A01-02-07
// holds it, but KD011 isn't KD01.
test.each([
  ['A01-02-03', 'A01-02', ['A01-02-03/1488', 'A01-02', 'A01-02-07', '02'], ['A01-03-03', 'A0']],
  ['1488-A01-02-03', '1488-A01-02', ['A01-02-03', 'A01-02'], ['A01-02-07']],
  ['A01-02-03', 'KD01', ['KD01', 'KD01-05'], ['KD011', '/1488']],
  ['A01-02-03', undefined, ['A01-02-03'], ['A01-02']],
  ['1488-A01-02-03/1488', undefined, ['1488-A01-02-03/1488', 'A01-02-03/1488'], ['A01-02-04/1488']],
])('the put scan at %s with the alias %s', (symbol, alias, right, wrong) => {
  expect([...right, ...wrong].filter((code) => !putScanRefusal(code, symbol, alias, 1488))).toEqual(right)
})
