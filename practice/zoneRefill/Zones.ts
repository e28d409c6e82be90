import { clockTime, twoDigits } from '@/lib/dates'
import type { ProcessRow } from '@/module/whs/data/replenishment/records'
import type { Area, AreaKind, Goods, Location, Warehouse } from '../common/Warehouse'
import { entryUnits } from '../lineRefill/ShelfLines'
import { suggestionRows, type Need } from '../replenishment/suggestionRows'
import type { World } from '../World'

/** A need as the server keeps it: it ends when a put is confirmed, however short. */
export interface Process extends Need {
  id: number
  imei?: string
  /** The goods are proved by their batch. */
  byBatch?: boolean
  /** It comes up only when somebody asks for the shelves that come first. */
  isHidden?: boolean
  confirmed?: number
  /** Its reserve shelf was reported empty while the worker held the goods. */
  isCleared?: boolean
}

export const returnAnswers = {
  stocked: 'Kệ đã có hàng',
  empty: 'Kệ trống',
  old: 'Kệ cũ',
  back: 'Về kệ cũ ngay',
  none: 'Không có kệ',
  error: 'Báo lỗi',
}

/** Areas of both zone types, their request processes, and how the server treats them. */
export class Zones {
  isMerged = false
  hasFixedPallets = false
  isOnline = false
  /** Minutes that a suggestion has been there when it is handed out. */
  age = 0
  returnAnswer: keyof typeof returnAnswers = 'stocked'
  /** For one direct booking. */
  refusesNext = false
  readonly processes: Process[] = []
  readonly feedback: { category: number; content: string }[] = []
  /** Codes of the fixed pallets by the id of their shelf. */
  readonly pallets = new Map<number, string>()
  readonly reserve: Area
  /** Has goods, and room for a rest. */
  readonly returnShelf: Location
  readonly #priority: Area
  readonly #warehouse: Warehouse

  constructor({ warehouse }: World) {
    this.#warehouse = warehouse
    const oils = this.#area(250, 'U', 'Dầu và giấm', 'pick')
    this.#priority = this.#area(251, 'UB', 'Điện gia dụng', 'pick')
    this.#area(252, 'UC', 'Hàng mát theo lô', 'pick')
    this.reserve = this.#area(253, 'UR', 'Pallet theo khu', 'reserve')
    // Their codes give no letter.
    warehouse.locations.push(
      { id: 25099, symbol: 'U-DEM', area: oils },
      { id: 25399, symbol: 'UR-SAN', area: this.reserve },
    )

    const oil = this.#need('U01-01-01', 27, 'UR01-01-01', 60, 'Dầu mè 250 ml', 'Chai', ['Thùng', 12])
    warehouse.put('UR01-01-01', oil.product, 24, 180)
    this.#need('U-DEM', 12, 'UR-SAN', 30, 'Giấm gạo 500 ml', 'Chai', ['Lốc', 6])
    this.#need('UB01-01-01', 1, 'UR01-01-02', 1, 'Ấm siêu tốc 1,7 l', 'Cái').imei = '352500000000017'
    const cells = this.#need('UB01-01-02', 16, 'UR01-01-02', 8, 'Pin tiểu AA', 'Viên', ['Vỉ', 4])
    warehouse.put('UR01-01-02', cells.product, 40, 180)
    this.#need('UB01-02-01', 10, 'UR01-02-02', 30, 'Bóng đèn LED 9 W', 'Cái').isHidden = true
    this.#need('UC01-01-01', 24, 'UR01-01-03', 40, 'Sữa chua nếp cẩm', 'Hũ', ['Lốc', 4]).byBatch = true
    this.#need('UC01-01-02', 10, 'UR01-02-01', 30, 'Bơ lạt 200 g', 'Hộp').byBatch = true

    this.returnShelf = warehouse.put('UR02-01-01', warehouse.addProduct(oils, 'Dầu điều 250 ml', 'Chai'), 6).location
    for (const { location } of warehouse.stock)
      if (location.area === this.reserve) this.pallets.set(location.id, `PL${location.id}`)
  }

  /** What is to do in the store. Zone type "6" has the shelves that come first, "-1" all, and none the others. */
  rows(storeId: number, zoneType: string | undefined): ProcessRow[] {
    const isOfZone = ({ shelf }: Process) => zoneType === '-1' || (shelf.area === this.#priority) === (zoneType === '6')
    return this.processes
      .filter((process) => storeId === this.#warehouse.storeId && isOfZone(process))
      .filter(({ isHidden, confirmed }) => !isHidden && confirmed === undefined)
      .flatMap((process) =>
        suggestionRows(this.#warehouse, [process], storeId).map((row) => ({
          ...row,
          REQUESTSTOCKPROCESSID: process.id,
          PRIORITY: process.shelf.area === this.#priority ? 1 : 2,
          IMEI: process.imei ?? null,
          ISBATCHMANAGEMENT: Number(process.byBatch ?? false),
          LISTPRODUCTID: process.product.id,
          ISSINGLEEXCHANGE: row.TOLOCATIONSYMBOL === 'U-DEM',
          LSTEXCHANGEQUANTITYNEW: JSON.stringify(entryUnits(this.#warehouse, row)),
        })),
      )
  }

  /** For a suggestion that is handed out now, in local time. */
  get createdDate(): string {
    const at = new Date(Date.now() - this.age * 60_000)
    const day = [at.getFullYear(), twoDigits(at.getMonth() + 1), twoDigits(at.getDate())].join('-')
    return `${day} ${clockTime(at)}:${twoDigits(at.getSeconds())}`
  }

  holds(locationId: number): boolean {
    return this.#warehouse.locations.some(({ id, area }) => id === locationId && area === this.reserve)
  }

  #area(id: number, letter: string, name: string, kind: AreaKind): Area {
    return this.#warehouse.addArea({ id, letter, name, kind, rows: 2, tiers: 2, slots: 3 })
  }

  /** A product of which a pick shelf is to hold `target`, and a reserve shelf holds `stock`. */
  #need(symbol: string, target: number, from: string, stock: number, ...goods: Goods): Process {
    const shelf = this.#warehouse.location(symbol)
    const { product } = this.#warehouse.put(from, this.#warehouse.addProduct(shelf.area, ...goods), stock)
    const process = { id: 25001 + this.processes.length, shelf, product, target }
    this.processes.push(process)
    return process
  }
}
