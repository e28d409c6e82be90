import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { PackageDetail } from '@/module/whs/data/picking/records'
import { answerOf } from '@/module/whs/shared/answerOf'
import { checkingSync } from '@/module/whs/shared/gates/syncTexts'
import { findLocation, type LookupTexts } from './findLocation'
import type { OutputRun } from './OutputRun'

export interface StandbyRules {
  /** Words the move of the rows to a location, mostly with `standbyMessages`. */
  messages: (rows: PackageDetail[], to: number) => WorkMessage[]
  /** The location that was scanned for some orders is also that of the next ones. */
  staysChosen?: boolean
  /** What a code that the server doesn't know does to the location that was scanned before. */
  unknownCode: 'clears' | 'keeps'
  /** The server has to catch up first. */
  notExecuted: () => unknown
  /** The move is queued, and the output is empty. */
  moved: (rows: PackageDetail[]) => unknown
  lookup?: LookupTexts
  /** Tells the picker that the move wasn't stored. Absent: they read the database's own text. */
  unstored?: (failure: unknown) => void
}

/** A move with all that is needed to queue it. */
export interface WordedMove {
  rows: PackageDetail[]
  messages: WorkMessage[]
}

/** The end of an output at a standby location that the picker scans. The move is queued; there is no voucher. */
export class StandbyMove extends Part {
  /** The standby location. It stays chosen for the next move. */
  location = belongingTo<{ id: number; symbol: string } | null>(
    () => this.#rules.staysChosen || this.#output.orderChanges,
    () => null,
  )
  readonly #output: OutputRun
  readonly #rules: StandbyRules

  constructor(app: App, output: OutputRun, rules: StandbyRules) {
    super(app)
    this.#output = output
    this.#rules = rules
  }

  /** For a scan of the location. */
  async GetLocationBySymbol(symbol: string): Promise<void> {
    const found = await findLocation(this.app, symbol, this.#rules.lookup)
    if (found) this.location = { id: found.LocationID, symbol }
    // Without an answer the goods may stand at what was scanned now: the one before would be wrong.
    if (found === undefined) this.location = null
    if (found === null && this.#rules.unknownCode === 'clears') {
      this.location = null
      this.#output.outputLocation = ''
    }
  }

  /** "XÁC NHẬN". One move at a time: a second press joins the first. */
  readonly ChangeLocationToStandbyLocation = joined(async (): Promise<void> => {
    const { location } = this
    const question = `Xác nhận đưa sản phẩm ra vị trí chờ xe [${location?.symbol}]?`
    const lines = await this.#output.linesToLeave(location !== null, question)
    if (!lines) return
    const check = this.app.use(PickingProductFactory).CheckNonExecByUsername({ strUsername: this.app.root.UserName })
    const reply = await answerOf(this.app, check, checkingSync)
    if (!reply) return
    if (!reply.IsError) await this.ChangeStandbyLocation(this.moveOf(lines, location!.id))
    else if (reply.Message === 'NONEXEC') this.#rules.notExecuted()
    else this.app.alert(failureText(reply))
  })

  moveOf(rows: PackageDetail[], to: number): WordedMove {
    return { rows, messages: this.#rules.messages(rows, to) }
  }

  /**
   * Queues the move of all rows or of none, so that it can be tried again. True when it is queued; `queued` runs then
   * although the page was left meanwhile.
   */
  async ChangeStandbyLocation({ rows, messages }: WordedMove, queued?: () => void): Promise<boolean> {
    const { moved, unstored = (failure) => this.app.alert(failureText(failure)) } = this.#rules
    const stored = this.app.use(OfflineAppService).PushMessageMulti(messages, queued)
    try {
      await this.app.busy(stored, 'Đang lưu hàng ra vị trí chờ…')
    } catch (failure) {
      unstored(failure)
      return false
    }
    this.#output.left()
    await moved(rows)
    return true
  }
}
