/*
 * Runs GetConfig with different store choices and server replies, and checks the alert, the page
 * it leads to and whether the store is known to pick into boxes. Undefined means that this was
 * never settled, while a refusal sets it to false.
 */
import { expect, test } from 'vitest'
import { WorkStores } from '@/services/session/WorkStores'
import { workingApp } from '@tests/support/workingApp'
import { ScreenSettings } from './ScreenSettings'

test.for([
  ['one store', 1, undefined, undefined, true, []],
  ['no store', 0, undefined, 'Vui lòng chọn kho làm việc', undefined, ['/home']],
  ['a spoilt list', 'spoilt', undefined, 'Đã xảy ra lỗi khi lấy danh sách kho', undefined, ['/home']],
  ['two stores', 2, undefined, 'Chỉ chọn 1 kho', undefined, ['/whs']],
  ['a refusal', 1, () => ({ IsError: true, Message: 'Chưa khai báo' }), 'Chưa khai báo', false, []],
  ['no answer', 1, () => new Response('', { status: 500 }), 'Kiểm tra lại kết nối mạng', undefined, ['/home']],
] as const)('the start with %s', async ([, stores, reply, text, picksIntoBoxes, pages]) => {
  const { app, device, visited } = await workingApp({
    instead: (url) => (url.endsWith('GetConfigPickingProductSymbol') ? reply?.() : undefined),
  })
  // The number ticks that many stores from the front; 'spoilt' becomes NaN, which ticks none.
  app.root.ListWorkStore = [1488, 1522].map((StoreID, place) => ({
    StoreID,
    StoreName: '',
    Checked: place < Number(stores),
  }))
  app.use(WorkStores).save()
  // Comes after save(), so that GetConfig finds the cut-off JSON and not the saved list.
  if (stores === 'spoilt') app.$localstorage.setObject('ListWorkStore', '[{')
  const config = new ScreenSettings(app)
  await config.GetConfig()
  expect(device.alerts).toEqual(text ? [expect.stringContaining(text)] : [])
  expect([config.isStorePackageTool, visited]).toEqual([picksIntoBoxes, pages])
})
