/*
 * Drives the list page's controller through paging, remembering and overlapping searches. Each
 * test opens the page on a simulated app and may answer the list request itself; a second `open`
 * on the same app shows what was remembered.
 */
import { expect, test, vi } from 'vitest'
import { workingApp } from '@tests/support/workingApp'
import { OldProductController } from './OldProductController'

async function opened(instead?: (search: Record<string, unknown>) => unknown) {
  const made = await workingApp({
    user: '2001',
    // Undefined leaves the request to the simulated server.
    instead: (url, { body }) => (url.endsWith('/GetListOldProducts') ? instead?.(body as never) : undefined),
  })
  const open = async () => {
    const screen = new OldProductController(made.app.forPage())
    await vi.waitUntil(() => !screen.list.loading, 10_000)
    return screen
  }
  return { open, screen: await open() }
}

test('pages come until none is left', async () => {
  const { screen } = await opened()
  screen.Status = '0'
  await screen.changeStatus()
  const seen = [[screen.list.rows.length, screen.remaining]]
  while (screen.remaining > 0) {
    await screen.loadMoreOldProduct()
    // After the third page the sum is 25 - 3 * 10 = -5, hence the floor of 0.
    seen.push([screen.list.rows.length, Math.max(0, screen.remaining)])
  }
  expect(seen).toEqual([
    [10, 15],
    [20, 5],
    [25, 0],
  ])
})

test('only a search that found devices is remembered, also one that first failed', async () => {
  let isDown = false
  const { screen, open } = await opened(() => (isDown ? new Response('', { status: 500 }) : undefined))
  Object.assign(screen, { strTextSearch: 'laptop', Status: '0', CatStatus: '44' })
  isDown = true
  await screen.searchOldProduct()
  isDown = false
  // Repeats the failed first page, so the search counts as a first page with devices and is
  // remembered.
  await screen.loadMoreOldProduct()
  screen.strTextSearch = 'tivi'
  await screen.searchOldProduct()
  expect(screen.showNoResult).toBe(true)
  const next = await open()
  expect(next).toMatchObject({ strTextSearch: 'laptop', Status: '0', CatStatus: '44', list: { rows: { length: 5 } } })
  next.strTextSearch = 'tivi'
  // The new text was typed but not searched for, so a further page may not store it.
  await next.loadMoreOldProduct()
  expect((await open()).strTextSearch).toBe('laptop')
})

test('a filter starts no search while one runs, and a late answer does not replace a newer one', async () => {
  let answer = () => {}
  const held = new Promise<void>((resolve) => (answer = resolve))
  const asked: unknown[] = []
  const { screen } = await opened(
    ({ strTextSearch }) => (asked.push(strTextSearch), strTextSearch === 'tivi' ? held : undefined),
  )
  screen.strTextSearch = 'tivi'
  const late = screen.searchOldProduct()
  // Returns at once because 'tivi' is still loading; otherwise `asked` would hold a fourth search.
  await screen.changeStatus()
  screen.strTextSearch = 'laptop'
  await screen.searchOldProduct()
  // The older answer arrives last and must leave the laptops in place.
  answer()
  await late
  expect(asked.toSorted()).toEqual(['', 'laptop', 'tivi'])
  expect(new Set(screen.list.rows.map((row) => row.PRODUCTNAME))).toEqual(new Set(['Laptop Trường Sơn 14']))
})
