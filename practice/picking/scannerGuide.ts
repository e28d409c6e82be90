import { orderTable, placeCodes, productCodes } from '../common/listings'
import type { Guide } from '../guide/Guide'
import { Printers } from '../printing/printing'
import type { World } from '../World'
import { Output } from './output'

export function scannerGuide(world: World): Guide {
  const { warehouse } = world
  const orders = world.orders.filter(({ code }) => code.startsWith('SC26030001'))
  const products = orders.flatMap(({ lines }) => lines).map(({ product }) => product)
  const shelves = warehouse.stock.filter(
    ({ location, product }) => location.area.kind === 'pick' && products.includes(product),
  )
  return {
    id: 'pickingproduct',
    family: 'Lấy hàng',
    title: 'Lấy hàng theo lệnh chia',
    steps: [
      'Scan lệnh chia `SC2603000102`, chọn khu vực rồi nhấn "ĐI LẤY HÀNG".',
      'Ở mỗi điểm dừng: scan vị trí, scan sản phẩm, nhấn "Xác nhận".',
      'Nhấn "XUẤT HÀNG", scan vị trí chờ `S01-01-01` rồi nhấn "TẠO PHIẾU XUẤT".',
    ],
    codes: [
      {
        title: 'Lệnh chia',
        codes: orders.map(({ code, storeId }) => ({ code, note: world.stores.get(storeId)!.name })),
      },
      placeCodes(
        'Kệ',
        shelves.map(({ location }) => location),
      ),
      productCodes('Sản phẩm', products),
      placeCodes(
        'Vị trí chờ',
        warehouse.locations.filter(({ area }) => area.kind === 'standby'),
      ),
    ],
    tables: [
      ...orders.map(orderTable),
      {
        title: 'Phiếu xuất',
        columns: ['Phiếu', 'Vị trí chờ'],
        rows: world.use(Output).vouchers.map(({ code, place }) => [code, place]),
      },
      { title: 'Đã in', columns: ['Tệp'], rows: world.use(Printers).printed.map((file) => [file]) },
    ],
  }
}
