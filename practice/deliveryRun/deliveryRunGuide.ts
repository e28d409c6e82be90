/*
 * Builds the practice guide for delivery runs: steps, codes to scan, tables of orders and received
 * actions, and switches. Codes and tables are computed when the guide is built, so later changes
 * show only after it is built again. The switches write to the DeliveryRuns state, where the
 * delivery and map routes read `actions` and `routing` on each request.
 */
import { formatMoney } from '@/lib/money'
import { packageEntries } from '@/module/deliverynevra/intake/packageEntries'
import type { Guide } from '../guide/Guide'
import { action, choice } from '../guide/switches'
import type { World } from '../World'
import { DeliveryRuns, type ReceivedAction } from './DeliveryRuns'
import { sampleRuns } from './sampleRuns'

/**
 * Serves two lookups: an order's `statusID` and a received action's `what`. The Record type
 * demands a label for each `what`, but the status lookup is only asserted with `!`, so a status
 * used in the samples needs its key here too.
 */
const names: Record<ReceivedAction['what'], string> = {
  1: 'Mới',
  2: 'Đã gán',
  3: 'Giao xong',
  4: 'Đổi giờ giao',
  5: 'Giao lại sau',
  6: 'Hủy',
  8: 'Trả lại tuyến',
  10: 'Bắt đầu đi',
  11: 'Đến nhà khách',
  rated: 'Thích hướng dẫn',
  unrated: 'Bỏ thích hướng dẫn',
  point: 'Lưu vị trí',
}

export function deliveryRunGuide(world: World): Guide {
  const runs = world.use(DeliveryRuns)
  // An order without a box yields an empty array, which flatMap drops, and the Set keeps one of
  // each code: TH1501 appears once, though three sample orders lie in it.
  const boxes = [...new Set(runs.orders.flatMap(({ box }) => box ?? []))]
  // Of the samples only order 4 qualifies: order 2 has two packages but lies in a box. The fourth
  // step reads the first entry without a check, so at least one must remain.
  const inPackages = runs.orders.filter(({ box, order }) => !box && order.quantityPackage > 1).map(({ order }) => order)
  const money = (amount: number | undefined) => (amount === undefined ? '' : formatMoney(amount))
  // The reset assigns into the existing `runs` object instead of replacing it, because the
  // closures here keep using that object. Tokens and both switches keep their values.
  return {
    id: 'deliverynevra',
    family: 'Giao hàng',
    title: 'Giao hàng Nevra',
    steps: [
      'Đăng nhập `1001`; ở ô "Chức năng cần mở" chọn "Giao hàng Nevra". Đã đăng nhập rồi thì chọn mục này trong menu phải.',
      'Cho phép trình duyệt dùng vị trí. Máy không có định vị: giả lập một vị trí bất kỳ (DevTools, Sensors).',
      'Scan thùng `TH1501` rồi nhấn "NHẬN THÙNG".',
      `Scan đơn \`${inPackages[0]!.saleOrderID}\`, rồi với từng kiện: nhấn "Quét kiện" và quét, hoặc gõ mã kiện và nhấn Enter.`,
      'Nhấn "Giao đơn này", rồi "Bắt đầu đi và gửi SMS". Hiện lời nhắc (khách quen, gọi trước) thì đọc và đóng lại.',
      'Nhấn "Đến nhà khách". Ở "Lưu vị trí giao hàng" nhấn "Lưu" hoặc "Bỏ qua". Nhấn "GIAO XONG": khách kế tiếp tự hiện ra.',
      'Khách trả bằng thẻ: trước "GIAO XONG" nhấn "Cà thẻ", chọn máy POS, nhập phiếu chuyển chi bất kỳ và số tiền, nhấn "Xác nhận".',
      'Không giao được: "Chức năng khác".',
      'Sau đơn cuối cùng, nhấn "NỘP TIỀN": phần còn lại thuộc ứng dụng online.',
    ],
    codes: [
      { title: 'Thùng', codes: boxes.map((code) => ({ code })) },
      { title: 'Đơn hàng', codes: runs.orders.map(({ order, shows }) => ({ code: order.saleOrderID, note: shows })) },
      {
        title: 'Kiện',
        codes: packageEntries(inPackages).map(({ PackageConfirm }) => ({ code: PackageConfirm })),
      },
    ],
    tables: [
      {
        title: 'Đơn hàng',
        columns: ['Đơn', 'Thùng', 'Trạng thái', 'Phải thu'],
        rows: runs.orders.map(({ order, box = '' }) => [
          order.saleOrderID.slice(12),
          box,
          names[order.statusID]!,
          money(order.totalAmount),
        ]),
      },
      {
        title: 'Thao tác đã nhận',
        columns: ['Đơn', 'Thao tác', 'Tiền mặt', 'Thẻ'],
        rows: runs.received.map(({ saleOrderID, what, note, newTime, cash, card }) => [
          saleOrderID.slice(12),
          [names[what]!, note ?? '', newTime ? new Date(newTime).toLocaleString('vi-VN') : ''].filter(Boolean),
          money(cash),
          money(card),
        ]),
      },
    ],
    switches: [
      choice(
        'Thao tác của tài xế',
        { booked: 'Ghi nhận', refused: 'Từ chối', unanswered: 'Ghi nhận, mất trả lời', maintenance: 'Trang bảo trì' },
        runs.actions,
        (actions) => (runs.actions = actions),
      ),
      choice(
        'Dịch vụ tìm đường',
        { answers: 'Trả lời', overLimit: 'Quá giới hạn', fails: 'Báo lỗi' },
        runs.routing,
        (routing) => (runs.routing = routing),
      ),
      action('Các đơn hàng', 'Đặt lại từ đầu', () =>
        Object.assign(runs, { orders: sampleRuns(), received: [], isSettled: false }),
      ),
    ],
  }
}
