import type { App } from '@/app/App'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { Id, TaskRow, TaskStatus } from '@/module/whs/data/replenishment/records'
import { answered, listOrNone } from '@/services/servers/listIn'
import type { LogisticApiResponse } from '@/services/servers/logisticsApi'

export const statuses = { handedBack: 0, done: 2, skipped: 3 } as const

/** The server's side of the user's tasks. */
export class TaskServer {
  constructor(readonly app: App) {}

  /** All open tasks of the store, none of which the user gets by this. */
  overview(strStoreIDs: string): Promise<TaskRow[]> {
    return this.take(strStoreIDs, -1, 1)
  }

  async take(strStoreIDs: string, listParentLocationID: Id, intTakeNumber: number): Promise<TaskRow[]> {
    const fields = { strStoreIDs, strUsername: this.#user, listParentLocationID, intTakeNumber }
    return listOrNone(await this.app.use(AddProductLocationFactory).GetAddProductByUser(fields), 'ListObj')
  }

  statusOf({ WAID }: TaskRow, StatusID: TaskStatus['StatusID'], PickedQuantity = 0): TaskStatus {
    return { PickedQuantity, WAID, StatusID, AddProductUser: this.#user }
  }

  /** What has to follow accepted ones stands in `then`: it runs also when the page was left meanwhile. */
  async report(lstWHS_AddProductBO: TaskStatus[], then?: () => unknown): Promise<LogisticApiResponse> {
    const reply = answered(await this.app.use(AddProductLocationFactory).UpdateAddProduct({ lstWHS_AddProductBO }))
    if (!reply.IsError) await then?.()
    return reply
  }

  get #user(): string {
    return this.app.root.UserName
  }
}
