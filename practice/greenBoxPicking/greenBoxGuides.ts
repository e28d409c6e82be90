/*
 * Builds the guides of the three voice tools that pick into packages, and the table of what lies
 * in which package. Steps that several tools share are constants or small functions, so their
 * wording stays the same. The steps name fixed orders, boxes and quantities, which have to agree
 * with the orders prepared for this area. The waiting lines' codes and the package table are read
 * from the world whenever the guides are built.
 */
import type { CodeGroup, Guide, Table } from '../guide/Guide'
import { endOrder, whenUnsent } from '../picking/scannerGuide'
import { storeKindStep } from '../voicePicking/storeKind'
import { atEachStop, voiceGuide } from '../voicePicking/voiceGuides'
import type { World } from '../World'
import { Packages } from './Packages'
import { WaitingLines } from './WaitingLines'

/**
 * The prefix has room for one digit: 5 gives TXL0000005, while 10 would make the code one
 * character longer.
 */
const boxes: CodeGroup = {
  title: 'Thùng xanh',
  codes: [1, 2, 3, 4, 5].map((number) => ({ code: `TXL000000${number}` })),
}
/**
 * For the two tools that bring goods to a standby location. The third ends at a waiting line and
 * uses atTheLine instead.
 */
const toStandby = 'Lấy xong, nhấn "ĐƯA RA KHU CHỜ", scan vị trí chờ `S01-01-01`, nhấn "XÁC NHẬN" rồi "Đồng ý".'

export const atTheLine =
  'Line chỉ quét được bằng camera: nhấn nút quét cạnh ô của line, quét hoặc gõ mã line, rồi nhấn "XÁC NHẬN" và "Đồng ý".'

export function boxStep(code: string): string {
  return `Hàng lẻ cần một thùng xanh: nhấn "Quét thùng xanh để bỏ sản phẩm vào", rồi quét hoặc gõ \`${code}\` trong màn hình camera.`
}

export function greenBoxGuides(world: World): Guide[] {
  // The symbols come from the locations themselves, so the codes to scan follow WaitingLines. The
  // steps below, however, spell out EL01-01-01 and EL01-01-03 and have to be changed by hand.
  const { suggested, other, opening } = world.use(WaitingLines)
  const lines = [
    { code: suggested.symbol, note: 'Line được gợi ý' },
    { code: other.symbol, note: 'Line khác' },
    { code: opening.symbol, note: 'Line khai trương' },
  ]
  // One table serves all three guides, so each also shows packages that were filled with the other
  // tools.
  const tables = [packageTable(world)]
  return [
    voiceGuide(world, '0003', {
      id: 'voicepickingproductv2',
      title: 'Lấy hàng theo lệnh chia Voice (THÙNG XANH)',
      steps: [
        storeKindStep('greenBox'),
        'Scan hai lệnh chia `SC2612000301` và `SC2612000302`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        boxStep('TXL0000001'),
        'Ở sữa chua sửa số lượng thành 6 rồi xác nhận. Nhấn "Quét thùng xanh mới", "Đồng ý", quét `TXL0000002` rồi xác nhận 2 hũ còn lại.',
        whenUnsent,
        toStandby,
        endOrder,
        'Thử tiếp: `SC2612000303` của siêu thị khác, với thùng `TXL0000003`, được xuất bằng phiếu sau "HOÀN TẤT LẤY VÀ XUẤT HÀNG".',
      ],
      codes: [boxes],
      tables,
    }),
    voiceGuide(world, '0004', {
      id: 'pickingmultiproductvoice',
      title: 'Lấy hàng nhiều lệnh chia Voice',
      steps: [
        'Scan hai lệnh chia `SC2612000401` và `SC2612000402`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG".',
        atEachStop,
        'Bánh quy của hai lệnh được lấy một lần: 10 hộp, mỗi lệnh nhận 5 hộp.',
        whenUnsent,
        toStandby,
        endOrder,
      ],
      tables,
    }),
    voiceGuide(world, '0005', {
      id: 'voicepickingproductv3',
      title: 'Lấy hàng sỉ Voice (lẻ)',
      steps: [
        storeKindStep('testLine'),
        'Scan lệnh chia `SC2612000501`, chọn "TẤT CẢ" rồi nhấn "ĐI LẤY HÀNG". Hàng nguyên thùng không được lấy ở đây.',
        atEachStop,
        boxStep('TXL0000004'),
        whenUnsent,
        'Lấy xong, nhấn "XUẤT HÀNG VÀ ĐƯA RA LINE CHỜ". Line được gợi ý là `EL01-01-01`.',
        atTheLine,
        'Chọn "Máy in kho A" và nhấn "Xác nhận".',
        endOrder,
        'Thử tiếp: `SC2612000502` của siêu thị khai trương, với thùng `TXL0000005` và line `EL01-01-03`.',
        '`SC2617000103` hỏi khu chờ trước: chọn "Khu IL", line là `IL01-01-01`.',
      ],
      codes: [boxes, { title: 'Line chờ', codes: lines }],
      tables,
    }),
  ]
}

/**
 * One row per parcel, so a box with two products takes two rows. Parcels with an empty number,
 * picked without a package, are left out.
 */
export function packageTable(world: World): Table {
  const { locations, products } = world.warehouse
  const packages = world.use(Packages)
  // Goes from number to package id, from there to the location id in places, and then to the
  // location. The id is one more than the index of the first parcel with that number: a box first
  // used by the second parcel has id 2. Before the package has left there is no entry in places,
  // so no location is found and the cell stays empty.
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
