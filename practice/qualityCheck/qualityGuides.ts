/*
 * Builds the guide page for this practice: its steps, the codes to scan, tables of what has
 * happened and switches for the store. Codes and tables are read from the world when the guide is
 * built, so a later call shows new pallets, approvals and history. The switches write back into
 * the rules of Dispatch and the store's info, which the routes read on their next call.
 */
import { orderTable, stockTable } from '../common/listings'
import { usualStore } from '../common/session'
import { atTheLine } from '../greenBoxPicking/greenBoxGuides'
import { WaitingLines } from '../greenBoxPicking/WaitingLines'
import type { Guide, Switch, Table } from '../guide/Guide'
import { choice, toggle } from '../guide/switches'
import { LetterGoods } from '../letterPicking/LetterGoods'
import { letterSwitches } from '../letterPicking/letterGuides'
import { makeVoucher, voucherTables, whenUnsent } from '../picking/scannerGuide'
import { Printers } from '../printing/printing'
import { identityCodeGroup } from '../supervisors/supervisors'
import { storeKindStep } from '../voicePicking/storeKind'
import type { World } from '../World'
import { Dispatch, dispatchRules, type DispatchRule } from './Dispatch'
import { fixedPallets } from './palletRoutes'

export function qualityGuides(world: World): Guide[] {
  const { main, sub, upstairs, pallets } = world.use(Dispatch)
  const { soap, detergent } = world.use(LetterGoods)
  // Orders are chosen by their prefix, so an order added under another prefix would get neither a
  // code, a box nor a table here.
  const orders = world.orders.filter(({ code }) => code.startsWith('SC2617'))
  // A box serves one order until it has been put somewhere.
  const boxes = orders.map(({ code }) => ({ code: 'TXL17' + code.slice(-5), note: `Cho lệnh ${code}` }))
  // A fixed pallet in use is in both lists, perhaps several times; the set keeps each code once,
  // with the fixed ones first.
  const palletCodes = new Set([...fixedPallets, ...pallets.map(({ code }) => code)])
  const lines = [
    { code: main.symbol, note: 'Line được gợi ý' },
    { code: upstairs.symbol, note: 'Line tầng trên' },
    { code: sub.symbol, note: 'Line chờ phụ' },
    { code: world.use(WaitingLines).opening.symbol, note: 'Line khai trương' },
    { code: 'S01-01-01', note: 'Vị trí chờ lên xe' },
  ]
  // The steps name orders, boxes and lines as plain text. Changing the orders in qualityCheck or
  // the waiting-line area in Dispatch means changing the sentences too, or trainees scan codes
  // that do not fit. Their order matters as well: switches set in one step stay on for the next
  // until a step turns them off.
  return [
    {
      id: 'qualitycheck',
      family: 'Lấy hàng',
      title: 'Lấy hàng thùng xanh (chữ cái): QC và xuất hàng',
      steps: [
        storeKindStep('greenBox'),
        'Mở "Lấy hàng thùng xanh (chữ cái)". Mỗi lệnh: scan, chọn "TẤT CẢ", "ĐI LẤY HÀNG", chạm chữ R, quét thùng, "Xác nhận", chạm chữ S, "Xác nhận".',
        'Mỗi lệnh có thùng riêng (xem mục "Thùng xanh" bên dưới). Xong mỗi lệnh, nhấn "KẾT THÚC LỆNH CHIA" rồi "Đồng ý".',
        whenUnsent,
        'Phiếu xuất: lấy `SC2617000107` và "Đồng ý" xuất hàng.',
        makeVoucher,
        'Khu chờ, không có phiếu: lấy `SC2617000106`, "Đồng ý" xuất hàng, scan `S01-01-01`, nhấn "XÁC NHẬN" rồi "Đồng ý".',
        'QC: chọn loại kho "Thùng xanh và line chờ", bật "Xuất hàng bằng pallet code" và "Line chờ phụ", tải lại ứng dụng rồi lấy `SC2617000101`.',
        'Nhấn "XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ". Lệnh bị lấy thừa: quét mã danh tính của giám sát rồi nhấn "Xác nhận lấy thừa sản phẩm".',
        'Nhấn "QC" rồi "TẠO MỚI VÀ IN MÃ PALLET CODE". Trang QC tự mở: nhấn "Pallet đạt QC" rồi "Vào ứng dụng".',
        'Mở lại chức năng, scan lại lệnh và nhấn "HOÀN TẤT QC". Line được gợi ý là `IL01-01-01`.',
        atTheLine + ' Sau đó in phiếu như trên.',
        'Không QC: lấy `SC2617000102`, xuất hàng, nhấn "Không QC", tạo mã và in tem. Nhấn "CHUYỂN LINE CHỜ PHỤ" để ra line `IL01-01-02`.',
        '`SC2617000103` hỏi khu trước, rồi cho chọn line ở hai tầng: `IL01-01-01` hoặc `IL01-02-01`.',
        'Tắt pallet code và tải lại: `SC2617000104` ra line `IL01-01-01` không cần phiếu; `SC2617000105` của siêu thị khai trương ra line `EL01-01-03`.',
        'Các mục sau cần loại kho "Thùng xanh".',
        'Sau khi đổi công ty hoặc thương hiệu, đăng xuất ở trang `/online` rồi đăng nhập lại; xong mỗi mục, đặt lại như cũ.',
        'Thương hiệu 8 xuất hàng không scan vị trí chờ: lấy `SC2617000108`. Ở xà bông nhấn "Thùng đầy", tạo và in phiếu cho thùng đó, rồi quét `TXL1700199` và lấy tiếp.',
        'Công ty 1: lấy `SC2617000109`, nhấn "QC SẢN PHẨM", "Không QC", tạo mã và in tem: pallet sang đóng gói. Giữa lượt lấy có nút "Đầy pallet".',
        'Bật "Kho ICT" và tải lại: lấy `SC2617000110`, "Bỏ qua" câu hỏi xuất hàng rồi nhấn "XUẤT HÀNG CHO KHO ICT". Chọn máy in nếu được hỏi; in xong, nhấn "Hoàn tất in".',
        'Thương hiệu 1 có nút chọn máy in trên thanh tiêu đề.',
      ],
      links: [{ text: 'Kệ, chữ cái và thùng xanh', href: '/practice/voicepickingproductsymbol' }],
      codes: [
        { title: 'Lệnh chia', codes: orders.map(({ code }) => ({ code })) },
        { title: 'Thùng xanh', codes: boxes },
        { title: 'Line chờ', codes: lines },
        { title: 'Pallet', codes: [...palletCodes].map((code) => ({ code })) },
        identityCodeGroup,
      ],
      tables: [
        ...records(world),
        ...voucherTables(world),
        stockTable(world.warehouse.stock.filter(({ product }) => product === soap || product === detergent)),
        ...orders.map(orderTable),
      ],
      switches: [...switches(world), world.use(Printers).boxSwitch, ...letterSwitches(world)],
    },
  ]
}

/**
 * Shows what Dispatch has recorded. A pallet's check and place stay blank until they are known,
 * and approvals show only their text, not the id they are kept under.
 */
function records(world: World): Table[] {
  const { pallets, approvals, history } = world.use(Dispatch)
  return [
    {
      title: 'Pallet',
      columns: ['Pallet', 'Lệnh chia', 'QC', 'Vị trí'],
      rows: pallets.map(({ code, order, hasPassed, place }) => [
        code,
        order,
        hasPassed ? 'Đạt' : '',
        place?.symbol ?? '',
      ]),
    },
    { title: 'Lấy thừa đã duyệt', columns: ['Nội dung'], rows: [...approvals.values()].map((content) => [content]) },
    {
      title: 'Lịch sử',
      columns: ['Việc', 'Chi tiết'],
      rows: history.map(({ strAction, listParameters }) => [strAction, listParameters]),
    },
  ]
}

function switches(world: World): Switch[] {
  const { rules } = world.use(Dispatch)
  const store = world.stores.get(world.warehouse.storeId)!
  // Makes a choice for one field of the store's info. The store's own value is preselected, or the
  // usual one where it has none; it becomes text because option keys are text, and is turned back
  // into a number when chosen.
  const ofStore = (label: string, field: 'CompanyID' | 'BrandID', options: Record<string, string>) =>
    choice(label, options, String(store.info?.[field] ?? usualStore[field]), (id) => {
      // The spread keeps the other fields, so choosing brand 8 leaves company 1 in force.
      store.info = { ...store.info, [field]: Number(id) }
    })
  // The usual ids serve as keys beside the special ones, so they must differ from 1, and for
  // brands from 8 too, or the later label would replace the usual one. The toggles come from
  // dispatchRules, so a rule added there gets its switch without a change here.
  return [
    ofStore('Công ty', 'CompanyID', { [usualStore.CompanyID]: 'Thường', 1: 'Công ty 1' }),
    ofStore('Thương hiệu', 'BrandID', { [usualStore.BrandID]: 'Thường', 1: 'Thương hiệu 1', 8: 'Thương hiệu 8' }),
    ...(Object.keys(dispatchRules) as DispatchRule[]).map((rule) =>
      toggle(dispatchRules[rule], rules.has(rule), (isOn) => (isOn ? rules.add(rule) : rules.delete(rule))),
    ),
  ]
}
