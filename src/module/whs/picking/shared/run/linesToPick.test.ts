/*
 * Takes `linesToPick` through its three outcomes on one database: lines found, nothing left, and a
 * table that can't be read. The alerts and questions gathered on the way are compared at the end.
 */
import { expect, test } from 'vitest'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import { openDatabase } from '@tests/support/openDatabase'
import { pickLine } from '@tests/support/pickLine'
import { testApp } from '@tests/support/testApp'
import { linesToPick } from './linesToPick'

test('lines that are left to pick are found on the device; without them the picker reads why', async () => {
  const { app, device } = testApp()
  device.answers = [2]
  const sql = await openDatabase(app)
  // SC1 carries a trailing blank, which `linesToPick` trims from the order it asks for; the line
  // is found all the same. SC2 is fully picked, 3 of 3, so asking for it alone gives null.
  const lines = [pickLine('SC1 ', 5), pickLine('SC2', 3, { PickedQuantity: 3 })].map((line): SuggestedProduct => ({
    ...line,
    LocationSymbol: 'A01-01-01',
    PickingStoreID: 1488,
  }))
  await app.use(PickingTables).InsertAllocatedProduct(lines)
  await app.use(PickingTables).UpdateSuggestedLocation(lines)
  expect((await linesToPick(app, ['SC1 ', 'SC2']))!.map(({ InstockQuantity }) => InstockQuantity)).toEqual([5])
  expect(await linesToPick(app, ['SC2'])).toBeNull()
  // Without its table the read rejects, which leads to the other alert and the offer to renew the
  // data.
  await sql.executeSql('DROP TABLE WHS_ALLOCATEDPRODUCT_GET', [])
  expect(await linesToPick(app, ['SC1'])).toBeNull()
  expect(device.alerts).toEqual([
    'Không còn sản phẩm nào cần đi lấy trong những khu vực đang chọn.',
    'Load danh sách sản phẩm để đi lấy thất bại',
  ])
  // One question in all: having nothing left to pick doesn't ask any. The failure's own text
  // stands behind the fixed words.
  expect(device.questions).toEqual([
    expect.stringMatching(
      /^Lỗi DB nên lấy danh sách sản phẩm không được! Xác nhận khởi động lại dữ liệu\.\{.*no such table/,
    ),
  ])
})
