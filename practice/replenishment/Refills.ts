/*
 * Sets up the practice stock for refilling and works out what the pick shelves lack. The
 * constructor adds areas, products and reserve stock to the shared warehouse and notes a target
 * for each shelf that is to be filled. Later calls hand those targets to suggestionRows, which
 * compares them with the stock at that moment, so nothing here has to be updated when goods move.
 * All three stores share one warehouse object; the store number only picks the list of needs and
 * is copied into the rows.
 */
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import type { Area, AreaKind, Goods, Product, Warehouse } from '../common/Warehouse'
import type { World } from '../World'
import { suggestionRows, type Need } from './suggestionRows'

/** The store whose workers must count what they leave on a reserve shelf. */
export const countingStore = 1522
/** A place that takes any goods. */
export const putOverride = { store: 4100, symbol: 'CC-100', locationId: 283314 }

/** Pick shelves that run low, in three stores. */
export class Refills {
  /** By store. */
  readonly needs = new Map<number, Need[]>()
  /** Light shelves; they stand in the main store. */
  readonly lightNeeds: Need[]
  readonly #warehouse: Warehouse

  /**
   * The order matters: an area comes before the goods and shelves in it, and a shelf that is
   * pushed by hand comes before the need that looks it up by its symbol.
   */
  constructor({ warehouse, users }: World) {
    this.#warehouse = warehouse
    users.set('1301', { UserName: '1301', FullName: 'Trần Quốc Toản', password: '1', StoreID: countingStore })

    const sweets = this.#area(130, 'F', 'Bánh kẹo', 'pick')
    const tins = this.#area(131, 'FB', 'Đồ hộp', 'pick')
    const lights = this.#area(132, 'FL', 'Kệ đèn châm hàng', 'pick')
    this.#area(133, 'G', 'Dự trữ châm hàng', 'reserve')
    const biscuits = this.#inReserve('G01-01-01', 100, sweets, 'Bánh quy bơ 150 g', 'Gói', ['Thùng', 24])
    const candy = this.#inReserve('G01-01-01', 60, sweets, 'Kẹo dừa 400 g', 'Túi', ['Thùng', 12])
    const fish = this.#inReserve('G01-01-02', 200, tins, 'Cá hộp sốt cà 155 g', 'Lon', ['Thùng', 48])
    // The pick shelves start without these products, so the first suggestions ask for the full
    // targets. Biscuits fill three shelves from one delivery of 100. Candy at 29 makes 2 cartons
    // of 12 and 5 loose bags; fish at 53 makes 1 carton of 48 and 5 loose tins.
    this.needs.set(warehouse.storeId, [
      this.#need('F01-01-01', biscuits, 10),
      this.#need('F01-01-02', biscuits, 10),
      this.#need('F01-01-03', biscuits, 10),
      this.#need('F01-02-01', candy, 29),
      this.#need('FB01-01-01', fish, 53),
    ])

    // A shelf whose code gives no letter.
    warehouse.locations.push({ id: lights.id * 100 + 99, symbol: 'FL-DEM', area: lights })
    const gum = this.#inReserve('G01-02-01', 90, lights, 'Kẹo cao su bạc hà', 'Hũ', ['Hộp', 12])
    const tea = this.#inReserve('G01-02-02', 40, lights, 'Trà túi lọc 25 gói', 'Hộp')
    const chili = this.#inReserve('G01-02-03', 50, lights, 'Muối ớt 60 g', 'Hũ', ['Lốc', 10])
    // Kept out of the needs map, so that suggestions() for the main store doesn't list these
    // shelves too.
    this.lightNeeds = [
      this.#need('FL01-01-01', gum, 30),
      this.#need('FL-DEM', tea, 8),
      this.#need('FL01-02-01', chili, 20),
    ]

    const drinks = this.#area(135, 'W', 'Nước đóng chai', 'pick')
    this.#area(136, 'WR', 'Dự trữ Sóng Thần', 'reserve')
    const soda = this.#inReserve('WR01-01-01', 60, drinks, 'Soda chanh 330 ml', 'Lon', ['Thùng', 12])
    const cola = this.#inReserve('WR01-01-02', 50, drinks, 'Nước xá xị 330 ml', 'Lon', ['Thùng', 12])
    const nectar = this.#inReserve('WR01-01-03', 30, drinks, 'Nước yến 240 ml', 'Lon', ['Lốc', 6])
    // Their cartons bear the same code.
    cola.packs[1]!.lot = soda.packs[1]!.lot
    // Soda at 29 needs 2 cartons and 5 loose cans, while cola at 24 comes to exactly 2 cartons
    // with none loose.
    this.needs.set(countingStore, [
      this.#need('W01-01-01', soda, 29),
      this.#need('W01-01-02', cola, 24),
      this.#need('W01-01-03', nectar, 12),
    ])

    const dried = this.#area(137, 'WD', 'Đồ khô Đà Nẵng', 'pick')
    this.#area(138, 'WE', 'Dự trữ Đà Nẵng', 'reserve')
    // Goods put here don't count towards WD01-01-01, because a need looks at its own shelf only.
    // The squid is therefore suggested again until its reserve runs out.
    warehouse.locations.push({ id: putOverride.locationId, symbol: putOverride.symbol, area: dried })
    const squid = this.#inReserve('WE01-01-01', 40, dried, 'Mực khô 200 g', 'Gói', ['Thùng', 10])
    this.needs.set(putOverride.store, [this.#need('WD01-01-01', squid, 10)])
  }

  suggestions(storeId: number): SuggestionRow[] {
    return suggestionRows(this.#warehouse, this.needs.get(storeId) ?? [], storeId)
  }

  /** Each tier is a floor. Tea has no barcode. */
  lightSuggestions(storeId: number): SuggestionRow[] {
    const needs = storeId === this.#warehouse.storeId ? this.lightNeeds : []
    return suggestionRows(this.#warehouse, needs, storeId).map((row) => {
      // The tier is read from the symbol: FL01-02-01 is on floor 2, while FL-DEM has no tier and
      // falls to floor 1.
      const floor = row.TOLOCATIONSYMBOL.includes('-02-') ? 2 : 1
      const LOTID = row.PRODUCTNAME.startsWith('Trà') ? null : row.LOTID
      return { ...row, LOTID, TOLOCATIONFLOORID: floor, TOLOCATIONFLOORSYMBOL: `Tầng ${floor}` }
    })
  }

  #area(id: number, letter: string, name: string, kind: AreaKind): Area {
    return this.#warehouse.addArea({ id, letter, name, kind, rows: 1, tiers: 2, slots: 3 })
  }

  /**
   * The area is where the product belongs, the symbol is where the delivery lies. The product is
   * returned because needs find their stock by the same object, not by an equal id.
   */
  #inReserve(symbol: string, quantity: number, area: Area, ...goods: Goods): Product {
    return this.#warehouse.put(symbol, this.#warehouse.addProduct(area, ...goods), quantity, 120).product
  }

  #need(symbol: string, product: Product, target: number): Need {
    return { shelf: this.#warehouse.location(symbol), product, target }
  }
}
