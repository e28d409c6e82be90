/*
 * Builds a user's folder menu, where an entry joins the filter fields that set it apart with a
 * mail count taken afresh from the mailboxes.
 */
import { filterOf } from '@/module/email/home/folders'
import type { CustomFolder, MailFolder } from '@/module/email/shared/mailRecords'
import { trashGroup, type Mailboxes } from './Mailboxes'

/** Everyone has the same. */
export const customFolders: CustomFolder[] = [
  { ReportsGroupID: 71, Title: 'Quan trọng' },
  { ReportsGroupID: 72, Title: 'Lịch làm việc' },
]

/**
 * Defaults for the entries below; a field that an entry names itself wins, so 'Đã nhận' takes them
 * unchanged.
 */
const received = { Issend: 0, IsDraf: -1, Isnew: -1, SearchOption: 2, Isresponce: -1, GroupID: 0, isSpam: 0 }
const folders = [
  { Title: 'Chưa đọc', Isnew: 1 },
  { Title: 'Chưa xử lý', Isresponce: 0 },
  { Title: 'Đã nhận' },
  { Title: 'Đã gửi', Issend: 1 },
  { Title: 'Thư rác', isSpam: 1 },
  { Title: 'Thư nháp', IsDraf: 1 },
  { Title: 'Thùng rác', GroupID: trashGroup },
  { Title: 'Chờ duyệt' },
  ...customFolders.map(({ Title, ReportsGroupID }) => ({ Title, GroupID: ReportsGroupID })),
]

export function folderMenu(mailboxes: Mailboxes, user: string): MailFolder[] {
  return folders.map((own, Index) => {
    const folder = { Index, index: Index, NumberReport: 0, ...received, ...own }
    // 'Chờ duyệt' has the same filter fields as 'Đã nhận', so only its title can send it to the
    // approver's list.
    const mails = own.Title === 'Chờ duyệt' ? mailboxes.waitingFor(user) : mailboxes.listed(user, filterOf(folder))
    return { ...folder, NumberReport: mails.length }
  })
}
