/*
 * Builds the guides for mail and for the staff directory: steps to follow, and a table of what the
 * server holds. The tables are read from the mailboxes and the staff when a guide is built, so
 * they show the state of that moment. The mail guide also carries a switch that makes the server
 * refuse sending, drafts and uploads.
 */
import type { Guide } from '../guide/Guide'
import { toggle } from '../guide/switches'
import type { World } from '../World'
import { Mailboxes, type Mail } from './Mailboxes'
import { Staff } from './Staff'

/**
 * Keyed by the status of a mail, so a new status needs its label here.
 */
const states = { draft: 'Nháp', waiting: 'Chờ duyệt', refused: 'Không duyệt', sent: 'Đã gửi' }

/**
 * The steps quote the sample data and have to follow it: 21 weekly mails, one reply and the notice
 * make the 23 in 'Đã nhận', while the mail placed in spam does not count.
 */
export function mailGuide(world: World): Guide {
  const boxes = world.use(Mailboxes)
  return {
    id: 'email',
    family: 'Văn phòng',
    title: 'Mail',
    steps: [
      'Đăng nhập `1001`, mở menu bên phải và chọn "Mail". Hộp "Đã nhận" có 23 mail; mail mới nhất có tệp đính kèm và 35 người nhận.',
      'Nhấn dấu cộng, nhập chủ đề và nội dung. Ở ô "Gửi tới" gõ `2001`, chọn tên rồi nhấn "Gửi": mail gửi cho từng người đi ngay.',
      'Soạn một mail nữa, nhấn "Thêm phòng ban", chọn "Siêu thị Nguyễn Trãi, Quận 5", nhấn "Đồng ý" rồi "Gửi".',
      'Mail gửi cho phòng ban cần được duyệt: chọn Đỗ Thị Bích Ngọc và nhấn "Đồng ý".',
      'Mở menu trái, "Đăng xuất", đăng nhập `1002`. Trong "Mail" nhấn "Đã nhận", chọn "Chờ duyệt", mở mail và nhấn "Đồng ý".',
      'Đăng nhập `2001` để đọc, tải tệp, trả lời, chuyển tiếp, di chuyển hoặc xóa mail.',
    ],
    tables: [
      {
        title: 'Mail trên máy chủ',
        columns: ['Tiêu đề', 'Người gửi', 'Người nhận', 'Tệp', 'Trạng thái'],
        rows: boxes.mails
          .toReversed()
          .map((mail) => [
            mail.title,
            mail.from,
            mail.copies.map(({ username }) => username).join(', '),
            mail.files.map(({ name }) => name),
            stateOf(mail),
          ]),
      },
    ],
    switches: [toggle('Máy chủ từ chối gửi, lưu nháp và nhận hình', boxes.refuses, (isOn) => (boxes.refuses = isOn))],
  }
}

export function directoryGuide(world: World): Guide {
  return {
    id: 'user',
    family: 'Văn phòng',
    title: 'Tìm nhân viên',
    steps: [
      'Đăng nhập `1001`, mở menu bên phải và chọn "Tìm nhân viên".',
      'Gõ `khoa`. Xóa chữ đã gõ, nhấn "Phòng ban", chọn "Toàn công ty" và "Đồng ý" để xem cả 25 người, mỗi lần 10 người.',
      'Ở thẻ "Siêu thị", gõ `501` và chọn siêu thị.',
    ],
    tables: [
      {
        title: 'Nhân viên',
        columns: ['Mã', 'Tên', 'Phòng ban'],
        rows: world
          .use(Staff)
          .members.map(({ username, Fullname, department }) => [username, Fullname, department!.name]),
      },
    ],
  }
}

/**
 * An approval stays on the mail after the decision, so a sent or refused mail still shows its
 * approver.
 */
function stateOf({ status, approval }: Mail): string[] {
  return [states[status], ...(approval ? [`Người duyệt ${approval.approver}, ngày ${approval.date}`] : [])]
}
