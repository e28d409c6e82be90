/*
 * Builds the page that shows what the server has received from the phones and lets the reader
 * cause faults. Its switches act on the same world.received that handles pushes: a chosen fault
 * joins the end of a queue, and later pushes take faults from the front. The messages are listed
 * in reverse order, each with its refusal or as booked. Notes and tables are worked out when the
 * guide is built, so it must be built again to show a change.
 */
import { stockTable } from '../common/listings'
import type { Fault } from '../common/ReceivedWork'
import type { Guide } from '../guide/Guide'
import { action, choice, toggle } from '../guide/switches'
import type { World } from '../World'

/**
 * Gives both the options of the switch and the names in its waiting note. The Record type makes a
 * new Fault without a label fail to compile.
 */
const faults: Record<Fault, string> = {
  refuse: 'Từ chối',
  loseRequest: 'Không nhận được',
  loseAnswer: 'Mất phản hồi',
  slow: 'Xử lý chậm',
}

/** What the phones have sent, the whole stock, and what shall go wrong next. */
export function syncGuide(world: World): Guide {
  const { received } = world
  return {
    id: 'sync',
    family: 'Máy chủ',
    title: 'Đồng bộ, tồn kho và sự cố',
    steps: [
      'Mọi xác nhận được lưu trên điện thoại trước, rồi mới gửi lên máy chủ. Tải lại trang này để xem máy chủ đã nhận gì.',
      'Chọn một sự cố ở cuối trang rồi lấy hàng tiếp trong ứng dụng: mỗi lần lấy hàng vẫn chỉ được ghi đúng một lần.',
      'Khi máy chủ chỉ nhận, chưa thực hiện, ứng dụng chưa cho xem việc còn lại. Nhấn "Tắt" để làm tiếp.',
      'Tạo phiên bản dữ liệu mới, tải lại ứng dụng rồi nhấn "Đồng ý": dữ liệu trên điện thoại được thay.',
    ],
    tables: [
      {
        title: 'Đã nhận',
        columns: ['Nghiệp vụ', 'Nhân viên', 'Thủ tục', 'Kết quả'],
        rows: received.messages
          .toReversed()
          .map(({ message: { messagePush, messagePushDetails }, refusal }) => [
            messagePush.ACTION,
            messagePush.CREATEBY,
            messagePushDetails.map(({ STORENAME }) => STORENAME),
            refusal ? { refusal } : 'Đã ghi',
          ]),
      },
      stockTable(world.warehouse.stock),
    ],
    switches: [
      {
        ...choice('Lần đồng bộ kế tiếp', faults, undefined, (fault) => received.faults.push(fault)),
        note: `Đang chờ: ${received.faults.map((fault) => faults[fault]).join(', ') || 'không có'}`,
      },
      {
        ...toggle('Máy chủ chỉ nhận, chưa thực hiện', received.isBehind, (isOn) => {
          received.isBehind = isOn
          // Runs only on switching off, after the flag is cleared, so catchUp doesn't find the
          // server still marked as behind.
          if (!isOn) received.catchUp()
        }),
        note: `Đang chờ: ${received.waiting.length}`,
      },
      {
        ...action('Phiên bản dữ liệu', 'Tạo phiên bản mới', () => world.renewData()),
        note: `Hiện tại: ${world.dataVersion}`,
      },
    ],
  }
}
