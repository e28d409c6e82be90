import { checkLetter, parse } from '@/lib/locationCode'
import { feedbackTable, orderTable, productCodes, stockTable } from '../common/listings'
import { packageTable } from '../greenBoxPicking/greenBoxGuides'
import type { CodeGroup, Guide, Switch, Table } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { ServerLogs } from '../serverLog/ServerLogs'
import { identityCodeGroup } from '../supervisors/supervisors'
import { storeKindSwitch } from '../voicePicking/storeKind'
import { lockTable } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { LetterGoods, letterOrders } from './LetterGoods'
import { LetterStore, occupiedBox, storeRules, type StoreRule } from './LetterStore'

const boxes: CodeGroup = {
  title: 'Thùng xanh',
  codes: [
    ...[1, 2, 3, 4, 5, 6].map((number) => ({ code: `TXL160000${number}` })),
    { code: occupiedBox.PACKAGENUMBER, note: 'Đang dùng cho lệnh khác' },
  ],
}
const greenBoxStore = 'Loại kho ở cuối trang này phải có "Thùng xanh". Sau khi đổi một công tắc, tải lại ứng dụng.'

export function letterGuides(world: World): Guide[] {
  const goods = world.use(LetterGoods)
  const orders = world.orders.filter(({ code }) => code.startsWith(letterOrders))
  const stock = world.warehouse.stock.filter(({ product }) => goods.productFacts.has(product.id))
  const onShelves = stock.filter(({ location }) => location.area.kind === 'pick')
  const shelves = [...new Set(onShelves.map(({ location }) => location.symbol))].map((code) => ({
    code,
    note: `Chữ ${checkLetter(parse(code, world.warehouse.storeId)!)}`,
  }))
  const batches = onShelves.filter(({ product }) => product === goods.medicine).map(({ batch }) => ({ code: batch }))
  const orderCodes = { title: 'Lệnh chia', codes: orders.map(({ code }) => ({ code })) }
  const common = {
    family: 'Lấy hàng' as const,
    tables: [...orders.map(orderTable), packageTable(world), stockTable(stock), lockTable(world), ...closings(world)],
    switches: letterSwitches(world),
  }
  return [
    {
      ...common,
      id: 'voicepickingproductsymbol',
      title: 'Lấy hàng thùng xanh (chữ cái)',
      steps: [
        greenBoxStore,
        'Scan lệnh chia `SC2616000101`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG". Ở mỗi kệ chạm vào chữ cái của kệ (xem mục "Kệ" bên dưới).',
        'Quét, hoặc gõ `TXL1600001` trong màn hình camera. Thùng chỉ chứa được 16 túi nước giặt: xác nhận 12, rồi 4, "Đồng ý" đóng thùng và quét `TXL1600002` cho phần còn lại.',
        'Khi "Niêm seal thùng xanh" bật, mỗi thùng đóng lại cần hai seal, ví dụ `1000001` và `1000002`.',
        'Ở khăn mặt chỉ lấy 3, chọn lý do "Xác nhận hết tồn kệ". Cuối lượt nhấn "Bỏ qua", rồi "Hoàn tất" ở khu HB, chọn "Kho thiếu hàng" và quét mã danh tính của giám sát. Cuối cùng nhấn "KẾT THÚC LỆNH CHIA".',
        'IMEI: bật "Kho ICT" và lấy `SC2616000201`. Quét hai IMEI, rồi "Báo hết hàng" ở máy thứ ba: máy chủ gợi ý kệ khác.',
        'Ở "Kho chi nhánh" chạm vào mã kệ thay cho chữ cái. Hàng có IMEI chỉ lấy được ở đó khi "Kho ICT" cũng bật.',
        'Lô và barcode: bật "Máy chủ gợi ý", "lấy theo lô" và "quét barcode", rồi nhấn "Bắt đầu lấy hàng". Khi kết thúc, máy chủ bắt chờ hai lần.',
        '`SC2616000102` là lệnh trung chuyển: cả thùng nguyên cũng vào thùng xanh. Đơn hỏa tốc và affiliate có nút riêng khi bật loại kho đó.',
      ],
      codes: [
        orderCodes,
        { title: 'Kệ', codes: shelves },
        boxes,
        { title: 'IMEI', codes: [...goods.imeis.keys()].map((code) => ({ code })) },
        { title: 'Lô', codes: batches },
        productCodes('Barcode', [goods.plasters]),
        identityCodeGroup,
      ],
    },
    {
      ...common,
      id: 'voicepickingproductv2new',
      title: 'Lấy hàng thùng xanh (bản cũ)',
      steps: [
        greenBoxStore,
        'Scan lệnh chia `SC2616000401`, chọn khu vực rồi nhấn "ĐI LẤY HÀNG". Ở mỗi điểm dừng chạm vào mã kệ.',
        'Hàng lẻ cần một thùng xanh: quét, hoặc gõ `TXL1600006` trong màn hình camera. Trang này chỉ xác nhận đủ số lượng, hoặc "Báo hết hàng".',
        'Cuối cùng nhấn "KẾT THÚC LỆNH CHIA".',
      ],
      codes: [orderCodes, boxes, identityCodeGroup],
    },
  ]
}

/** What pickers have completed, sealed and reported. */
function closings(world: World): Table[] {
  const { completed, seals } = world.use(LetterStore)
  const symbolOf = (areaId: number) => world.warehouse.areas.find(({ id }) => id === areaId)!.symbol
  return [
    {
      title: 'Khu đã hoàn tất',
      columns: ['Lệnh chia', 'Khu vực', 'Giám sát'],
      rows: completed.map(({ order, areaId, supervisor }) => [order, symbolOf(areaId), supervisor]),
    },
    {
      title: 'Seal',
      columns: ['Lệnh chia', 'Thùng xanh', 'Seal'],
      rows: seals.map(({ order, box, codes }) => [order, box, codes]),
    },
    feedbackTable(world.received),
    world.use(ServerLogs).table,
  ]
}

export function letterSwitches(world: World): Switch[] {
  const { rules } = world.use(LetterStore)
  const { storeSettings } = world
  return [
    storeKindSwitch(world),
    ...(Object.keys(storeRules) as StoreRule[]).map((rule) =>
      toggle(storeRules[rule], rules.has(rule), (isOn) => (isOn ? rules.add(rule) : rules.delete(rule))),
    ),
    toggle('Niêm seal thùng xanh', Boolean(storeSettings.strActiveSealPackageStore), (isOn) => {
      storeSettings.strActiveSealPackageStore = isOn ? ',-1,' : ''
    }),
  ]
}
