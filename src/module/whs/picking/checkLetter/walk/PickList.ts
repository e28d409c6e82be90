/*
 * Requests the locked goods of the ticked areas and turns the answer into the lines of a walk.
 * `load` hands the request to `Allocation`, which calls back into `#ask`; there the answer's
 * packages, order lines and settings are stored before `load` sees the outcome. Lines are then
 * completed from that same answer, while an outcome without goods is reported and its areas are
 * given back. The two public flags hold what the last answer with goods said.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { inFramedListOrAll } from '@/lib/framedList'
import type { LockedAllocationReply } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { ShortProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { Feedback } from '@/module/whs/shared/feedback'
import type { GreenBoxes } from '../../shared/boxes/GreenBoxes'
import { Allocation } from '../../shared/orders/Allocation'
import { AreaLocks } from '../../shared/orders/AreaLocks'
import type { AreaRequest } from '../../shared/orders/OrderJob'
import type { LetterOrder } from '../order/LetterOrder'
import type { ImeiMemory } from '../proofs/ImeiMemory'
import { notSuggestedReport } from './letterReports'
import { letterLines, type LetterLine } from './letterStop'

/**
 * `#ask` writes into `boxes` and `imeis`, so they have to be the very objects that the rest of the
 * walk reads.
 */
export interface PickListRules {
  job: LetterOrder
  boxes: GreenBoxes
  imeis: ImeiMemory
  report: Feedback
  /** The server has to catch up first. */
  notExecuted: () => unknown
}

/** Has the server lock the ticked areas, and takes over all that it answers beside their lines. */
export class PickList extends Part {
  /** Products that ask for their barcode can be passed over with a reason. */
  isRequiredBarcode = false
  /** Green boxes take only what fits. */
  IsBlockOutPackageConfig = false
  readonly allocation: Allocation<LockedAllocationReply>
  readonly #rules: PickListRules

  constructor(app: App, rules: PickListRules) {
    super(app)
    this.#rules = rules
    this.allocation = new Allocation(app, {
      ask: (request, upToDate) => this.#ask(request, upToDate),
      notExecuted: rules.notExecuted,
    })
  }

  /** The lines in walking order, or why there are none. The picker has been told. */
  async load(request: AreaRequest, upToDate: UpToDate): Promise<LetterLine[] | 'nothing' | 'refused' | 'stopped'> {
    // Has to come before the request: `#ask` gives the boxes the new answer's packages while
    // `allocate` is still running, and a later drop would hit those.
    this.#rules.boxes.drop()
    const allocated = await this.allocation.allocate(request, upToDate)
    if (allocated.outcome === 'lines') return letterLines(allocated.lines, allocated.reply, this.#storeId)
    // Only this outcome gives areas back here; 'refused' and 'stopped' are passed on to the caller
    // as they are.
    if (allocated.outcome === 'nothing') await this.#giveBack(allocated.short)
    return allocated.outcome
  }

  async #ask(request: AreaRequest, upToDate: UpToDate): Promise<LockedAllocationReply> {
    const { job, boxes, imeis } = this.#rules
    const { GetAllocatedProductByParentLocationIDv1 } = this.app.use(PickingProductFactory)
    const reply = await job.areas.keepTicked(GetAllocatedProductByParentLocationIDv1(request, upToDate))
    // Refused or without goods, the answer goes back before anything is stored, so both flags keep
    // their earlier values.
    if (reply.IsError) return reply
    if (reply.NonMessageExchange) this.app.alert(reply.NonMessageExchange, 'notice')
    if (!reply.objLocation?.length) return reply
    imeis.keepOrderLines(job.code, reply.objLocation)
    boxes.UpdateDataPackageOfVoucherConcern(reply.listWHSPACKAGE)
    // The setting is JSON within the answer. A missing or blank one is read as 'null' and becomes
    // an object without lists, so that both checks below are given undefined instead of failing.
    const limited = (JSON.parse(reply.strblockoutpackage || 'null') ?? {}) as {
      lststoreids?: string
      listusers?: string
    }
    // Both lists have to admit the picker: a listed store doesn't help a user who isn't listed,
    // nor the other way round.
    this.IsBlockOutPackageConfig =
      inFramedListOrAll(limited.lststoreids, this.#storeId) && inFramedListOrAll(limited.listusers, request.strUsername)
    this.isRequiredBarcode = Boolean(reply.isRequiredBarcode)
    return reply
  }

  /** Nothing can be had in the areas. */
  async #giveBack(missing: ShortProduct[]): Promise<void> {
    const { job, report } = this.#rules
    // Without a missing product there is nothing to name in a report, but the locks are still
    // given back below.
    if (missing.length > 0) report(notSuggestedReport(missing, job.code))
    await new AreaLocks(this.app, job.areas, () => job.codes).giveBackEmpty(missing)
  }

  /**
   * Needs the store's data to be loaded: without `globals` or `STOREINFO` this throws.
   */
  get #storeId(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }
}
