import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { inFramedList, inFramedListOrAll } from '@/lib/framedList'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Feedback } from '@/module/whs/shared/feedback'
import { AskedVouchers } from '../../shared/output/AskedVouchers'
import { noPlace, type OutputRun } from '../../shared/output/OutputRun'
import { voucherMade, voucherUnprinted } from '../../shared/output/outputTexts'
import type { StandbyMove, WordedMove } from '../../shared/output/StandbyMove'
import type { WaitingLine } from '../../shared/output/WaitingLine'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import type { ScreenSettings } from '../order/ScreenSettings'
import type { Pallets } from '../pallets/Pallets'
import { subLineReport } from '../walk/letterReports'
import type { Vouchers } from './Vouchers'

/** `OrderTypeID` of goods that change their store. They go to their line without a voucher. */
export const storeChange = 15

/** The server never lists goods again that are on a voucher, so their move has to outlast the page. */
const unmovedKey = 'unmovedGoods'

export interface LineParts {
  job: LetterOrder
  config: ScreenSettings
  settings: OrderSettings
  output: OutputRun
  line: WaitingLine
  standby: StandbyMove
  vouchers: Vouchers
  pallets: Pallets
  report: Feedback
  /** The server has brought the goods to the line by itself. */
  moved: () => unknown
  /** Loads the order afresh. */
  restart: () => unknown
}

/** The end of an output at a waiting line: the pallet is bound to it, the voucher is made, and the goods are moved. */
export class LineOutput extends Part {
  OrderTypeID: number | undefined
  /** The pallet's code, as it was scanned at the line. */
  objPalletCodeCheck = ''
  /** A move that is due and couldn't be stored. Its voucher must not be made again. Shown by `UnmovedGoods.vue`. */
  unmoved: WordedMove | null
  readonly #parts: LineParts

  constructor(app: App, parts: LineParts) {
    super(app)
    this.#parts = parts
    this.unmoved = app.$localstorage.getObject(unmovedKey)
  }

  /** Of some kinds of requests the picker isn't told that they get a voucher. */
  get namesVoucher(): boolean {
    const { config, settings } = this.#parts
    return !inFramedList(config.strRequestPickupTypeOnlineChangeToLine, settings.requestPickupType)
  }

  /** "XÁC NHẬN". A second press joins the first. */
  readonly CreateOutputVoucherAndChangeLocation = joined(async (): Promise<void> => {
    const { config, line, pallets } = this.#parts
    if (this.unmoved) return this.#move(this.unmoved)
    if (!line.isProved) return this.app.alert(noPlace)
    const { PalletCode } = pallets.codes
    const isChecked = PalletCode && config.isCheckPalletCode && pallets.hasScan
    const refusal = isChecked && palletRefusal(this.objPalletCodeCheck, PalletCode)
    if (refusal) return this.app.alert(refusal)
    if (PalletCode && !(await pallets.bindToLine(line.LocationID))) return
    await (this.OrderTypeID === storeChange ? this.#withoutVoucher() : this.#withVoucher())
  })

  /** "CHUYỂN LINE CHỜ PHỤ" and "CHUYỂN LẠI LINE CHỜ CHÍNH" */
  async UpdateVoucherConcernLine(to: 'sub' | 'main'): Promise<void> {
    const { job, line, pallets, report, restart } = this.#parts
    if (!(await this.app.confirm(`Xác nhận chuyển quét line chờ ${to === 'sub' ? 'phụ' : 'chính'}!?`))) return
    if (to === 'sub') report(subLineReport(this.app.root.UserName, line.LocationSymbol, job.code))
    if (!(await line.changeTo(to)) || to === 'sub') return
    pallets.left()
    await restart()
  }

  async #withVoucher(): Promise<void> {
    const { root } = this.app
    const { job, settings, output, line, standby, vouchers } = this.#parts
    const question = `Xác nhận ${this.namesVoucher ? 'tạo phiếu xuất hàng và' : ''} chuyển ra line chờ?`
    const lines = await output.linesToLeave(true, question)
    if (!lines) return
    const lost = !(job.OutputLocationID! > 0) ? 'chờ xuất O1' : !(line.LocationID > 0) && 'line chờ vừa gợi ý'
    if (lost) return this.app.alert(`Bị mất vị trí ${lost}. Vui lòng tắt app thử lại, xin cảm ơn!`)
    const fields = line.moveOf(lines)
    const store = root.globals!.STOREINFO!.storeIDField
    const isMovedByServer = inFramedListOrAll(settings.reply.strMoveToLineQueueSTOREIDs, store)
    const move = isMovedByServer ? undefined : standby.moveOf(fields.lstPackageDetail, fields.ToLocationID)
    if (!(await vouchers.createForLine(lines, fields, move))) return
    if (this.namesVoucher) this.app.alert(voucherMade, 'success')
    await Promise.all([
      vouchers.last.DevisionCode && this.#hasPapers && vouchers.offerPrinters(),
      move ? this.#move(move, () => this.app.use(AskedVouchers).forget(lines)) : this.#parts.moved(),
    ])
  }

  /** Goods are on a voucher whose answer was lost, and on their way. Others may be left. */
  async vouched(): Promise<void> {
    if (this.namesVoucher && this.#hasPapers) this.app.alert(voucherUnprinted, 'notice')
    else if (this.namesVoucher) this.app.alert(voucherMade, 'success')
    if (!this.#parts.output.isLoaded) await this.#parts.moved()
  }

  get #hasPapers(): boolean {
    const { strStoreTestSeal, globals } = this.app.root
    return !inFramedList(strStoreTestSeal, globals!.STOREINFO!.storeIDField)
  }

  /** All packages go, ticked or not. */
  async #withoutVoucher(): Promise<void> {
    const app = this.app
    const { job, output, line, standby, pallets } = this.#parts
    if (!job.knowsOutputLocation() || !(await app.confirm('Xác nhận chuyển ra line chờ?'))) return
    const codes = job.codes.join(',')
    if (!codes) return app.alert('Mất thông tin danh sách lệnh chia. Vui lòng tắt ứng dụng và thử lại, xin cảm ơn!')
    const request = app.use(PickingProductFactory).GetInfoStoreChangeOrderDetail({ strStoreIDs: codes })
    const failed = () =>
      `Lỗi lấy thông tin lệnh chia [${codes}]. Vui lòng kiểm tra lại kết nối mạng và thử lại, xin cảm ơn!`
    if (!(await consentOf(app, request, 'Đang kiểm tra lệnh chia…', failed))) return
    output.outputLocation = ''
    pallets.left()
    await this.#move(standby.moveOf(output.lstPackageDetail, line.LocationID))
  }

  /** `kept` runs when the move is queued, or kept as `unmoved`. */
  async #move(move: WordedMove, kept = () => {}): Promise<void> {
    const storage = this.app.$localstorage
    const queued = () => {
      storage.remove(unmovedKey)
      kept()
    }
    if (await this.#parts.standby.ChangeStandbyLocation(move, queued)) return
    this.unmoved = move
    // First, as it gives up the room that the move takes.
    kept()
    storage.setObject(unmovedKey, move)
  }
}

function palletRefusal(scanned: string, chosen: string): string | undefined {
  if (!scanned) return 'Vui lòng quét đúng mã pallet code bạn đã chọn in.'
  if (scanned.trim() === chosen.trim()) return undefined
  return `Mã pallet code bạn vừa quét [${scanned}] không đúng với mã pallet code bạn đã chọn. Vui lòng quét đúng mã bạn đã chọn.`
}
