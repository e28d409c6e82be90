/*
 * Drives a list with fake fetches that log each page number asked for, then compares that log with
 * the rows and outcomes. Since `push` returns the new length, `=== 2` makes the second request
 * fail, whatever page it is for. The cases cover retries, several pages in one load, an empty page
 * and overlapping searches.
 */
import { expect, test } from 'vitest'
import { failed } from '@/services/servers/failed'
import { PagedList } from './PagedList'

test('a page that failed is asked for again, and a double tap asks once', async () => {
  const list = new PagedList<string>(1)
  const asked: number[] = []
  await list.load(async (page) => (asked.push(page) === 2 ? failed : [`row ${page}`]))
  expect([await list.more(), list.rows]).toEqual(['failed', ['row 1']])
  // The first call sets `loading` before it waits, so the second returns at once.
  await Promise.all([list.more(), list.more()])
  expect([asked, list.rows, list.loading]).toEqual([[1, 2, 2], ['row 1', 'row 2'], null])
})

test('a list that is loaded at its former length asks for all pages, and goes on where one failed', async () => {
  const list = new PagedList<number>(0)
  const asked: number[] = []
  const loading: unknown[] = []
  const fetch = async (page: number) => {
    loading.push(list.loading)
    return asked.push(page) === 2 ? failed : [page]
  }
  expect([await list.load(fetch, 3), list.rows, list.hasFailed]).toEqual(['failed', [0], true])
  // A copy that is shown meanwhile doesn't get among the rows.
  list.rows = [7, 8, 9]
  // Page 1 is added to the received `[0]`, not to the copy; the 3 pages still wanted then bring
  // page 2 in the same call.
  expect([await list.more(), list.rows, list.pages]).toEqual(['shown', [0, 1, 2], 3])
  await list.more()
  expect([asked, loading]).toEqual([
    [0, 1, 1, 2, 3],
    ['first', 'more', 'more', 'more', 'more'],
  ])
  await list.load(fetch)
  expect(list.rows).toEqual([0])
})

test('a list at its former length ends with the first empty page, and each press still asks for the next', async () => {
  const list = new PagedList<number>(0)
  const asked: number[] = []
  const fetch = async (page: number) => (asked.push(page), page < 2 ? [page] : [])
  // Page 2 is empty but counts, so `pages` is 3 and the other ten are not asked for.
  expect([await list.load(fetch, 13), list.rows, list.pages]).toEqual(['shown', [0, 1], 3])
  await list.more()
  await list.more()
  expect([asked, list.pages]).toEqual([[0, 1, 2, 3, 4], 5])
})

test('rows of two searches never mix', async () => {
  const list = new PagedList<string>(0)
  let answerLate = (_rows: string[]) => {}
  await list.load(async (page) => (page === 0 ? ['old'] : new Promise((resolve) => (answerLate = resolve))))
  const late = list.more()
  let isDown = true
  await list.load(async () => (isDown ? failed : ['new']))
  answerLate(['older'])
  expect([await late, list.rows]).toEqual(['outdated', ['old']])
  isDown = false
  // The failed load left `pages` at 0, so this asks for page 0 again and its rows replace the old
  // ones.
  await list.more()
  expect(list.rows).toEqual(['new'])
})
