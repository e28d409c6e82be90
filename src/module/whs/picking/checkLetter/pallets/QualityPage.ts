import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { OnlineApp } from '@/services/session/OnlineApp'
import type { PalletCodes } from './PalletCodes'

const countdown = 5

/** The page of the online half on which a pallet is checked: the way there, and what came of it. */
export class QualityPage extends Part {
  /** Seconds until it opens; 0 when it doesn't open by itself. */
  counttimedirection = 0
  readonly #codes: PalletCodes
  #cancelTick = () => {}

  constructor(app: App, codes: PalletCodes) {
    super(app)
    this.#codes = codes
  }

  countDown(from = countdown): void {
    this.stop()
    this.counttimedirection = from - 1
    this.#cancelTick = this.app.life.after(1_000, () => (from > 1 ? this.countDown(from - 1) : this.DirectionToolQC()))
  }

  stop(): void {
    this.#cancelTick()
    this.counttimedirection = 0
  }

  /** Without a network it counts down again. */
  async DirectionToolQC(isconfirm = false): Promise<void> {
    const app = this.app
    const code = this.#codes.PalletCode.trim()
    this.stop()
    if (!app.root.IsOnline) {
      app.alert('Chỉ chuyển sang tool QC khi có mạng! Vui lòng kiểm tra lại mạng trên điện thoại')
      return this.countDown()
    }
    if (isconfirm && !(await app.confirm(`Xác nhận chuyển qua tool QC để kiểm pallet code ${code}]?`))) return
    app.use(OnlineApp).open('/#/qcoutput/' + encodeURIComponent(code))
  }

  /** When it hasn't, or the server can't tell, the picker has read so. */
  async hasPassed(order: string): Promise<boolean> {
    const app = this.app
    const PackageNumber = this.#codes.PalletCode
    if (!app.root.IsOnline) {
      app.alert('Vui lòng kiểm tra kết nối mạng trước khi kiểm tra đã QC chưa!')
      return false
    }
    const fields = { PackageNumber, Voucherconcern: order.trim(), strUsername: app.root.UserName }
    const reply = await consentOf(
      app,
      app.use(PickingProductFactory).GetDataPackageQC(fields),
      'Đang kiểm tra kết quả QC…',
    )
    if (reply && !reply.Result)
      app.alert(`Hiện tại Pallet ${PackageNumber.trim()}  vẫn chưa QC. Vui lòng QC để tiếp tục`)
    return Boolean(reply?.Result)
  }
}
