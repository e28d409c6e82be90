import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { joined } from '@/lib/joined'
import type { Weighing } from '@/module/whs/data/picking/operations/weighing'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { ScaleDevice } from '@/services/phone/Scale'
import { demandOf, isFullyPicked, type BasketLine, type Demand } from '../basket/basketLines'
import type { GroceryOrder } from '../GroceryOrder'
import { countWeighings, isOutside, storedRecords, storeRecord, type WeighingRecord } from './weighingRecords'

/** Weighs the packs of a product one by one, until the server has them all. */
export class Weighings extends Part {
  /** The product on the scale; null while the list is shown. */
  scaleProduct: WeighingRecord | null = null
  /** In kilograms, as read or typed. Empty once it is booked. */
  weightScale: number | '' = 0
  /** How often a scale was chosen. */
  scaleChoices = 0
  readonly #scale: () => ScaleDevice | null
  #order!: GroceryOrder

  constructor(app: App, scale: () => ScaleDevice | null) {
    super(app)
    this.#scale = scale
  }

  /** The weighing that the next reading replaces. */
  get marked(): Weighing | undefined {
    return this.scaleProduct?.listWhsWeighing.find(({ isupdating }) => isupdating)
  }

  /** "Lấy cân" of a line. */
  GetScale(order: GroceryOrder, line: BasketLine): void {
    this.#order = order
    this.weightScale = 0
    const record = this.#newRecord(line)
    this.scaleProduct = this.#unfinished(record) ?? record
  }

  /** "lấy cân lại": goes on with what the server holds. */
  async GetReScale(order: GroceryOrder, line: BasketLine): Promise<void> {
    this.#order = order
    const record = this.#newRecord(line)
    this.scaleProduct = this.#unfinished(record) ?? null
    if (this.scaleProduct) return
    const listWhsWeighing = await this.#keptByServer(record)
    if (!listWhsWeighing) return
    const pickedBefore = this.#pickedBefore(line, listWhsWeighing)
    this.scaleProduct = { ...record, isReScale: line.isReScale, listWhsWeighing, pickedBefore }
  }

  /**
   * For an order that was left after a weighing: the server suggests all of its goods again, but only what was weighed
   * lies in the basket. Goods of which the server doesn't tell have to be weighed afresh.
   */
  async recall(order: GroceryOrder): Promise<void> {
    this.#order = order
    const { isSOReduceQuantity, lstRequestProduct: lines } = order
    const weighed = lines.filter(
      (line) => isSOReduceQuantity && line.isReScale && this.#productDemand(line).PickedQuantity === 0,
    )
    for (const line of new Map(weighed.map((line) => [line.ProductID.trim(), line])).values()) {
      const record = this.#newRecord(line)
      const weighings = await this.#keptByServer(record)
      if (weighings) this.#count(record.productid, weighings)
      else for (const unweighed of this.#linesOf(record.productid)) unweighed.isReScale = false
    }
  }

  useScale(scale: ScaleDevice): void {
    this.scaleChoices++
    if (this.scaleProduct) Object.assign(this.scaleProduct, weighedOn(scale))
  }

  /** One reading, which is booked once; refused, it stays. A weight outside the tolerance is taken after its warning. */
  FinishScale(): void {
    const { scaleProduct: record, weightScale: weight, marked } = this
    if (!this.#scale()) return this.app.alert('Vui lòng chọn máy cân trước khi cân!')
    if (!record || !weight || weight < 0) return
    const { listWhsWeighing: weighings, ProductWeight } = record
    if (this.#hasAll(record)) return this.app.alert('số lần cân vượt quá số lượng cần lấy!')
    const tolerance = this.#order.cfgPercentScale
    if (tolerance && isOutside(tolerance, ProductWeight, weight))
      this.app.alert('Khối lượng sp nhỏ hơn 70% hoặc lớn hơn 150% khối lượng hệ thống!', 'notice')

    const reading = { weight, timeweight: Date.now(), isupdating: false }
    if (marked) Object.assign(marked, { oldWeightScale: marked.weight, isdeleted: true }, reading)
    else weighings.push({ ...reading, isdeleted: false, isUpdated: false, isnew: true })
    this.weightScale = ''
    // What came from the server lives only on the screen.
    if (!record.isReScale) storeRecord(this.app, record.productid, record)
  }

  DeleteScale(weighing: Weighing): void {
    weighing.isupdating = true
  }

  ReturnWeightDeleted(weighing: Weighing): void {
    Object.assign(weighing, { isdeleted: false, isupdating: false })
  }

  /** "Hoàn tất": the weighings become the quantity of the product's lines. */
  readonly FinishGetScale = joined(async (): Promise<void> => {
    if (!this.scaleProduct || !(await this.#mayFinish(this.scaleProduct))) return
    const { productid, productName, isReScale, pickedBefore } = this.scaleProduct
    // Only what the server gets is counted, whatever is weighed meanwhile.
    const listWhsWeighing = this.scaleProduct.listWhsWeighing.map((weighing) => ({ ...weighing }))
    const { weighingrequesttype, weighingrequest, packagenumber, scaleweighid, scaleweightype, createduser } =
      this.scaleProduct
    const request = this.app.use(PickingProductFactory)[isReScale ? 'FinishGetReScale' : 'FinishGetScale']({
      productid,
      weighingrequesttype,
      weighingrequest,
      packagenumber,
      scaleweighid,
      scaleweightype,
      createduser,
      listWhsWeighing,
    })
    if (!(await consentOf(this.app, request, 'Đang lưu dữ liệu cân…'))) return
    this.app.alert(`Hoàn tất cân thành công sản phẩm ${productName} (${productid})`, 'success')
    this.#count(productid, listWhsWeighing.slice(pickedBefore))
    storeRecord(this.app, productid)
    this.close()
  })

  /** The stored weighings stay. A weight that was refused is not for the next product. */
  close(): void {
    this.scaleProduct = null
    this.weightScale = ''
  }

  /** One more would be too many, unless it replaces one that is marked. */
  #hasAll({ listWhsWeighing, RequestQuantity }: WeighingRecord): boolean {
    return !this.marked && listWhsWeighing.length >= RequestQuantity
  }

  /** Packs without a weight aren't booked: the picker is asked about them, or about a weight that wasn't confirmed. */
  async #mayFinish(record: WeighingRecord): Promise<boolean> {
    if (this.#hasAll(record)) return true
    const weight = Number(this.weightScale)
    const missing =
      weight > 0
        ? `${weight} kg chưa được xác nhận và sẽ không được tính.`
        : `Chưa cân đủ ${record.RequestQuantity} Gói.`
    return this.app.confirm(`${missing} Bạn vẫn muốn hoàn tất?`)
  }

  async #keptByServer(record: WeighingRecord): Promise<Weighing[] | undefined> {
    const { productid, weighingrequesttype, weighingrequest } = record
    const request = this.app.use(PickingProductFactory).GetReScale({ productid, weighingrequesttype, weighingrequest })
    const reply = await consentOf(this.app, request, 'Đang tải dữ liệu đã cân…')
    return reply && (reply.Data ?? [])
  }

  /** The server's first weighings are of packs that were picked before, unless these were never weighed. */
  #pickedBefore(line: BasketLine, weighings: Weighing[]): number {
    const demand = this.#productDemand(line)
    if (isFullyPicked(demand)) return 0
    const weighedHere = this.#linesOf(line.ProductID.trim()).filter(({ totalWeight }) => totalWeight !== undefined)
    const others = weighings.length - sum(weighedHere, ({ Quantity }) => Quantity)
    return Math.max(0, Math.min(demand.PickedQuantity, others))
  }

  #count(productid: string, weighings: Weighing[]): void {
    countWeighings(weighings, this.#linesOf(productid))
  }

  /** In all stock statuses: the packs are weighed together. */
  #productDemand({ ProductID }: BasketLine): Demand {
    const lines = this.#linesOf(ProductID.trim())
    const demands = [...new Set(lines.map((line) => demandOf(line, lines)))]
    return {
      RequestQuantity: sum(demands, (demand) => demand.RequestQuantity),
      PickedQuantity: sum(demands, (demand) => demand.PickedQuantity),
    }
  }

  #linesOf(productid: string): BasketLine[] {
    return this.#order.lstRequestProduct.filter((line) => line.ProductID.trim() === productid)
  }

  /** Packs that were weighed for another order don't count. Those for this one go into the basket that it has now. */
  #unfinished({ productid, weighingrequesttype, weighingrequest, packagenumber }: WeighingRecord) {
    const stored = storedRecords(this.app).find((record) => record.productid === productid)
    const serves = stored?.weighingrequesttype === weighingrequesttype && stored.weighingrequest === weighingrequest
    return serves ? { ...stored, packagenumber } : undefined
  }

  #newRecord(line: BasketLine): WeighingRecord {
    const { SaleOrderID, RequestPickupID, PackageNumberID } = this.#order
    const { ImageUrl, ProductWeight, Quantity } = line
    return {
      productid: line.ProductID.trim(),
      productName: line.ProductName,
      ImageUrl,
      ProductWeight,
      RequestQuantity: this.#productDemand(line).RequestQuantity,
      Quantity,
      expireDate: line.ExpiryDate,
      weighingrequesttype: SaleOrderID.trim(),
      weighingrequest: RequestPickupID?.trim() ?? '',
      packagenumber: PackageNumberID.trim(),
      ...weighedOn(this.#scale()),
      createduser: this.app.root.UserName,
      listWhsWeighing: [],
    }
  }
}

function weighedOn(scale: ScaleDevice | null) {
  return { scaleweighid: scale?.DEVICECONFIGID ?? '', scaleweightype: scale?.DEVICECONFIGCATEGORY ?? '' }
}
