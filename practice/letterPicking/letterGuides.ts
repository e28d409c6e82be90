/*
 * Builds the two guides for picking with check letters, from the goods, orders and stock that the
 * world holds at the time of the call. Both pages share one set of tables and switches and differ
 * in their steps and codes. The switches write to the store's rules and settings, which stay as
 * they are until switched again, so a trial on one page also affects the other.
 */
import { checkLetter, parse } from '@/lib/locationCode'
import { feedbackTable, orderTable, productCodes, stockTable } from '../common/listings'
import { boxStep, packageTable } from '../greenBoxPicking/greenBoxGuides'
import type { CodeGroup, Guide, Switch, Table } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { endOrder, makeVoucher, voucherTables, whenUnsent } from '../picking/scannerGuide'
import { ServerLogs } from '../serverLog/ServerLogs'
import { identityCodeGroup } from '../supervisors/supervisors'
import { openStep, storeKindStep, storeKindSwitch } from '../voicePicking/storeKind'
import { lockTable } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { LetterGoods, letterOrders } from './LetterGoods'
import { LetterStore, occupiedBox, storeRules, type StoreRule } from './LetterStore'

/**
 * The steps of both guides together use each of the first eight boxes in one trial only, so that
 * no trial meets a box filled in another. The ninth is the one occupied by a different order.
 */
const boxes: CodeGroup = {
  title: 'Thùng xanh',
  codes: [
    ...[1, 2, 3, 4, 5, 6, 7, 8].map((number) => ({ code: `TXL160000${number}` })),
    { code: occupiedBox.PACKAGENUMBER, note: 'Đang dùng cho lệnh khác' },
  ],
}
/**
 * Rules stay on after a trial, which is why the reader is told to put each switch back before the
 * next one.
 */
const eachTrial =
  'Các mục sau độc lập với nhau: bật công tắc của mục rồi tải lại ứng dụng; xong thì kết thúc lệnh và đặt lại công tắc như cũ.'

export function letterGuides(world: World): Guide[] {
  const goods = world.use(LetterGoods)
  // Orders belong to this tool by the start of their code alone. One that is created with another
  // prefix would be missing from the tables and the codes.
  const orders = world.orders.filter(({ code }) => code.startsWith(letterOrders))
  // Takes the stock of this tool's products wherever it lies, for the table. The codes to scan
  // come from the narrower `onShelves`, which keeps pick areas only.
  const stock = world.warehouse.stock.filter(({ product }) => goods.productFacts.has(product.id))
  const onShelves = stock.filter(({ location }) => location.area.kind === 'pick')
  // Several stocks can share a shelf, as the two batches of medicine on HB01-01-02 do, so the set
  // lists each shelf once. The note gives the letter to tap; it is computed from the parsed code,
  // which therefore has to be a valid one for this store.
  const shelves = [...new Set(onShelves.map(({ location }) => location.symbol))].map((code) => ({
    code,
    note: `Chữ ${checkLetter(parse(code, world.warehouse.storeId)!)}`,
  }))
  // One code for each stock of the medicine on a pick shelf, so the two batches give two codes.
  const batches = onShelves.filter(({ product }) => product === goods.medicine).map(({ batch }) => ({ code: batch }))
  const orderCodes = { title: 'Lệnh chia', codes: orders.map(({ code }) => ({ code })) }
  // Spread into both guides. The tables show every order of the tool, whichever page is open.
  const common = {
    family: 'Lấy hàng' as const,
    tables: [...orders.map(orderTable), packageTable(world), stockTable(stock), lockTable(world), ...closings(world)],
    switches: letterSwitches(world),
  }
  // The codes and amounts in the steps are fixed text and don't follow the goods. A change to
  // packs, orders or shelves has to be carried over by hand: the 16 bags of the first box, for
  // example, are confirmed as one pack of 12 and then 4 single ones.
  return [
    {
      ...common,
      id: 'voicepickingproductsymbol',
      title: 'Lấy hàng thùng xanh (chữ cái)',
      steps: [
        openStep('Lấy hàng thùng xanh (chữ cái)'),
        storeKindStep('greenBox'),
        'Scan lệnh chia `SC2616000101`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG". Ở mỗi kệ chạm vào chữ cái của kệ (xem mục "Kệ" bên dưới).',
        boxStep('TXL1600001'),
        'Thùng chỉ chứa 16 túi nước giặt: nhấn "Xác nhận" cho 12 túi, rồi 4 túi, "Đồng ý" đóng thùng và quét `TXL1600002` cho phần còn lại.',
        'Xác nhận xà bông. Ở khăn mặt sửa số lượng thành 3, nhấn "Xác nhận", chọn lý do "Xác nhận hết tồn kệ" rồi "Đồng ý".',
        whenUnsent,
        'Khi được hỏi có xuất hàng không, nhấn "Bỏ qua". Nhấn "Hoàn tất" ở khu HB, rồi "Kho thiếu hàng, hoàn tất khu để lấy đơn khác".',
        'Nhấn "Quét mã danh tính", quét hoặc dán mã của giám sát (xem bên dưới) rồi nhấn "Xác nhận hoàn tất khu".',
        endOrder,
        eachTrial,
        'IMEI: bật "Kho ICT", lấy `SC2616000201` vào `TXL1600003`. Scan hai IMEI mà ứng dụng nêu; ở máy thứ ba nhấn "Báo hết hàng", "XÁC NHẬN HẾT TỒN".',
        'Máy chủ gợi ý kệ khác: quét lại thùng, lấy máy ở đó, nhấn "Bỏ qua", "KẾT THÚC LỆNH CHIA" rồi "Đồng ý". Ở "Kho chi nhánh" chạm vào mã kệ thay cho chữ cái.',
        'Seal: bật "Niêm seal thùng xanh", lấy lệnh trung chuyển `SC2616000102` vào `TXL1600004`: cả thùng nguyên cũng vào thùng xanh.',
        '"Đồng ý" xuất hàng, scan hai seal `1000001` và `1000002` rồi nhấn "Niêm seal": danh sách xuất hàng mở ra.',
        makeVoucher,
        endOrder,
        'Lô và barcode: bật "Máy chủ gợi ý", "lấy theo lô" và "quét barcode", nhấn "Bắt đầu lấy hàng" và lấy vào `TXL1600005`.',
        'Ở siro nhấn nút quét cạnh số lô và quét `L120`; ở băng cá nhân scan barcode bên dưới. Khi kết thúc lệnh, máy chủ bắt chờ vài giây.',
        'Hỏa tốc: bật "Máy chủ gợi ý" và "Kho thương mại điện tử", nhấn "Soạn hàng hỏa tốc", lấy vào `TXL1600007` rồi "Đồng ý" chuyển đóng gói.',
        'Affiliate: bật "Kho affiliate", nhấn "Soạn hàng Affiliate", lấy vào `TXL1600008` rồi "Đồng ý" chuyển đóng gói.',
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
        openStep('Lấy hàng thùng xanh (bản cũ)'),
        storeKindStep('greenBox'),
        'Scan lệnh chia `SC2616000401`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG". Ở mỗi điểm dừng chạm vào mã kệ, rồi nhấn "Xác nhận".',
        boxStep('TXL1600006'),
        'Trang này chỉ xác nhận đủ số lượng, hoặc "Báo hết hàng".',
        whenUnsent,
        'Khi được hỏi có xuất hàng không, nhấn "Đồng ý".',
        makeVoucher,
        endOrder,
      ],
      codes: [orderCodes, boxes, identityCodeGroup],
    },
  ]
}

/** What pickers have completed, sealed, output and reported. */
function closings(world: World): Table[] {
  // Read anew at each call, so reloading the page shows what has been closed since. An area that
  // needed no supervisor has an empty last cell.
  const { completed, seals } = world.use(LetterStore)
  // Expects each completed area to exist in the warehouse; an unknown id would throw and take the
  // whole page with it.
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
    ...voucherTables(world),
    feedbackTable(world.received),
    world.use(ServerLogs).table,
  ]
}

/**
 * Makes a toggle for each entry of `storeRules`, in the order written there, so a new rule gets
 * its switch without a change here. Each toggle adds to or deletes from the one shared set, which
 * allocations read when they are made.
 */
export function letterSwitches(world: World): Switch[] {
  const { rules } = world.use(LetterStore)
  const { storeSettings } = world
  return [
    storeKindSwitch(world),
    ...(Object.keys(storeRules) as StoreRule[]).map((rule) =>
      toggle(storeRules[rule], rules.has(rule), (isOn) => (isOn ? rules.add(rule) : rules.delete(rule))),
    ),
    toggle('Niêm seal thùng xanh', Boolean(storeSettings.strActiveSealPackageStore), (isOn) => {
      // Unlike the rules, this one lives in the world's store settings as text. Any text that
      // isn't empty shows the switch as on, and switching it on replaces that text.
      storeSettings.strActiveSealPackageStore = isOn ? ',-1,' : ''
    }),
  ]
}
