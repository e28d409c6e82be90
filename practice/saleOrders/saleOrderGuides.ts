/*
 * Builds the written guides for the piece-picking tools from the practice world's own sale orders,
 * shelves and packages. The fixed sentences come first, then an inner function joins them with
 * scannable codes and tables read at the time of the call. Each guide gets the same login and
 * finish steps around its own, so callers pass only what lies between.
 */
import { orderTable, stockTable } from '../common/listings'
import type { Guide } from '../guide/Guide'
import type { World } from '../World'
import { freeBins, groupCode, saleOrder, SaleOrders, usedBin } from './SaleOrders'

/**
 * The keys serve both as guide ids and as menu URLs. Their order matters too, because the menu
 * numbers its entries by position.
 */
export const toolNames = {
  searchlocationpicking: 'Lấy hàng lẻ',
  searchlocationpickingpackage: 'Lấy hàng lẻ - Mới',
  searchlocationpickingpackage_ver2: 'Lấy hàng lẻ (thùng xanh)',
  searchlocationpickingpackage_ver3: 'Lấy hàng lẻ (thùng xanh) - Mới',
  searchlocationpickinglight: 'Lấy hàng lẻ Light',
}

const start = 'Nhấn "BẮT ĐẦU ĐI LẤY HÀNG", chọn khu vực rồi nhấn "CHỌN".'
/**
 * For the green bin tools, where some areas may already be chosen when the list opens.
 */
const startInZones = 'Nhấn "BẮT ĐẦU ĐI LẤY HÀNG", chọn thêm khu nào chưa được chọn sẵn rồi nhấn "CHỌN".'
const atShelf = 'Ở mỗi điểm dừng: scan kệ (nếu vẫn ở kệ đó thì không cần), sản phẩm, rồi'
const byOrder = `${atShelf} mã đơn hàng mà ứng dụng nêu, và nhấn "Xác nhận".`
const byBin = `${atShelf} thùng xanh mà ứng dụng nêu, và nhấn "Xác nhận".`
/**
 * A function because each guide names its own bin.
 */
const intoBin = (bin: string) => `Chạm vào hình mã QR, rồi quét hoặc gõ thùng xanh \`${bin}\`.`
const fullBin = (bin: string) =>
  `Trước khi xác nhận, có thể cuộn xuống, nhấn "Đầy thùng, quét thùng xanh mới" và quét \`${bin}\`.`
/**
 * Appended by guide() itself, so it must not be repeated in the steps passed to it.
 */
const finish = 'Lấy xong, nhấn "HOÀN TẤT LẤY HÀNG" rồi "Đồng ý".'

export function saleOrderGuides(world: World): Guide[] {
  const sales = world.use(SaleOrders)
  // Joins the order code, a fixed "-1-" and the area letters: order 1 has goods in areas M and N,
  // so it ends in "-1-M,N". The code must name an existing order, as the first match is used
  // unchecked.
  const barcode = (code: string) => `${code}-1-${sales.zonesOf(sales.named(code)[0]!)}`
  // Keeps the stock of this area's products. For other products areaOf finds nothing and returns
  // undefined in spite of its type, and that is what the filter relies on.
  const stock = world.warehouse.stock.filter(({ product }) => sales.areaOf(product))
  // Keyed by location, so the two biscuit batches on M01-01-02 give one shelf code and one product
  // code. Locations that aren't for picking are left out here but stay in the stock table.
  const shelves = new Map(
    stock.filter(({ location }) => location.area.kind === 'pick').map(({ location, product }) => [location, product]),
  )

  // The numbers are those that saleOrder takes, and steps holds only the tool's own instructions.
  // Whatever is passed as first, such as bins or the group code, is listed between the orders and
  // the shelves, near the order in which things are scanned.
  function guide(id: keyof typeof toolNames, numbers: number[], steps: string[], first: Guide['codes'] = []): Guide {
    // Turns 7 into the code ending in 107 and then into its order. A number without an order adds
    // nothing.
    const orders = numbers.flatMap((number) => sales.named(saleOrder(number)))
    return {
      id,
      family: 'Lấy hàng',
      title: toolNames[id],
      steps: [`Đăng nhập bằng \`1001\`, mật khẩu \`1\`, rồi mở "${toolNames[id]}".`, ...steps, finish],
      codes: [
        { title: 'Đơn hàng', codes: orders.map(({ code }) => ({ code: barcode(code) })) },
        ...first,
        {
          title: 'Kệ và sản phẩm trên kệ',
          codes: [...shelves].flatMap(([{ symbol }, { name, packs }]) => [
            { code: symbol, note: 'Kệ' },
            { code: packs[0]!.lot, note: name },
          ]),
        },
      ],
      tables: [
        ...orders.map((order) => ({ ...orderTable(order), title: `Đơn hàng ${order.code}` })),
        {
          title: 'Trong kiện và thùng xanh',
          columns: ['Kiện', 'Đơn hàng', 'Sản phẩm', 'Số lượng'],
          rows: sales.packed.map(({ number, order, product, quantity }) => [number, order, product.name, quantity]),
        },
        { title: 'Người lấy', columns: ['Đơn hàng', 'Nhân viên'], rows: [...sales.pickers] },
        stockTable(stock),
      ],
    }
  }

  // A bin holds one order, so the two guides share none.
  const [first, second, third, fourth, fifth] = freeBins as [string, string, string, string, string]
  // The used bin is listed with the free ones because one guide has the reader scan it to resume
  // order 7.
  const bins = [{ title: 'Thùng xanh', codes: [...freeBins, usedBin].map((code) => ({ code })) }]
  // Kept apart from the list below because it alone gets a link, added when the guides are
  // returned. Its one group code stands for orders 11, 12 and 13.
  const lights = guide(
    'searchlocationpickinglight',
    [11, 12, 13],
    [
      'Mở "Bộ đèn" (liên kết ở dưới) trong một cửa sổ khác của cùng trình duyệt, rồi nhấn "KẾT NỐI" trong ứng dụng.',
      `Scan \`${groupCode}\`: ba đơn hàng nhận ba đèn. Nhấn từng đèn đang sáng để xác nhận.`,
      start,
      'Ở mỗi điểm dừng: scan sản phẩm. Đèn của các đơn hàng sáng lên với số lượng (P: thùng, L: lốc); nhấn từng đèn.',
      'Thử mất kết nối ở một điểm dừng: nhấn "Rút dây" ở bộ đèn, đóng thông báo, scan sản phẩm và đóng thông báo lần nữa.',
      'Nhấn "Cắm dây", rồi "TÁI KẾT NỐI": đèn sáng lại, cả các đèn hỏi xác nhận đơn hàng. Nhấn từng đèn.',
    ],
    [{ title: 'Mã của ba đơn hàng', codes: [{ code: groupCode }] }],
  )
  // No two guides share an order: 1 to 3, 4, 7 and 8, 5 and 6, then 11 to 13. Picking along one
  // guide therefore leaves the orders of the others open, though they draw on the same shelves.
  // Orders 5 and 6 must stay the ones assigned to user 1001.
  return [
    guide(
      'searchlocationpicking',
      [1, 2, 3],
      [
        `Scan \`${saleOrder(1)}\`, rồi \`${saleOrder(2)}\`: đơn này đang do 1002 lấy, nhấn "XÁC NHẬN".`,
        `Nếu scan thêm \`${saleOrder(3)}\`, ứng dụng báo thiếu tồn và không cho đi lấy: xóa đơn này bằng hình thùng rác.`,
        start,
        byOrder + ' Có thể nhập số lượng ít hơn.',
        'Bánh quy có hai hạn dùng trên một kệ: phần còn lại được lấy ở lần nhấn "CHỌN" sau.',
      ],
    ),
    guide('searchlocationpickingpackage', [4], [`Scan \`${saleOrder(4)}\`.`, start, byOrder]),
    guide(
      'searchlocationpickingpackage_ver2',
      [8, 7],
      [
        `Scan \`${barcode(saleOrder(8))}\`.`,
        intoBin(first),
        `Scan thùng \`${usedBin}\`: đơn hàng đang lấy dở trong thùng này được thêm vào.`,
        startInZones,
        byBin,
        fullBin(second),
      ],
      bins,
    ),
    guide(
      'searchlocationpickingpackage_ver3',
      [5, 6],
      [
        'Chọn một đơn hàng được gán.',
        intoBin(third),
        `Chọn tiếp đơn hàng kia, với thùng \`${fourth}\`, hoặc nhấn "Bỏ qua".`,
        startInZones,
        byBin,
        fullBin(fifth),
      ],
      bins,
    ),
    { ...lights, links: [{ text: 'Bộ đèn', href: '/practice/lights' }] },
  ]
}
