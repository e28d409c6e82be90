import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { readJson } from '@/lib/readJson'
import type { GroceryLine } from '@/module/whs/data/picking/operations/suggestions'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { boxCodeFault } from '../shared/boxes/boxCode'
import { noOutputArea } from '../shared/output/outputTexts'
import { isFullyPicked, linesToBook, type BasketLine } from './basket/basketLines'
import PictureDialog from './basket/PictureDialog.vue'

/** Percents of a pack's nominal weight between which its real one is expected. */
export interface Tolerance {
  LowerPercent: number
  UpperPercent: number
}

/** An online order that the server has given to the picker, with its basket and its lines. */
export class GroceryOrder extends Part {
  readonly takenAt = Date.now()
  PackageNumberID = ''
  /** Quantities may be lowered, and products are weighed. */
  isSOReduceQuantity = false
  /** The basket goes straight on to packing. */
  isPackageNow = false
  OutputLocationID = 0
  outputStore: number | undefined
  cfgPercentScale: Tolerance | null = null
  lstRequestProduct: BasketLine[] = []
  /** Lines of which the store has nothing. */
  lstNotEnough: GroceryLine[] = []

  /** `RequestPickupID` may be empty. */
  constructor(
    app: App,
    readonly SaleOrderID: string,
    readonly RequestPickupID: string,
    readonly strStoreIDs: string,
  ) {
    super(app)
  }

  /** What people call it. */
  get code(): string {
    return this.RequestPickupID || this.SaleOrderID
  }

  /** Another tool has picked it all: it only has to be marked as picked. */
  get IsFinished(): boolean {
    return this.lstRequestProduct.every((line) => isFullyPicked(line) && line.PickedQuantity > 0)
  }

  /** A quantity box is empty. */
  get IsInvalid(): boolean {
    return this.lstRequestProduct.some(({ Quantity }) => typeof Quantity !== 'number')
  }

  /** The picker has found fewer than were suggested. Only this page knows it; weighings are kept elsewhere. */
  get isLowered(): boolean {
    return this.lstRequestProduct.some((line) => !line.requestWeighing && line.Quantity !== line.RemainQuantity)
  }

  /** Names of the goods that would leave their shelf without a weight. */
  get unweighed(): string[] {
    if (!this.isSOReduceQuantity) return []
    const lines = linesToBook(this.lstRequestProduct, false).filter((line) => line.requestWeighing && !line.isReScale)
    return [...new Set(lines.map(({ ProductName }) => ProductName))]
  }

  /** By these the server knows the order and who picks it. */
  get named() {
    const { SaleOrderID, RequestPickupID } = this
    return { strVoucherConcern: SaleOrderID, strRequestPickupID: RequestPickupID, strUsername: this.app.root.UserName }
  }

  /** True when the server has bound a basket to the order. Whether it may go without one is the server's to say. */
  async ScanPackageNumber(): Promise<boolean> {
    const code = (await this.app.use(BarcodeScanner).scanBarcode('Quét mã rổ')) ?? ''
    const refusal = basketRefusal(code)
    if (refusal) {
      this.app.alert(refusal)
      return false
    }
    this.PackageNumberID = code
    const request = this.app.use(PickingProductFactory).AssignPackageToSO({ ...this.named, strPackageNumber: code })
    return (await consentOf(this.app, request, 'Đang gán rổ cho đơn hàng…')) !== undefined
  }

  /** retry: the server wants the picker to take another order. */
  async SuggestLocationGROVIOnLine(upToDate: UpToDate): Promise<'loaded' | 'retry' | 'stopped'> {
    const { strStoreIDs } = this
    const fields = { ...this.named, strStoreIDs }
    const request = this.app.use(PickingProductFactory).SuggestLocationGROVIOnLine(fields, upToDate)
    const reply = await answerOf(this.app, request, 'Đang tìm vị trí lấy hàng…')
    if (!reply) return 'stopped'
    if (reply.IsError) {
      this.app.alert(failureText(reply))
      return reply.IsRetry ? 'retry' : 'stopped'
    }
    this.isSOReduceQuantity = Boolean(reply.isSOReduceQuantity)
    this.isPackageNow = Boolean(reply.isPackageNow)
    this.OutputLocationID = reply.intOutputLocationID ?? 0
    this.outputStore = reply.objOutputStore?.STOREID
    this.cfgPercentScale = readJson(reply.ConfigPercentScale || 'null') as Tolerance | null
    this.lstRequestProduct = (reply.objLocation ?? []).map((line) => ({
      ...line,
      RemainQuantity: line.Quantity,
    }))
    this.lstNotEnough = reply.lstNotEnough ?? []
    if (this.OutputLocationID > 0 || this.IsFinished) return 'loaded'
    this.app.alert(noOutputArea(strStoreIDs))
    return 'stopped'
  }

  enlarge(line: GroceryLine): void {
    this.app.questions.show(PictureDialog, { line })
  }
}

function basketRefusal(code: string): string | undefined {
  const fault = boxCodeFault(code)
  if (fault === 'special character') return `Mã rổ vừa quét ${code} chứa ký tự đặc biệt. Vui lòng in và dán lại mã rổ!`
  if (fault === 'malformed') return `Mã rổ ${code} bị sai định dạng. Vui lòng kiểm tra lại barcode rổ!`
}
