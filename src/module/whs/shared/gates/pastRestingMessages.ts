import type { App } from '@/app/App'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'

/** IDs of the resting messages in spite of which the worker chose to go on, since the app started. */
class Acknowledged {
  readonly ids = new Set<string>()
}

/**
 * A message that the server refused three times rests for hours, and the queue looks empty. Until it is booked the server
 * would send the picker for the same goods again. So each gets another try now, and the worker is asked about those that
 * stay. False when they choose to stop; rejects when the queue can't be read.
 */
export async function pastRestingMessages(app: App): Promise<boolean> {
  const resting = await app.use(OfflineAppService).restingMessages()
  if (resting.length === 0) return true
  const staying = await app.busy(app.use(QueuePush).tryAgain(resting), 'Đang gửi lại dữ liệu…')
  const { ids } = app.use(Acknowledged)
  if (staying.every((id) => ids.has(id))) return true
  const goesOn = await app.confirm(
    `Có ${staying.length} thao tác chưa được máy chủ ghi nhận. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`,
  )
  if (goesOn) for (const id of staying) ids.add(id)
  return goesOn
}
