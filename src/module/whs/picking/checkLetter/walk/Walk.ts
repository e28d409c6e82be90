import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { feedback, type Feedback } from '@/module/whs/shared/feedback'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { GreenBoxes } from '../../shared/boxes/GreenBoxes'
import { orderTerms } from '../../shared/run/pickDetails'
import { BoxFilling, type FillingRules } from '../boxes/BoxFilling'
import { Seals, type SealRules } from '../boxes/Seals'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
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
    Pick<FillingRules, 'outputBox' | 'acceptsBox' | 'boxFilled'>,
    Pick<SealRules, 'allSealed'>,
    Pick<ConfirmationRules, 'noReasons' | 'noProofs'> {
  job: LetterOrder
  settings: OrderSettings
  helpers: SupportUsers
  log: ServerLog
  gate: Gate
}

/** Joins all that a picker works with between "ĐI LẤY HÀNG" and the last stop. */
export class Walk extends Part {
  readonly settings: OrderSettings
  readonly report: Feedback
  readonly boxes: GreenBoxes
  readonly imeis: ImeiMemory
  readonly list: PickList
  readonly run: LetterRun
  readonly seals: Seals
  readonly filling: BoxFilling
  readonly proofs: ProductProofs
  readonly shelfCount: ShelfCount
  readonly confirmation: Confirmation

  constructor(app: App, rules: WalkRules) {
    super(app)
    const { job, settings, helpers, log, gate, ended, notExecuted, allSealed } = rules
    const { outputBox, acceptsBox, boxFilled, noReasons, noProofs } = rules
    const order = () => job.code
    // An online order has one box, whatever the sums say.
    const isLimited = () => this.list.IsBlockOutPackageConfig && !settings.isPutPackageAndQCTool
    const terms = () => ({ ...orderTerms(app, helpers, job.OutputLocationID), user: app.root.UserName })
    const report = feedback(app, (reason) => log('Lỗi đồng bộ ghi nhận feedback', reason, 'btnSendFeedback'))
    const boxes = new GreenBoxes(app)
    const imeis = new ImeiMemory(app)
    const list = new PickList(app, { job, boxes, imeis, report, notExecuted })
    const run = new LetterRun(app, { order, ended, atProduct: () => this.filling.NextStepCheckBox() })
    const seals = new Seals(app, { boxes, job, log, allSealed, isOn: () => settings.IsActiveSealPackage })
    const filling = new BoxFilling(app, {
      boxes,
      seals,
      run,
      settings,
      order,
      isLimited,
      report,
      bookCounted: () => this.confirmation.bookCounted(),
      outputBox,
      acceptsBox,
      boxFilled,
    })
    const proofs = new ProductProofs(app, { run, settings, imeis, confirm: () => this.confirmation.ConfirmQuantity() })
    const shelfCount = new ShelfCount(app, run, gate)
    this.confirmation = new Confirmation(app, {
      run,
      settings,
      filling,
      proofs,
      shelfCount,
      order,
      terms,
      report,
      log,
      noReasons,
      noProofs,
    })
    this.settings = settings
    this.report = report
    this.boxes = boxes
    this.imeis = imeis
    this.list = list
    this.run = run
    this.seals = seals
    this.filling = filling
    this.proofs = proofs
    this.shelfCount = shelfCount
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
