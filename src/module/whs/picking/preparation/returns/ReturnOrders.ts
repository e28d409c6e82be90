import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { bundles } from '@/lib/lists'
import type { ReturnOrderLine } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import { UnansweredWrites } from '@/services/servers/UnansweredWrites'
import type { Preparation } from '../Preparation'

export const anyStatus = -1

/** The orders that go back to their suppliers. An order's first row stands for it. */
export class ReturnOrders extends Part {
  dteFrom: Date | null = new Date()
  dteTo: Date | null = new Date()
  SaleOrderID = ''
  /** The status whose orders are shown. */
  TypeChoose = anyStatus
  /** Every product line of the orders that were found. */
  ListPicking: ReturnOrderLine[] = []
  /** The days of that search. The boxes may have changed since. */
  #days = { dteFromDate: '', dteToDate: '' }
  /** The order code of that search; empty when it was one by date. */
  #code = ''
  readonly #model: Preparation
  readonly #printers: PrinterChoice

  constructor(app: App, model: Preparation, printers: PrinterChoice) {
    super(app)
    this.#model = model
    this.#printers = printers
  }

  withStatus(status: number): ReturnOrderLine[] {
    const orders = bundles(this.ListPicking, (row) => row.VOUCHERCONCERN).map((rows) => rows[0]!)
    return orders.filter(({ STATUSID }) => status === anyStatus || STATUSID === status)
  }

  /** Empties the box: left with a code in it, it would search once more, and the tap that leaves it would be lost. */
  async GetSOPicking(code = this.SaleOrderID.trim()): Promise<void> {
    this.SaleOrderID = ''
    // Also without a date: this is the only step at which one can be entered.
    this.#model.Step = 'orders'
    if (!this.dteFrom || !this.dteTo)
      return this.app.alert('Vui lòng chọn chính xác ngày muốn tìm đơn để đi lấy hàng, xin cảm ơn!')
    this.ListPicking = []
    this.#days = { dteFromDate: this.dteFrom.toISOString(), dteToDate: this.dteTo.toISOString() }
    this.#code = code
    const found = await this.#search(code)
    if (!found) return
    this.ListPicking = found
    if (found.length > 0) return
    this.app.alert(
      'Không tìm thấy yêu cầu (Soạn hàng theo yêu cầu xuất trả NCC). ' +
        'Vui lòng chọn lại ngày hoặc quét mã đơn hàng khác để tìm kiếm, xin cảm ơn',
      'notice',
    )
  }

  /** A return that was found by its code is mostly of another day than those in the boxes. */
  searchAgain(): Promise<void> {
    return this.GetSOPicking(this.#code)
  }

  /** Undefined when the server didn't tell; the worker then knows why. */
  async #search(strVoucherConcern: string): Promise<ReturnOrderLine[] | undefined> {
    const request = this.app.use(PickingProductFactory).GetSOPicking({
      strPickingName: this.#model.objpickingtype!.PICKINGTYPENAME,
      strOrderTypeIDs: '5,119',
      strVoucherConcern,
      ...this.#days,
      strStoreIDs: this.#model.storeId,
    })
    const reply = await consentOf(this.app, request, 'Đang tìm yêu cầu xuất trả…')
    return reply?.t
  }

  /** Makes the order's request from all of its rows. */
  async InsertRePaySupplierPickingDetail(order: ReturnOrderLine): Promise<void> {
    const fields = this.#model.creationFields()
    if (!fields) return
    if (!(order.QUANTITY > 0))
      return this.app.alert('Bị mất dữ liệu chi tiết đơn hàng. Vui lòng chọn lại để bắt đầu đi lấy hàng, xin cảm ơn!')
    const { GETDATA } = this.#model.objpickingtype!
    const rows = this.ListPicking.filter((row) => row.VOUCHERCONCERN === order.VOUCHERCONCERN)
    const isMade = async () => {
      const found = await this.#search(order.VOUCHERCONCERN)
      if (!found) return undefined
      order.PICKINGID = found.find(({ PICKINGID }) => PICKINGID > 0)?.PICKINGID ?? 0
      return order.PICKINGID > 0
    }
    const once = await new UnansweredWrites(this.app).once(`return ${order.VOUCHERCONCERN}`, isMade)
    if (!once || once === 'done') return
    const notMade = 'Lỗi tạo yêu cầu lấy hàng. Vui lòng liên hệ IT kiểm tra, xin cảm ơn!'
    const id = await this.#model.InsertPickingDetail(
      rows.map((row) => ({ ...row, ...fields, GETDATA })),
      [],
      once,
      notMade,
    )
    if (id) order.PICKINGID = id
  }

  /** "In mã xuất trả". Without a printer it only offers some. */
  async GetPrintDataSOCode(order: ReturnOrderLine): Promise<void> {
    const { printer } = this.#printers
    if (!printer) return this.#printers.GetStoreLinuxPrinter()
    const request = this.app.use(PickingProductFactory).GetPrintDataSOCode({
      strSOCode: order.VOUCHERCONCERN,
      dateRequest: order.INPUTTIME,
      strUserName: order.PICKUSER ?? '',
      strFullname: order.FULLNAME ?? '',
      strStoreName: order.STORENAME ?? '',
      strNCC: `${order.CUSTOMERNAME} - ${order.CUSTOMERID}`,
    })
    const label = await consentOf(this.app, request, 'Đang lấy dữ liệu in…')
    if (!label) return
    await this.#printers.print(label.Result ?? '', printer, {
      printed: `In mã SO [${order.VOUCHERCONCERN}] thành công`,
      failed: 'Lỗi in mã SO',
      unturned: 'A5',
    })
  }
}
