import type { App } from '@/app/App'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { Id, TaskRow, TaskStatus } from '@/module/whs/data/replenishment/records'
import { accepted, listIn } from '@/services/servers/listIn'

export const statuses = { handedBack: 0, done: 2, skipped: 3 } as const

/** The server's side of the user's tasks. A refusal rejects like a failed call, with what `failureText` reads. */
export class TaskServer {
  constructor(readonly app: App) {}

  /** All open tasks of the store, none of which the user gets by this. */
  overview(strStoreIDs: string): Promise<TaskRow[]> {
    return this.take(strStoreIDs, -1, 1)
  }

  async take(strStoreIDs: string, listParentLocationID: Id, intTakeNumber: number): Promise<TaskRow[]> {
    const fields = { strStoreIDs, strUsername: this.#user, listParentLocationID, intTakeNumber }
    return listIn(await this.app.use(AddProductLocationFactory).GetAddProductByUser(fields), 'ListObj')
  }

  /** What has to follow an accepted status stands in `then`: it runs also when the page was left meanwhile. */
  async report(
    tasks: TaskRow[],
    StatusID: TaskStatus['StatusID'],
    PickedQuantity: number,
    then?: () => unknown,
  ): Promise<void> {
    const lstWHS_AddProductBO = tasks.map(({ WAID }) => ({
      PickedQuantity,
      WAID,
      StatusID,
      AddProductUser: this.#user,
    }))
    accepted(await this.app.use(AddProductLocationFactory).UpdateAddProduct({ lstWHS_AddProductBO }))
    await then?.()
  }

  get #user(): string {
    return this.app.root.UserName
  }
}
