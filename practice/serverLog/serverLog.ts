import type { ErrorLogData } from '@/app/ErrorLogService'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { noted } from '../common/ReceivedWork'
import { operationsOf, webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { ServerLogs } from './ServerLogs'

/** The server's log, written at once or by a queued call, and the phones' own, which they upload. */
export const serverLog: PracticeArea = {
  routes(routes, world) {
    operationsOf<PickingProductFactory>(routes)('WriteLogMessageAppoffline', (entry) => {
      world.use(ServerLogs).entries.push({ ...entry, isQueued: false })
      return { IsError: false }
    })
    webService<{ lstErrLog: ErrorLogData[] }>(
      routes,
      '/mobile/Common/SystemSvc.asmx/AddErrorLog',
      'record',
      ({ lstErrLog }) => void world.use(ServerLogs).uploaded.push(...lstErrLog),
    )
  },
  settings: () => ({ uploadErrorLog: true }),
  books: (world) => ({
    'WHS.LOGISTIC_QUEUEDETAIL_INSERT': ({ I_FUNCTIONNAME, I_PARAM }) => {
      if (I_FUNCTIONNAME !== 'WriteLogMessageAppoffline') return
      world.use(ServerLogs).entries.push({ ...JSON.parse(String(I_PARAM)), isQueued: true })
    },
    'WHS.LOGISTIC_QUEUE_INSERT': noted,
  }),
}
