import type { App } from '@/app/App'
import { failureText, wifiText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { DividedPackage, DividedProduct } from '@/module/whs/data/picking/operations/packages'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import type { HeldSteps } from '@/module/whs/shared/gates/HeldSteps'
import { syncDone } from '@/module/whs/shared/gates/ServerSync'
import { checkingSync } from '@/module/whs/shared/gates/SyncGate'
import { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import type { CodeAreas } from '../CodeAreas'
import { isLoose } from '../codeKind'
import { loggedAs } from '../loggedAs'
import { paperRecords } from './paperRecords'

/** Time for a pick to reach the server before its papers are asked for. */
const pickTravels = 3_000

type PaperStep = 'IsGetProductDividedPackage' | 'IsAddProductDividedPackage'

export interface DivisionPapersRules {
  code: CodeAreas
  /** The screen takes the two steps up with `GetProductDividedPackage` and `AddProductDividedPackage`. */
  held: Pick<HeldSteps<PaperStep>, 'hold' | 'queueEmpty' | 'pushed' | 'whenExecuted'>
  /** The product that was just picked and waits for its paper; undefined between walks. */
  justPicked: () => string | undefined
  log: ServerLog
}

/** The packages into which the server parts what was picked, and their papers. Shown by `PaperList.vue`. */
export class DivisionPapers extends Part {
  /** Null while the list is closed. */
  objProductDividedPrintBO: DividedProduct[] | null = null
  readonly printers: PrinterChoice
  readonly #rules: DivisionPapersRules
  /** The next list holds only this product. */
  #ScanProductID = ''
  #toPrint: DividedPackage[] = []

  constructor(app: App, rules: DivisionPapersRules) {
    super(app)
    this.#rules = rules
    this.printers = new PrinterChoice(app, { store: 'session', log: rules.log })
  }

  /** The list opens by itself also when the phone's queue had to be pushed first. */
  async StartGetProductDividedPackage(productId = ''): Promise<void> {
    const { held } = this.#rules
    this.#ScanProductID = productId
    held.hold('IsGetProductDividedPackage')
    if (await held.queueEmpty()) await held.pushed()
  }

  async openAfterPick(): Promise<void> {
    await this.app.busy(this.app.life.wait(pickTravels), checkingSync)
    await this.StartGetProductDividedPackage()
  }

  async ScanProductDividedPackage(): Promise<void> {
    const productId = await this.app.use(BarcodeScanner).scanBarcode()
    if (productId) await this.StartGetProductDividedPackage(productId)
    else if (productId !== null) this.app.alert('Quét mã sản phẩm thất bại. Vui lòng thử quét lại!')
  }

  async GetProductDividedPackage(): Promise<void> {
    const { code, justPicked, log } = this.#rules
    const { root } = this.app
    const strProductID = this.#ScanProductID || (justPicked() ?? '')
    this.#ScanProductID = ''
    // The code may have been finished while the list was held.
    if (!code.voucherConcern) return this.app.alert(syncDone, 'success')
    const request = this.#factory.GetProductDividedPackage({
      intPickingCode: code.voucherConcern,
      strProductID,
      pickeduser: root.UserName,
      storeid: root.globals!.STOREINFO!.storeIDField,
    })
    const failed = loggedAs(log, 'GetProductDividedPackage', wifiText)
    const reply = await consentOf(this.app, request, 'Đang tải danh sách giấy chia…', failed)
    if (reply) this.objProductDividedPrintBO = reply.Data ?? []
  }

  async PrintProductDividedPackage(packages: DividedPackage[]): Promise<void> {
    const { held } = this.#rules
    if (!this.printers.printer) return this.app.alert('Vui lòng chọ máy In trươc khi In.')
    if (!(await held.queueEmpty())) return
    this.#toPrint = packages
    await held.whenExecuted('IsAddProductDividedPackage')
  }

  /** After a pick the walk goes on with the print; else the list stays, and shows what has been printed. */
  async AddProductDividedPackage(): Promise<void> {
    const { code, justPicked, log } = this.#rules
    const { currentUser, STOREINFO } = this.app.root.globals!
    const records = paperRecords(this.#toPrint, {
      UserName: this.app.root.UserName,
      Fullname: currentUser!.FullName,
      StoreID: STOREINFO!.storeIDField,
      IsDivideRound: !isLoose(code.kind),
    })
    if (records.length === 0) return this.app.alert(syncDone, 'success')
    const failed = loggedAs(log, 'AddProductDividedPackage', 'Bị lỗi lấy danh sách sản phẩm chia')
    const reply = await answerOf(
      this.app,
      this.#factory.AddProductDividedPackage(records),
      'Đang tạo giấy chia…',
      failed,
    )
    if (!reply) return
    if (!justPicked()) void this.GetProductDividedPackage()
    if (reply.IsError) return this.app.alert(failureText(reply))
    const terms = { printed: 'In giấy chia thành công', failed: 'Lỗi in giấy chia', unturned: 'A4' } as const
    await this.printers.print(reply.Data ?? '', this.printers.printer!, terms)
    if (justPicked()) this.close()
  }

  close(): void {
    this.objProductDividedPrintBO = null
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
