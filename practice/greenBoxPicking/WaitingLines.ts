import type { SuggestedLine } from '@/module/whs/data/picking/operations/output'
import type { Order } from '../common/orders'
import type { Location } from '../common/Warehouse'
import type { World } from '../World'

/** A shop that opens: its goods go to a line of their own. */
export const openingShop = 1201

/** The lines on which goods wait for their truck. */
export class WaitingLines {
  readonly suggested: Location
  readonly other: Location
  readonly opening: Location
  /** Orders that pickers have put on the opening line. */
  readonly opened = new Set<string>()

  constructor({ warehouse, stores }: World) {
    warehouse.addArea({ id: 122, letter: 'EL', name: 'Line chờ xe', kind: 'standby', rows: 1, tiers: 1, slots: 3 })
    this.suggested = warehouse.location('EL01-01-01')
    this.other = warehouse.location('EL01-01-02')
    this.opening = warehouse.location('EL01-01-03')
    stores.set(openingShop, { name: 'Siêu thị khai trương Thủ Đức' })
  }

  zoneOf(location: Location): number {
    return location === this.opening ? 10 : 1
  }

  suggest({ code, storeId }: Order): SuggestedLine {
    const IsOpeningStore = storeId === openingShop
    return {
      LocationID: IsOpeningStore ? 0 : this.suggested.id,
      LocationSymbol: IsOpeningStore ? '' : this.suggested.symbol,
      GateSymbol: IsOpeningStore ? '' : '2',
      IsOpeningStore,
      ListLocationSymbol: this.opened.has(code) ? [this.opening.symbol] : [],
      IsChoseParentLocation: false,
      ListParentLocation: [],
      ListSuggestMultiFloor: [],
    }
  }
}
