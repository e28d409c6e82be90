import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { PickStop } from '../../shared/run/stops'
import { SaleOrderJob } from '../job/SaleOrderJob'
import { byLight } from '../profiles'
import { LightLink } from './LightLink'
import { LightOrders } from './LightOrders'
import { readFrame } from './lightTexts'
import { LightVoice } from './LightVoice'
import { LightWalk } from './LightWalk'
import { SlotTable } from './SlotTable'

/** Picks up to twelve sale orders in one walk, each into the place under its own light. */
export class SearchLocationPickingLightController extends Screen {
  readonly #voice = new LightVoice(this.app, () => this.#awaitedStop())
  readonly link: LightLink = new LightLink(this.app, {
    heard: (frame) => this.#heard(frame),
    lost: () => this.#voice.silence(),
  })
  readonly slots = new SlotTable(this.app, this.link)
  readonly job: SaleOrderJob
  readonly orders: LightOrders
  readonly walk: LightWalk

  constructor(app: PageApp) {
    super(app)
    this.job = new SaleOrderJob(app, byLight, (text) => void this.#voice.notice(text))
    this.job.step = 0
    this.orders = new LightOrders(app, this.job, this.slots)
    this.walk = new LightWalk(app, { job: this.job, link: this.link, slots: this.slots, voice: this.#voice })
  }

  /** "KẾT NỐI", which loads the job, and "TÁI KẾT NỐI", which tells controller and picker again what they were told last. */
  readonly connect = joined(async () => {
    if (!(await this.link.connect())) return
    if (this.job.step === 0) return this.orders.Initialize()
    this.slots.send()
    this.#voice.speakPrompt()
    await this.walk.sendLights()
  })

  /** "BẮT ĐẦU ĐI LẤY HÀNG" */
  SuggestedLocation(): Promise<void> {
    this.#voice.silence()
    return this.job.SuggestedLocation()
  }

  #heard(frame: string): void {
    const answer = readFrame(frame)
    if (answer.kind === 'confirmed') this.slots.SOConfirm(answer.slot)
    else void this.walk.ConfirmPickProduct(answer)
  }

  #awaitedStop(): PickStop | null {
    const { awaited, infoProduct } = this.walk.run
    return awaited === 'quantity' || this.link.IsConnectError ? null : infoProduct
  }
}
