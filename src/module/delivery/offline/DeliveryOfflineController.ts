import type { PageApp } from '@/app/App'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { EvidenceUpload } from '../shared/evidence/EvidenceUpload'
import { serialNumber } from '../shared/evidence/records'
import { isSameOrder } from '../shared/portal/rows'
import { OfflineController } from './OfflineController'
import { deliveryProfile } from './profiles'

export const codeLength = 17
const noCodeText = `Mã đơn hàng phải có ${codeLength} kí tự.`

export interface OrderEntry {
  SaleOrderID: string
  /** Its stages are shown. */
  IsShowImg: boolean
  /** What its serial box holds; absent until something is typed. */
  SerialNumber?: string
}

/** The offline page of deliveries: its photos belong to orders, which are known by their code alone. */
export class DeliveryOfflineController extends OfflineController {
  lstStatusBOOffline: OrderEntry[] = []
  /** The order that was entered last, also when it was listed already; a new object each time. */
  entered = { SaleOrderID: '' }
  /** The order box. */
  query = ''
  readonly upload = new EvidenceUpload(this.app)
  /** The orders that have records are listed. A code that comes earlier waits for that. */
  readonly #listed: Promise<void>

  constructor(app: PageApp) {
    super(app, deliveryProfile)
    void this.upload.look()
    this.#listed = this.loaded.then(() => {
      const codes = new Set(this.records.map(({ SaleOrderID }) => String(SaleOrderID).trim()))
      this.lstStatusBOOffline = [...codes].map((SaleOrderID) => ({ SaleOrderID, IsShowImg: false }))
    })
  }

  async GetBarcode(): Promise<void> {
    void this.position.getLocationFunc()
    const code = await this.app.use(BarcodeScanner).scanBarcode('Quét mã đơn hàng')
    if (code?.length === codeLength) await this.#add(code)
    else if (code) this.app.alert(noCodeText)
  }

  /** Takes the typed code once it is whole. On paper the O of "SO" is easily read as a zero. */
  async ChangeSaleorderID(): Promise<void> {
    if (this.query.length !== codeLength) return
    const code = this.query.replace('S0', 'SO').replace('s0', 'SO').toUpperCase()
    this.query = ''
    await this.#add(code)
  }

  /** Whatever the box still holds then is no whole code. */
  SubmitSaleorderID(): void {
    if (this.query) this.app.alert(noCodeText)
  }

  ShowImage(order: OrderEntry): void {
    void this.position.getLocationFunc()
    order.IsShowImg = !order.IsShowImg
  }

  /** False when it could not be written; it stays in its box then. */
  async AddSerialNumber(order: OrderEntry): Promise<boolean> {
    const kept = this.keep(serialNumber, order.SaleOrderID, {
      ImageData: order.SerialNumber,
      DeliveryID: 0,
      TypeID: serialNumber,
    })
    const isKept = await this.app.busy(kept, 'Đang lưu serial number…')
    if (isKept) order.SerialNumber = ''
    else this.app.alert('Lỗi khi cập nhật dữ liệu')
    return isKept
  }

  /** A serial number that was typed and not added would be lost with the page. */
  async RetunToDeliveryOfflineWebApp(): Promise<void> {
    for (const order of this.lstStatusBOOffline)
      if (order.SerialNumber?.trim() && !(await this.AddSerialNumber(order))) return
    this.upload.RetunToDeliveryOfflineWebApp()
  }

  async #add(SaleOrderID: string): Promise<void> {
    await this.#listed
    const listed = this.lstStatusBOOffline.find((order) => isSameOrder(order.SaleOrderID, SaleOrderID))
    if (listed) listed.IsShowImg = true
    else this.lstStatusBOOffline.push({ SaleOrderID, IsShowImg: true })
    this.entered = { SaleOrderID }
  }
}
