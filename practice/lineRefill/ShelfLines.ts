import type { EntryUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { damagedBatch, statusOf } from '../common/goodsStatus'
import type { Area, AreaKind, Goods, Product, Stock, Warehouse } from '../common/Warehouse'
import { suggestionRows, type Need } from '../replenishment/suggestionRows'
import type { World } from '../World'

export const bufferAreas = { bySymbol: [180], byName: [181] }

/** Lines of pick shelves that run low in the main store, and the pallets that fill them. */
export class ShelfLines {
  readonly needs: Need[] = []
  /** Months that a product keeps, where it bears its date of manufacture. */
  readonly shelfLives = new Map<Product, number>()
  readonly #warehouse: Warehouse

  constructor({ warehouse }: World) {
    this.#warehouse = warehouse
    const spices = this.#area(180, 'K', 'Gia vị theo dãy', 'pick')
    const dairy = this.#area(181, 'KB', 'Sữa qua kệ đệm', 'pick')
    const dry = this.#area(182, 'KC', 'Bột và bún khô', 'pick')
    const reserve = this.#area(183, 'L', 'Pallet dự trữ', 'reserve')
    // Their codes give no letter.
    warehouse.locations.push({ id: 18299, symbol: 'KC-DEM', area: dry }, { id: 18399, symbol: 'L-SAN', area: reserve })

    this.#need('K01-01-01', 24, 'L01-01-01', 60, spices, 'Muối hột 500 g', 'Gói', ['Thùng', 12])
    const sauce = this.#need('K01-01-02', 27, 'L01-01-02', 15, spices, 'Tương đen 250 g', 'Chai', ['Thùng', 12])
    warehouse.put('L01-01-02', sauce, 40, 180)
    this.#need('K01-02-01', 10, 'L01-01-03', 30, spices, 'Tiêu sọ 50 g', 'Hũ', ['Lốc', 6])
    const sugar = this.#need('K02-01-01', 20, 'L01-02-01', 8, spices, 'Đường phèn 500 g', 'Gói')
    warehouse.put('L01-02-01', sugar, 30, 180).batch = damagedBatch

    const milk = this.#need('KB01-01-01', 10, 'L01-02-02', 48, dairy, 'Sữa bắp 180 ml', 'Hộp', ['Lốc', 4])
    const soy = this.#need('KB01-01-02', 12, 'L01-02-03', 48, dairy, 'Sữa mè đen 180 ml', 'Hộp', ['Lốc', 4])
    // Their packs bear the same code.
    soy.packs[1]!.lot = milk.packs[1]!.lot
    this.#need('KB02-01-01', 6, 'L01-02-03', 24, dairy, 'Sữa gạo 1 l', 'Chai')

    const noodles = this.#need('KC01-01-01', 24, 'L02-01-01', 60, dry, 'Bún gạo lứt 400 g', 'Gói', ['Thùng', 12])
    this.#need('KC01-01-02', 10, 'L02-01-01', 10, dry, 'Miến dong 200 g', 'Gói')
    warehouse.put('L02-02-03', noodles, 12, 180)
    const flour = this.#need('KC01-01-03', 30, 'L02-01-02', 40, dry, 'Bột bánh xèo 400 g', 'Gói', ['Bao', 10])
    this.shelfLives.set(flour, 12)
    const starch = this.#need('KC01-02-01', 12, 'L02-01-03', 20, dry, 'Bột sắn dây 250 g', 'Gói', ['Bao', 10])
    warehouse.put('L02-02-02', starch, 5, 180)
    this.#need('KC-DEM', 12, 'L-SAN', 30, dry, 'Bánh tráng mè', 'Xấp', ['Bó', 6])
    warehouse.put('L-SAN', flour, 10, 180)
  }

  suggestions(storeId: number): SuggestionRow[] {
    const needs = storeId === this.#warehouse.storeId ? this.needs : []
    return suggestionRows(this.#warehouse, needs, storeId).map((row) => ({
      ...row,
      ...statusOf(row.BATCHNO),
      // Each line of the dairy has one buffer shelf.
      TOLOCATIONNAME: row.TOLOCATIONSYMBOL.replace(/^KB(\d+).*/, 'KD$1'),
      ISSINGLEEXCHANGE: row.TOLOCATIONSYMBOL === 'KC-DEM',
      LSTEXCHANGEQUANTITYNEW: JSON.stringify(entryUnits(this.#warehouse, row)),
    }))
  }

  #area(id: number, letter: string, name: string, kind: AreaKind): Area {
    return this.#warehouse.addArea({ id, letter, name, kind, rows: 2, tiers: 2, slots: 3 })
  }

  /** A product of which a pick shelf is to hold `target`, and a reserve shelf holds `stock`. */
  #need(shelf: string, target: number, from: string, stock: number, area: Area, ...goods: Goods): Product {
    const { product } = this.#warehouse.put(from, this.#warehouse.addProduct(area, ...goods), stock)
    this.needs.push({ shelf: this.#warehouse.location(shelf), product, target })
    return product
  }
}

/** So much of a product from its largest pack down. */
export function inUnits({ product, quantity }: Pick<Stock, 'product' | 'quantity'>) {
  let left = quantity
  return product.packs.toReversed().map((pack) => {
    const count = Math.floor(left / pack.rate)
    left -= count * pack.rate
    return { pack, count }
  })
}

/** The unit boxes of a put. Goods without packs get none. */
export function entryUnits({ products }: Warehouse, { PRODUCTID, QUANTITY }: SuggestionRow): EntryUnit[] {
  const product = products.find(({ id }) => id === PRODUCTID.trim())!
  return product.packs.length === 1
    ? []
    : inUnits({ product, quantity: QUANTITY }).map(({ pack, count }) => ({
        PRODUCTID: String(pack.id),
        EXCHANGEQUANTITYUNITNAME: pack.name,
        EXCHANGEQUANTITY: pack.rate,
        QUANTITY: count,
      }))
}
