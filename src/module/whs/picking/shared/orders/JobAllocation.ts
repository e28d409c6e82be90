import type { App } from '@/app/App'
import type { SuggestionReply } from '@/module/whs/data/picking/operations/suggestions'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { nothingLeft } from '../run/linesToPick'
import { Allocation, type AllocationRules } from './Allocation'
import type { AreaRequest, OrderJob } from './OrderJob'

export interface JobAllocationRules extends Pick<AllocationRules<SuggestionReply, AreaRequest>, 'takes'> {
  job: OrderJob
  helpers: SupportUsers
  gate: Gate
  /** The screen's "ĐI LẤY HÀNG". It runs again when the server wasn't ready for it. */
  again: () => unknown
  /** The areas had nothing to pick, whatever the list says: it is loaded again. */
  reload: () => Promise<void>
}

/** The start of a walk through areas that nobody locks. */
export class JobAllocation extends Allocation {
  readonly #rules: JobAllocationRules

  constructor(app: App, rules: JobAllocationRules) {
    super(app, {
      ask: app.use(PickingProductFactory).GetAllocatedProductByParentLocationID,
      takes: rules.takes,
      notExecuted: () => rules.gate.notExecuted(rules.again),
    })
    this.#rules = rules
  }

  /** In the server's order. Undefined when no walk begins yet; the picker has been told. */
  async linesOfTickedAreas(): Promise<RequestProduct[] | undefined> {
    const { job, helpers, gate, reload } = this.#rules
    const upToDate = helpers.ConfirmSupportUser() && (await gate.open())
    const request = upToDate && job.tickedAreas()
    if (!request) return undefined
    const allocated = await this.allocate(request, upToDate)
    if (allocated.outcome === 'nothing') {
      if (allocated.short.length === 0) this.app.alert(nothingLeft, 'notice')
      await reload()
    }
    return allocated.lines
  }
}
