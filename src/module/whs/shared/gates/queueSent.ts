import type { App } from '@/app/App'
import { wifiText } from '@/app/failures'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { pastRestingMessages } from './pastRestingMessages'
import { checkingSync, queueUnreadable } from './SyncGate'

/** As many as put a refused message to rest: what still waits after them has got no answer. */
const pushesInVain = 3

/**
 * For a read or count of the server's stock during a trip, where the dialog of a `SyncGate` would begin the work anew:
 * sends what waits on the phone. False, with a text or a question for the worker, when something stays.
 */
export async function queueSent(app: App): Promise<boolean> {
  try {
    if (await app.busy(sendAll(app), checkingSync)) return await pastRestingMessages(app)
    app.alert(wifiText)
  } catch {
    app.alert(queueUnreadable)
  }
  return false
}

async function sendAll(app: App): Promise<boolean> {
  const queue = app.use(OfflineAppService)
  const push = app.use(QueuePush)
  let waiting = await queue.CheckPushData()
  for (let inVain = 0; waiting > 0 && inVain < pushesInVain && app.root.IsOnline;) {
    const before = waiting
    await push.run().catch(() => {})
    waiting = await queue.CheckPushData()
    inVain = waiting < before ? 0 : inVain + 1
  }
  return waiting === 0
}
