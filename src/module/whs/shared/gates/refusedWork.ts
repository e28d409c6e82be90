import type { App } from '@/app/App'
import { OfflineAppService, type RefusedRow } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { isLogEntry } from '../serverLog/serverLog'
import LostWorkDialog from './LostWorkDialog.vue'
import { namedWork } from './namedWork'

/**
 * Messages that the server has refused three times. They rest, and the queue looks empty. Entries of its log are no work,
 * though they are tried again too.
 */
export interface RefusedWork {
  /** Refused again. */
  staying: RefusedRow[]
  /** Too old to be sent any more. */
  lost: RefusedRow[]
}

/** IDs of the messages that were named as lost. */
const namedKey = 'lostWorkNamed'

/** IDs of the refused messages in spite of which the worker chose to go on, since the app started. */
class Acknowledged {
  readonly ids = new Set<string>()
}

/** Until a message is booked the server would send the worker for the same goods again, so each gets another try. */
export async function triedAgain(app: App): Promise<RefusedWork> {
  const rows = await app.use(OfflineAppService).refusedWork()
  const recent = idsOf(rows.filter(({ isRecent }) => isRecent))
  const refused = recent.length > 0 ? await app.use(QueuePush).tryAgain(recent) : []
  const work = rows.filter((row) => !isLogEntry(row))
  return {
    staying: work.filter(({ TRANID }) => refused.includes(TRANID)),
    lost: work.filter(({ isRecent }) => !isRecent),
  }
}

/** False when the worker, asked about what the server doesn't take, chooses to stop. */
export async function goesOnDespite(app: App, { staying, lost }: RefusedWork): Promise<boolean> {
  await nameLost(app, lost)
  const { ids } = app.use(Acknowledged)
  const asked = idsOf(staying)
  if (asked.every((id) => ids.has(id))) return true
  const named = await app.busy(namedWork(app, staying))
  const goesOn = await app.confirm(
    [
      `Có ${asked.length} thao tác chưa được máy chủ ghi nhận. Ứng dụng sẽ tự gửi lại. Không lấy lại hàng đã lấy. Vẫn tiếp tục?`,
      ...named.map(({ work, when, user }) => `- ${work} (${user}, ${when})`),
    ].join('\n'),
  )
  if (goesOn) for (const id of asked) ids.add(id)
  return goesOn
}

/** Each message until the group lead has seen it, also after a restart. */
async function nameLost(app: App, rows: RefusedRow[]): Promise<void> {
  const { $localstorage } = app
  const named = $localstorage.getObject<string[]>(namedKey) ?? []
  const unnamed = rows.filter(({ TRANID }) => !named.includes(TRANID))
  if (unnamed.length === 0) return
  const isSeen = await app.questions.ask(LostWorkDialog, { lost: await app.busy(namedWork(app, unnamed)) })
  if (isSeen) $localstorage.setObject(namedKey, idsOf(rows))
}

function idsOf(rows: RefusedRow[]): string[] {
  return [...new Set(rows.map(({ TRANID }) => TRANID))]
}
