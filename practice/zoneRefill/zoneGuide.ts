/*
 * Builds the help page for refilling by zone from the world as it is at the call. Steps are fixed
 * text; codes and tables come from the stock and from `Zones`. The switches write straight into
 * `Zones`, where the routes read their settings at each request, so they work without a restart.
 */
import { shelfLabels } from '../common/listings'
import type { Guide } from '../guide/Guide'
import { choice, toggle } from '../guide/switches'
import { listings } from '../replenishment/refillGuides'
import type { World } from '../World'
import { returnAnswers, Zones } from './Zones'

export function zoneGuide(world: World): Guide {
  const { storeId, locations, stock } = world.warehouse
  const zones = world.use(Zones)
  const { codes, tables } = listings(world, [[storeId, zones.processes]])
  // Serves the shelf labels and also the lookup of a pallet's shelf below, which expects every
  // shelf in `zones.pallets` to be in this list.
  const reserve = locations.filter(({ area }) => area === zones.reserve)
  // The code that proves the goods: for a process by batch, the batch of the first stock row with
  // its product, otherwise the IMEI. A process with neither drops out, so the kettle is listed
  // with its IMEI and the sesame oil isn't listed here.
  const ownCodes = zones.processes.flatMap(({ product, imei, byBatch }) => {
    const code = byBatch ? stock.find((row) => row.product === product)?.batch : imei
    return code ? { code, note: product.name } : []
  })
  return {
    id: 'addproductlocationinventoryalphabetnew',
    family: 'Châm hàng',
    title: 'Châm hàng Alphabet mới',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng Alphabet mới", nhấn "BẮT ĐẦU CHÂM HÀNG", chọn "Dầu và giấm" rồi nhấn "ĐI CHÂM HÀNG".',
      'Chọn chữ cái của kệ dự trữ (ghi dưới mã kệ ở trang này), scan dầu mè rồi nhấn "CHÂM HÀNG".',
      'Chọn chữ cái của kệ châm. Nếu sửa số lượng, chọn lý do, nhấn "ĐỒNG Ý" rồi xác nhận lần nữa.',
      'Pallet còn hàng thì trả về kệ được gợi ý: chọn chữ cái của kệ đó.',
      'Sau mỗi sản phẩm phải chọn lại khu. Giấm gạo ở kệ không có chữ cái: scan sản phẩm, nhấn "CHÂM HÀNG", scan kệ châm `U-DEM`.',
      '"Hàng mát theo lô": scan mã lô thay cho sản phẩm, hoặc kiểm kệ: nhấn "BỎ QUA SẢN PHẨM NÀY", "Sửa xóa lượng", nhập số lượng, "Cập nhật" rồi "XÁC NHẬN KIỂM KỆ".',
      'Mở lại màn hình, nhấn "CHÂM HÀNG KỆ ƯU TIÊN" và chọn "Điện gia dụng". Với ấm siêu tốc, scan sản phẩm rồi IMEI.',
      'Ở kệ châm, chọn chữ cái rồi scan IMEI lần nữa; hoặc nhấn "QUAY LẠI" rồi scan pin tiểu trên cùng pallet.',
      '"GỢI Ý CHÂM HÀNG KỆ ƯU TIÊN" thêm bóng đèn vào khu của ấm siêu tốc.',
      'Hai công tắc đầu có hiệu lực khi mở lại màn hình hoặc sau mỗi sản phẩm.',
    ],
    codes: [
      ...codes,
      { title: 'Mã lô và IMEI', codes: ownCodes },
      shelfLabels('Kệ trả pallet', reserve, storeId),
      {
        title: 'Pallet cố định',
        codes: [...zones.pallets].map(([id, code]) => ({ code, note: reserve.find((one) => one.id === id)!.symbol })),
      },
    ],
    tables: [
      ...tables,
      {
        title: 'Lý do điều chỉnh',
        columns: ['Loại', 'Nội dung'],
        rows: zones.feedback.map(({ category, content }) => [category, content]),
      },
    ],
    switches: [
      toggle('Một nút bắt đầu cho mọi kệ', zones.isMerged, (isOn) => (zones.isMerged = isOn)),
      toggle('Pallet cố định', zones.hasFixedPallets, (isOn) => (zones.hasFixedPallets = isOn)),
      toggle('Ghi nhận trực tiếp', zones.isOnline, (isOn) => (zones.isOnline = isOn)),
      toggle('Từ chối lần ghi nhận trực tiếp tới', zones.refusesNext, (isOn) => (zones.refusesNext = isOn)),
      choice('Gợi ý trả pallet', returnAnswers, zones.returnAnswer, (answer) => (zones.returnAnswer = answer)),
      {
        label: 'Tuổi của gợi ý (phút)',
        value: String(zones.age),
        // The input is text: "15" dates suggestions 15 minutes back, while an empty or unreadable
        // entry counts as 0.
        set: (minutes) => (zones.age = Number(minutes) || 0),
      },
    ],
  }
}
