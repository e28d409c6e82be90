/*
 * Builds the guide for online grocery picking from the current OnlineOrders state: steps, basket
 * codes, order and stock tables, and two switches. The tables only read that state, while the
 * switches write to it, setting the weight on the scale and the number of clashes with a
 * colleague. The steps count on five orders in the sequence in which OnlineOrders adds them.
 */
import { stockTable } from '../common/listings'
import type { Guide } from '../guide/Guide'
import { choice } from '../guide/switches'
import type { World } from '../World'
import { OnlineOrders } from './OnlineOrders'

/**
 * Shared with the menu entry, so that the name in the steps is the one on the menu.
 */
export const groceryTool = 'Lấy hàng GROVI Online'

export function groceryGuide(world: World): Guide {
  // Kept whole because the switches assign to its fields. A destructured grams or clashes would be
  // a mere copy, and setting it would change nothing for the routes.
  const online = world.use(OnlineOrders)
  const { orders, area } = online
  // In the order table, 8 / 4 / 4 means 8 requested, 4 picked and 4 in the basket. A product that
  // was never packed has no entry in packed and shows 0. The stock table finds this area's goods
  // by their main group, whose id is compared with the area's.
  return {
    id: 'grocery',
    family: 'Lấy hàng',
    title: groceryTool,
    steps: [
      `Đăng nhập bằng \`1001\`, mật khẩu \`1\`, rồi mở "${groceryTool}". Năm đơn dưới đây đến lần lượt.`,
      'Với mỗi đơn: nhấn "BẮT ĐẦU LẤY HÀNG" và quét một rổ mới, từ `ROL0000001` (gõ được trong màn hình camera).',
      'Nếu ứng dụng báo dữ liệu chưa được đồng bộ, chờ đến khi đồng bộ hoàn tất rồi nhấn lại.',
      'Đơn thường: nhấn "Đã lấy xong" rồi "Đồng ý".',
      'Đơn có hàng cân: nhấn "Kết nối cân", chọn "Cân quầy thịt", nhấn "Lấy cân" ở một dòng thịt, rồi "Lấy cân" cho từng gói trong ba gói.',
      'Khối lượng trên cân đặt ở cuối trang này; với "Cân đang tắt" thì gõ tay.',
      'Nhấn "Hoàn tất", giảm số hộp đậu hũ nếu muốn, rồi "Đã lấy xong" và "Đồng ý".',
      'Đơn khuyến mãi: giảm số hộp trứng, nhấn "Đã lấy xong", "Đồng ý" rồi "Xác nhận chuyển Call Center".',
      'Đơn đóng gói ngay: lấy xong, ứng dụng chuyển sang trang đóng gói. Ở đó chọn "Quản lý kho", nhấn "Vào ứng dụng" và mở lại chức năng.',
      'Đơn hết tồn: chỉ có thể quay lại bằng mũi tên. Sau đó không còn đơn nào.',
    ],
    codes: [
      { title: 'Rổ', codes: orders.map(({ purpose }, index) => ({ code: `ROL000000${index + 1}`, note: purpose })) },
    ],
    tables: [
      {
        title: 'Đơn hàng online',
        columns: ['Đơn hàng', 'Trạng thái', 'Rổ', 'Đặt / đã lấy / trong rổ', 'Đã cân (kg)'],
        rows: orders.map(({ code, purpose, status, basket = '', lines, packed, weighings }) => [
          [code, purpose],
          status,
          basket,
          lines.map(
            ({ product, requested, picked }) =>
              `${product.name}: ${requested} / ${picked} / ${packed[product.id] ?? 0}`,
          ),
          Object.values(weighings).map((packs) => packs.map(({ weight }) => weight).join(' + ')),
        ]),
      },
      stockTable(world.warehouse.stock.filter(({ product }) => product.subgroup.maingroup.id === area.id)),
    ],
    switches: [
      {
        label: 'Khối lượng trên cân (gam)',
        value: String(online.grams),
        // Switch values arrive as text: "750" becomes 750, and an empty or non-numeric entry
        // becomes 0 instead of NaN.
        set: (grams) => (online.grams = Number(grams) || 0),
      },
      choice(
        'Trùng đơn với người khác',
        { '0': 'Không', '2': 'Hai lần', '3': 'Ba lần' },
        String(online.clashes) as '0',
        (times) => (online.clashes = Number(times)),
      ),
    ],
  }
}
