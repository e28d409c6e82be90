import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { LockedAllocationReply } from '@/module/whs/data/picking/operations/orders'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { boxCodeRefusal } from './boxCode'
import { filledWith, type BoxFill, type Load } from './boxFill'
import { intoPackages } from './packedUnits'

/** A green box as the device remembers it. Screens that know more of a box keep that in the same entry. */
interface StoredBox extends Partial<BoxFill> {
  boxnumberID: string
  /** 1: reported full. Screens spell it in either way. */
  statusid?: number
  statusID?: number
  isactiveseal?: boolean
}
const storedBoxes = 'lstBox'
/** Codes of the boxes that got goods of an order since its last output, joined by commas. */
const usedBoxes = (order: string) => 'lstpackageputproduct ' + order.trim()
/** The box that was open at the last pick, and the orders of that pick. */
const lastFilled = 'lastFilledBox'

/** A box with all that can be known of it. */
export type MeasuredBox = BoxFill &
  Required<Pick<StoredBox, 'boxnumberID' | 'statusID'>> &
  Pick<StoredBox, 'isactiveseal'>

function isFull({ statusid, statusID }: StoredBox): boolean {
  return statusid === 1 || statusID === 1
}

/** The reusable boxes in which loose goods travel. One is open at a time; screens share what the device remembers of them. */
export class GreenBoxes extends Part {
  /** Code of the open box. */
  boxnumberID: string | null
  readonly #bookCounted: () => Promise<boolean>

  /** `bookCounted`: before the open box is closed as full. False when it has to stay open. */
  constructor(app: App, bookCounted = async () => true) {
    super(app)
    this.#bookCounted = bookCounted
    this.boxnumberID = this.#stored()?.findLast((box) => !isFull(box))?.boxnumberID ?? null
  }

  /** "Quét thùng xanh": the open box is full; then another one is scanned, unless it was `scanned` already. */
  async ScanBox(scanned?: string): Promise<void> {
    if (scanned !== undefined && (!(await this.isAnother(scanned)) || this.#refusesFull(scanned))) return
    if (this.boxnumberID) {
      if (!(await this.app.confirm(`Xác nhận báo thùng xanh ${this.boxnumberID} đã đầy?`))) return
      if (!(await this.#bookCounted())) return
      this.close()
    }
    await this.scanBarcodeBox(scanned)
  }

  /** False for the open box itself, and for what is no box: the picker has read so. */
  async isAnother(scanned: string): Promise<boolean> {
    return scanned !== this.boxnumberID && (await this.readCode(scanned)) !== null
  }

  async scanBarcodeBox(scanned?: string): Promise<void> {
    const code = await this.readCode(scanned)
    if (code === null || this.#refusesFull(code)) return
    this.boxnumberID = code
    const boxes = this.#stored() ?? []
    if (boxes.every(({ boxnumberID }) => boxnumberID !== code))
      this.#store([...boxes, { boxnumberID: code, statusid: 0 }])
  }

  /** A box's code, from the camera unless it was typed; null for anything else, and a text for the picker unless the scanner was closed. */
  async readCode(typed?: string): Promise<string | null> {
    const code = typed ?? (await this.app.use(BarcodeScanner).scanBarcode('Quét thùng xanh'))
    if (code === null) return null
    const refusal = boxCodeRefusal(code)
    if (!refusal) return code
    this.app.alert(refusal)
    return null
  }

  /** The open box takes nothing more, also when the device has forgotten its boxes meanwhile. */
  close(): void {
    const boxes = this.#stored()
    const full = (box: StoredBox) => ({ ...box, ['statusID' in box ? 'statusID' : 'statusid']: 1 })
    if (boxes) this.#store(boxes.map((box) => (box.boxnumberID === this.boxnumberID ? full(box) : box)))
    this.drop()
  }

  /** The open box gets goods of these orders. */
  fillFor(orders: string[]): void {
    this.app.$localstorage.set(lastFilled, [this.boxnumberID, ...orders].join())
  }

  /** When a page opens: a box that another screen or job has left open must not get these orders' goods unscanned. */
  keepOpenFor(orders: string[]): void {
    if (this.app.$localstorage.get(lastFilled) !== [this.boxnumberID, ...orders].join()) this.drop()
  }

  /** No box is in use. The one that was isn't full, and can be scanned again. */
  drop(): void {
    this.boxnumberID = null
  }

  /**
   * The units that were picked, each with its package. Null, and a text for the picker, when one has to go into a green
   * box and none is open.
   */
  AddBoxInExchangeQuantity(units: ExchangeQuantityUnit[]): ExchangeQuantityUnit[] | null {
    const packed = intoPackages(units, () => this.boxnumberID)
    if (!packed)
      this.app.alert('Có sản phẩm cần để vào thùng xanh. Vui lòng quét thùng xanh trước khi xác nhận lấy hàng!')
    return packed
  }

  /** What the device remembers of a box; an empty one when it has never seen it. */
  measured(code: string): MeasuredBox {
    const known = this.#stored()?.findLast(({ boxnumberID }) => boxnumberID === code)
    return { ...this.#empty(code), ...known, statusID: known && isFull(known) ? 1 : 0 }
  }

  /** The boxes of an order, as the server has them, take the place of all others. */
  UpdateDataPackageOfVoucherConcern(packages: LockedAllocationReply['listWHSPACKAGE']): void {
    this.#store(
      (packages ?? []).map(({ PACKAGENUMBER, TOTALWEIGHT, TOTALSIZE, ISACTIVESEAL }) => ({
        ...filledWith(this.#empty(PACKAGENUMBER.trim()), { weight: TOTALWEIGHT, volume: TOTALSIZE }),
        isactiveseal: ISACTIVESEAL === 1,
      })),
    )
  }

  /** A pick for the order has gone into the open box. */
  UpdateWeightAndVolumeForPackage(load: Load, order: string): void {
    const code = this.boxnumberID!
    const boxes = this.#stored() ?? []
    const filled = filledWith(this.measured(code), load)
    const place = boxes.findLastIndex(({ boxnumberID }) => boxnumberID === code)
    this.#store(place < 0 ? [...boxes, filled] : boxes.with(place, filled))
    this.#use(order, [...new Set([...this.#used(order), code])])
  }

  markSealed(code: string, order: string): void {
    const boxes = this.#stored()
    if (boxes) this.#store(boxes.map((box) => (box.boxnumberID === code ? { ...box, isactiveseal: true } : box)))
    this.#use(
      order,
      this.#used(order).filter((used) => used !== code),
    )
  }

  /** Codes of the boxes that got goods of the order since `forgetUse` and have no seals. */
  unsealed(order: string): string[] {
    return this.#used(order).filter((code) => !this.measured(code).isactiveseal)
  }

  forgetUse(order: string): void {
    this.#use(order, [])
  }

  /** The device forgets its boxes. The open one stays open here. */
  forget(): void {
    this.#store(null)
  }

  /** True, and a text for the picker, for a box that was reported full. */
  #refusesFull(code: string): boolean {
    const isReported = this.#stored()?.some((box) => box.boxnumberID === code && isFull(box)) ?? false
    if (isReported) this.app.alert(`Thùng xanh ${code} đã được báo đầy! Vui lòng quét thùng khác`)
    return isReported
  }

  #empty(boxnumberID: string): MeasuredBox {
    const { WEIGHT, VOLUME } = this.app.root.objPropertiesPackage
    return { boxnumberID, statusID: 0, weight: WEIGHT, volume: VOLUME, weightused: 0, volumeused: 0, percentused: 0 }
  }

  #used(order: string): string[] {
    return (this.app.$localstorage.getObject<string>(usedBoxes(order)) ?? '').split(',').filter(Boolean)
  }

  #use(order: string, boxes: string[]): void {
    if (boxes.length > 0) this.app.$localstorage.setObject(usedBoxes(order), boxes.join(','))
    else this.app.$localstorage.remove(usedBoxes(order))
  }

  #stored(): StoredBox[] | null {
    return this.app.$localstorage.getTwice<StoredBox[]>(storedBoxes)
  }

  #store(boxes: StoredBox[] | null): void {
    this.app.$localstorage.setTwice(storedBoxes, boxes)
  }
}
