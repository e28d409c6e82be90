import type { App } from '@/app/App'
import { failed, type Failed } from '@/services/servers/failed'
import { DeliveryService } from './portal/DeliveryService'
import type { OtherStatus, StatusRow, Successor } from './portal/rows'

const allStatuses = 'Delivery_AllStatus'
const otherStatuses = 'Delivery_AllStatusOther'

/** The portal's two lists of statuses, kept on the device for the hours without a network. */
export class StatusLists {
  constructor(readonly app: App) {}

  async GetAllStatus(): Promise<void> {
    this.#keep(allStatuses, await this.app.use(DeliveryService).GetAllStatus({}))
  }

  async GetStatusOther(): Promise<OtherStatus[] | Failed> {
    const rows = await this.app.use(DeliveryService).GetStatusOther({})
    this.#keep(otherStatuses, rows)
    return rows
  }

  /** What a driver may set beside the next step. */
  async others(): Promise<OtherStatus[] | Failed> {
    const kept = this.app.$localstorage.getObject<OtherStatus[]>(otherStatuses)
    return kept ?? (this.app.root.IsOnline ? this.GetStatusOther() : [])
  }

  /** The kept list of all statuses. When there is none it is fetched for the next time, or `whenOffline` runs. */
  all(whenOffline: () => void): StatusRow[] | null {
    const kept = this.app.$localstorage.getObject<StatusRow[]>(allStatuses)
    if (kept?.length) return kept
    if (this.app.root.IsOnline) void this.GetAllStatus()
    else whenOffline()
    return null
  }

  #keep(key: string, rows: object[] | Failed): void {
    if (rows !== failed && rows.length > 0) this.app.$localstorage.setObject(key, rows)
  }
}

/** What follows a status; nothing when the list doesn't know it. */
export function successorIn(statuses: StatusRow[], status: number): Successor | undefined {
  const row = statuses.find(({ STATUSID }) => Number(STATUSID) === status)
  return row && { NEXTSTATUSID: row.NEXTSTATUSID, NEXTSTATUSNAME: row.NEXTSTATUSNAME, ISFINAL: row.ISFINAL }
}
