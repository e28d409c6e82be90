import type { ErrorLogData } from '@/app/ErrorLogService'

export interface LogEntry {
  strMessage: string
  strMessageDetail: string
  strFunction: string
  strModel: string
  /** It came through the phone's queue. */
  isQueued: boolean
}

/** Failures that the phones have reported. */
export class ServerLogs {
  entries: LogEntry[] = []

  /** The phones' own error logs. */
  uploaded: ErrorLogData[] = []

  /** For a guide. */
  get table() {
    return {
      title: 'Log lỗi',
      columns: ['Lỗi', 'Chi tiết', 'Bước', 'Gửi'],
      rows: this.entries.map(({ strMessage, strMessageDetail, strFunction, isQueued }) => [
        strMessage,
        strMessageDetail,
        strFunction,
        isQueued ? 'qua hàng đợi' : 'trực tiếp',
      ]),
    }
  }
}
