import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { LockedAreasReply } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { toldAndLogged } from '@/module/whs/shared/gates/syncTexts'
import { serverLog } from '@/module/whs/shared/serverLog/serverLog'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { offlineStep, suggestedAgain, type AreaRequest } from '../shared/orders/OrderJob'
import { IctOutput } from './ict/IctOutput'
import { AreaCompletion } from './order/AreaCompletion'
import { LetterOrder } from './order/LetterOrder'
import { OrderEnd } from './order/OrderEnd'
import { OrderSettings } from './order/OrderSettings'
import { ScreenSettings } from './order/ScreenSettings'
import { ServerWait } from './order/ServerWait'
import { UnpickedProducts } from './order/UnpickedProducts'
import { LetterOutput } from './output/LetterOutput'
import { RememberedPrinter } from './output/RememberedPrinter'
import { Pallets } from './pallets/Pallets'
import type { Profile } from './profiles'
import { Walk } from './walk/Walk'

/** Picks one order by voice into green boxes, in areas that the server keeps for the picker. A letter proves each shelf. */
export class PickingProductVoice_Ver2OnlineController extends Screen {
  /** The areas are picked: the page asks whether the goods are to leave. */
  IsFinish = false
  readonly config = new ScreenSettings(this.app)
  readonly settings = new OrderSettings(this.app, this.config)
  readonly helpers = new SupportUsers(this.app)
  readonly printers = new RememberedPrinter(this.app)
  readonly gate: Gate
  readonly job: LetterOrder
  readonly serverWait: ServerWait
  readonly unpicked: UnpickedProducts
  readonly pallets: Pallets
  readonly walk: Walk
  readonly completion: AreaCompletion
  readonly wayOut: LetterOutput
  readonly orderEnd: OrderEnd
  readonly ict: IctOutput

  constructor(app: PageApp, profile: Profile) {
    super(app)
    const { config, settings, helpers, printers } = this
    const log = serverLog(app, 'PickingProductVoice_Ver2OnlineController')
    const gate = (this.gate = new Gate(app, { pending: profile.pending, unreadable: toldAndLogged(app, log) }))
    const askAreas = app.use(PickingProductFactory).GetAllocatedProductGroupByParentLocationv1
    const job = (this.job = new LetterOrder(app, {
      gate,
      ask: (order, upToDate) => {
        const strPackageNumber = this.pallets.codes.lastOf(order.strVoucherConcern)?.PalletCode ?? ''
        return askAreas({ ...order, strPackageNumber, strUsername: app.root.UserName }, upToDate)
      },
      loaded: (reply) => this.#orderLoaded(reply),
      staysShown: () => this.IsFinish,
    }))
    this.unpicked = new UnpickedProducts(app, job, gate)
    const wait = (this.serverWait = new ServerWait(app, job))
    // Each part takes what its rules name, and reaches what is built after it by a callback.
    const shared = { ...profile, job, gate, config, settings, helpers, printers, log, wait }
    const pallets = (this.pallets = new Pallets(app, { ...shared, scanBox: () => this.walk.filling.scanFreeBox() }))
    const walk = (this.walk = new Walk(app, {
      ...shared,
      pallets,
      notExecuted: () => gate.notExecuted(this.GetAllocatedProductByParentLocationID),
      ended: () => this.#walkEnded(),
      outputBox: (boxEnd) => this.wayOut.OutputProducts({ boxEnd }),
      allSealed: () => this.wayOut.goOn(),
    }))
    const { boxes, imeis } = walk
    const completion = (this.completion = new AreaCompletion(app, {
      job,
      gate,
      completed: (occasion) => this.#areasCompleted(occasion),
      ended: () => this.#orderEnded(),
    }))
    const restart = () => this.#ReturnStep1()
    const wayOut = (this.wayOut = new LetterOutput(app, { ...shared, pallets, walk, completion, restart }))
    this.orderEnd = new OrderEnd(app, { ...shared, boxes, completion, wayOut })
    this.ict = new IctOutput(app, { ...shared, pallets, imeis, output: wayOut.output })
    void this.#start()
  }

  /** "ĐI LẤY HÀNG" */
  goPicking(): Promise<void> {
    this.walk.run.IsCancel = false
    return this.GetAllocatedProductByParentLocationID()
  }

  /** The same, run again when the server wasn't ready, and the new suggestion after missing goods. */
  readonly GetAllocatedProductByParentLocationID = joined(async (): Promise<void> => {
    if (this.pallets.holdsPicking()) return this.#dropOutput()
    const upToDate = await this.gate.open()
    if (!upToDate) return
    const { run, list } = this.walk
    const request = this.#areaRequest()
    const lines = request ? await list.load(request, upToDate) : 'unasked'
    if (lines === 'stopped') return
    const isRepeated = run.IsCancel
    run.IsCancel = false
    if (typeof lines !== 'string') {
      this.#dropOutput()
      run.start(lines)
      if (isRepeated) this.app.alert(suggestedAgain, 'notice')
    } else if (lines !== 'unasked' || isRepeated) await this.#ReturnStep1()
  })

  /** The arrow during a walk. The areas stay kept for the picker. */
  leaveWalk(): Promise<void> {
    return this.#ReturnStep1()
  }

  ClosePopupFinish(): void {
    this.IsFinish = false
  }

  /** "Đồng ý" after the last stop. */
  finish(): Promise<void> {
    this.ClosePopupFinish()
    return this.settings.isPutPackageAndQCTool
      ? this.pallets.handOff.AfterScanPalletCode()
      : this.wayOut.OutputProducts()
  }

  async #start(): Promise<void> {
    await this.config.GetConfig()
    if (this.config.isStorePackageTool) await this.pallets.supply.CheckRunFunctionByConfig()
  }

  #dropOutput(): void {
    this.wayOut.ResetDataOutputProducts()
    this.pallets.handOff.enter('none')
  }

  /** Null, and a text for the picker, when the server can't be asked for the ticked areas. */
  #areaRequest(): AreaRequest | null {
    const request = this.helpers.ConfirmSupportUser() && this.job.tickedAreas()
    if (!request) return null
    if (this.root.IsOnline) return this.job.knowsOutputLocation() ? request : null
    this.app.alert(offlineStep)
    return null
  }

  #orderLoaded(reply: LockedAreasReply): void {
    this.settings.apply(reply)
    this.walk.boxes.drop()
    this.walk.seals.orderLoaded()
    void this.wayOut.orderLoaded()
  }

  #walkEnded(): Promise<void> {
    if (this.walk.run.IsCancel) return this.GetAllocatedProductByParentLocationID()
    this.IsFinish = !this.settings.isPrintPalletCode
    return this.#ReturnStep1()
  }

  #ReturnStep1(): Promise<void> {
    this.walk.run.leave()
    this.wayOut.ResetDataOutputProducts()
    return this.job.reload()
  }

  /** Some servers call an area finished only now, and say so when the order is loaded: till then its way out stays shut. */
  async #areasCompleted(occasion: 'area' | 'output'): Promise<void> {
    const { job, settings, pallets } = this
    // The older page has neither way out.
    const isAwaited = pallets.hasScan && (settings.IsICTStoreID || settings.isPutPackageAndQCTool)
    const isOpen = occasion === 'output' && settings.reply.isDoneAll
    const isPicking = job.areas.lstParentLocation.some(({ ISCHECK, ISDONE }) => ISCHECK && !ISDONE)
    if (isAwaited && !isOpen && !isPicking) await job.refresh()
  }

  #orderEnded(): void {
    const { job, walk } = this
    this.#dropOutput()
    walk.imeis.endOrder()
    // Until now its goods could leave, and their boxes needed seals.
    walk.boxes.forgetUse(job.code)
    walk.boxes.forget()
    job.end()
    this.settings.forgetOrder()
  }
}
