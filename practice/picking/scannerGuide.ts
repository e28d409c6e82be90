/*
 * Builds the practice guide for picking with the scanner: the steps, the codes to scan and tables
 * of the present state. Orders, products and places come from the world, so the codes and tables
 * follow its data, while the steps name some orders and places as fixed text. Some texts and the
 * voucher tables are exported for use by other guides.
 */
import { orderTable, placeCodes, productCodes, stockTable, stopCodes } from '../common/listings'
import type { Guide, Table } from '../guide/Guide'
import { Printers } from '../printing/printing'
import type { World } from '../World'
import { Output } from './output'

/** The simplest first. */
const codes = ['SC2603000102', 'SC2603000101', 'SC2603000103']

/** Steps that the guides of all order-picking tools have. */
export const whenUnsent =
  'Ứng dụng tự gửi những gì đã làm. Khi mạng chậm hay mất, hộp thoại cho biết còn phải đợi gì, rồi việc đang làm tự tiếp tục.'
/**
 * The place named here must exist in a standby area, because `createVoucher` accepts no other, and
 * the printer must be among those that `Printers` offers.
 */
export const makeVoucher =
  'Scan vị trí chờ `S01-01-01`, nhấn "TẠO PHIẾU XUẤT" rồi "Đồng ý". Chọn "Máy in kho A", nhấn "Xác nhận" rồi "OK": phiếu được in ra tệp.'
export const endOrder = 'Nhấn "KẾT THÚC LỆNH CHIA" rồi "Đồng ý": lệnh chưa kết thúc sẽ ở lại trên máy.'

export function scannerGuide(world: World): Guide {
  const { warehouse } = world
  // Going through `codes` first keeps their order, whatever the order in the world. A code without
  // an order adds nothing.
  const orders = codes.flatMap((code) => world.orders.filter((order) => order.code === code))
  const products = orders.flatMap(({ lines }) => lines).map(({ product }) => product)
  const waitingPlaces = warehouse.locations.filter(({ symbol }) => symbol.startsWith('S'))
  // The stops of the first order come before the waiting places and those of the other orders
  // after them, as the steps finish the first order before they suggest the others.
  return {
    id: 'pickingproduct',
    family: 'Lấy hàng',
    title: 'Lấy hàng theo lệnh chia',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, rồi mở "Lấy hàng theo lệnh chia".',
      'Scan lệnh chia `SC2603000102`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG".',
      'Ở mỗi điểm dừng: scan kệ mà ứng dụng nêu, scan sản phẩm, kiểm số lượng rồi nhấn "Xác nhận". Mã của từng kệ và sản phẩm có ở dưới.',
      whenUnsent,
      'Lấy xong, nhấn "OK" rồi "XUẤT HÀNG".',
      makeVoucher,
      endOrder,
      'Thử tiếp: `SC2603000101` qua ba khu vực, có hai hạn dùng trên một kệ và thiếu đường; `SC2603000103` cần nhiều hơn số tồn.',
    ],
    codes: [
      ...orders.slice(0, 1).map((order) => stopCodes(order, warehouse)),
      placeCodes('Vị trí chờ', waitingPlaces),
      ...orders.slice(1).map((order) => stopCodes(order, warehouse)),
      productCodes('Mã của mọi đơn vị: lẻ, lốc, thùng', products),
    ],
    tables: [
      ...orders.map(orderTable),
      ...voucherTables(world),
      stockTable(warehouse.stock.filter(({ product }) => products.includes(product))),
    ],
  }
}

/**
 * Reads vouchers and printed files at the moment of the call, so it has to be called again to show
 * later ones.
 */
export function voucherTables(world: World): Table[] {
  return [
    {
      title: 'Phiếu xuất',
      columns: ['Phiếu', 'Vị trí chờ', 'Nhân viên'],
      rows: world.use(Output).vouchers.map(({ code, place, userName }) => [code, place, userName]),
    },
    { title: 'Đã in', columns: ['Tệp'], rows: world.use(Printers).printed.map((file) => [file]) },
  ]
}
