import type { PageApp } from '@/app/App'
import { failureText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { exact } from '@/lib/exact'
import { answerOf } from '@/module/whs/shared/answerOf'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { answered } from '../shared/divisionOperation'
import { DivideProductFreshFactory, type DivisionLine } from './DivideProductFreshFactory'
import { DivisionUploads } from './DivisionUploads'
import HistoryDialog from './HistoryDialog.vue'
import { isOfEarlierShift, type StoredLine } from './storedLine'

const storedLines = 'lstDivision'

const ofThisShift = (lines: StoredLine[]) => lines.filter((line) => !isOfEarlierShift(line))

/** Fresh goods are divided order by order. No line waits for the network: `DivisionUploads` sends them meanwhile. */
export class DivideProductFreshController extends Screen {
  Message = ''
  /** Flips with each line, so that the worker sees that another one has come. */
  background = 0
  /** Lines that are left, the one on the page first. Empty while a code is awaited. */
  lstDivision: StoredLine[] = []
  /** The newest first. */
  lstHistory: DivisionLine[] = []
  readonly uploads = this.app.use(DivisionUploads)
  readonly #factory = this.app.use(DivideProductFreshFactory)

  constructor(app: PageApp) {
    super(app)
    const stored = app.$localstorage.getObject<StoredLine[]>(storedLines) ?? []
    // The shift of lines that don't say since when they are there begins now.
    const left = stored.map((line) => ({ storedAt: Date.now(), ...line }))
    this.#keep(left)
    this.#show(ofThisShift(left))
    // The page may have stayed open overnight.
    app.life.atEnd(app.device.events.on('resume', () => (this.lstDivision = ofThisShift(this.lstDivision))))
  }

  get Division(): DivisionLine | undefined {
    return this.lstDivision[0]
  }

  async ScanVoucherconcern(): Promise<void> {
    const text = await this.app.use(BarcodeScanner).scanBarcode('Quét mã chia hàng', 'qr')
    if (text !== null) await this.getdivisionproduct(text)
  }

  async getdivisionproduct(text: string): Promise<void> {
    this.Message = text ? '' : 'Vui lòng quét mã chia hàng'
    if (!text) return
    const code = `${text.replace('+', '-')}-${this.root.globals!.STOREINFO!.storeIDField}`
    const request = answered(this.#factory.GetProductDivision({ strProductDivisionId: code }))
    const reply = await answerOf(this.app, request, 'Đang tải thông tin chia hàng…')
    if (reply === undefined) return
    if (!reply) this.Message = 'Vui lòng kiểm tra lại kết nối mạng.'
    else if (reply.IsError) this.Message = failureText(reply)
    else if (!reply.Result?.length) this.Message = 'Không có thông tin chia hàng của mã ' + code
    else {
      this.#show(reply.Result.map((line) => ({ ...line, storedAt: Date.now() })))
      this.#keep()
    }
  }

  btnDownQuantity(): void {
    this.#changeQuantity(-1)
  }

  btnUpQuantity(): void {
    this.#changeQuantity(1)
  }

  btnAccept(): void {
    const [line, ...rest] = this.lstDivision
    if (!line) return
    const isStored = this.uploads.put(line)
    this.Message = isStored ? '' : 'Vui lòng xác nhận chia hàng lại.'
    if (!isStored) return
    const ofProduct = this.lstHistory[0]?.productname === line.productname ? this.lstHistory : []
    this.lstHistory = [line, ...ofProduct.filter(({ orderno }) => orderno !== line.orderno)]
    this.lstDivision = rest
    this.#keep()
    this.background = 1 - this.background
  }

  /** Where there is no room for them, nothing stays: after a restart, older lines would be offered once more. */
  #keep(lines = this.lstDivision): void {
    this.app.$localstorage.remove(storedLines)
    this.app.$localstorage.setObject(storedLines, lines)
  }

  /** Where the server's answer is empty, the lines of this visit stand in. */
  async ProductDivisionLastByUser(): Promise<void> {
    this.Message = ''
    const request = answered(this.#factory.ProductDivisionLastByUser({ username: this.root.UserName }))
    const reply = await answerOf(this.app, request, 'Đang tải lịch sử chia hàng…')
    if (reply === undefined) return
    if (reply?.IsError) return void (this.Message = failureText(reply))
    if (reply) this.lstHistory = reply.Result ?? []
    if (this.lstHistory.length > 0) this.app.questions.show(HistoryDialog, { screen: this })
    else this.Message = 'Không có lịch sử chia hàng'
  }

  /** The arrow. Lines that are left stay stored, and come back with the next visit. */
  redirect(): void {
    if (this.Division) this.lstDivision = []
    else this.app.pages.open('/whs')
  }

  #show(lines: Omit<StoredLine, 'realquantity'>[]): void {
    this.lstDivision = lines.map((line) => ({ ...line, realquantity: line.quantity }))
    this.background = 0
  }

  /** Weighed goods come in fractions, so a whole step may lead past either end. */
  #changeQuantity(step: number): void {
    const line = this.Division!
    line.realquantity = Math.min(line.quantity, Math.max(0, exact(line.realquantity + step)))
  }
}
