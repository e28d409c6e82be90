import type { App } from '@/app/App'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import { notQueued, withRestartAdvice } from './withRestartAdvice'

/** An entry for the warehouse's feedback list. */
export interface Report {
  category: number
  /** What the message, its step and its content are, for the people who read the queue. */
  action: string
  detailAction: string
  notes: string
  content: string
  /** The order that it concerns; absent where the server expects none. */
  order?: string
}

/**
 * Queues a report. Nobody waits for it, and work goes on when it is lost. With `about`, such as a stop, the same report
 * is queued only once for it: the step that it belongs to may be repeated.
 */
export type Feedback = (report: Report, about?: object) => void

/** A report as a step of a message, for a screen that sends several together. */
export function feedbackDetail(
  { root }: App,
  { category, detailAction, notes, content, order }: Omit<Report, 'action'>,
) {
  return detail('WHS.WHS_FEEDBACK_TYPE_INS', detailAction, [
    param('I_CONTENT', content, notes),
    param('I_USERNAME', root.UserName, 'Mã user'),
    param('I_STOREID', root.globals!.STOREINFO!.storeIDField, 'Mã kho'),
    param('I_CATEGORYID', category, 'Loại feedback'),
    ...(order === undefined ? [] : [param('I_VOUCHERCONCERN', order, 'Lệnh soạn hàng')]),
  ])
}

/** The feedback of one screen. `failed` logs why a report wasn't stored; the worker has been told. */
export function feedback(app: App, failed: (reason: unknown) => void): Feedback {
  const queued = new WeakMap<object, Set<string>>()
  return (report, about = {}) => {
    const { action, content } = report
    const contents = queued.get(about) ?? new Set()
    if (contents.has(content)) return
    queued.set(about, contents.add(content))
    app
      .use(OfflineAppService)
      .PushMessageMulti([message(action, [feedbackDetail(app, report)])])
      .catch((reason: unknown) => {
        contents.delete(content)
        app.alert(withRestartAdvice(notQueued))
        failed(reason)
      })
  }
}
