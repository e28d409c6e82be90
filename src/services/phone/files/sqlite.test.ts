import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { IData } from './IData'
import { sqlite } from './sqlite'

test('a key holds its latest value until it is removed', async () => {
  const cache = testApp().app.use(sqlite)
  expect(await cache.InitCache()).toBe(true)
  await Promise.all([
    cache.AddCache('store', ''),
    cache.AddCache('store', 'Kho Bình Dương'),
    cache.AddCache('open', true),
  ])
  expect(await cache.GetCache('store')).toEqual({ data: 'Kho Bình Dương', count: 1 })
  expect(await cache.GetAllCache()).toHaveLength(2)
  expect([await cache.RemoveCache('store'), await cache.RemoveCache('store')]).toEqual([true, false])
  expect(await cache.GetCache('store')).toBeNull()
  expect(await cache.RemoveAllCaches()).toBe(true)
  expect(await cache.GetAllCache()).toBeNull()
})

test('statements run on the database that was opened first, apart from the cache', async () => {
  const { app } = testApp()
  const data = app.use(IData)
  data.ConnectTo('Other')
  data.Connect()
  await data.ExecStoreNonQuery('CREATE TABLE note (text)')
  await app.use(sqlite).InitCache()
  expect(await data.ExecStoreToObject('SELECT name FROM sqlite_schema')).toEqual([{ name: 'note' }])
  expect([await data.ExecStoreToObject('SELECT'), await data.ExecStoreNonQuery('DELETE FROM nothing')]).toEqual([
    null,
    null,
  ])
})
