import { asRefusal, requestFailure } from '@/app/failures'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import { long, tryAgain, type ByUser, type ForOrders, type InStores } from './fields'

/** Work that the server has executed although it went beyond what was asked for. */
export interface OverPick {
  /** The server's own words. */
  EXCEPTION_MESSAGE: string
  TRANID: string
}

/** What the user queued and the server has received, but perhaps not executed yet. */
export const pendingWorkOperations = {
  /** `Result`: how many messages the server still has to execute. A count that is swallowed must not hold a connection for long. */
  GetCountSyncMessageNonExecByUser: operation<ByUser, LogisticApiResponse & { Result?: number }>({
    reply: 'text',
    failure: requestFailure,
    timeout: 20_000,
  }),
  /** The same for a server that needs longer. */
  countPatiently: operation<ByUser, LogisticApiResponse & { Result?: number }>({
    path: '/api/Appoffline/GetCountSyncMessageNonExecByUser',
    caption: 'GetCountSyncMessageNonExecByUser',
    inBackground: true,
    reply: 'text',
    failure: requestFailure,
  }),
  /** Asks it to execute them now. */
  SyncMessageNonExecByUser: operation<ByUser, LogisticApiResponse>({ reply: 'text', failure: requestFailure }),
  /** Refuses with "NONEXEC" while there are any. */
  CheckNonExecByUsername: operation<ByUser, LogisticApiResponse>({ reply: 'text' }),
  /** Executed picks of an order whose result holds `strDetect`. */
  GetWHSSyncWarning: operation<
    ForOrders & InStores & ByUser & { strAction: string; strActionDetail: string; strDetect: string },
    LogisticApiResponse & { Data?: OverPick[] }
  >({
    reply: 'text',
    lists: ['Data'],
    failure: () => asRefusal('Lỗi lấy dữ liệu cảnh báo lấy hàng vượt số lượng' + tryAgain),
    ...long,
  }),
  /** Records that a supervisor has approved them; category 12. */
  InsertWHSSyncWarning: operation<
    {
      listParamFeedbackBO: {
        content: string
        username: string
        storeid: number
        categoryid: number
        voucherconcern: string
      }[]
    },
    LogisticApiResponse
  >({ reply: 'text', failure: () => asRefusal('Lỗi log dữ liệu cảnh báo lấy hàng vượt số lượng' + tryAgain), ...long }),
}
