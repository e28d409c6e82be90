import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import type { OrderJob } from '../shared/orders/OrderJob'
import { OutputRun, type StoreKind } from '../shared/output/OutputRun'
import { voucherMade, voucherUnprinted } from '../shared/output/outputTexts'
import { OutputVoucher } from '../shared/output/OutputVoucher'
import { standbyMessages } from '../shared/output/standbyMessages'
import { StandbyMove } from '../shared/output/StandbyMove'
import { WaitingLine } from '../shared/output/WaitingLine'
import type { GreenBoxProfile } from './profiles'

export interface GreenBoxOutputRules extends Pick<GreenBoxProfile, 'kinds' | 'standby'> {
  job: OrderJob
  gate: Gate
  helpers: SupportUsers
  /** Goods are listed that leave in their packages. */
  packagesListed: () => void
  /** They have gone to a standby location or a waiting line. */
  moved: () => Promise<void>
}

/** The output list with the three ends that it can have; the kind of store says which one it is. */
export class GreenBoxOutput extends Part {
  readonly output: OutputRun
  readonly standby: StandbyMove
  readonly line: WaitingLine
  readonly #voucher: OutputVoucher
  /** The way out for which the list was loaded. */
  #listedFor: StoreKind | undefined
  readonly #rules: GreenBoxOutputRules

  constructor(app: App, rules: GreenBoxOutputRules) {
    super(app)
    this.#rules = rules
    const { kinds, standby, job, gate, helpers, packagesListed, moved } = rules
    this.output = new OutputRun(app, {
      job,
      kinds,
      gate,
      orders: () => job.codes.join(','),
      // A shop that opens has a line of the picker's choice.
      needsArea: ({ LocationID, IsOpeningStore }) => !(LocationID > 0 || IsOpeningStore),
      loaded: ({ SuggestLine }) => {
        this.#listedFor = this.output.kind
        this.line.suggest(SuggestLine)
        if (this.output.kind !== 'plain') packagesListed()
      },
      vouched: () => this.#vouched(),
    })
    this.#voucher = new OutputVoucher(app, this.output, { printerAlways: true })
    this.standby = new StandbyMove(app, this.output, {
      messages: (rows, to) =>
        standbyMessages(rows, {
          from: job.OutputLocationID!,
          to,
          userName: app.root.UserName,
          supporters: helpers.strUserSupListID,
          moves: standby.moves,
        }),
      unknownCode: standby.unknownCode,
      staysChosen: true,
      notExecuted: standby.repeats === 'list' ? this.output.listAgainLater : () => gate.notExecuted(this.leave),
      moved,
    })
    this.line = new WaitingLine(app, this.output, { job, helpers })
  }

  /** The first order says how the goods leave. The lines of a voucher name no packages, and won't do for a move. */
  ordersChanged(): void {
    if (this.output.kind === this.#listedFor) this.output.ordersChanged()
    else this.output.clear()
  }

  /** The server makes the voucher and brings its packages to the line. A second press joins the first. */
  readonly CreateOutputVoucherAndChangeLocation = joined(async (): Promise<void> => {
    const { output, line } = this
    const { gate, moved } = this.#rules
    const lines = await output.linesToLeave(line.isProved, 'Xác nhận tạo phiếu xuất hàng và chuyển ra line chờ?')
    if (!lines || !(await this.#voucher.create(lines, () => gate.notExecuted(this.leave), line.moveOf(lines)))) return
    output.outputLocation = ''
    await this.#voucher.offerPrinters()
    this.app.alert(voucherMade, 'success')
    await moved()
  })

  async #vouched(): Promise<void> {
    this.app.alert(voucherUnprinted, 'notice')
    if (this.output.kind !== 'testLine') return
    this.output.outputLocation = ''
    if (!this.output.isLoaded) await this.#rules.moved()
  }

  async leave(): Promise<void> {
    const { kind } = this.output
    if (kind !== 'plain' && !this.#rules.job.knowsOutputLocation()) return
    await {
      testLine: this.CreateOutputVoucherAndChangeLocation,
      packageDelivery: this.standby.ChangeLocationToStandbyLocation,
      plain: this.#voucher.CreateOutputVoucher,
    }[kind]()
  }
}
