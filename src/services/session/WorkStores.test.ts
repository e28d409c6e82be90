/*
 * Checks that a full phone still gets its work stores from the server, both in `root` and through
 * `checked`.
 */
import { expect, test } from 'vitest'
import { fillLocalStorage } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'
import { WorkStores } from './WorkStores'

test('the server’s work stores are known also to a phone without room to keep them', async () => {
  const { app, device } = await workingApp()
  const stores = app.use(WorkStores)
  const listed = app.root.ListWorkStore
  // Removed so that `checked` can't answer from the list kept earlier.
  app.$localstorage.remove('ListWorkStore')
  fillLocalStorage(device)
  await stores.InitWorkStore()
  expect(app.root.ListWorkStore).toEqual(listed)
  expect(stores.checked().map(({ StoreID }) => StoreID)).toEqual([1488])
})
