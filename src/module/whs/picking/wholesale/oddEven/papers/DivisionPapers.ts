import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { DividedPackage, DividedProduct } from '@/module/whs/data/picking/operations/packages'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { UnansweredWrites } from '@/services/servers/UnansweredWrites'
import type { CodeAreas } from '../CodeAreas'
import { isLoose } from '../codeKind'
import { loggedAs } from '../loggedAs'
import { paperRecords } from './paperRecords'

/** A package has no id, but its lines name it. */
const nameOf = ({ Quantity, lstProduct }: DividedPackage) =>
  [Quantity, ...lstProduct.flatMap((line) => [line.VOUCHERCONCERN, line.ListExchangeUnitBO[0]!.PRODUCTID])].join('-')

export interface DivisionPapersRules {
  code: CodeAreas
  gate: Gate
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

  constructor(app: App, rules: DivisionPapersRules) {
    super(app)
    this.#rules = rules
    this.printers = new PrinterChoice(app, { store: 'session', log: rules.log })
  }

  /** With `productId` the list holds only that product. */
  async StartGetProductDividedPackage(productId = ''): Promise<void> {
    const isOpen = await this.#rules.gate.open()
    if (isOpen) await this.#GetProductDividedPackage(productId)
  }

  async ScanProductDividedPackage(): Promise<void> {
    const productId = await this.app.use(BarcodeScanner).scanBarcode('Quét mã sản phẩm')
    if (productId) await this.StartGetProductDividedPackage(productId)
    else if (productId !== null) this.app.alert('Quét mã sản phẩm thất bại. Vui lòng thử quét lại!')
  }

  /** Undefined when the server didn't tell; the worker then knows why. */
  async #GetProductDividedPackage(productId = ''): Promise<DividedProduct[] | undefined> {
    const { code, justPicked, log } = this.#rules
    const { root } = this.app
    const strProductID = productId || (justPicked() ?? '')
    const request = this.#factory.GetProductDividedPackage({
      intPickingCode: code.voucherConcern,
      strProductID,
      pickeduser: root.UserName,
      storeid: root.globals!.STOREINFO!.storeIDField,
    })
    const failed = loggedAs(log, 'GetProductDividedPackage')
    const reply = await consentOf(this.app, request, 'Đang tải danh sách giấy chia…', failed)
    if (!reply) return undefined
    this.objProductDividedPrintBO = reply.Data
    // Not the answer itself: the page notices only what is changed in its list.
    return this.objProductDividedPrintBO
  }

  async PrintProductDividedPackage(packages: DividedPackage[]): Promise<void> {
    if (!this.printers.printer) return this.app.alert('Vui lòng chọ máy In trươc khi In.')
    const isOpen = await this.#rules.gate.open()
    if (isOpen) await this.#AddProductDividedPackage(packages)
  }

  /** After a pick the walk goes on with the printer's answer; else the list stays, and shows what has been printed. */
  async #AddProductDividedPackage(packages: DividedPackage[]): Promise<void> {
    const { code, justPicked, log } = this.#rules
    const { currentUser, STOREINFO } = this.app.root.globals!
    const names = packages.map(nameOf)
    let listed = packages
    const isRecorded = async () => {
      const products = (await this.#GetProductDividedPackage()) ?? []
      listed = products.flatMap(({ lstDetail }) => lstDetail).filter((one) => names.includes(nameOf(one)))
      return listed.length > 0 ? !listed.some(({ IsPrintNew }) => IsPrintNew) : undefined
    }
    // By the product, whose packages are printed one by one or together.
    const product = packages[0]?.lstProduct[0]?.ListExchangeUnitBO[0]
    const name = `papers ${code.voucherConcern}-${product?.ROOTPRODUCTID}`
    const quantities = packages.map(({ Quantity, QuantityUnit }) => `${Quantity} ${QuantityUnit}`)
    const about = `${product?.PRODUCTNAME}: ${quantities.join(', ')}`
    const once = await new UnansweredWrites(this.app).once(name, isRecorded, undefined, about)
    // Their papers are still missing. Printed again, the shares aren't recorded as new.
    if (once === 'done') return this.#AddProductDividedPackage(listed)
    if (!once) return
    const records = paperRecords(listed, {
      UserName: this.app.root.UserName,
      Fullname: currentUser!.FullName,
      StoreID: STOREINFO!.storeIDField,
      IsDivideRound: !isLoose(code.kind),
    })
    if (records.length === 0) return
    const failed = loggedAs(log, 'AddProductDividedPackage', 'Bị lỗi lấy danh sách sản phẩm chia')
    const reply = await answerOf(
      this.app,
      this.#factory.AddProductDividedPackage(records, once),
      'Đang tạo giấy chia…',
      failed,
    )
    if (!reply) return
    if (!justPicked()) void this.#GetProductDividedPackage()
    if (reply.IsError) return this.app.alert(failureText(reply))
    // The list may not come again, and these shares must not be recorded as new a second time.
    for (const one of listed) one.IsPrintNew = false
    const terms = { printed: 'In giấy chia thành công', failed: 'Lỗi in giấy chia', unturned: 'A4' } as const
    const outcomes = await this.printers.printEach(reply.Data ?? '', this.printers.printer!, terms)
    if (!justPicked()) return
    if (outcomes.some(({ isUnanswered }) => isUnanswered)) await this.#GetProductDividedPackage()
    else this.close()
  }

  close(): void {
    this.objProductDividedPrintBO = null
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
