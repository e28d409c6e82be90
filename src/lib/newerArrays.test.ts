/*
 * Runs the added array methods and the built-in ones on the same list, and checks that the list
 * itself stays unchanged.
 */
import { expect, test } from 'vitest'
import { newerArrays } from './newerArrays'

test.each([
  ['toSorted', []],
  ['toSorted', [(one: number, other: number) => other - one]],
  ['toReversed', []],
  ['toSpliced', [1]],
  ['toSpliced', [1, 0, 7, 8]],
  ['toSpliced', [-1, 1]],
  ['with', [0, 7]],
  ['with', [-1, 7]],
] as const)('%s with %j gives a changed copy, as newer browsers do', (name, given) => {
  // Without a comparer these sort by their text: 1, 10, 9.
  const list = [10, 9, 1]
  const run = (methods: object) =>
    (methods as Record<string, (...given: unknown[]) => unknown>)[name]!.apply(list, [...given])
  expect(run(newerArrays)).toEqual(run(Array.prototype))
  expect(list).toEqual([10, 9, 1])
})

test('a place that a list does not have is refused', () => {
  // Index 1 lies just past the end of a list of one.
  expect(() => newerArrays.with.call([1], 1, 7)).toThrow(RangeError)
})
