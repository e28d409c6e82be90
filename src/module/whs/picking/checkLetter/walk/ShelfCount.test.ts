import { expect, test } from 'vitest'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { serverStock } from '@tests/support/serverStock'

test('a count to 0 never overtakes the picks from its shelf, which the server would then refuse', async () => {
  const { app, world, device, filling, shelfCount, goPicking, confirm, push, asked } = await letterPicker()
  await goPicking('SC2616000101')
  await filling.scanBarcodeBox('TXL1600001')
  await confirm()

  app.root.IsOnline = false
  await shelfCount.StockCountQuantity()
  expect(asked('StockCountProductInLocation')).toEqual([])
  expect(device.alerts).toEqual([
    expect.stringMatching(/^Kiểm kê sản phẩm Nước giặt 3 kg \(.*\) trên kệ H01-01-01\/1488 không thành công/),
  ])

  app.root.IsOnline = true
  await shelfCount.StockCountQuantity()
  await push()
  expect(asked('StockCountProductInLocation')).toHaveLength(1)
  expect(serverStock(world, 'Nước giặt 3 kg')['X01-01-01']).toBe(12)
})
