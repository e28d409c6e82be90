import type { SuggestedLine } from '@/module/whs/data/picking/operations/output'
import type { HistoryEntry } from '@/module/whs/data/picking/operations/stock'
import type { Location } from '../common/Warehouse'
import type { World } from '../World'

/** What can be switched on for the store, with its name on the guide. */
export const dispatchRules = {
  pallets: 'Xuất hàng bằng pallet code',
  fixedPallets: 'Pallet cố định',
  alwaysQC: 'Nhân viên luôn phải QC',
  confirmsQC: 'Nhân viên phải xác nhận QC cả khi chọn "Không QC"',
  subLines: 'Line chờ phụ',
  phoneMoves: 'Điện thoại chuyển hàng ra line (tắt: máy chủ chuyển)',
}
export type DispatchRule = keyof typeof dispatchRules

/** Orders that are special on their way out. */
export const specialOrders = {
  /** Its shop has cut the order by one while it was picked. */
  overPicked: 'SC2617000101',
  /** The picker chooses an area, whose lines are on two floors. */
  twoFloors: 'SC2617000103',
  storeChange: 'SC2617000104',
}

export interface Pallet {
  code: string
  order: string
  user: string
  /** Its queued record has come. */
  isRecorded?: boolean
  hasPassed?: boolean
  /** Where it stands once it has left the output location. */
  place?: Location
}

/** How goods leave after picking with check letters: the store's rules, its lines and pallets, and what was recorded. */
export class Dispatch {
  readonly rules = new Set<DispatchRule>()
  readonly main: Location
  readonly sub: Location
  readonly packing: Location
  readonly upstairs: Location
  readonly pallets: Pallet[] = []
  /** Ids of the over-picks that were approved, each with its entry. */
  readonly approvals = new Map<string, string>()
  readonly history: HistoryEntry[] = []
  /** How often the ICT output of an order was asked for. */
  readonly ictRequests = new Map<string, number>()

  constructor({ warehouse }: World) {
    warehouse.addArea({
      id: 170,
      letter: 'IL',
      name: 'Line chờ và đóng gói',
      kind: 'standby',
      rows: 1,
      tiers: 2,
      slots: 3,
    })
    this.main = warehouse.location('IL01-01-01')
    this.sub = warehouse.location('IL01-01-02')
    this.packing = warehouse.location('IL01-01-03')
    this.upstairs = warehouse.location('IL01-02-01')
  }

  pallet(code: string, order?: string): Pallet | undefined {
    return this.pallets.findLast((pallet) => pallet.code === code && (!order || pallet.order === order))
  }

  /** For the order whose picker has to choose; `area` is 0 until they have. */
  suggestOnFloors(area: number): Partial<SuggestedLine> {
    const ListParentLocation = [{ LocationID: this.main.area.id, LocationSymbol: 'Khu IL' }]
    if (!area) return { LocationID: 0, LocationSymbol: '', IsChoseParentLocation: true, ListParentLocation }
    const floors = [this.main, this.upstairs].map(({ id, symbol }, floor) => ({
      LocationID: id,
      LocationSymbol: symbol,
      GateSymbol: String(floor + 3),
    }))
    return { ...floors[0], ListSuggestMultiFloor: floors }
  }
}
