/*
 * Builds the guides for the three ways of refilling by line. One inner helper writes the sign-in
 * and area steps that they share, adds the steps of each tool, and merges in listings made from
 * the needs of its area. Those needs come from `ShelfLines`, so the texts and that practice data
 * depend on each other.
 */
import type { Guide } from '../guide/Guide'
import { listings } from '../replenishment/refillGuides'
import type { World } from '../World'
import { ShelfLines } from './ShelfLines'

export function lineGuides(world: World): Guide[] {
  // `area` is both shown to the reader and compared with the area names in `ShelfLines`. It has to
  // be spelled exactly alike, or no need passes the filter. `title` is quoted in the first step,
  // so it should equal the name in the menu.
  const guide = (id: string, title: string, area: string, steps: string[]): Guide => ({
    id,
    family: 'Châm hàng',
    title,
    steps: [
      `Đăng nhập bằng \`1001\`, mật khẩu \`1\`, mở "${title}" rồi nhấn "BẮT ĐẦU CHÂM HÀNG".`,
      `Chọn khu "${area}", nhấn "ĐI CHÂM HÀNG", chọn dãy đầu tiên rồi nhấn lần nữa.`,
      ...steps,
    ],
    ...listings(world, [
      [world.warehouse.storeId, world.use(ShelfLines).needs.filter(({ shelf }) => shelf.area.name === area)],
    ]),
  })
  // The steps name shelves and amounts from `ShelfLines`, so a change there has to be made here
  // too. In the dairy, for example, the target of 10 less the 4 put first leaves the 6 that are
  // suggested again, and `KD01` is the buffer shelf that `suggestions` derives from `KB01-01-01`.
  return [
    guide('addproductlocationnew', 'Châm hàng theo dãy', 'Gia vị theo dãy', [
      'Scan muối hột rồi nhấn "LẤY THÊM SẢN PHẨM": tương đen đi cùng kệ đệm và có hai hạn sử dụng. Scan rồi nhấn "CHÂM HÀNG".',
      'Chọn một sản phẩm, nhấn "ĐÃ CHỌN XONG" rồi "Scan vị trí châm", quét (hoặc gõ) kệ đệm `K01-01`.',
      'Nhấn "XÁC NHẬN CHÂM HÀNG", trả pallet rồi nhấn "ĐÃ XONG". Châm sản phẩm còn lại như vậy.',
      'Với tiêu sọ, nhấn "BỎ QUA SẢN PHẨM NÀY", nhập số lượng còn trên kệ dự trữ, nhấn "XÁC NHẬN KIỂM KỆ" rồi "ĐÃ XONG".',
      'Dãy K02 có đường phèn ở hai trạng thái: mỗi trạng thái được lấy riêng. Kệ đệm của dãy là `K02-01`.',
    ]),
    guide('addproductlocationinventory', 'Châm hàng kệ đệm', 'Sữa qua kệ đệm', [
      'Scan sữa bắp, sửa số lượng thành 4 rồi nhấn "CHÂM HÀNG". Nhấn "Scan vị trí châm", quét (hoặc gõ) kệ đệm `KD01`.',
      'Nhấn "XÁC NHẬN CHÂM HÀNG", trả pallet rồi nhấn "ĐÃ XONG".',
      'Lốc sữa mè đen có cùng mã với lốc sữa bắp: scan mã lốc, chọn đúng sản phẩm, nhấn "Xác nhận" rồi châm như trên.',
      'Hết dãy, chọn lại KB01: 6 hộp sữa bắp còn thiếu được gợi ý lại. Ở dãy KB02, châm sữa gạo vào kệ đệm `KD02`.',
    ]),
    guide('addproductlocationinventoryalphabet', 'Châm hàng Alphabet', 'Bột và bún khô', [
      'Chọn chữ cái của kệ dự trữ (ghi dưới mã kệ ở trang này), scan bún gạo lứt rồi nhấn "CHÂM HÀNG".',
      'Chọn chữ cái của kệ châm, kiểm số thùng rồi xác nhận. Chọn miến dong trên cùng pallet, nhấn "ĐÃ CHỌN XONG" và châm như vậy.',
      'Phần bún còn lại được gộp vào `L02-02-03`: chọn chữ cái của kệ đó.',
      'Với bột bánh xèo, chọn chữ cái, nhấn "BỎ QUA SẢN PHẨM NÀY", "Sửa xóa lượng", nhập 3 bao, "Cập nhật" rồi "XÁC NHẬN KIỂM KỆ".',
      'Kệ vẫn còn hàng: scan bột bánh xèo và châm. Với bột sắn dây, nhấn "BỎ QUA SẢN PHẨM NÀY", "Xóa khỏi kệ" rồi "Đồng ý".',
      'Dãy KC không có chữ cái: lấy bánh tráng, nhấn "Scan vị trí châm", quét (hoặc gõ) `KC-DEM`. Kệ này chỉ nhận một quy cách.',
    ]),
  ]
}
