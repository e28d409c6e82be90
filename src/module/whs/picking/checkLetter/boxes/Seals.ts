/*
 * Keeps track of which closed green box of an order still needs seals, takes the seal codes one by
 * one and sends them off. A box enters through a closing, a reloaded order or an output that was
 * held back, and becomes the one being sealed. Its codes gather in that same object until they are
 * confirmed, which pushes one message and then clears the box. A copy of the box's code in local
 * storage lets the sealing resume after a restart. An output is first checked against the boxes
 * still unsealed, and goes on by callback once the last of them is done.
 */
import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { withRestartAdvice } from '@/module/whs/shared/withRestartAdvice'
import type { GreenBoxes } from '../../shared/boxes/GreenBoxes'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'

/** The order's box that got full. It outlasts the page, or the order could end without its seals. */
const fullBoxOf = (order: string) => 'fullBox ' + order.trim()

export interface SealRules {
  job: LetterOrder
  settings: OrderSettings
  boxes: GreenBoxes
  log: ServerLog
  /** The last box that held the output back has its seals. */
  allSealed: () => unknown
}

/** The numbered seals of closed green boxes. They are entered in `SealForm.vue`. */
export class Seals extends Part {
  /** The box that is being sealed. */
  objActiveSealPackage = belongingTo<{ PackageID: string; VoucherConcern: string; ListSealID: string[] } | null>(
    () => this.#rules.job.orderChanges,
    () => null,
  )
  /** Boxes that hold the output back. Shown by `SealGate.vue`. */
  listBoxNotActiveSeal: string[] = []
  readonly #rules: SealRules

  constructor(app: App, rules: SealRules) {
    super(app)
    // The field initialisers above run before this assignment, so they may reach the rules only
    // inside functions that are called later.
    this.#rules = rules
  }

  /** A box was closed. */
  CheckIsActiveSeal(box: string): void {
    const { job, settings, boxes } = this.#rules
    // Nothing is shown or stored when the order's settings ask for no seals, or when this box
    // already has them.
    if (!settings.IsActiveSealPackage || boxes.measured(box).isactiveseal) return
    this.ChoiceActiveSeal(box)
    this.app.$localstorage.set(fullBoxOf(job.code), box)
  }

  /** A box that was called full by mistake, before it got goods, needs no seals any more. */
  orderLoaded(): void {
    // Needs the order's boxes to be known already, since their fill decides whether the remembered
    // box still counts.
    const { boxes, job } = this.#rules
    const box = this.app.$localstorage.get(fullBoxOf(job.code))
    if (!box) return
    const { weightused, volumeused } = boxes.measured(box)
    // Goods without measures add a load of 0, so the fill alone can't prove a box empty. The list
    // of unsealed boxes is the second sign.
    const hasGoods = weightused + volumeused > 0 || boxes.unsealed(job.code).includes(box)
    if (!hasGoods) this.drop()
    else if (!this.objActiveSealPackage) this.CheckIsActiveSeal(box)
  }

  /**
   * Starts with an empty list, so codes entered for a box chosen earlier but not confirmed are
   * gone.
   */
  ChoiceActiveSeal(PackageID: string): void {
    this.objActiveSealPackage = { PackageID, VoucherConcern: this.#rules.job.code, ListSealID: [] }
  }

  /**
   * Clears the box on the screen and the stored one together. If only the first went, the next
   * load of the order would bring the box back.
   */
  drop(): void {
    this.objActiveSealPackage = null
    this.app.$localstorage.remove(fullBoxOf(this.#rules.job.code))
  }

  /** Before an output. False while a box that got goods has no seals: the picker is asked for them. */
  letGoodsLeave(): boolean {
    const { job, settings, boxes } = this.#rules
    // Without a duty to seal the list is empty, and the output passes at once.
    this.listBoxNotActiveSeal = settings.IsActiveSealPackage ? boxes.unsealed(job.code) : []
    const [box, another] = this.listBoxNotActiveSeal
    // With one box left its sealing opens directly. With two or more none is chosen here, and the
    // list stays for the picker to choose from.
    if (!box) boxes.forgetUse(job.code)
    else if (!another) this.ChoiceActiveSeal(box)
    return !box
  }

  ActiveSealPackage(seal: string): void {
    // Only to be called while a box is being sealed; the same holds for removing and confirming.
    const { PackageID, ListSealID } = this.objActiveSealPackage!
    const refusal = sealRefusal(seal, PackageID, ListSealID)
    if (refusal) this.app.alert(refusal)
    else ListSealID.push(seal)
  }

  async RemoveActiveSeal(position: number): Promise<void> {
    // Taken before the question is asked, so the removal hits the list that the picker saw, even
    // if another box is chosen meanwhile.
    const { PackageID, ListSealID } = this.objActiveSealPackage!
    if (await this.app.confirm(`Xác nhận xóa seal ${ListSealID[position]} ra khỏi thùng xanh ${PackageID}?`))
      ListSealID.splice(position, 1)
  }

  /** "Niêm seal" */
  readonly ConfirmActiveSeal = joined(async (): Promise<void> => {
    const { boxes, log, allSealed } = this.#rules
    // Held from the start, so the message, the local mark and the clean-up below all name the same
    // box.
    const { PackageID, VoucherConcern, ListSealID } = this.objActiveSealPackage!
    const values = [
      param('ACTION', 'ACTIVESEALPACKAGE', 'Loại action'),
      param('PUTAWAYUSER', this.app.root.UserName, 'Nhân viên niêm'),
      param('VOUCHERCONCERN', VoucherConcern, 'Mã lệnh chia'),
      param('PACKAGENUMBER', PackageID, 'Mã thùng xanh'),
      param('LSTSEAL', ListSealID.join(','), 'số lượng kiểm kê kệ châm'),
    ]
    const step = detail('WHS.NONEEXCUTEPROCEDURE', `Niêm seal thùng xanh ${PackageID}`, values, values)
    const work = message('Không thực thi STOREPROCEDURE', [step])
    try {
      await this.app.busy(
        this.app.use(OfflineAppService).PushMessageMulti([work], () => boxes.markSealed(PackageID, VoucherConcern)),
        'Đang lưu seal…',
      )
    } catch (failure) {
      // Leaves before the clean-up: the box and its entered codes stay, and the picker can confirm
      // again.
      this.app.alert(withRestartAdvice('Lỗi đồng bộ ghi nhận niêm seal thùng xanh'))
      return log('Lỗi đồng bộ niêm seal thùng xanh', failure, 'ConfirmCancelActiveSeal')
    }
    this.drop()
    // A box that was sealed in the middle of picking held no output back, so it must not set one
    // off.
    if (!this.listBoxNotActiveSeal.includes(PackageID)) return
    this.listBoxNotActiveSeal = this.listBoxNotActiveSeal.filter((box) => box !== PackageID)
    // With boxes A and B held back, sealing A leaves B in the list and nothing follows; sealing B
    // empties it and the output goes on.
    if (this.listBoxNotActiveSeal.length === 0) allSealed()
  })
}

/**
 * Gives the text for the picker, or undefined when the code may be added.
 */
function sealRefusal(seal: string, box: string, entered: string[]): string | undefined {
  if (!seal) return 'Bị mất dữ liệu mã seal vừa quét. Vui lòng quét lại mã seal, xin cảm ơn!'
  // 1234567 passes; 123456 is too short, and a letter or a space anywhere is refused as well.
  if (!/^\d{7,10}$/.test(seal))
    return `Mã seal ${seal} không hợp lệ. Mã seal là ký tự số và có độ dài từ 7 đến 10 ký tự. Vui lòng quét lại mã seal!`
  // Compares only with the codes entered for this box since it was chosen, not with those of other
  // boxes.
  if (entered.includes(seal))
    return `Mã seal ${seal} đã được niêm cho thùng xanh ${box} rồi. Vui lòng chọn seal khác để tiếp tục niêm!`
  return undefined
}
