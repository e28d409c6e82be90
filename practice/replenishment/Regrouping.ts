/*
 * Sets up shelves whose goods must be spread over others and keeps track of what is still to be
 * done. The constructor puts the goods down and records one process per delivery, or per unit
 * where units have an IMEI. The list of shelves and the rows of work both come from the open
 * processes, so a report, an emptied delivery or a vanished unit takes work away without any other
 * bookkeeping. Processes stay in the list once they are done.
 */
import type { GroupingArea, GroupingRow } from '@/module/whs/data/replenishment/records'
import type { StockCountRow } from '@/module/whs/replenishment/grouping/groupingMessages'
import type { Area, Location, Stock, Warehouse } from '../common/Warehouse'
import type { World } from '../World'
import { bookCount } from './shelfCounts'
import { suggestionRow } from './suggestionRows'

/** So much of a delivery, or one unit of it, is to go to another shelf. */
interface Process {
  id: number
  /**
   * The live delivery, not a copy: a count that changes its quantity also changes or closes this
   * work.
   */
  stock: Stock
  to: Location
  quantity: number
  imei?: string
  /** What the worker has reported. */
  confirmed?: number
}

/** Shelves whose goods are to be spread over others. */
export class Regrouping {
  readonly area: Area
  /**
   * In the order of the work: rows() starts with the shelf of the first open process. Ids are
   * derived from the length, so removing an entry would lead to duplicates.
   */
  readonly processes: Process[] = []
  /** The id of the place on which each unit lies, by its IMEI. */
  readonly imeis = new Map<string, number>()
  readonly #warehouse: Warehouse

  constructor({ warehouse }: World) {
    this.#warehouse = warehouse
    const plan = { id: 134, letter: 'GK', name: 'Khu gộp kệ', kind: 'pick', rows: 1, tiers: 2, slots: 3 } as const
    const area = (this.area = warehouse.addArea(plan))
    // A shelf whose code gives no letter.
    warehouse.locations.push({ id: area.id * 100 + 99, symbol: 'GKTAM', area })

    const broth = warehouse.addProduct(area, 'Hạt nêm 900 g', 'Gói', ['Thùng', 10])
    const sauce = warehouse.addProduct(area, 'Tương ớt 250 g', 'Chai', ['Thùng', 4])
    const phone = warehouse.addProduct(area, 'Điện thoại phổ thông', 'Cái')
    const pepper = warehouse.addProduct(area, 'Tiêu xay 50 g', 'Hũ', ['Lốc', 6])
    this.#ask(warehouse.put('GK01-01-01', broth, 10), 'GK01-02-01', 6)
    this.#ask(warehouse.put('GK01-01-01', sauce, 8, 60), 'GK01-02-02', 8)
    this.#ask(warehouse.put('GK01-01-01', sauce, 4, 150), 'GK01-02-02', 4)
    // The three phones are one delivery of 3 but three processes of 1, since each unit is moved
    // and checked by its own IMEI.
    const phones = warehouse.put('GK01-01-01', phone, 3, 365)
    for (const imei of ['356000130000011', '356000130000029', '356000130000037']) {
      this.imeis.set(imei, phones.location.id)
      this.#ask(phones, 'GK01-02-03', 1, imei)
    }
    this.#ask(warehouse.put('GKTAM', pepper, 12), 'GK01-01-02', 12)
  }

  areas(storeId: number): GroupingArea[] {
    // Counts shelves, not processes: the seven processes at the start lie on two shelves, so this
    // gives 2.
    const TOTALLOCATION = new Set(this.#open.map(({ stock }) => stock.location)).size
    if (storeId !== this.#warehouse.storeId || TOTALLOCATION === 0) return []
    return [{ PARENTLOCATIONID: this.area.id, PARENTLOCATIONSYMBOL: this.area.name, TOTALLOCATION, PRIORITY: 2 }]
  }

  /** The work of the first shelf that has some. */
  rows(): GroupingRow[] {
    // Read once, so that the filter compares with one fixed first shelf. If nothing is open the
    // filter never runs its callback, and open[0] isn't touched. The quantity is capped by the
    // stock: if broth is counted down from 10 to 4, its row asks for 4 and not 6.
    const open = this.#open
    return open
      .filter(({ stock }) => stock.location === open[0]!.stock.location)
      .map(({ id, stock, to, quantity, imei }) => ({
        ...suggestionRow(stock, to, stock.quantity, this.#warehouse.storeId),
        REQUESTSTOCKPROCESSID: id,
        QUANTITY: Math.min(quantity, stock.quantity),
        IMEI: imei ?? null,
      }))
  }

  count({ PRODUCTID, LOCATIONID, BATCHNO, IMEI, EDITQUANTITY, EXPIREDDATE }: StockCountRow): void {
    const { stock } = this.#warehouse
    const deliveries = stock.filter(
      ({ product, location, batch }) => product.id === PRODUCTID && location.id === LOCATIONID && batch === BATCHNO,
    )
    const [delivery] = deliveries
    // Without an IMEI the count is for the whole delivery. An IMEI without a matching delivery
    // also goes this way, and bookCount then throws because the list is empty.
    if (!IMEI || !delivery) return bookCount(deliveries, EDITQUANTITY)
    // A unit that is already known adds nothing, so the same report can come twice. A new one
    // becomes a delivery of 1 with its own batch, and no process refers to it.
    if (EDITQUANTITY > 0 && !this.imeis.has(IMEI)) {
      this.imeis.set(IMEI, LOCATIONID)
      stock.push({ ...delivery, quantity: 1, batch: `L${stock.length}`, expires: EXPIREDDATE?.slice(0, 10) ?? '' })
    } else if (EDITQUANTITY === 0 && this.imeis.delete(IMEI)) delivery.quantity--
  }

  moveUnit(imei: string, from: number, to: number): void {
    // Checked before anything changes. Quantities are not touched here; only the place of the unit
    // is.
    if (this.imeis.get(imei) !== from) throw new Error(`IMEI ${imei} không có ở vị trí ${from}`)
    this.imeis.set(imei, to)
  }

  get #open(): Process[] {
    return this.processes.filter(
      ({ confirmed, stock, imei }) => confirmed === undefined && stock.quantity > 0 && (!imei || this.imeis.has(imei)),
    )
  }

  #ask(stock: Stock, to: string, quantity: number, imei?: string): void {
    // The first process of area 134 gets 13401, the next 13402. The id must be taken before the
    // push, which changes the length.
    const id = this.area.id * 100 + this.processes.length + 1
    this.processes.push({ id, stock, to: this.#warehouse.location(to), quantity, imei })
  }
}
