/*
 * Finds the print box of the store, restores the scale chosen earlier and lets the picker choose
 * another from a dialog. GetConfigScale loads the list from which SetConfigScale later takes its
 * scale by id. The result is kept in objectScale, which Weighings reads through a callback.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { noPrinters } from '@/module/whs/shared/printing/PrinterChoice'
import { Scale, type ScaleDevice } from '@/services/phone/Scale'
import ScaleDialog from './ScaleDialog.vue'

/** The scales of the store, and the one at which the picker stands. */
export class ScaleChoice extends Part {
  /**
   * While it is null, Weighings.FinishScale refuses every reading.
   */
  objectScale: ScaleDevice | null = null
  listDiGiIP: ScaleDevice[] = []
  readonly #chosen: (scale: ScaleDevice) => void
  /**
   * Does nothing until a dialog was shown, so it can be called at any time.
   */
  #closeDialog = () => {}

  constructor(app: App, chosen: (scale: ScaleDevice) => void) {
    super(app)
    this.#chosen = chosen
  }

  /** Scales are read through the store's first print box. Where there is one, the last choice holds on. */
  readonly findBox = joined(async (): Promise<void> => {
    const ofStore = { strStoreIDs: this.#store, strUsername: this.app.root.UserName }
    const request = this.app.use(PickingProductFactory).GetPrintByLinuxNotConfig(ofStore)
    const box = (await consentOf(this.app, request, 'Đang tìm cân của kho…', () => noPrinters))?.lstLinuxPrint?.[0]
    if (!box) return
    const scale = this.app.use(Scale)
    scale.keepBox(box)
    // Assigned without calling #chosen, so a restored scale doesn't raise scaleChoices in
    // Weighings.
    this.objectScale = scale.chosen
  })

  async GetConfigScale(): Promise<void> {
    const request = this.app.use(PickingProductFactory).GetConfigScale({ strStoreIDs: this.#store })
    const reply = await consentOf(this.app, request, 'Đang tải danh sách cân…')
    if (!reply) return
    this.#closeDialog = this.app.questions.show(ScaleDialog, { scales: this })
    if (reply.Data.length > 0) this.listDiGiIP = reply.Data
    else this.app.alert(`Không tìm thấy cân cho kho ${this.#store}. Vui lòng kiểm tra lại khai báo!`)
  }

  async SetConfigScale(scaleid: string): Promise<void> {
    const scale = this.listDiGiIP.find(({ DEVICECONFIGID }) => String(DEVICECONFIGID) === scaleid)
    if (!scale) return
    // The request for it may have failed at the start.
    if (!this.app.use(Scale).hasBox) await this.findBox()
    // Must come after findBox, which sets objectScale to the earlier choice and would overwrite
    // the new one.
    this.objectScale = scale
    this.app.use(Scale).choose(scale)
    this.#chosen(scale)
    this.#closeDialog()
  }

  /**
   * STOREINFO must be loaded before any request here, or this read throws.
   */
  get #store(): number {
    return this.app.root.globals!.STOREINFO!.storeIDField
  }
}
