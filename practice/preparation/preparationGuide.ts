/*
 * Builds the guide for preparing kits and returns, with steps, codes, tables and a switch from the
 * printers. Most codes are taken from `Requests` and the warehouse, so they fit the data of this
 * world, and the tables show the state at the time of the call.
 */
import { productCodes, shelfLabels, stockTable } from '../common/listings'
import type { Guide } from '../guide/Guide'
import { Printers } from '../printing/printing'
import { lockTable } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { Requests } from './Requests'

/**
 * Used for the guide's title, the first step and the menu entry, so that the name in the
 * instructions is the one on the screen.
 */
export const preparationTool = 'Soạn hàng'

export function preparationGuide(world: World): Guide {
  const { combos, returns, requests, imeis, kitArea, returnAreas } = world.use(Requests)
  const { stock, locations, storeId } = world.warehouse
  const printers = world.use(Printers)
  // Compared with the id of a product's main group, so the stock table picks goods by their group
  // and not by the shelf where they lie.
  const areaIds = [kitArea, ...returnAreas].map(({ id }) => id)
  // The steps take the first combo and the first IMEI; maps keep the order of insertion, so
  // reordering them in `Requests` changes what the user is told to type. In the table of requests,
  // cancelled is tested first because a cancelled request keeps its status of 1. Otherwise the
  // status minus 1 is the index of the label: 1 gives 'Mới tạo' and 3 gives 'Hoàn tất'.
  return {
    id: 'preparation',
    family: 'Lấy hàng',
    title: preparationTool,
    steps: [
      `Đăng nhập bằng \`1001\`, mật khẩu \`1\`, rồi mở "${preparationTool}".`,
      `Giỏ quà: chọn "Soạn giỏ quà", "Tạo mới", nhập \`${[...combos.keys()][0]!.id}\`, chỉnh số lượng rồi nhấn "Xem nguyên vật liệu".`,
      'Nhấn "Lấy hàng", rồi "Sản phẩm tiếp theo" ở từng dòng. Lấy thiếu thì nhập lại mã sản phẩm để lấy phần còn lại.',
      'Cuối cùng nhấn "Hoàn tất". Có thể làm lại với giỏ Phú Quý: giỏ này có một nguyên liệu hết tồn.',
      'Xuất trả: chọn "Xuất trả nhà cung cấp", mở đơn `XT2624000201`, chọn "Tất cả" rồi "Lấy hàng".',
      `Ở mỗi kệ chọn chữ của kệ (bên dưới) rồi nhấn "Sản phẩm tiếp theo". Điện thoại cần IMEI \`${[...imeis.values()][0]}\`.`,
      'Nhấn "Hoàn tất lấy hàng". Nhấn "In mã xuất trả", chọn "Máy in kho A", "Xác nhận", rồi nhấn "In mã xuất trả" lần nữa để in.',
      'Đơn `XT2624000202`: khu TA hết tồn, khu TB đang do 1002 lấy.',
    ],
    codes: [
      productCodes('Combo', [...combos.keys()]),
      productCodes(
        'Nguyên liệu',
        [...combos.values()].flat().map(([product]) => product),
      ),
      { title: 'Đơn xuất trả', codes: returns.map(({ code, supplier }) => ({ code, note: supplier })) },
      shelfLabels(
        'Kệ xuất trả',
        locations.filter(({ area }) => returnAreas.includes(area)),
        storeId,
      ),
      { title: 'IMEI', codes: [...imeis.values()].map((code) => ({ code })) },
    ],
    tables: [
      {
        title: 'Yêu cầu lấy hàng',
        columns: ['Mã', 'Trạng thái', 'Đã lấy / cần lấy'],
        rows: requests.map(({ code, status, isCancelled, lines }) => [
          code,
          isCancelled ? 'Đã hủy' : ['Mới tạo', 'Đang soạn', 'Hoàn tất'][status - 1]!,
          lines.map(({ product, picked, requested }) => `${product.name}: ${picked} / ${requested}`),
        ]),
      },
      lockTable(world),
      stockTable(stock.filter(({ product }) => areaIds.includes(product.subgroup.maingroup.id))),
      { title: 'Đã in', columns: ['Tệp'], rows: printers.printed.map((file) => [file]) },
    ],
    switches: [printers.boxSwitch],
  }
}
