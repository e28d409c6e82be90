import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import { joined } from '@/lib/joined'
import type { PreparationProduct } from '@/module/whs/data/picking/operations/suggestions'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { message } from '@/module/whs/data/pushMessages'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { split, total } from '@/module/whs/shared/units/quantities'
import { noOutputArea } from '../../shared/output/outputTexts'
import { batchOf, soloTerms, takenFromShelf } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { countedLine, type CountedLine } from '../countedLine'
import type { Preparation } from '../Preparation'
import { preparedQuantity } from '../preparedQuantity'

/** It is picked once it was confirmed, also with less, or skipped. */
export type KitRow = CountedLine & { IsPicked?: boolean }
/** `IsFail`: the shelves don't have enough of it. */
export type Material = PreparationProduct & { IsFail: boolean }

/** The page stays covered after a pick, so that a tap too many is not for the next row. */
const beforeNextRow = 500
const allPicked = 'Các sản phẩm đã được lấy hết'
const checkCode = 'Vui lòng kiểm tra lại mã và danh sách cần lấy.'

/** Picks the materials of one request, row by row or by product. What is picked is known only while it is open. */
export class KitPicking extends Part {
  materials: Material[] = []
  objProductPicking: KitRow | undefined
  IsDonePicking = false
  /** It tells a row's step from the one before. */
  picksMade = 0
  readonly #model: Preparation
  readonly #gate: Gate
  readonly #recorder = new PickRecorder(this.app)
  #rows: KitRow[] = []
  /** Codes of the products that lack stock. */
  #shortCodes: string[] = []
  #outputLocation = 0

  constructor(app: App, model: Preparation, gate: Gate) {
    super(app)
    this.#model = model
    this.#gate = gate
  }

  async StartPicking(PickingID: number): Promise<void> {
    const upToDate = await this.#gate.open()
    if (!upToDate) return
    const fields = {
      strPickingID: String(PickingID),
      strStoreIDs: String(this.#model.storeId),
      strUsername: this.app.root.UserName,
    }
    const request = this.app.use(PickingProductFactory).SuggestLocationPreparation(fields, upToDate)
    const reply = await answerOf(this.app, request, 'Đang tìm vị trí lấy hàng…')
    if (!reply) return
    if (reply.IsError) return this.app.alert(failureText(reply))
    const { objLocation, intOutputLocationID = 0 } = reply
    if (objLocation?.length && intOutputLocationID <= 0) return this.app.alert(noOutputArea(this.#model.storeId))
    const short = reply.lstNotEnough ?? []
    this.#shortCodes = short.flatMap(({ MainProductID, ExchangeProductID }) => [MainProductID, ExchangeProductID])
    this.#outputLocation = intOutputLocationID
    // Kits are suggested in base units.
    this.#rows = (objLocation ?? []).map((row) => countedLine(row, row.Quantity))
    this.materials = (reply.Result ?? []).map((material) => ({
      ...material,
      IsFail: short.some(({ ProductID }) => ProductID.trim() === material.ProductID.trim()),
    }))
    this.IsDonePicking = false
    this.#model.Step = 'materials'
  }

  /** The first shelf that still has some of it opens, also one that was confirmed with less. */
  InputProduct(code: string): void {
    this.IsDonePicking = false
    const isMeant = (id: string | undefined) => id?.trim() === code.trim()
    const rows = this.#rows.filter(({ ProductID, ExchangeProductID }) => [ProductID, ExchangeProductID].some(isMeant))
    const row = rows.find(({ InstockQuantity }) => InstockQuantity > 0)
    if (this.#shortCodes.some(isMeant)) return this.app.alert(`Mã sản phẩm không còn tồn. ${checkCode}`)
    if (row) return this.#show(row)
    // What was picked before the request was opened has no shelf here.
    const isPicked = ({ ProductID, MainProductID, PickedQuantity, RequestQuantity }: Material) =>
      [ProductID, MainProductID].some(isMeant) && PickedQuantity >= RequestQuantity
    if (rows.length > 0 || this.materials.some(isPicked))
      return this.app.alert('Mã sản phẩm bạn nhập đã đủ số lượng yêu cầu lấy. Vui lòng không lấy thêm.')
    this.app.alert(`Mã sản phẩm không nằm trong danh sách cần lấy. ${checkCode}`)
  }

  /** "Lấy hàng" */
  BeginPickingProduct(): void {
    if (!this.#showOpenRow()) this.app.alert('Không có sản phẩm nào để lấy')
  }

  /** "Sản phẩm tiếp theo". One carton and minus two pieces are a carton with two taken out. */
  readonly NextProduct = joined(async (): Promise<void> => {
    const row = this.objProductPicking!
    const quantity = total(row.listExchangeQuantityUnit, { countsMinus: true })
    if (quantity <= 0) return this.app.alert('Vui lòng nhập số lượng muốn lấy lớn hơn 0')
    if (quantity > row.InstockQuantity) return this.app.alert('Vui lòng không nhập số lượng lớn hơn số lượng yêu cầu')
    try {
      await this.#recorder.record([], [this.#message(row, quantity)])
    } catch {
      return this.app.alert('Lỗi khi lưu dữ liệu lấy hàng')
    }
    await this.app.busy(this.app.life.wait(beforeNextRow), 'Đang lưu số lượng đã lấy…')
    this.#next(row, quantity)
  })

  /** "Bỏ qua": the material isn't on its shelf. Nothing is booked. */
  skip(): void {
    this.#next(this.objProductPicking!, 0)
  }

  /** After so much was taken of a row: on to the next one, or back to the list, which names what is missing. */
  #next(row: KitRow, quantity: number): void {
    this.#count(row, quantity)
    if (this.#showOpenRow()) return
    const missing = this.#missing
    if (missing.length > 0) this.app.alert(`${allPicked}, trừ: ${missing.join(', ')}`, 'notice')
    else this.app.alert(allPicked, 'success')
    this.IsDonePicking = true
    this.#model.Step = 'materials'
  }

  /** Of the materials, in words. */
  get #missing(): string[] {
    return this.materials.flatMap(({ RequestQuantity, PickedQuantity, QuantityUnit, ProductName }) => {
      const left = exact(RequestQuantity - PickedQuantity)
      return left > 0 ? `${left} ${QuantityUnit} ${ProductName}` : []
    })
  }

  #message(row: KitRow, quantity: number) {
    const product = row.ProductID.trim()
    const request = this.materials[0]!.PickingID
    const taken = { line: { ...row, ProductID: product }, share: quantity, root: row.ProductID }
    const action = `LƯU DỮ LIỆU LẤY SẢN PHẨM WHS_PICKINGDETAIL PICKINGID: ${request} - mã sản phẩm: ${product}`
    return message('Lưu dữ liệu lấy hàng WHS_PICKINGDETAIL', [
      takenFromShelf(taken, soloTerms(this.app, this.#outputLocation), [batchOf(row)]),
      preparedQuantity(action, { request, product, quantity, userName: this.app.root.UserName }),
    ])
  }

  #count(row: KitRow, quantity: number): void {
    this.picksMade++
    row.IsPicked = true
    row.InstockQuantity = row.ExchangedQuantity = exact(row.InstockQuantity - quantity)
    row.PickedQuantity = exact(row.PickedQuantity + quantity)
    // A unit of which the rest doesn't fill one keeps the number that it had.
    const units = row.listExchangeQuantityUnit
    for (const [position, { QUANTITY }] of split(row.InstockQuantity, units, () => true).entries())
      if (QUANTITY >= 1) units[position]!.QUANTITY = Math.floor(QUANTITY)
    for (const material of this.materials)
      if ((material.MainProductID || material.ProductID).trim() === row.ProductID.trim())
        material.PickedQuantity = exact(material.PickedQuantity + quantity)
  }

  #showOpenRow(): boolean {
    const row = this.#rows.find(({ IsPicked }) => !IsPicked)
    if (row) this.#show(row)
    return row !== undefined
  }

  #show(row: KitRow): void {
    this.objProductPicking = row
    this.#model.Step = 'material'
  }
}
