import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { newGuid } from '@/lib/newGuid'
import type { ExchangeQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import type { Share } from '@/module/whs/shared/units/quantities'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { GreenBoxes } from '../shared/boxes/GreenBoxes'
import { intoPackages, restForNextBox } from '../shared/boxes/packedUnits'
import { JobAllocation } from '../shared/orders/JobAllocation'
import { SeveralOrders } from '../shared/orders/SeveralOrders'
import { isCarton } from '../shared/run/isCarton'
import { orderTerms, pickedForOrder, pickMessage, putIntoPackages } from '../shared/run/pickDetails'
import { PickRecorder } from '../shared/run/PickRecorder'
import { inWalkingOrder } from '../shared/run/stops'
import { isStorePackageTool } from '../shared/storeKinds'
import { VoiceRun } from '../shared/voice/VoiceRun'
import { dealtOut } from './dealtOut'
import { GreenBoxOutput } from './GreenBoxOutput'
import type { GreenBoxProfile } from './profiles'

/** Picks several orders by voice into packages: loose goods into green boxes, packs as they are. */
export class GreenBoxVoiceController extends Screen {
  readonly gate = new Gate(this.app)
  readonly job: SeveralOrders
  readonly helpers = new SupportUsers(this.app)
  readonly boxes = new GreenBoxes(this.app, () => this.#bookCounted())
  readonly run: VoiceRun
  readonly wayOut: GreenBoxOutput
  readonly #allocation: JobAllocation
  readonly #profile: GreenBoxProfile
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: PageApp, profile: GreenBoxProfile) {
    super(app)
    this.#profile = profile
    this.job = new SeveralOrders(app, profile.jobKey, this.gate, () => this.wayOut.ordersChanged())
    this.#allocation = new JobAllocation(app, {
      job: this.job,
      helpers: this.helpers,
      gate: this.gate,
      takes: (row) => !(profile.leavesCartons && isCarton(app, row)),
      again: this.GetAllocatedProductByParentLocationID,
      reload: () => this.job.load(),
    })
    this.run = new VoiceRun(app, profile.run)
    this.wayOut = new GreenBoxOutput(app, {
      kinds: profile.kinds,
      standby: profile.standby,
      job: this.job,
      gate: this.gate,
      helpers: this.helpers,
      packagesListed: () => this.#forgetScannedBoxes(),
      moved: () => {
        this.boxes.close()
        this.run.announce(profile.movedText)
        return this.GetAllocatedProductGroupByParentLocation()
      },
    })
    if (oneWorkStore(app)) void this.job.resume()
    this.boxes.keepOpenFor(this.job.codes)
  }

  /** The store has to use another tool: here its orders can only be scanned and removed. */
  get isWrongStore(): boolean {
    return this.#profile.needsGreenBoxStore && !isStorePackageTool(this.app)
  }

  /** For a scan of an order, and without a code whenever the areas may have changed. The box has to be scanned again. */
  async GetAllocatedProductGroupByParentLocation(code?: string): Promise<void> {
    if (this.#profile.scansBoxes) this.boxes.drop()
    await this.job.load(code)
  }

  /** "ĐI LẤY HÀNG" */
  readonly GetAllocatedProductByParentLocationID = joined(async () => {
    const { output } = this.wayOut
    // In the place of the areas it would hide what has to be ticked.
    if (output.isLoaded && !this.#profile.keepsAreas) output.clear()
    const lines = this.job.knowsOutputLocation() && (await this.#allocation.linesOfTickedAreas())
    if (!lines) return
    const { areas } = this.job
    output.clear()
    output.walkedAreas = areas.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    // The next walk is through other areas, also when these can't be loaded anew after this one.
    areas.AllAreas.IsCheck = false
    areas.CheckAllAreas()
    const { storeIDField } = this.root.globals!.STOREINFO!
    this.run.start(this.#profile.walkingOrder === 'server' ? lines : inWalkingOrder(lines, storeIDField))
  })

  /** "Xác nhận": each line of the stop gets a message. */
  async ConfirmPickProduct(): Promise<void> {
    const { tooLittle, scansBoxes } = this.#profile
    const stop = this.run.infoProduct!
    this.run.prompter.answered()
    const terms = orderTerms(this.app, this.helpers, this.job.OutputLocationID)
    const shares = await this.#recorder.confirm(stop, tooLittle, (shares) => {
      const packages = this.#packages(stop.listExchangeQuantityUnit, shares)
      if (!packages) return null
      return shares.map((part, index) =>
        pickMessage([
          ...pickedForOrder(part, terms),
          ...putIntoPackages(packages[index]!, part.line, this.root.UserName),
        ]),
      )
    })
    if (!shares) return
    const rest = scansBoxes ? restForNextBox(shares, stop.listExchangeQuantityUnit) : []
    if (this.run.confirmed(rest)) await this.GetAllocatedProductGroupByParentLocation()
  }

  /** "Bỏ qua" needs no reason here. */
  async skipStop(): Promise<void> {
    if (this.run.skip()) await this.GetAllocatedProductGroupByParentLocation()
  }

  async ClearAllByVoucherConcern(code: string): Promise<void> {
    if (!(await this.job.remove(code))) return
    this.#forgetScannedBoxes()
    await this.GetAllocatedProductGroupByParentLocation()
  }

  /** "KẾT THÚC LỆNH CHIA" */
  async ClearAll(): Promise<void> {
    if (!(await this.job.finish())) return
    this.boxes.drop()
    this.boxes.forget()
    this.wayOut.output.clear()
  }

  /** What was only counted into a full box is confirmed first. False when that isn't recorded. */
  async #bookCounted(): Promise<boolean> {
    const { run } = this
    if (!run.infoProduct || !run.isTakenInPart) return true
    const { stopsMade } = run
    await this.ConfirmPickProduct()
    return run.stopsMade !== stopsMade
  }

  /** What the message of each share names: its own part of the packages, but with a scanned box all that the stop filled. */
  #packages(units: ExchangeQuantityUnit[], shares: Share<RequestProduct>[]): ExchangeQuantityUnit[][] | null {
    if (!this.#profile.scansBoxes) {
      const numbered = units.map((unit) => ({ ...unit, BOXID: newGuid() }))
      return dealtOut(numbered, shares).map((own) => intoPackages(own, ({ BOXID }) => BOXID!)!)
    }
    this.boxes.fillFor(this.job.codes)
    const packed = this.boxes.AddBoxInExchangeQuantity(units)
    return packed && shares.map(() => packed)
  }

  /** A tool that scans no boxes leaves those of the others alone. */
  #forgetScannedBoxes(): void {
    if (this.#profile.scansBoxes) this.boxes.forget()
  }
}
