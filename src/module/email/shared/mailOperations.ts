import { operationsAt, servicePaths, withoutAnswer } from '@/services/servers/webOperations'
import type { WebServiceOperation } from '@/services/servers/webServices'
import type { CustomFolder, MailFolder, MailListRow, MailPerson, MailRecord, Recipient } from './mailRecords'

const row = operationsAt(servicePaths.staffWork, { logsOwnFields: true, falsyIsEmpty: true })

/** Which mails are listed or counted. */
export interface MailFilter {
  Issend: number
  IsDraf: number
  Isnew: number
  /** Where the keyword is looked for: 1 sender, 2 title, 4 recipient. */
  SearchOption: number
  Isresponce: number
  keyword: string
  dayFrom: string
  dayTo: string
  GroupID: number
  IsSpam: number
}

/** `intStatus`: -2 all, -1 refused, 0 waiting, 1 approved. */
type ApprovalFilter = { strTextSearch: string; intStatus: number; dtmFro: string; dtmTo: string; strUserLogin: string }

/** Pages count from 1. */
interface RecipientsPage {
  strSearchText: string
  intPageIndex: number
  intPageSize: number
  IDReport: number
  strUserName: string
}

/** What every way of sending carries. */
export interface OutgoingMail {
  intReportID: number
  strTitle: string
  strContent: string
  /** Names for the reader, joined by ":". */
  strListFile: string
  /** Stored names, joined by ":". */
  listFileGuid: string
  /** The approver; empty when none was asked for. */
  strUserApp: string
  /** "dd/MM/yyyy". */
  dtmApproveDate: string
  strUserLogin: string
}

/** Recipients are "U" and a user name or "D" and a department id, joined by ",". */
export type SendFields = OutgoingMail & { strListReceive: string; intNumberUserRecceive: number }
export type ReplyAllFields = OutgoingMail & { strListRemoveUser: string; strListAddUser: string }

type User = { strUsername: string }
/** A number, which may come as a text. */
type Figure = number | string

/** `LastIDReport`: the last row that is shown, or -1. Sending answers above 1, or -2 when it wants an approver. */
export const mailOperations = named({
  loadListEmail: decoded<User & { LastIDReport: number; intTopRows: number } & MailFilter, MailListRow[]>(
    'SearchReport',
    'Lấy ds mail theo username',
  ),
  getEmailDetail: decoded<{ intIDReport: number } & User, MailRecord[]>('GetReportById', 'Lấy chi tiết mail'),
  getUserGroup: decoded<{ strUserName: string }, CustomFolder[]>('GetReportFolderUser', 'Lấy ds nhóm của user'),
  countEmail: decoded<User & MailFilter, Figure>('CountReport', 'đếm số email theo nhóm'),
  countSpamEmail: decoded<User, Figure>('CountMailSpam', 'đếm số email spam'),
  countMailDraft: decoded<User, Figure>('CountMailDraft', 'Đếm tổng số mail draf'),
  countApprovedMail: decoded<ApprovalFilter, Figure>('CountReportApprovedMail', 'đếm số mail cho duyệt'),
  deleteEmails: decoded<{ strListReportID: string; strUser: string; isDeleteDraft: boolean }, unknown>(
    'DeleteReport',
    'xóa email',
  ),
  updateEmailStatus: unchanged<{ IDReport: number; user: string }, unknown>(
    'UpdateReportRead',
    'cập nhật trạng thái email là đã đọc',
    false,
  ),
  updateTotalRead: decoded<{ IDReport: number }, Figure>(
    'UpdateTotalReadReport',
    'cập nhật tổng số người đọc email',
    0,
  ),
  setEmailIsResponce: unchanged<{ IDReport: number; user: string }, Figure>(
    'ReportUpdateResponce',
    'cập nhật email đã được xử lý',
    0,
  ),
  countTotalReceive: decoded<{ lgnReportId: number }, Figure>(
    'CountTotalUserReceive',
    'Lấy tổng số người nhận email',
    '0',
  ),
  getListUserReceiveEmail: decoded<RecipientsPage, Recipient[]>('GetUserReceiveReport', 'Lấy ds người nhận email'),
  getListUserReplyReport: decoded<RecipientsPage, Recipient[]>('GetAllUserReplyReport', 'Lấy ds người nhận email'),
  getListApproveder: decoded<{ strKeyWordSearch: string }, MailPerson[]>(
    'GetUserByFunctionID',
    'Lỗi lấy ds người duyệt',
  ),
  getSendReportInfo: decoded<{ strUserName: string }, unknown>(
    'GetSendReportInfo',
    'Lỗi lấy quyền gửi nhiều mail của user',
  ),
  SendReport: unchanged<SendFields, Figure>('SendReport', 'Lỗi gửi mail', -1),
  ReplyAll: unchanged<ReplyAllFields, Figure>('ReplyAll', 'Lỗi gửi mail ReplyAll', -1),
  SendBase64: unchanged<{ base64Data: string; fileExtention: string }, string>('SaveAttachFile', 'Lỗi send base64'),
  deleteFile: unchanged<{ fileName: string }, Figure>('DeleteAttachFile', 'Lỗi xóa file attach'),
  moveFolder: unchanged<{ ReportID: number; GroupID: number } & User, string>(
    'MoveReportToGroup',
    'Lỗi khi đổi thư mục mail của 1 user',
  ),
  move2Inbox: unchanged<{ strReportID: string } & User, string>('MoveToInbox', 'Lỗi khi move mail to inbox'),
  DrafReport: decoded<{ ReportID: number; strTitle: string; strContent: string } & User, Figure>(
    'DrafReport',
    'Lỗi khi lưu email vào draf',
  ),
  EmptyReportTrash: unchanged<User, string>('EmptyReportTrash', 'Lỗi Xóa thùng rác [DeleteMailSpam]', 'false'),
  GetReportApprovedList: decoded<ApprovalFilter & { strLastId: number; intNumRows: number }, MailListRow[]>(
    'GetReportApprovedList',
    'Lấy ds mail chờ duyệt',
  ),
  GetDetailReoprtApproved: decoded<{ intIDReport: number }, MailRecord[]>(
    'GetDetailReoprtApproved',
    'Lấy chi tiết mail chờ duyệt',
  ),
  ReportApproved: unchanged<{ intIDReport: number; intStatus: 0 | 1; strNote: string }, Figure>(
    'ReportApproved',
    'duyệt email',
    0,
  ),
  GetReportMenuByUser: unchanged<User, MailFolder[]>('GetReportMenuByUser', 'lấy menu email'),
})

/** An operation whose `d` is the answer. `instead` stands for an empty one and for a failure; null when absent. */
function unchanged<Fields, Answer>(name: string, caption: string, instead?: Answer) {
  return row<Fields, Answer>(name, 'd', caption, instead === undefined ? {} : withoutAnswer(instead))
}

/** The same for one whose `d` is the answer's JSON. */
function decoded<Fields, Answer>(name: string, caption: string, instead?: Answer): WebServiceOperation<Fields, Answer> {
  return { ...unchanged<Fields, Answer>(name, caption, instead), take: 'json' }
}

/** Ends each caption with the name of its row. */
function named<Table extends Record<string, WebServiceOperation<never, unknown>>>(table: Table): Table {
  for (const [member, operation] of Object.entries(table)) operation.caption += ' - EmailService.' + member
  return table
}
