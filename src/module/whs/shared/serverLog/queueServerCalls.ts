import type { App } from '@/app/App'
import { newGuid } from '@/lib/newGuid'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { detail, message, param } from '@/module/whs/data/pushMessages'

/** What is done, for the people who read the phone's queue (`action`) and the server's (`description`). */
interface Captions {
  action: string
  description: string
}

/** A function of the logistics server. */
export interface ServerCall extends Captions {
  functionName: string
  /** Its class, within "Logistic.BUSINESSLOGIC.Repository". */
  repository: string
  /** Named arguments, or the one text that it takes. */
  argument: object | string
  /** What the argument is; absent: data for the function. */
  argumentNotes?: string
}

export interface ServerWork {
  /** Of the whole message. */
  action: string
  queue: Captions
  /** In the order in which the server is to run them. */
  calls: ServerCall[]
  /** The voucher that the work concerns; empty when none. */
  voucher: string
  /** What the ids and the voucher are, for the people who read the queue. */
  notes: { stepId: string; queueId: string; voucher: string }
}

/**
 * Queues one message that has the server run functions of its own: a step for each, then the work queue that holds them.
 * `stored` follows also when the page is left meanwhile.
 */
export function queueServerCalls(
  app: App,
  { action, queue, calls, voucher, notes }: ServerWork,
  stored?: () => void,
): Promise<void> {
  const queueId = newGuid()
  const steps = calls.map(({ action, description, functionName, repository, argument, argumentNotes }, index) =>
    detail('WHS.LOGISTIC_QUEUEDETAIL_INSERT', action, [
      param('I_ID', newGuid(), notes.stepId),
      param('I_TRANID', queueId, 'QueueID'),
      param('I_ACTION', description, 'Mô tả chức năng'),
      param('I_FUNCTIONNAME', functionName, 'Tên hàm thực thi'),
      param(
        'I_PARAM',
        typeof argument === 'string' ? argument : JSON.stringify(argument),
        argumentNotes ?? 'Dữ liệu để chạy chức năng',
      ),
      param('I_ORDERINDEX', index + 1, 'Số thứ tự'),
      param('I_PARENTID', null, 'Mã queue detail trước đó'),
      param('I_ASSEMBLYNAME', 'Logistic.BUSINESSLOGIC', 'BUSINESSLOGIC'),
      param('I_TYPENAME', 'Logistic.BUSINESSLOGIC.Repository.' + repository, 'REPOSITORY'),
    ]),
  )
  const last = detail('WHS.LOGISTIC_QUEUE_INSERT', queue.action, [
    param('I_ID', queueId, notes.queueId),
    param('I_ACTION', queue.description, 'Mô tả chức năng'),
    param('I_MODULE', 'WHS', 'Dự án'),
    param('I_CREATEDUSER', app.root.UserName, 'nhân viên thao tác'),
    param('I_VOUCHERCONCERN', voucher, notes.voucher),
    param('I_QUEUESTOREID', app.root.globals!.STOREINFO!.storeIDField, 'Kho lấy hàng'),
  ])
  return app.use(OfflineAppService).PushMessageMulti([message(action, [...steps, last])], stored)
}
