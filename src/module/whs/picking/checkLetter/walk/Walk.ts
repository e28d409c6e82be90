import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { feedback, type Feedback } from '@/module/whs/shared/feedback'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { GreenBoxes } from '../../shared/boxes/GreenBoxes'
import { BoxFilling, type FillingRules } from '../boxes/BoxFilling'
import { Seals, type SealRules } from '../boxes/Seals'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { Pallets } from '../pallets/Pallets'
import { ImeiMemory } from '../proofs/ImeiMemory'
import { ProductProofs } from '../proofs/ProductProofs'
import { Confirmation, type ConfirmationRules } from './Confirmation'
import { LetterRun, type LetterRunRules } from './LetterRun'
import { PickList, type PickListRules } from './PickList'
import { ShelfCount } from './ShelfCount'

export interface WalkRules
  extends
    Pick<LetterRunRules, 'ended'>,
    Pick<PickListRules, 'notExecuted'>,
    Pick<FillingRules, 'outputBox'>,
    Pick<SealRules, 'allSealed'>,
    Pick<ConfirmationRules, 'noReasons' | 'noProofs'> {
  job: LetterOrder
  gate: Gate
  settings: OrderSettings
  helpers: SupportUsers
  pallets: Pallets
  log: ServerLog
}

/** Joins all that a picker works with between "ĐI LẤY HÀNG" and the last stop. */
export class Walk extends Part {
  readonly boxes = new GreenBoxes(this.app)
  readonly imeis = new ImeiMemory(this.app)
  readonly settings: OrderSettings
  readonly report: Feedback
  readonly list: PickList
  readonly run: LetterRun
  readonly seals: Seals
  readonly filling: BoxFilling
  readonly proofs: ProductProofs
  readonly shelfCount: ShelfCount
  readonly confirmation: Confirmation

  constructor(app: App, rules: WalkRules) {
    super(app)
    const { settings, gate, log } = rules
    this.settings = settings
    this.report = feedback(app, (reason) => log('Lỗi đồng bộ ghi nhận feedback', reason, 'btnSendFeedback'))
    const { boxes, imeis, report } = this
    const shared = { ...rules, boxes, imeis, report }
    const list = (this.list = new PickList(app, shared))
    const run = (this.run = new LetterRun(app, { ...shared, atProduct: () => this.filling.NextStepCheckBox() }))
    const seals = (this.seals = new Seals(app, shared))
    const bookCounted = () => this.confirmation.bookCounted()
    const ScanIMEI = (typed: string) => this.proofs.ScanIMEI(typed)
    const filling = (this.filling = new BoxFilling(app, { ...shared, list, run, seals, bookCounted, ScanIMEI }))
    const confirm = () => this.confirmation.ConfirmQuantity()
    const proofs = (this.proofs = new ProductProofs(app, { ...shared, run, confirm }))
    const shelfCount = (this.shelfCount = new ShelfCount(app, run, gate))
    this.confirmation = new Confirmation(app, { ...shared, run, filling, proofs, shelfCount })
  }

  /** Nothing goes on before boxes are sealed: those that hold an output back, or one that got full at the last stop. */
  get awaitsSeals(): boolean {
    const { seals, run } = this
    return seals.listBoxNotActiveSeal.length > 0 || (run.infoProduct === null && seals.objActiveSealPackage !== null)
  }

  /** "Báo hết hàng" is offered: the goods' serial number is awaited, or there is neither "Xác nhận" nor "Bỏ qua". */
  get mayReportEmpty(): boolean {
    const { filling, proofs } = this
    const isStuck = (filling.awaitsBox || proofs.lacksImeiOrBatch) && !proofs.lacksBarcode
    return proofs.awaitsImei || isStuck
  }

  /**
   * "Báo hết hàng". What was counted before is booked, and so wants its proofs first. After the walk the server is asked
   * where else there is some.
   */
  reportEmpty(): Promise<void> {
    const { run, confirmation, shelfCount } = this
    run.IsCancel = true
    return confirmation.isDueInPart ? confirmation.ConfirmQuantity() : shelfCount.ask()
  }
}
