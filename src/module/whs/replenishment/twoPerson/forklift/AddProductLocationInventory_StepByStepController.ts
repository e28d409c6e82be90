import { Screen } from '@/app/Screen'
import { bareShelf, hasCheckLetter } from '@/lib/locationCode'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { ownersOf, ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { countMessage, refillTerms } from '../../shared/booking/replenishMessages'
import { WorkRecorder } from '../../shared/booking/WorkRecorder'
import { Pallet } from '../../shared/pallet/Pallet'
import { nothingTaken, numberOf } from '../../shared/quantity/quantityChecks'
import { productOf } from '../../shared/rows/suggestions'
import { drawingPause } from '../handover/drawingPause'
import { readTask, writeHandBack } from '../handover/handoverQr'
import type { Task } from '../handover/payloads'
import { besideTask, datesOf, taskRow } from '../handover/taskRows'
import { MergeDataProductInPallet, type PalletGroup } from './palletGroups'

type Step =
  | { at: 'scan' }
  | { at: 'letter' | 'pallet'; task: Task }
  /** `code` is for the floor worker to scan. The pallet goes back to the task's reserve shelf. */
  | { at: 'handBack'; task: Task; code: string }

/** The forklift driver reads a task, says what its pallet brings, and hands that back. The floor worker books the moves. */
export class AddProductLocationInventory_StepByStepController extends Screen {
  step: Step = { at: 'scan' }
  ListProductGroupInPallet: PalletGroup[] = []
  /** The first group was scanned and awaits its quantity. */
  ISSCANPRODUCT = false
  readonly #proof = new ProductProof(this.app)
  readonly #gate = new Gate(this.app)
  readonly #pallet = new Pallet(this.app)
  readonly #recorder = new WorkRecorder(this.app)

  get ISSCANALL(): boolean {
    return this.ListProductGroupInPallet.every((group) => group.ISCONFIRM)
  }

  get storeId(): number {
    return this.root.globals!.STOREINFO!.storeIDField
  }

  async ScanPutQC(code: string): Promise<void> {
    const read = readTask(code, this.app.settings.UrlProductImage)
    if ('refusal' in read) return this.app.alert(read.refusal)
    const task = read.value
    const row = taskRow(task, this.storeId)
    const upToDate = await this.#gate.openIfOnline()
    const suggested = upToDate ? await this.#pallet.suggestionsIfAny(row, upToDate) : []
    const others = besideTask(suggested, task, this.storeId)
    this.ListProductGroupInPallet = MergeDataProductInPallet([row, ...others])
    this.ISSCANPRODUCT = false
    this.step = { at: hasCheckLetter(task.FROMLOCATIONSYMBOL, this.storeId) ? 'letter' : 'pallet', task }
  }

  /** The right letter was chosen. */
  shelfProved(): void {
    if (this.step.at === 'letter') this.step = { at: 'pallet', task: this.step.task }
  }

  async scanProductInPallet(code: string): Promise<void> {
    const lot = await this.#proof.lotOf(code)
    if (lot === 'closed') return
    if (lot === 'unknown') {
      return this.app.alert(
        `Mã sản phẩm [${code}] vừa quét không tồn tại hoặc đã bị xóa. Vui lòng kiểm tra lại khai báo sản phẩm, xin cảm ơn!`,
      )
    }
    const groups = this.ListProductGroupInPallet
    const scanned = groups.findLast(({ total }) => ownersOf(lot, [total.PRODUCTID]).length > 0)
    if (!scanned) {
      return this.app.alert(
        `Sản phẩm [${productOf(lot)}] không có trong danh sách sản phẩm cần châm. Vui lòng kiểm tra lại thông tin, xin cảm ơn!`,
      )
    }
    scanned.ISCONFIRM = false
    this.ListProductGroupInPallet = [scanned, ...groups.filter((group) => group !== scanned)]
    this.ISSCANPRODUCT = true
  }

  /** "Cập nhật": the open group goes to the end of the list. 0 is a quantity. */
  ConfirmQuantity(): void {
    const [open, ...others] = this.ListProductGroupInPallet
    if (!open || !this.ISSCANPRODUCT) return
    const quantity = numberOf(open.INPUTEDQUANTITY)
    if (!(quantity >= 0)) return this.app.alert(nothingTaken)
    if (quantity > open.total.QUANTITY) {
      open.INPUTEDQUANTITY = open.total.QUANTITY
      return this.app.alert('Vui lòng không lấy quá số lượng ứng dụng gợi ý!')
    }
    open.ISCONFIRM = true
    this.ListProductGroupInPallet = [...others, open]
    this.ISSCANPRODUCT = false
  }

  /** "Xóa": the product isn't on the reserve shelf, so each date of its rows is counted 0. */
  async StockCountQuantity({ rows, total }: PalletGroup): Promise<void> {
    if (this.step.at !== 'pallet') return
    const { task } = this.step
    const goods = (id: string) => `sản phẩm ${total.PRODUCTNAME} [${id}] ra khỏi kệ châm ${total.FROMLOCATIONSYMBOL}`
    const question = `Bạn có muốn xóa ${goods(total.PRODUCTID)}? Nếu không lấy hoặc chỉ sửa số lượng, hãy scan sản phẩm.`
    if (!(await this.app.confirm(question))) return
    const terms = refillTerms(this.app)
    const dates = rows.flatMap((row) => datesOf(row, task, this.storeId))
    const counts = dates.map((row) => countMessage(row, row.QUANTITY, 0, terms, row.TOLOCATIONID))
    if (!(await this.#recorder.record(counts))) return
    this.app.alert(`Hoàn tất xóa ${goods(productOf(total))}`, 'success')
    const left = this.ListProductGroupInPallet.filter((group) => productOf(group.total) !== productOf(total))
    this.ListProductGroupInPallet = left
    if (left.length > 0) return
    // There is no code to hand back, and the floor worker's phone would send the driver here again.
    this.app.alert(
      'Pallet không còn hàng để rải. Vui lòng báo người rải hàng quay lại chọn KHU để nhận việc khác.',
      'notice',
    )
    this.ResetData()
  }

  /** "ĐÃ XONG" under the pallet. */
  CreateQRPickingCode(): void {
    if (this.step.at !== 'pallet' || !this.ISSCANALL) return
    const { task } = this.step
    const confirmed = this.ListProductGroupInPallet.map(({ total, INPUTEDQUANTITY }) => ({
      PRODUCTID: total.PRODUCTID,
      QUANTITY: numberOf(INPUTEDQUANTITY),
    }))
    const driver = this.root.globals!.currentUser!
    const code = writeHandBack(task, confirmed, driver, this.app.settings.UrlProductImage)
    if ('refusal' in code) return this.app.alert(code.refusal)
    this.step = { at: 'handBack', task, code: code.value }
    drawingPause(this.app)
  }

  /** "ĐÃ XONG" under the code. */
  async endTask(): Promise<void> {
    if (await this.mayLeave()) this.ResetData()
  }

  /** Asks before what was confirmed goes, and then before its code does, and with it the pallet's shelf. */
  async mayLeave(): Promise<boolean> {
    if (this.step.at === 'pallet' && this.ListProductGroupInPallet.some((group) => group.ISCONFIRM))
      return this.app.confirm('Nếu thoát, bạn phải quét lại mã lấy hàng và xác nhận lại từ đầu. Bạn vẫn muốn thoát?')
    if (this.step.at !== 'handBack') return true
    const shelf = bareShelf(this.step.task.FROMLOCATIONSYMBOL, this.storeId)
    return this.app.confirm(
      `Người rải hàng đã quét mã QR này chưa? Nếu bấm ĐỒNG Ý, mã QR này sẽ mất. Nhớ trả pallet về kệ ${shelf}.`,
    )
  }

  /** The next task replaces all that is known of this one. */
  ResetData(): void {
    this.step = { at: 'scan' }
  }
}
