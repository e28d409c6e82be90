import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { orderOf } from '../../shared/run/pickDetails'
import type { PickStop } from '../../shared/run/stops'
import { codeInBarcode } from '../job/HeldOrders'
import { SaleOrderJob } from '../job/SaleOrderJob'
import { byLight } from '../profiles'
import { LightLink } from './LightLink'
import { offText, readFrame } from './lightTexts'
import { LightVoice } from './LightVoice'
import { LightWalk } from './LightWalk'
import { lstbluetoothSOInit, slotCount, slotOf } from './slots'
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
  readonly walk: LightWalk
  /** Codes scanned in this visit, each with the orders that it stood for. */
  readonly #listPickingSO = new Map<string, string[]>()

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    this.job = new SaleOrderJob(this.app, engine, byLight, (text) => void this.#voice.notice(text))
    this.job.step = 0
    this.walk = new LightWalk(this.app, { job: this.job, link: this.link, slots: this.slots, voice: this.#voice })
  }

  /** "KẾT NỐI", which loads the job, and "TÁI KẾT NỐI", which tells the controller again what it has to show. */
  readonly connect = joined(async () => {
    if (!(await this.link.connect())) return
    if (this.job.step === 0) return this.#Initialize()
    this.slots.send()
    await this.walk.sendLights()
  })

  /** A code may stand for several orders. */
  GetAllocatedProductBySO(barcode: string): Promise<void> {
    const { lookup, held } = this.job
    const code = codeInBarcode(barcode)
    return lookup.inTurn(async () => {
      if (!this.slots.hasRoom || held.listSO.length >= slotCount)
        return this.app.alert(
          `Không còn vị trí không thể lấy thêm đơn hàng ${barcode}! Vui lòng không đi lấy đơn hàng ${barcode}`,
        )
      if (!(await lookup.mayAsk())) return
      const known = this.#listPickingSO.get(code) ?? (held.codes.includes(code) ? [code] : [])
      if (await this.#anyHasLines(known)) return this.app.alert('Đã quét mã đơn hàng ' + code)
      const reply = await lookup.ask(code)
      if (!reply) return
      // Orders that have only lost their lines keep their place on the list, and their light.
      const isBack = (order: string) => known.includes(order) && held.codes.includes(order)
      const hasLight = (order: string) => isBack(order.trim()) && slotOf(this.slots.lstbluetoothSO, order)
      this.slots.checkSO((reply.Result ?? []).filter((line) => !hasLight(orderOf(line))))
      const orders = (reply.VoucherConcern ?? code).split(',').flatMap((order) => order.trim() || [])
      const added = orders.filter((order) => !isBack(order))
      if (await this.job.accept(code, reply, added)) this.#listPickingSO.set(code, orders)
    })
  }

  /** "BỎ QUA" of the warning: all lights go out, and all orders are dropped. */
  async MessageWarnningCancel(): Promise<void> {
    void this.link.TransferData(offText(lstbluetoothSOInit().map(({ Index }) => Index)))
    if (await this.job.dropAll()) this.slots.reset()
    this.job.lookup.hideWarning()
  }

  /** "BẮT ĐẦU ĐI LẤY HÀNG" */
  SuggestedLocation(): Promise<void> {
    this.#voice.silence()
    return this.job.SuggestedLocation()
  }

  async ClearAllByVoucherConcern(code: string): Promise<void> {
    if (await this.job.ClearAllByVoucherConcern(code)) this.slots.RemoveBluetoothSO(code)
  }

  /** "HOÀN TẤT LẤY HÀNG" */
  async ClearAll(): Promise<void> {
    if (await this.job.ClearAll()) this.slots.reset()
  }

  async #Initialize(): Promise<void> {
    this.job.step = 1
    await this.job.Initialize(async () => {
      const { codes } = this.job.held
      if (codes.length > 0) this.slots.restore(codes)
      else this.slots.reset()
    })
  }

  async #anyHasLines(orders: string[]): Promise<boolean> {
    return (await Promise.all(orders.map(this.job.lines.areThere))).includes(true)
  }

  #heard(frame: string): void {
    const answer = readFrame(frame)
    if (answer.kind === 'confirmed') this.slots.SOConfirm(answer.slot)
    else void this.walk.ConfirmPickProduct(answer)
  }

  #awaitedStop(): PickStop | null {
    const { isConfirmQuantity, infoProduct } = this.walk.run
    return isConfirmQuantity || this.link.IsConnectError ? null : infoProduct
  }
}
