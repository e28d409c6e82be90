/*
 * Writes the help pages for wholesale picking: what to do, which codes to scan, and tables of how
 * the work stands. The steps are fixed text, while codes and tables are read from the world when a
 * guide is built, so a later booking shows only in a guide built after it. Two guides serve three
 * tools, as the last step of the first one covers "Lấy hàng sỉ (chẵn)".
 */
import { feedbackTable, productCodes, shelfLabels, stockTable } from '../common/listings'
import type { Guide, Table } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { Printers } from '../printing/printing'
import { atEachStop, lockTable } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { DivisionPapers } from './paperRoutes'
import { extraKey, PickingCodes } from './PickingCodes'

const signIn = 'Đăng nhập bằng `1001`, mật khẩu `1`, rồi mở'
/**
 * The picking codes of the guide by area, with their notes. They choose its shelves, its scan
 * codes and its quantity tables, but the steps name the same codes as plain text and must be
 * changed along with them. Keys like these are listed in ascending order, wherever they are
 * written.
 */
const kinds = { '2623002': 'Hàng lẻ, chia đèn', '2623003': 'Hàng chẵn, chia đèn', '2623004': 'Hàng chẵn, chia giấy' }

export function wholesaleGuides(world: World): Guide[] {
  return [bySubGroup(world), byArea(world)]
}

/**
 * The code stands in the steps, the code list and the call of `tables`; all three have to agree.
 */
function bySubGroup(world: World): Guide {
  return {
    id: 'pickingmultiproduct',
    family: 'Lấy hàng',
    title: 'Lấy hàng sỉ',
    steps: [
      `${signIn} "Lấy hàng sỉ".`,
      'Quét picking code `2623001`, chạm vào "Sỉ: đồ uống", chọn các nhóm hàng rồi nhấn "ĐI LẤY HÀNG". Nhóm hóa phẩm đang do 1002 lấy.',
      atEachStop + ' Lấy thiếu thì sửa số lượng; "Bỏ qua" để lại cho lần sau.',
      'Lấy xong, nhấn "Kết thúc" rồi "Đồng ý" ở từng nhóm hàng của mình.',
      '"Lấy hàng sỉ (chẵn)" chỉ dẫn đến hàng nguyên thùng: quét cùng mã và lấy nhóm "Mì, miến" trong "Sỉ: đồ khô", rồi kết thúc nhóm như trên.',
    ],
    codes: [{ title: 'Picking code', codes: [{ code: '2623001', note: 'Theo nhóm hàng' }] }],
    tables: tables(world, ['2623001']),
  }
}

function byArea(world: World): Guide {
  const codes = world.use(PickingCodes)
  // The orders' goods may lie on reserve shelves too. Only pick shelves are kept, because the
  // labels and product codes made from this list are for the shelves where the steps send the
  // picker.
  const stock = stockOf(world, Object.keys(kinds)).filter(({ location }) => location.area.kind === 'pick')
  const { records } = world.use(DivisionPapers)
  return {
    id: 'pickingmultiproduct_v2_odd',
    family: 'Lấy hàng',
    title: 'Lấy hàng sỉ theo khu vực',
    steps: [
      `${signIn} "Lấy hàng sỉ theo khu vực".`,
      'Quét `2623002`, chọn khu O và P rồi nhấn "ĐI LẤY HÀNG". Đừng chọn "TẤT CẢ": khu PB đang do 1002 giữ.',
      'Ở mỗi kệ: chọn chữ của kệ (có ở dưới), kiểm số lượng rồi nhấn "Xác nhận". Sữa đậu nành cần 24, được lấy đến 28.',
      'Lấy thiếu thì ứng dụng hỏi lý do: giữ lý do đã chọn sẵn hoặc đổi, rồi nhấn "Đồng ý".',
      'Sau đó danh sách khu cho biết số SKU còn lại.',
      '"KIỂM TRA ĐỒNG BỘ DỮ LIỆU LẤY HÀNG" mở camera: quét hoặc gõ `SYNC`.',
      '"Hoàn tất" trả một khu; "HOÀN TẤT LẤY HÀNG" rồi "Đồng ý" trả tất cả.',
      'Lấy `2623004` như trên. Giấy chia mở ra sau mỗi lần lấy: nhấn "Chọn máy in", chọn "Máy in kho A", "Xác nhận" rồi "In giấy chia".',
      'In xong, nhấn "Tiếp tục đi lấy hàng". Ở danh sách khu, "IN GIẤY CHIA" để in lại.',
      'Lấy `2623003` như trên, xem "THÔNG TIN LẤY HÀNG SỈ" rồi nhấn "CHIA HÀNG": ứng dụng chuyển sang trang online, ở đó không cần làm gì.',
    ],
    codes: [
      { title: 'Picking code', codes: Object.entries(kinds).map(([code, note]) => ({ code, note })) },
      { title: 'Điểm đồng bộ', codes: [{ code: 'SYNC' }] },
      shelfLabels(
        'Kệ',
        stock.map(({ location }) => location),
        world.warehouse.storeId,
      ),
      productCodes(
        'Sản phẩm, để in giấy chia',
        stock.map(({ product }) => product),
      ),
    ],
    tables: [
      ...tables(world, Object.keys(kinds)),
      feedbackTable(world.received),
      {
        title: 'Giấy chia',
        columns: ['Lệnh chia', 'Sản phẩm', 'Số lượng chia', 'Lần in'],
        rows: records.map((one) => [
          one.VoucherConcern,
          one.ProductName,
          one.DividedQuantity,
          one.IsPrintNew ? 'Lần đầu' : 'In lại',
        ]),
      },
      { title: 'Đã in', columns: ['Tệp'], rows: world.use(Printers).printed.map((file) => [file]) },
    ],
    switches: [
      toggle('Được lấy thêm 20% thùng', codes.allowsOverPick, (isOn) => (codes.allowsOverPick = isOn)),
      world.use(Printers).boxSwitch,
    ],
  }
}

/**
 * One table for each picking code, then the locks and the stock behind all the codes together. A
 * code that `PickingCodes` can't find would fail at `.orders`.
 */
function tables(world: World, shown: string[]): Table[] {
  const codes = world.use(PickingCodes)
  // Each order line becomes a row, so orders with 2 and 3 lines give 5 rows. Extras are kept apart
  // from the lines, under the key of order and product that the booking uses too; a line without
  // one shows 0.
  const quantities = shown.map((pickingCode) => ({
    title: `Picking code ${pickingCode}`,
    columns: ['Lệnh chia', 'Sản phẩm', 'Cần lấy', 'Đã lấy', 'Chia thêm'],
    rows: codes
      .find(pickingCode)
      .orders.flatMap(({ code, lines }) =>
        lines.map(({ product, requested, picked }) => [
          code,
          product.name,
          requested,
          picked,
          codes.extras.get(extraKey(code, product.id)) ?? 0,
        ]),
      ),
  }))
  return [...quantities, lockTable(world), stockTable(stockOf(world, shown))]
}

function stockOf(world: World, shown: string[]) {
  const lines = shown.flatMap((code) => world.use(PickingCodes).find(code).orders).flatMap((order) => order.lines)
  // Products are compared as objects, not by id. Going through the stock rather than the lines
  // lists a shelf row once, even when several orders want its product, and keeps rows whose
  // quantity has come down to 0.
  return world.warehouse.stock.filter(({ product }) => lines.some((line) => line.product === product))
}
