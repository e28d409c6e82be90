import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { ExchangeChangeQuantity } from '../../shared/run/stopWithPacks'
import type { OrderSettings } from '../order/OrderSettings'
import type { LetterRun } from '../walk/LetterRun'
import { acceptsImei, batchWarning, isBarcodeOf } from './demands'
import type { ImeiMemory } from './ImeiMemory'
import ScannedImeiDialog from './ScannedImeiDialog.vue'

export interface ProofRules {
  run: LetterRun
  settings: OrderSettings
  imeis: ImeiMemory
  /** At an ICT store the scan of a serial number is also its confirmation. */
  confirm: () => Promise<void>
}

/** The scans by which a picker proves what they took: serial number, batch and barcode. */
export class ProductProofs extends Part {
  readonly #rules: ProofRules

  constructor(app: App, rules: ProofRules) {
    super(app)
    this.#rules = rules
  }

  /** The stop names a serial number that hasn't been scanned. */
  get awaitsImei(): boolean {
    return Boolean(this.#stop.IMEI) && !this.#stop.IsScanedIMEI
  }

  /** Only an ICT store counts goods whose serial number is awaited, so any other needs the scan. */
  get showsImei(): boolean {
    const { settings } = this.#rules
    return Boolean(this.#stop.IMEI) && !(settings.IsListBranchStoreID && settings.IsICTStoreID)
  }

  /** For a brand that picks named batches, and wherever "Xác nhận" waits for the batch's scan. */
  get showsBatch(): boolean {
    const { mfBatchNo, BatchNo, isBatchManagement, isMultipleBatchNo } = this.#stop
    return Boolean(
      (mfBatchNo && this.#rules.settings.isBatchNoBrand) || (BatchNo && isBatchManagement && isMultipleBatchNo),
    )
  }

  get lacksImeiOrBatch(): boolean {
    return this.#lacksImei || (batchWarning(this.#stop) !== undefined && this.#stop.TotalQuantity !== 0)
  }

  /** No scan helps: the server has named no serial number, or no batch, to compare with. */
  get isUnprovable(): boolean {
    const { IMEI, BatchNo } = this.#stop
    return (this.#lacksImei && !IMEI) || (batchWarning(this.#stop) !== undefined && !BatchNo)
  }

  get lacksBarcode(): boolean {
    return Boolean(this.#stop.isRequiredBarcode) && !this.#stop.isokbarcode
  }

  /** Why "Xác nhận" is off, where no box for a scan says it. */
  get warnings(): string[] {
    const noImei =
      'Sản phẩm yêu cầu quét IMEI, nhưng không có thông tin IMEI. Vui lòng kiểm IMEI lại trước khi đi lấy hàng.'
    return [this.#lacksImei && !this.#stop.IMEI && noImei, batchWarning(this.#stop)].flatMap((text) => text || [])
  }

  /** From the camera unless it was typed. A device that is proved already gives way to another only on request. */
  async ScanIMEI(typed?: string): Promise<void> {
    const { settings, imeis, confirm } = this.#rules
    const stop = this.#stop
    const imei = typed ?? (await this.#camera('Quét IMEI'))
    const proved = stop.IsScanedIMEI && stop.IMEI?.trim()
    if (!imei || imei === proved) return
    const ofProduct = `[${imei}] của sản phẩm ${stop.ProductName}(${stop.ProductID})`
    if (!acceptsImei(stop, imei)) {
      stop.IsScanedIMEI = false
      return this.app.alert(
        `Imei vừa quét ${ofProduct} không tồn trên kệ ${stop.LocationSymbol}. Vui lòng kiểm tra lại, xin cảm ơn!`,
      )
    }
    if (imeis.wasPicked(stop.ProductID, imei))
      return this.app.alert(
        `Bạn đã lấy Imei ${ofProduct} trên kệ ${stop.LocationSymbol} rồi. Vui lòng kiểm tra lại hàng hóa, xin cảm ơn!`,
      )
    if (!(await this.#isOnShelf(imei))) return
    const question = `IMEI [${proved}] chưa được xác nhận. Trả về kệ và lấy IMEI [${imei}]?`
    if (proved && !(await this.app.confirm(question))) return
    stop.IsScanedIMEI = true
    if (imei !== stop.IMEI?.trim()) this.#takeInstead(imei)
    if (!settings.IsICTStoreID) return
    imeis.countScan(stop, imei)
    await confirm()
  }

  showScanned(): void {
    this.app.questions.show(ScannedImeiDialog, { imeis: this.#rules.imeis, stop: this.#stop })
  }

  /** The stop's pick is recorded: its serial number can't be picked again. */
  CacheImeiProduct(): void {
    const { ProductID, IMEI } = this.#stop
    if (IMEI) this.#rules.imeis.rememberPicked(ProductID, IMEI)
  }

  /** The same for the batch. */
  async ScanMfBatchNo(typed?: string): Promise<void> {
    const stop = this.#stop
    const batch = typed ?? (await this.#camera('Quét mã lô'))
    if (!batch) return
    stop.IsScanedMfBatchNo = batch === stop.BatchNo?.trim()
    if (!stop.IsScanedMfBatchNo)
      this.app.alert(
        `Mã lô vừa quét [${batch}] không khớp với lô sản phẩm yêu cầu lấy [${stop.BatchNo ?? ''}]. Vui lòng kiểm tra lại, xin cảm ơn!`,
      )
  }

  ScanBarcode(code: string): void {
    const stop = this.#stop
    if (stop.listExchangeQuantityUnit.some((unit) => isBarcodeOf(unit, code))) {
      stop.isokbarcode = true
      ExchangeChangeQuantity(stop)
    }
    if (!stop.isokbarcode)
      this.app.alert('Vui lòng quét đúng mã barcode của sản phẩm đang lấy hàng để được xác nhận lấy hàng.')
  }

  /**
   * The stop that names the scanned device is left this one's, which stays accepted here. The lines change too: by their
   * numbers stops are told apart.
   */
  #takeInstead(imei: string): void {
    const { stop, lstRequestProduct } = this.#rules.run
    const former = stop.IMEI?.trim()
    for (const line of lstRequestProduct) {
      if (stop.lines.includes(line)) line.IMEI = imei
      else if (line.ProductID === stop.ProductID && line.IMEI?.trim() === imei) line.IMEI = former
    }
    Object.assign(stop, { IMEI: imei, LISTIMEI: `${stop.LISTIMEI},${former}` })
  }

  async #isOnShelf(Imei: string): Promise<boolean> {
    const { ProductID, ProductName, LocationID, LocationSymbol } = this.#stop
    const request = this.app.use(PickingProductFactory).GetPutAwatyProductStock({
      strProductID: ProductID,
      strProductName: ProductName,
      FromLocationID: LocationID,
      strLocationSymbol: LocationSymbol!,
      strStoreIDs: this.app.root.globals!.STOREINFO!.storeIDField,
      Imei,
    })
    return (await consentOf(this.app, request, 'Đang kiểm tra IMEI…')) !== undefined
  }

  async #camera(title: string): Promise<string | null> {
    const code = await this.app.use(BarcodeScanner).scanBarcode(title)
    if (code === '') this.app.alert('Không lấy được mã imei. Vui lòng thử quét lại, xin cảm ơn!')
    return code
  }

  get #lacksImei(): boolean {
    const { IsRequestImei, IsScanedIMEI } = this.#stop
    return Boolean(IsRequestImei) && !IsScanedIMEI && !this.#rules.settings.IsListBranchStoreID
  }

  get #stop() {
    return this.#rules.run.stop
  }
}
