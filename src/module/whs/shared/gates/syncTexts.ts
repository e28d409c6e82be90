import type { App } from '@/app/App'
import type { ServerLog } from '../serverLog/serverLog'
import { withRestartAdvice } from '../withRestartAdvice'

export const queueFailure = 'Lỗi kiểm tra dữ liệu đồng bộ dưới điện thoại'

/** What workers read when the phone's queue can't be read. */
export const queueUnreadable = withRestartAdvice(queueFailure)

/** What they read while either queue is looked at. */
export const checkingSync = 'Đang kiểm tra đồng bộ dữ liệu…'

/** What they read after a wait for a step that they repeat themselves. */
export const syncDone = 'Đồng bộ dữ liệu hoàn tất. Bạn có thể tiếp tục thao tác. Xin cảm ơn!'

/** Tells the worker that the queue can't be read, before a step or behind the dialog; `reason` is the database's own text. */
export type Unreadable = (reason: unknown, during: 'step' | 'push') => void

export function toldOnly(app: App): Unreadable {
  return () => app.alert(queueUnreadable)
}

/** The server's log learns why, under `caption`. */
export function toldAndLogged(app: App, log: ServerLog, caption = queueFailure): Unreadable {
  return (reason) => {
    app.alert(queueUnreadable)
    log(caption, reason, 'CheckExistMessagePush')
  }
}
