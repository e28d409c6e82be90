import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { sum } from '@/lib/exact'
import type { EntryUnit } from '@/module/whs/data/replenishment/records'
import { provesPutShelf } from '../../shared/line/bufferAlias'
import { entered, numberOf, quantityMissing } from '../../shared/quantity/quantityChecks'
import { PutEntry } from '../../shared/take/PutEntry'
import type { Share, Take } from '../../shared/take/takes'
import type { ZoneRow } from '../ZoneRow'
import { imeiRefusal } from './imeiRefusal'

/** The proofs at the pick shelf, and how much is put there. `PutStep.vue` shows it. */
export class ZonePut extends ReactiveState {
  awaited: 'shelf' | 'imei' | 'confirmation' = 'shelf'
  /** A further press must not book it again. */
  isBooked = false
  /** What the worker has brought. */
  readonly goods: Take<ZoneRow>
  readonly entry: PutEntry<ZoneRow>
  /** The one unit that has an IMEI is put as it was taken. */
  readonly hasBoxes: boolean
  readonly #app: App

  constructor(app: App, goods: Take<ZoneRow>) {
    super()
    this.#app = app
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
    if (provesPutShelf(this.#app, code, this.goods)) this.shelfProved()
  }

  scanImei(code: string): void {
    const refusal = imeiRefusal(code, this.goods.total)
    if (refusal) this.#app.alert(refusal)
    else this.awaited = 'confirmation'
  }

  /** What the boxes say, 0 too. Null, and a text for the worker, when they are empty or say more than was suggested. */
  entered(): Take<ZoneRow> | null {
    const put = this.entry.confirmed()
    if (!put) return null
    if (this.entry.lines.every(({ INPUTEDQUANTITY }) => numberOf(INPUTEDQUANTITY) >= 0))
      return { ...put, shares: put.shares.map(withUnits) }
    this.#app.alert(quantityMissing)
    return null
  }
}

/** A share without unit boxes moves in the units that the server named, as long as those make up its quantity. */
function withUnits(share: Share<ZoneRow>): Share<ZoneRow> {
  if (share.units?.length) return share
  const units = (share.row.LSTEXCHANGEQUANTITYNEW ?? []) as EntryUnit[]
  return sum(units, (unit) => unit.QUANTITY * unit.EXCHANGEQUANTITY) === share.quantity ? { ...share, units } : share
}
