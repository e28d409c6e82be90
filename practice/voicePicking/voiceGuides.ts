/*
 * Builds the help pages of the two voice tools out of the world as it stands when they are asked
 * for. `voiceGuides` gives each tool its own steps and tables, and `voiceGuide` wraps these in
 * what both share: the sign-in step, the orders of the tool's series, waiting places, stock and
 * the switch for the kind of store. The lock and skip tables read the same `Locks` and
 * `SkipReports` that the routes change, and the two actions of the online page empty them.
 */
import { orderTable, placeCodes, stockTable } from '../common/listings'
import type { Guide, Table } from '../guide/Guide'
import { action } from '../guide/switches'
import { endOrder, makeVoucher, voucherTables, whenUnsent } from '../picking/scannerGuide'
import type { World } from '../World'
import { Locks } from './Locks'
import { SkipReports } from './SkipReports'
import { openStep, storeKindStep, storeKindSwitch } from './storeKind'
import { VoiceGoods, voiceOrders } from './VoiceGoods'

export const atEachStop = 'Ở mỗi điểm dừng: nghe tên kệ, chạm vào mã kệ khi đã đến, nghe sản phẩm rồi nhấn "Xác nhận".'

/** The page of a voice tool whose orders go on with `series`; what `own` has is added to what they all show. */
export function voiceGuide(world: World, series: string, own: Omit<Guide, 'family'>): Guide {
  const { warehouse, stores } = world
  const { near, far } = world.use(VoiceGoods)
  // Series 0001 takes in the orders numbered 000101 and 000102, series 0002 the one numbered
  // 000201.
  const orders = world.orders.filter(({ code }) => code.startsWith(voiceOrders + series))
  // Areas are compared as objects, so `near` and `far` must be the very ones that the stock rows
  // point to. The list only picks products: the stock table below shows their rows in other areas
  // too.
  const products = warehouse.stock
    .filter(({ location }) => [near, far].includes(location.area))
    .map((row) => row.product)
  const standby = warehouse.locations.filter(({ symbol }) => symbol.startsWith('S01-'))
  // `own` is spread first because the lists below already contain its steps, codes, tables and
  // switches; spread last, it would replace the shared entries.
  return {
    ...own,
    family: 'Lấy hàng',
    steps: [openStep(own.title), ...own.steps],
    codes: [
      { title: 'Lệnh chia', codes: orders.map(({ code, storeId }) => ({ code, note: stores.get(storeId)!.name })) },
      ...(own.codes ?? []),
      placeCodes('Vị trí chờ', standby),
    ],
    tables: [
      ...orders.map(orderTable),
      ...(own.tables ?? []),
      stockTable(warehouse.stock.filter(({ product }) => products.includes(product))),
      ...voucherTables(world),
    ],
    switches: [storeKindSwitch(world), ...(own.switches ?? [])],
  }
}

export function voiceGuides(world: World): Guide[] {
  // The object is handed on, not its list, because clearing the reports puts a new array in
  // `reports`.
  const skips = world.use(SkipReports)
  return [
    voiceGuide(world, '0001', {
      id: 'voicepickingproduct',
      title: 'Lấy hàng theo lệnh chia Voice',
      steps: [
        storeKindStep('plain'),
        'Scan hai lệnh chia `SC2612000101` và `SC2612000102`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        '"Bỏ qua" ở sản phẩm sẽ hỏi lý do; sai barcode hoặc sai quy đổi cần ghi chú và hình chụp.',
        whenUnsent,
        'Lấy xong, nhấn "XUẤT HÀNG".',
        makeVoucher,
        endOrder,
      ],
      tables: [skipTable(skips)],
    }),
    voiceGuide(world, '0002', {
      id: 'voicepickingproductonline',
      title: 'Lấy hàng theo lệnh chia Voice - Online',
      steps: [
        storeKindStep('plain'),
        'Scan lệnh chia `SC2612000201`. Khu EB đang có người lấy: chọn khu E rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        whenUnsent,
        'Nhấn "Báo hết hàng" ở bánh quy: máy chủ gợi ý một kệ khác. Lấy bánh ở đó, rồi "Đồng ý" xuất hàng.',
        makeVoucher,
        'Nhấn "KẾT THÚC LẤY HÀNG VÀ XÓA LỆNH CHIA" rồi "Đồng ý".',
      ],
      tables: [lockTable(world), skipTable(skips)],
      switches: [
        action('Kệ đã báo hết hàng không được gợi ý nữa', 'Xóa các báo cáo', () => (skips.reports = [])),
        action('Khu vực đang có người lấy', 'Mở khóa tất cả', () => (world.use(Locks).held = [])),
      ],
    }),
  ]
}

export function lockTable(world: World): Table {
  // Sub-groups of wholesale orders are locked in the same list, under ids such as 2321 that belong
  // to no area. Those show as the bare number.
  const symbolOf = (areaId: number) => world.warehouse.areas.find(({ id }) => id === areaId)?.symbol ?? areaId
  return {
    title: 'Khu vực đang khóa',
    columns: ['Lệnh chia', 'Khu vực', 'Nhân viên'],
    rows: world.use(Locks).held.map(({ order, areaId, holder }) => [order, symbolOf(areaId), holder.UserName]),
  }
}

function skipTable({ reports }: SkipReports): Table {
  // The last cell is a list without its empty parts: a note with a picture gives two entries,
  // neither gives none.
  return {
    title: 'Báo cáo bỏ qua',
    columns: ['Sản phẩm', 'Lý do', 'Số lượng', 'Ghi chú'],
    rows: reports.map(({ ProductID, ErrorType, Quantity, Note, ImageData }) => [
      ProductID,
      ErrorType,
      Quantity,
      [Note ?? '', ImageData ? 'Có hình' : ''].filter(Boolean),
    ]),
  }
}
