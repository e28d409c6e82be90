/*
 * Declares the web service calls of the mail module as one table of typed rows. A row ties the
 * fields that a caller sends to the type it gets back, and names the server's method, the form of
 * the answer and a caption. While the module loads, `named` goes over the finished table once and
 * completes the captions. MailList and Recipients call such operations on EmailService, which also
 * gives them the user name to send. Figures may arrive as text, which is why MailList parses a
 * count before it calculates with it.
 */
import { operationsAt, servicePaths } from '@/services/servers/webOperations'
import type { CustomFolder, MailFolder, MailListRow, MailPerson, MailRecord, Recipient } from './mailRecords'

/**
 * Fixes the service path and the logging option for the whole table, so that a row adds only its
 * method, answer form and caption.
 */
const row = operationsAt(servicePaths.staffWork, { logsOwnFields: true })

/** Which mails are listed or counted. */
export interface MailFilter {
  /**
   * MailList compares filters as JSON text, so the same values with their fields in another order
   * count as a different filter.
   */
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
  /**
   * Spelled with a capital here but `isSpam` in MailFolder: a folder's value has to be copied over
   * by name, since spreading the folder would not fill this field.
   */
  IsSpam: number
}

/** `intStatus`: -2 all, -1 refused, 0 waiting, 1 approved. */
type ApprovalFilter = { strTextSearch: string; intStatus: number; dtmFro: string; dtmTo: string; strUserLogin: string }

/** Pages count from 1. */
interface RecipientsPage {
  strSearchText: string
  /**
   * Recipients adds the first page it was opened with to its own count from 0: opened at page 3,
   * it asks for 3 and then 4.
   */
  intPageIndex: number
  /**
   * Has to stay the same from page to page, or numbered pages would overlap or leave gaps.
   * Recipients asks for 30.
   */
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
/**
 * Has no full list of recipients and no number of them, unlike SendFields: it carries one list of
 * users to remove and one to add.
 */
export type ReplyAllFields = OutgoingMail & { strListRemoveUser: string; strListAddUser: string }

/**
 * The key for the user differs between operations: `strUsername` here, but `strUserName`,
 * `strUser`, `user` or `strUserLogin` elsewhere. Each row has to keep the spelling it declares.
 */
type User = { strUsername: string }
/** A number, which may come as a text. */
export type Figure = number | string

/** `LastIDReport`: the last row that is shown, or -1. Sending answers above 1, or -2 when it wants an approver. */
export const mailOperations = named({
  loadListEmail: row<User & { LastIDReport: number; intTopRows: number } & MailFilter, MailListRow[]>(
    'SearchReport',
    'rows',
    'Lấy ds mail theo username',
  ),
  getEmailDetail: row<{ intIDReport: number } & User, MailRecord[]>('GetReportById', 'rows', 'Lấy chi tiết mail'),
  getUserGroup: row<{ strUserName: string }, CustomFolder[]>('GetReportFolderUser', 'rows', 'Lấy ds nhóm của user'),
  countEmail: row<User & MailFilter, Figure>('CountReport', 'json', 'đếm số email theo nhóm'),
  countSpamEmail: row<User, Figure>('CountMailSpam', 'json', 'đếm số email spam'),
  countMailDraft: row<User, Figure>('CountMailDraft', 'json', 'Đếm tổng số mail draf'),
  countApprovedMail: row<ApprovalFilter, Figure>('CountReportApprovedMail', 'json', 'đếm số mail cho duyệt'),
  deleteEmails: row<{ strListReportID: string; strUser: string; isDeleteDraft: boolean }, Figure | boolean>(
    'DeleteReport',
    'json',
    'xóa email',
  ),
  updateEmailStatus: row<{ IDReport: number; user: string }, boolean>(
    'UpdateReportRead',
    'd',
    'cập nhật trạng thái email là đã đọc',
  ),
  updateTotalRead: row<{ IDReport: number }, Figure>(
    'UpdateTotalReadReport',
    'json',
    'cập nhật tổng số người đọc email',
  ),
  setEmailIsResponce: row<{ IDReport: number; user: string }, Figure>(
    'ReportUpdateResponce',
    'd',
    'cập nhật email đã được xử lý',
  ),
  countTotalReceive: row<{ lgnReportId: number }, Figure>(
    'CountTotalUserReceive',
    'json',
    'Lấy tổng số người nhận email',
  ),
  getListUserReceiveEmail: row<RecipientsPage, Recipient[]>('GetUserReceiveReport', 'rows', 'Lấy ds người nhận email'),
  getListUserReplyReport: row<RecipientsPage, Recipient[]>('GetAllUserReplyReport', 'rows', 'Lấy ds người nhận email'),
  getListApproveder: row<{ strKeyWordSearch: string }, MailPerson[]>(
    'GetUserByFunctionID',
    'rows',
    'Lỗi lấy ds người duyệt',
  ),
  getSendReportInfo: row<{ strUserName: string }, object>(
    'GetSendReportInfo',
    'json',
    'Lỗi lấy quyền gửi nhiều mail của user',
  ),
  SendReport: row<SendFields, Figure>('SendReport', 'd', 'Lỗi gửi mail'),
  ReplyAll: row<ReplyAllFields, Figure>('ReplyAll', 'd', 'Lỗi gửi mail ReplyAll'),
  SendBase64: row<{ base64Data: string; fileExtention: string }, string>('SaveAttachFile', 'd', 'Lỗi send base64'),
  deleteFile: row<{ fileName: string }, Figure>('DeleteAttachFile', 'd', 'Lỗi xóa file attach'),
  moveFolder: row<{ ReportID: number; GroupID: number } & User, string>(
    'MoveReportToGroup',
    'd',
    'Lỗi khi đổi thư mục mail của 1 user',
  ),
  move2Inbox: row<{ strReportID: string } & User, string>('MoveToInbox', 'd', 'Lỗi khi move mail to inbox'),
  DrafReport: row<{ ReportID: number; strTitle: string; strContent: string } & User, Figure>(
    'DrafReport',
    'json',
    'Lỗi khi lưu email vào draf',
  ),
  EmptyReportTrash: row<User, string>('EmptyReportTrash', 'd', 'Lỗi Xóa thùng rác [DeleteMailSpam]'),
  GetReportApprovedList: row<ApprovalFilter & { strLastId: number; intNumRows: number }, MailListRow[]>(
    'GetReportApprovedList',
    'rows',
    'Lấy ds mail chờ duyệt',
  ),
  GetDetailReoprtApproved: row<{ intIDReport: number }, MailRecord[]>(
    'GetDetailReoprtApproved',
    'rows',
    'Lấy chi tiết mail chờ duyệt',
  ),
  ReportApproved: row<{ intIDReport: number; intStatus: 0 | 1; strNote: string }, Figure>(
    'ReportApproved',
    'd',
    'duyệt email',
  ),
  GetReportMenuByUser: row<User, MailFolder[]>('GetReportMenuByUser', 'rows', 'lấy menu email'),
})

/** Ends each caption with the name of its row. */
function named<Table extends Record<string, { caption?: string }>>(table: Table): Table {
  // Changes the rows in place, so a second run over the same table would add the ending twice.
  // "Lấy ds mail theo username" becomes "Lấy ds mail theo username - EmailService.loadListEmail".
  // The ending is the member's name, not the server's method, so renaming a member changes the
  // caption.
  for (const [member, operation] of Object.entries(table)) operation.caption += ' - EmailService.' + member
  return table
}
