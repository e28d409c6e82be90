/*
 * Takes a key-value cache of the test app from its start to its emptying. The steps share one
 * cache, so their order matters.
 */
import { testApp } from '@tests/support/testApp'
import { expect, test } from 'vitest'
import { sqlite } from './sqlite'

test('a key holds its latest value until it is removed', async () => {
  const cache = testApp().app.use(sqlite)
  expect(await cache.InitCache()).toBe(true)
  // Both writes to `store` start without waiting for each other, yet the later call has to win.
  await Promise.all([cache.AddCache('store', ''), cache.AddCache('store', 'Kho Bình Dương'), cache.AddCache('open', true)])
  expect(await cache.GetCache('store')).toEqual({ data: 'Kho Bình Dương', count: 1 })
  expect(await cache.GetAllCache()).toHaveLength(2)
  expect([await cache.RemoveCache('store'), await cache.RemoveCache('store')]).toEqual([true, false])
  expect(await cache.GetCache('store')).toBeNull()
  expect(await cache.RemoveAllCaches()).toBe(true)
  expect(await cache.GetAllCache()).toBeNull()
})
