/*
 * Runs searches on a fake clock, so that pauses in typing and slow answers take exact times. Each
 * call of `find` takes the next delay from `times`, or 0 when none is left, and answers with the
 * text it was given.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DebouncedSearch } from './DebouncedSearch'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A search whose answers take the given times. */
function slowSearch(...times: number[]) {
  const find = vi.fn(
    (text: string) => new Promise<string[]>((resolve) => setTimeout(() => resolve([text]), times.shift() ?? 0)),
  )
  const search = new DebouncedSearch({ find })
  const type = (text: string) => {
    search.text = text
    search.typed()
  }
  return { find, search, type }
}

test('asks once, half a second after the last key', async () => {
  const { find, search, type } = slowSearch()
  for (const text of ['k', 'kh', 'kho', 'kho ', 'kho b']) {
    type(text)
    await vi.advanceTimersByTimeAsync(100)
  }
  // The last key came at 400 ms and the clock now stands at 500, so this stops at 899, one short
  // of the search.
  await vi.advanceTimersByTimeAsync(399)
  expect(find).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10)
  expect([find.mock.calls, search.rows]).toEqual([[['kho b']], ['kho b']])

  // One letter is below the minimum of 2: the list closes without another request.
  type('k')
  await vi.advanceTimersByTimeAsync(500)
  expect([find.mock.calls.length, search.rows]).toEqual([1, null])
})

test('an earlier answer that comes late is dropped, and so is one after the list was closed', async () => {
  const { search, type } = slowSearch(2000, 100, 100)
  type('kho')
  // The first search starts at 500 and would answer at 2500; the second starts at 1100 and answers
  // at 1200.
  await vi.advanceTimersByTimeAsync(600)
  type('kho bình')
  await vi.advanceTimersByTimeAsync(5000)
  expect([search.rows, search.searching]).toEqual([['kho bình'], false])

  void search.search()
  search.close()
  await vi.advanceTimersByTimeAsync(1000)
  expect([search.rows, search.searching]).toEqual([null, false])
})
