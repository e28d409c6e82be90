/*
 * Builds the instructions for three delivery exercises, with the codes to type and tables of what
 * the server knows so far. Each call reads the shared Deliveries state, so the tables are as fresh
 * as the call. The evidence is split by its order number: records for orders go into one table,
 * home warranty records into another, and evidenceTable formats both.
 */
import { formatMoney } from '@/lib/money'
import type { Guide, Table } from '../guide/Guide'
import { toggle } from '../guide/switches'
import type { World } from '../World'
import { Deliveries, type Evidence } from './Deliveries'
import { photoPath } from './evidenceRoutes'
import { codeOf, driver, manager, outsideOrder } from './sampleDeliveries'
import { statusOf } from './statuses'

const family = 'Giao hàng'
const signIn = (user: string) => `Đăng nhập \`${user}\` (mật khẩu 1) ở siêu thị 501`
const upload = { text: 'Trang gửi hình của ứng dụng online', href: '/online/#/delivery-offline' }

/**
 * The sample codes are picked by length: codeOf(1) has 15 characters, codeOf(2) and codeOf(3) have
 * 17. The camera exercise lists only 2 and 3, because its step says that 15 characters aren't
 * accepted there. codeOf(96) lies beyond the 16 sample deliveries, so a search for it finds
 * nothing.
 */
export function guides(world: World): Guide[] {
  const state = world.use(Deliveries)
  // A warranty record carries the number 0 instead of an order code. The comparison is strict, so
  // a code held as text never counts as warranty.
  const isWarranty = ({ record }: Evidence) => record.SaleOrderID === 0
  // Shared by the first two guides, since a record doesn't tell which of the two exercises
  // produced it.
  const received = evidenceTable(state.evidence.filter((evidence) => !isWarranty(evidence)))
  // In the order table type 41 wins over the status, because a transfer changes only the type and
  // the status would still read as new. The debt is amount minus paid and may be negative: 890,000
  // less 900,000 gives -10,000. The switch writes isDown into the shared state, which the portal's
  // reads test on each request.
  return [
    {
      id: 'deliverylist',
      family,
      title: 'Danh sách giao hàng',
      steps: [
        `Quản lý: ${signIn(manager)}, mở menu phải, chọn "Danh sách giao hàng".`,
        `Tìm \`${codeOf(1)}\`: đơn tự mở. Thông báo (hình chuông) cũng mở đơn này.`,
        `Nhấn ô "Nhập mã, tên nhân viên", gõ \`tài\` hoặc \`${driver}\`, chạm vào ${driver} trong danh sách, rồi nhấn "Thêm".`,
        `Người giao: mở menu trái, "Đăng xuất". ${signIn(driver)} và mở cùng danh sách. Từ đây có thể tắt mạng.`,
        'Đánh dấu "Chọn" ở các đơn sắp đi, nhấn "Chụp hình bắt đầu đi": một hình cho tất cả.',
        'Mở một đơn vừa chụp, nhấn "Tới nhà khách" và chụp hình. Ô "Khác" đổi giờ giao hoặc hủy đơn.',
        'Nhấn "Đã giao xong", chụp hình, chọn thời gian về siêu thị rồi nhấn "Cập nhật".',
        'Có mạng lại: ở danh sách này, nhấn "Cập nhật hình lên hệ thống", rồi "Gửi lên hệ thống". Trước đó máy chủ chưa biết trạng thái mới.',
      ],
      links: [upload],
      codes: [
        {
          title: 'Mã để quản lý tìm',
          codes: [
            { code: codeOf(1), note: 'Chưa có người giao' },
            { code: outsideOrder.SALEORDERID!, note: 'Ngoài hệ thống giao hàng' },
            { code: codeOf(96), note: 'Không tồn tại' },
          ],
        },
      ],
      tables: [
        {
          title: 'Đơn giao hàng',
          columns: ['Mã', 'Trạng thái', 'Người giao', 'Còn nợ'],
          rows: state.all.map(({ code, status, type, drivers, amount, paid }) => [
            code,
            type === 41 ? 'Đã chuyển DVSBH' : statusOf(status)!.STATUSNAME,
            drivers,
            formatMoney(amount - paid),
          ]),
        },
        received,
        {
          title: 'Thời gian về siêu thị',
          columns: ['Nhân viên', 'Sau'],
          rows: state.returns.map(({ user, hours, minutes }) => [user, `${hours} tiếng ${minutes} phút`]),
        },
      ],
      switches: [toggle('Máy chủ không trả danh sách và đơn hàng', state.isDown, (isOn) => (state.isDown = isOn))],
    },
    {
      id: 'delivery',
      family,
      title: 'Chụp hình giao hàng',
      steps: [
        `${signIn(driver)}, chọn "Giao hàng" ở ô "Chức năng cần mở" hoặc trong menu phải. Cho phép camera và vị trí; không cần mạng.`,
        `Scan hoặc nhập \`${codeOf(2)}\`. Mã 15 ký tự không được nhận ở đây.`,
        'Nhấn từng bước để chụp hình; "Xóa" bỏ một hình. Nhập serial number rồi nhấn "Thêm".',
        'Có mạng: nhấn "Cập nhật hình lên hệ thống", rồi "Gửi lên hệ thống".',
      ],
      codes: [{ title: 'Đơn hàng', codes: [2, 3].map((number) => ({ code: codeOf(number) })) }],
      tables: [received],
    },
    {
      id: 'warranty',
      family,
      title: 'Bảo hành tại nhà',
      steps: [
        `${signIn(driver)}, chọn "Bảo hành tại nhà" ở ô "Chức năng cần mở", hoặc "Bảo hành" trong menu phải.`,
        'Nhấn từng bước để chụp hình.',
        'Mở trang gửi hình dưới đây trên cùng máy và nhấn "Gửi lên hệ thống".',
      ],
      links: [upload],
      tables: [evidenceTable(state.evidence.filter(isWarranty))],
    },
  ]
}

/**
 * The code is trimmed because the portal hands it out padded to 20 characters. With a picture the
 * third column links to the photo route; without one it shows the text in ImageData, or nothing.
 * The position is read only after the "lat" test, as not every ImageBO has one, and the filter
 * drops blank parts of the last column.
 */
function evidenceTable(evidence: Evidence[]): Table {
  return {
    title: 'Bản ghi đã nhận',
    columns: ['Đơn', 'Trạng thái', 'Hình hoặc serial', 'Vị trí, ghi chú'],
    rows: evidence.map(({ record: { SaleOrderID, StatusID, ImageBO, ID, Note, DeliveryTime }, picture }) => [
      String(SaleOrderID).trim(),
      StatusID,
      picture ? { text: `Hình loại ${ImageBO?.TypeID}`, href: photoPath + ID } : (ImageBO?.ImageData ?? ''),
      [ImageBO && 'lat' in ImageBO ? `${ImageBO.lat}, ${ImageBO.lng}` : '', DeliveryTime ?? '', Note ?? ''].filter(
        Boolean,
      ),
    ]),
  }
}
