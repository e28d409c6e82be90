import type { App } from '@/app/App'
import { OfflineAppService, type RefusedRow } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { lostWork } from './lostWork'
import LostWorkDialog from './LostWorkDialog.vue'

/** IDs of the messages that were named as lost. */
const namedKey = 'lostWorkNamed'

/** IDs of the refused messages in spite of which the worker chose to go on, since the app started. */
class Acknowledged {
  readonly ids = new Set<string>()
}

/**
 * A message that the server has refused three times rests, and the queue looks empty. Until it is booked the server would
 * send the worker for the same goods again. So each recent one gets another try now, and the worker is asked about those
 * that stay. Older ones can't be sent any more, and are named. False when the worker chooses to stop; rejects when the
 * queue can't be read.
 */
export async function pastRefusedWork(app: App): Promise<boolean> {
  const rows = await app.use(OfflineAppService).refusedWork()
  await nameLost(
    app,
    rows.filter(({ isRecent }) => !isRecent),
  )
  const recent = idsOf(rows.filter(({ isRecent }) => isRecent))
  if (recent.length === 0) return true
  const staying = await app.busy(app.use(QueuePush).tryAgain(recent), 'Đang gửi lại dữ liệu…')
  const { ids } = app.use(Acknowledged)
  if (staying.every((id) => ids.has(id))) return true
  const goesOn = await app.confirm(
    `Có ${staying.length} thao tác chưa được máy chủ ghi nhận. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`,
  )
  if (goesOn) for (const id of staying) ids.add(id)
  return goesOn
}

/** Each message until the worker says that they have understood, also after a restart. */
async function nameLost(app: App, rows: RefusedRow[]): Promise<void> {
  const { $localstorage } = app
  const named = $localstorage.getObject<string[]>(namedKey) ?? []
  const unnamed = rows.filter(({ TRANID }) => !named.includes(TRANID))
  if (unnamed.length === 0) return
  const isUnderstood = await app.questions.ask(LostWorkDialog, { lost: await lostWork(app, unnamed) })
  if (isUnderstood) $localstorage.setObject(namedKey, idsOf(rows))
}

function idsOf(rows: RefusedRow[]): string[] {
  return [...new Set(rows.map(({ TRANID }) => TRANID))]
}
