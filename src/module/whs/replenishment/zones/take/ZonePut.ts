import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import type { EntryUnit } from '@/module/whs/data/replenishment/records'
import { total } from '@/module/whs/shared/units/quantities'
import { provesPutShelf } from '../../shared/line/bufferAlias'
import type { Pallet } from '../../shared/pallet/Pallet'
import { entered, numberOf, quantityMissing, refusalOf, stockChecks } from '../../shared/quantity/quantityChecks'
import { PutEntry } from '../../shared/take/PutEntry'
import { quantityOf, type Share, type Take } from '../../shared/take/takes'
import type { Booking } from '../booking/Booking'
import { ifInHand } from '../ClearedGoods'
import type { AdjustmentReasons } from '../reasons/AdjustmentReasons'
import type { ZoneRow } from '../ZoneRow'
import { provesImei } from './provesImei'

interface PutRules {
  booking: Booking
  adjustment: AdjustmentReasons
  /** What the goods come off, and its code where it is a fixed one. */
  pallet: Pallet
  fromPallet?: string | null
  /** True when the suggestion is too old: the screen has then left the product. */
  expired: () => boolean
}

/** The proofs at the pick shelf, how much is put there, and its booking. `PutStep.vue` shows it. */
export class ZonePut extends Part {
  awaited: 'shelf' | 'imei' | 'confirmation' = 'shelf'
  /** A further press must not book it again. */
  isBooked = false
  /** What the worker has brought. */
  readonly goods: Take<ZoneRow>
  readonly entry: PutEntry<ZoneRow>
  /** The one unit that has an IMEI is put as it was taken. */
  readonly hasBoxes: boolean
  #isConfirming = false
  readonly #rules: PutRules

  constructor(app: App, goods: Take<ZoneRow>, rules: PutRules) {
    super(app)
    this.#rules = rules
    this.goods = goods
    const hasDates = goods.shares.length > 1
    this.hasBoxes = hasDates || !goods.total.IMEI
    const byUnit = this.hasBoxes && !hasDates
    this.entry = new PutEntry(app, goods, {
      work: 'châm',
      cap: 'onConfirming',
      checks: [entered],
      byUnit,
      capsUnits: true,
    })
  }

  shelfProved(): void {
    this.awaited = this.goods.total.IMEI ? 'imei' : 'confirmation'
  }

  /** For a pick shelf without a letter. */
  scanToLocation(code: string): void {
    if (provesPutShelf(this.app, code, this.goods)) this.shelfProved()
  }

  scanImei(code: string): void {
    if (provesImei(this.app, code, this.goods.total)) this.awaited = 'confirmation'
  }

  /** True when the put is booked, also by an earlier press. */
  async confirm(): Promise<boolean> {
    if (this.#isConfirming || this.awaited !== 'confirmation') return false
    this.#isConfirming = true
    this.isBooked ||= await this.#book()
    this.#isConfirming = false
    return this.isBooked
  }

  async #book(): Promise<boolean> {
    const { booking, adjustment, pallet, fromPallet, expired } = this.#rules
    const put = !expired() && this.#entered()
    if (!put || !adjustment.allows(put, this.goods)) return false
    const refusal = refusalOf(quantityOf(put), put.total, stockChecks)
    if (refusal) {
      this.app.alert(refusal)
      return false
    }
    // With the booking the reasons for this product end.
    const { hasClearedShelf } = adjustment
    const booked = await booking.put(put, fromPallet)
    if (!booked) return false
    for (const share of booked.shares) pallet.lower(share)
    if (hasClearedShelf) this.#tellLeft(booked)
    return true
  }

  /** What didn't fit can't go back either: the server has it nowhere. But it may never have been there. */
  #tellLeft(booked: Take<ZoneRow>): void {
    const { QUANTITYUNIT, PRODUCTNAME } = this.goods.total
    const left = exact(quantityOf(this.goods) - quantityOf(booked))
    if (left <= 0) return
    this.app.alert(ifInHand(`bạn còn cầm ${left} ${QUANTITYUNIT} ${PRODUCTNAME}`), 'notice')
  }

  /** What the boxes say, 0 too. Null, and a text for the worker, when they are empty or say more than was suggested. */
  #entered(): Take<ZoneRow> | null {
    const put = this.entry.confirmed()
    if (!put) return null
    if (this.entry.lines.every(({ INPUTEDQUANTITY }) => numberOf(INPUTEDQUANTITY) >= 0))
      return { ...put, shares: put.shares.map(withUnits) }
    this.app.alert(quantityMissing)
    return null
  }
}

/**
 * A share without unit boxes moves in the units that the server named, as long as those make up its quantity. A date that
 * isn't there takes none: units of 0 would give it no move.
 */
function withUnits(share: Share<ZoneRow>): Share<ZoneRow> {
  if (share.units?.length || share.quantity === 0) return share
  const units = (share.row.LSTEXCHANGEQUANTITYNEW ?? []) as EntryUnit[]
  return total(units) === share.quantity ? { ...share, units } : share
}
