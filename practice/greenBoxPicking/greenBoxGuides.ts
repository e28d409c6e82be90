import type { CodeGroup, Guide, Table } from '../guide/Guide'
import { atEachStop, voiceGuide } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { Packages } from './Packages'
import { WaitingLines } from './WaitingLines'

const boxes: CodeGroup = {
  title: 'Thùng xanh',
  codes: ['TXL0000001', 'TXL0000002', 'TXL0000003'].map((code) => ({ code })),
}
const toStandby = 'Nhấn "ĐƯA RA KHU CHỜ", scan vị trí chờ `S01-01-01`, nhấn "XÁC NHẬN" rồi "Đồng ý".'

export function greenBoxGuides(world: World): Guide[] {
  const { suggested, other, opening } = world.use(WaitingLines)
  const lines = [
    { code: suggested.symbol, note: 'Line được gợi ý' },
    { code: other.symbol, note: 'Line khác' },
    { code: opening.symbol, note: 'Line khai trương' },
  ]
  const tables = [packageTable(world)]
  return [
    voiceGuide(world, '0003', {
      id: 'voicepickingproductv2',
      title: 'Lấy hàng theo lệnh chia Voice (THÙNG XANH)',
      steps: [
        'Loại kho ở cuối trang này phải có "Thùng xanh".',
        'Scan hai lệnh chia `SC2612000301` và `SC2612000302`, chọn khu vực rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        'Hàng lẻ cần một thùng xanh: quét, hoặc gõ `TXL0000001` trong màn hình camera.',
        'Ở sữa chua chỉ xác nhận 6, nhấn "Quét thùng xanh mới", quét `TXL0000002` rồi xác nhận 2 hũ còn lại.',
        toStandby,
        'Lệnh `SC2612000303` của siêu thị khác thì được xuất bằng phiếu.',
      ],
      codes: [boxes],
      tables,
    }),
    voiceGuide(world, '0004', {
      id: 'pickingmultiproductvoice',
      title: 'Lấy hàng nhiều lệnh chia Voice',
      steps: [
        'Scan hai lệnh chia `SC2612000401` và `SC2612000402`, chọn khu vực rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        toStandby,
      ],
      tables,
    }),
    voiceGuide(world, '0005', {
      id: 'voicepickingproductv3',
      title: 'Lấy hàng sỉ Voice (lẻ)',
      steps: [
        'Ở cuối trang này chọn loại kho "Thùng xanh và line chờ", rồi tải lại ứng dụng.',
        'Scan lệnh chia `SC2612000501`, chọn khu vực rồi nhấn "ĐI LẤY HÀNG". Hàng nguyên thùng không được lấy ở đây.',
        atEachStop,
        'Hàng lẻ cần một thùng xanh: quét, hoặc gõ `TXL0000003` trong màn hình camera.',
        'Chọn lại khu vực, nhấn "XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ", quét line `EL01-01-01` bằng camera rồi nhấn "XÁC NHẬN".',
        'Kết thúc lệnh, rồi làm lại với `SC2612000502` của siêu thị khai trương và line `EL01-01-03`.',
      ],
      codes: [boxes, { title: 'Line chờ', codes: lines }],
      tables,
    }),
  ]
}

export function packageTable(world: World): Table {
  const { locations, products } = world.warehouse
  const packages = world.use(Packages)
  const placeOf = (number: string) => locations.find(({ id }) => id === packages.places.get(packages.idOf(number)))
  return {
    title: 'Kiện hàng',
    columns: ['Kiện', 'Hàng', 'Số lượng', 'Đã ra vị trí'],
    rows: packages.parcels
      .filter(({ number }) => number)
      .map(({ number, order, productId, quantity }) => [
        number,
        [products.find(({ id }) => id === productId)!.name, order],
        quantity,
        placeOf(number)?.symbol ?? '',
      ]),
  }
}
