/** What one place is for. pick: the shelves that orders are picked from; reserve: the shelves that fill them. */
export type AreaKind = 'pick' | 'reserve' | 'standby' | 'output'

export interface Area {
  id: number
  /** Its letter, then the warehouse that holds it. */
  symbol: string
  name: string
  kind: AreaKind
}

export interface Location {
  id: number
  /** Row, tier and slot: "A01-02-03". */
  symbol: string
  area: Area
}

/** A unit in which a product is handled. */
export interface Pack {
  id: number
  name: string
  /** Base units in one of it; 1 for the base unit itself. */
  rate: number
  /** Code printed on it. */
  lot: string
}

export interface Product {
  id: string
  name: string
  /** The base unit first, then ever larger ones. */
  packs: Pack[]
  subgroup: { id: number; name: string; maingroup: { id: number; name: string } }
}

/** Goods of one delivery on one place, in base units. */
export interface Stock {
  location: Location
  product: Product
  quantity: number
  /** Last day, "2026-07-31". */
  expires: string
  batch: string
}

/** An area with the rows, tiers and slots of its places, of which it has 99 at most. */
export interface AreaPlan {
  id: number
  letter: string
  name: string
  kind: AreaKind
  rows: number
  tiers: number
  slots: number
}

export type Goods = [name: string, unit: string, ...packs: [name: string, rate: number][]]

/** The practice warehouse: its places, its products and what lies where. */
export class Warehouse {
  readonly storeId = 1488
  readonly areas: Area[] = []
  readonly locations: Location[] = []
  readonly products: Product[] = []
  /** Changes while people pick, fill up and count. */
  stock: Stock[] = []

  /** The ids of its places and products follow from its own, so they don't move when others are added. */
  addArea(plan: AreaPlan): Area {
    const area = { id: plan.id, symbol: `${plan.letter}/${this.storeId}`, name: plan.name, kind: plan.kind }
    const taken = this.areas.find(
      ({ id, symbol, name }) => id === area.id || symbol === area.symbol || name === area.name,
    )
    if (taken) throw new Error(`Area ${area.symbol} has the id, the letter or the name of ${taken.symbol}`)
    this.areas.push(area)
    this.locations.push(...places(area, plan))
    return area
  }

  /** A product that is picked in that area. */
  addProduct({ id, name }: Area, ...goods: Goods): Product {
    // Guides and tests tell products apart by their names.
    if (this.products.some((product) => product.name === goods[0])) throw new Error(`${goods[0]} exists already`)
    const number = id * 1000 + this.products.filter(({ subgroup }) => subgroup.maingroup.id === id).length + 1
    const product = newProduct(number, goods, { id: id * 10, name, maingroup: { id, name } })
    this.products.push(product)
    return product
  }

  /** A first delivery on a place, which lasts so many days from today. */
  put(symbol: string, product: Product, quantity: number, days = 90): Stock {
    const expires = new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
    const row = { location: this.location(symbol), product, quantity, expires, batch: `L${days}` }
    this.stock.push(row)
    return row
  }

  /** Throws for a code that no place has. */
  location(symbol: string): Location {
    const location = this.locations.find((one) => one.symbol === symbol)
    if (!location) throw new Error(`Không có vị trí ${symbol}`)
    return location
  }

  /** Puts goods on another place, of one batch or day, or what expires first. Throws, and changes nothing, when there are not so many. */
  move({
    product,
    quantity,
    from,
    to,
    batch,
    expires,
  }: {
    product: string
    quantity: number
    from: number
    to: number
    batch?: string
    expires?: string
  }): void {
    if (!(quantity >= 0)) throw new Error(`Số lượng ${quantity} không hợp lệ`)
    const goods = this.stock
      .filter(
        (row) =>
          row.product.id === product && row.location.id === from && row.quantity > 0 && (!batch || row.batch === batch),
      )
      .filter((row) => !expires || row.expires === expires)
      .sort((one, other) => one.expires.localeCompare(other.expires))
    const there = goods.reduce((sum, row) => sum + row.quantity, 0)
    const location = this.locations.find(({ id }) => id === to)
    if (!location) throw new Error(`Không có vị trí ${to}`)
    if (there < quantity) throw new Error(`Vị trí ${from} chỉ còn ${there} của sản phẩm ${product}`)
    let left = quantity
    for (const row of goods) {
      const taken = Math.min(left, row.quantity)
      if (taken === 0) break
      row.quantity -= taken
      left -= taken
      const same = this.stock.find(
        (other) => other.location === location && other.product === row.product && other.batch === row.batch,
      )
      if (same) same.quantity += taken
      else this.stock.push({ ...row, location, quantity: taken })
    }
  }
}

function places(area: Area, { letter, rows, tiers, slots }: AreaPlan): Location[] {
  const two = (number: number) => String(number).padStart(2, '0')
  return Array.from({ length: rows * tiers * slots }, (_, place) => {
    const [row, tier, slot] = [
      Math.floor(place / (tiers * slots)) + 1,
      (Math.floor(place / slots) % tiers) + 1,
      (place % slots) + 1,
    ]
    return { id: area.id * 100 + place + 1, symbol: `${letter}${two(row)}-${two(tier)}-${two(slot)}`, area }
  })
}

export function newProduct(number: number, [name, unit, ...larger]: Goods, subgroup: Product['subgroup']): Product {
  const id = String(1_010_000_000 + number)
  const packs = [[unit, 1] as const, ...larger].map(([name, rate], index) => ({
    id: number * 10 + index,
    name,
    rate,
    lot: `893${id}${index}`,
  }))
  return { id, name, packs, subgroup }
}
