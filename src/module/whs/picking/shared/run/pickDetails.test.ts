/*
 * Pins down the messages that a pick sends to the server: the goods that leave a shelf, the count
 * for the order, and the packages they go into. Names, values, notes and their order are compared
 * in full, so a renamed or moved parameter shows up here. The last two tests cover how quantities
 * and user names are written.
 */
import { expect, test } from 'vitest'
import { bareUser, param } from '@/module/whs/data/pushMessages'
import { pickLine, unit } from '@tests/support/pickLine'
import { countedForOrder, putIntoPackages, takenFromShelf } from './pickDetails'

/**
 * Turns a message's JSON into rows of name, value and note, which keep the order of the
 * parameters.
 */
const parameters = (text: string) =>
  (JSON.parse(text) as { name: string; value: unknown; notes: string }[]).map(({ name, value, notes }) => [
    name,
    value,
    notes,
  ])

test('a pick tells the server what left which shelf, and what the order got', () => {
  // The two product codes differ on purpose, so that a mix-up of the picked product and its root
  // would show.
  const line = pickLine('SC1', 5, {
    ProductID: 'P1',
    ExchangeProductID: 'P9',
    ExchangeQuantity: 12,
    LocationID: 55,
    BatchNo: null,
  })
  const terms = { user: 1001, toLocation: 3069, supporters: ',u1,', actionType: 2 }
  const move = takenFromShelf({ line, share: 2 }, terms, [param('V_BATCHNO', line.BatchNo, 'số lô')])
  expect(move).toMatchObject({
    ACTION: 'Lấy sản phẩm P1 (SC1)',
    STORENAME: 'WHS.WHS_PAPRODUCT_CHANGELOCATION',
    EXEC_TYPE: 1,
    PARAM_OUT: '',
    EXEC_MESSAGE: '',
  })
  // The shelf loses 2 × 12 = 24 of P9, with P1 as the root product. The extra parameter comes
  // last, and its null is sent and not dropped.
  expect(parameters(move.PARAM)).toEqual([
    ['V_VOUCHERCONCERN', 'SC1', 'Mã đơn hàng'],
    ['V_PRODUCTID', 'P9', 'Mã sản phẩm'],
    ['V_QUANTITY', 24, 'Tồn kho'],
    ['V_SUGGESTEDLOCATIONID', 55, 'Vị trí đề xuất'],
    ['V_SUGGESTEDQUANTITY', 24, 'Số lượng đề xuất'],
    ['V_EXPIREDDATE', null, 'Hạn sử dụng'],
    ['V_PUTAWAYUSER', 1001, 'NV lấy hàng'],
    ['V_FROMLOCATIONID', 55, 'Từ vị trí'],
    ['v_TOLOCATIONID', 3069, 'Đến vị trí'],
    ['V_ROOTPRODUCTID', 'P1', 'Mã sản phẩm gốc'],
    ['V_INVENTORYSTATUSID', 1, 'Trạng thái sản phẩm'],
    ['V_SUPPORTUSERIDLIST', ',u1,', 'DSNV hỗ trợ'],
    ['V_ACTIONTYPE', 2, 'Loại lấy hàng'],
    ['V_REASON', 0, 'Lý do xuất'],
    ['V_BATCHNO', null, 'số lô'],
  ])
  // The order is counted in the line's own terms: 2 of P1, without the factor of 12.
  expect(parameters(countedForOrder({ line, share: 2 }, 'ab12').PARAM)).toEqual([
    ['V_VOUCHERCONCERN', 'SC1', 'Mã đơn hàng'],
    ['V_PRODUCTID', 'P1', 'Mã sản phẩm'],
    ['V_PICKEDQUANTITY', 2, 'Số lượng lấy'],
    ['V_PICKEDUSER', 'ab12', 'NV lấy hàng'],
    ['V_INVENTORYSTATUSID', 1, 'Trạng thái sản phẩm'],
  ])
  // The package names its own product, P24, and takes the order, the root product and the stock
  // status from the line.
  const [box] = putIntoPackages([unit(24, 1, { BOXID: 'LOT24', PRODUCTID: 'P24' })], line, '1001')
  expect(box!.ACTION).toBe('THÊM THÙNG XANH - mã kiện: LOT24 - mã sản phẩm: P24 (SC1)')
  // Without a box code the place for it in the action stays empty, with no "undefined" in the
  // text.
  const [uncoded] = putIntoPackages([unit(24, 1, { PRODUCTID: 'P24' })], line, '1001')
  expect(uncoded!.ACTION).toBe('THÊM THÙNG XANH - mã kiện:  - mã sản phẩm: P24 (SC1)')
  expect(parameters(box!.PARAM)).toEqual([
    ['I_PACKAGENUMBER', 'LOT24', 'Mã kiện'],
    ['I_VOUCHERCONCERN', 'SC1', 'Mã đơn hàng'],
    ['I_PACKAGETYPE', 0, 'Loại kiện'],
    ['I_CREATEDUSER', '1001', 'nhân viên thao tác'],
    ['I_PRODUCTID', 'P24', 'mã sản phẩm'],
    ['I_QUANTITYUNITID', 24, 'đơn vị'],
    ['I_QUANTITY', 1, 'số lượng'],
    ['I_ROOTPRODUCTID', 'P1', 'mã sản phẩm cơ sở'],
    ['I_EXCHANGEQUANTITY', 24, 'số lượng quy đổi'],
    ['I_INVENTORYSTATUSID', 1, 'Trạng thái sản phẩm'],
  ])
})

test('weighed goods leave the shelf without a trace of their decimals', () => {
  // In floating point 3 × 0.7 gives 2.0999999999999996; the message has to say 2.1.
  const move = takenFromShelf(
    { line: pickLine('SC1', 1, { ExchangeQuantity: 3 }), share: 0.7 },
    { user: 1001, toLocation: 1, supporters: '', actionType: 2 },
  )
  expect(parameters(move.PARAM)).toContainEqual(['V_QUANTITY', 2.1, 'Tồn kho'])
})

// A name becomes a number when it is a plain whole number that reads back the same. As numbers,
// 00123 would lose its zeros, 1e3 would turn into 1000, and the twenty digits would be rounded.
test.each([
  ['1001', 1001],
  ['0', 0],
  ['00123', '00123'],
  ['ab12', 'ab12'],
  ['1e3', '1e3'],
  ['12.5', '12.5'],
  ['', ''],
  ['12345678901234567890', '12345678901234567890'],
])('the user %s travels as %j', (name, value) => {
  expect(bareUser(name)).toBe(value)
})
