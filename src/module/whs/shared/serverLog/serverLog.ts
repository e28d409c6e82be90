import type { App } from '@/app/App'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { queueServerCalls } from './queueServerCalls'

/** Writes a failure into the server's log: what failed, why, and in which step. Nobody waits for it, and it never fails. */
export type ServerLog = (text: string, reason: unknown, step: string) => void

const entryAction = 'Ghi log lỗi chỗ appoffline'

/** A step of a queued message that only carries an entry. */
export function isLogEntry({ ACTION }: { ACTION: string }): boolean {
  return ACTION.includes(entryAction)
}

type Entry = Parameters<PickingProductFactory['WriteLogMessageAppoffline']>[0]

/** The log of one screen, which the server knows as `strModel`. */
export function serverLog(app: App, strModel: string): ServerLog {
  return (strMessage, reason, strFunction) => {
    const strMessageDetail = JSON.stringify(reason instanceof Error ? reason.message : reason) ?? ''
    void app.use(LogWriter).WriteLogMessageAppoffline({ strMessage, strMessageDetail, strFunction, strModel })
  }
}

/** A service, so that an entry is still queued when its page was left meanwhile. */
class LogWriter {
  constructor(readonly app: App) {}

  async WriteLogMessageAppoffline(entry: Entry): Promise<void> {
    const reply = await this.app
      .use(PickingProductFactory)
      .WriteLogMessageAppoffline(entry)
      .catch(() => undefined)
    if (reply && !reply.IsError) return
    // Logging this failure too would lead back here.
    await this.WriteLogMessageAppofflineByMessagePush(entry).catch((reason) => console.warn(reason))
  }

  async WriteLogMessageAppofflineByMessagePush(entry: Entry): Promise<void> {
    const action = `${entryAction} [user ${this.app.root.UserName}]`
    const step = 'Xử lý ghi log ' + action
    await queueServerCalls(this.app, {
      action,
      queue: { action, description: action },
      calls: [
        {
          action: step,
          description: step,
          functionName: 'WriteLogMessageAppoffline',
          repository: 'WHSAppofflineRepository',
          argument: entry,
        },
      ],
      voucher: '',
      notes: { stepId: 'Mã chi tiết queue', queueId: 'Mã đồng bộ queue', voucher: 'Mã lệnh chia' },
    })
  }
}
