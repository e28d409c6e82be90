import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { ForOrders } from '@/module/whs/data/picking/operations/fields'
import type { SuggestionReply } from '@/module/whs/data/picking/operations/suggestions'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct, ShortProduct, SuggestedProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { linesToPick, type NoLines } from '../run/linesToPick'
import NotEnoughDialog from './NotEnoughDialog.vue'
import type { AreaRequest } from './OrderJob'

export interface AllocationRules<Reply, Request> {
  /** Asks the server from which shelves the areas are picked. */
  ask: (request: Request, upToDate: UpToDate) => Promise<Reply>
  /** Absent: the screen picks every row of the answer. */
  takes?: (row: SuggestedProduct) => boolean
  /** The server has to catch up after all. The screen sees to it that it is asked again. */
  notExecuted: () => unknown
  /** The screen's own text for lines that can't be stored. */
  notInserted?: (reason: unknown) => string
  /** Absent: as for orders. */
  noLines?: NoLines
  /** Absent: that of the dialog. */
  notEnoughTitle?: string
}

/** How asking ended. The picker has been told whatever there is to tell. */
export type Allocated<Reply> =
  | { outcome: 'lines'; reply: Reply; lines: RequestProduct[] }
  /** The server has no shelf to offer, or none that the screen picks from. `short`: what can’t be had in full. */
  | { outcome: 'nothing'; reply: Reply; short: ShortProduct[]; lines?: undefined }
  /** For another reason than work that it has still to execute. */
  | { outcome: 'refused'; reply: Reply; lines?: undefined }
  | { outcome: 'stopped'; lines?: undefined }

/** The start of a walk: the server's suggestions take the place of all pick lines on the device. */
export class Allocation<
  Reply extends SuggestionReply = SuggestionReply,
  Request extends ForOrders = AreaRequest,
> extends Part {
  readonly #rules: AllocationRules<Reply, Request>

  constructor(app: App, rules: AllocationRules<Reply, Request>) {
    super(app)
    this.#rules = rules
  }

  /** `lines` come in the server's order. */
  async allocate(request: Request, upToDate: UpToDate): Promise<Allocated<Reply>> {
    try {
      return await this.app.busy(this.#allocate(request, upToDate), 'Đang tìm vị trí lấy hàng…')
    } catch (failure) {
      this.app.alert(failureText(failure))
      return { outcome: 'stopped' }
    }
  }

  async #allocate(request: Request, upToDate: UpToDate): Promise<Allocated<Reply>> {
    const { ask, takes = () => true, notExecuted, notInserted, noLines, notEnoughTitle: title } = this.#rules
    const tables = this.app.use(PickingTables)
    await tables.ClearAll().catch(failsWith('Lỗi khi xóa lệnh chia cũ: '))
    const reply = await ask(request, upToDate)
    if (reply.IsError && reply.Message === 'NONEXEC') {
      notExecuted()
      return { outcome: 'stopped' }
    }
    if (reply.IsError) {
      this.app.alert(failureText(reply))
      return { outcome: 'refused', reply }
    }
    const rows = (reply.objLocation ?? []).filter(takes)
    if (rows.length === 0) {
      const short = reply.lstNotEnough ?? []
      if (short.length > 0) this.app.questions.show(NotEnoughDialog, { products: short, title })
      return { outcome: 'nothing', reply, short }
    }
    await tables.InsertAllocatedProduct(rows).catch((reason: unknown) => {
      throw notInserted?.(reason) ?? 'Lỗi thêm dữ liệu đi lấy hàng: ' + failureText(reason)
    })
    await tables.UpdateSuggestedLocation(rows).catch(failsWith('Lỗi cập nhật dữ liệu đi lấy hàng: '))
    const lines = await linesToPick(this.app, request.strVoucherConcern.split(','), noLines)
    return lines ? { outcome: 'lines', reply, lines } : { outcome: 'stopped' }
  }
}

/** Puts what failed before why. */
export function failsWith(words: string) {
  return (reason: unknown): never => {
    throw words + failureText(reason)
  }
}
