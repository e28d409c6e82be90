import { orderTable, stockTable } from '../common/listings'
import { usualStore } from '../common/session'
import { WaitingLines } from '../greenBoxPicking/WaitingLines'
import type { Guide, Switch, Table } from '../guide/Guide'
import { choice, toggle } from '../guide/switches'
import { LetterGoods } from '../letterPicking/LetterGoods'
import { letterSwitches } from '../letterPicking/letterGuides'
import { voucherTables } from '../picking/scannerGuide'
import { Printers } from '../printing/printing'
import { identityCodeGroup } from '../supervisors/supervisors'
import type { World } from '../World'
import { Dispatch, dispatchRules, type DispatchRule } from './Dispatch'
import { fixedPallets } from './palletRoutes'

export function qualityGuides(world: World): Guide[] {
  const { main, sub, upstairs, pallets } = world.use(Dispatch)
  const { soap, detergent } = world.use(LetterGoods)
  const orders = world.orders.filter(({ code }) => code.startsWith('SC2617'))
  const palletCodes = new Set([...fixedPallets, ...pallets.map(({ code }) => code)])
  const lines = [
    { code: main.symbol, note: 'Line được gợi ý' },
    { code: upstairs.symbol, note: 'Line tầng trên' },
    { code: sub.symbol, note: 'Line chờ phụ' },
    { code: world.use(WaitingLines).opening.symbol, note: 'Line khai trương' },
    { code: 'S01-01-01', note: 'Vị trí chờ lên xe' },
  ]
  return [
    {
      id: 'qualitycheck',
      family: 'Lấy hàng',
      title: 'Lấy hàng thùng xanh (chữ cái): QC và xuất hàng',
      steps: [
        'Mỗi lệnh dưới đây có 2 túi nước giặt và 5 cục xà bông: lấy chúng vào một thùng xanh như ở trang "Lấy hàng thùng xanh (chữ cái)". Sau khi đổi một công tắc, tải lại ứng dụng; sau khi đổi công ty hoặc thương hiệu, đăng nhập lại.',
        'Phiếu xuất: lấy `SC2617000107`, đồng ý xuất hàng, scan `S01-01-01`, nhấn "TẠO PHIẾU XUẤT" rồi chọn máy in. `SC2617000106` thì ra khu chờ, không có phiếu.',
        'QC: chọn loại kho có line chờ, bật pallet code và lấy `SC2617000101`. Nhấn nút xuất hàng, cho giám sát duyệt phần lấy thừa, nhấn "QC" và tạo mã. Ở trang QC nhấn "Pallet đạt QC", vào lại ứng dụng, scan lại lệnh, nhấn "HOÀN TẤT QC", quét line `IL01-01-01` bằng camera rồi "XÁC NHẬN".',
        'Không QC: lấy `SC2617000102`, nhấn "Không QC", tạo mã và in tem. Khi bật line chờ phụ, có thể chuyển sang `IL01-01-02`.',
        '`SC2617000103` hỏi khu rồi cho chọn line ở hai tầng; `SC2617000104` ra line không cần phiếu; `SC2617000105` là của siêu thị khai trương.',
        'Thương hiệu 8, kho không có line chờ: giữa lượt lấy nhấn "Thùng đầy" để xuất thùng đó. Thương hiệu 1 có nút chọn máy in trên thanh tiêu đề.',
        'Đóng gói: ở công ty 1 nhấn "QC SẢN PHẨM", hoặc "Đầy pallet" giữa lượt lấy. Ở kho affiliate nhấn "Soạn hàng Affiliate" và chuyển đóng gói khi lấy xong.',
        'Kho ICT: lấy hết một lệnh rồi nhấn "XUẤT HÀNG CHO KHO ICT". Máy chủ trả lời ở lần hỏi thứ ba.',
      ],
      links: [{ text: 'Kệ, chữ cái và thùng xanh', href: '/practice/voicepickingproductsymbol' }],
      codes: [
        { title: 'Lệnh chia', codes: orders.map(({ code }) => ({ code })) },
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
  const ofStore = (label: string, field: 'CompanyID' | 'BrandID', options: Record<string, string>) =>
    choice(label, options, String(store.info?.[field] ?? usualStore[field]), (id) => {
      store.info = { ...store.info, [field]: Number(id) }
    })
  return [
    ofStore('Công ty', 'CompanyID', { [usualStore.CompanyID]: 'Thường', 1: 'Công ty 1' }),
    ofStore('Thương hiệu', 'BrandID', { [usualStore.BrandID]: 'Thường', 1: 'Thương hiệu 1', 8: 'Thương hiệu 8' }),
    ...(Object.keys(dispatchRules) as DispatchRule[]).map((rule) =>
      toggle(dispatchRules[rule], rules.has(rule), (isOn) => (isOn ? rules.add(rule) : rules.delete(rule))),
    ),
  ]
}
