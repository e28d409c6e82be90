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
  /** Code printed on it. The cartons of the first two products bear the same one. */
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

const storeId = 1488

/** Areas with the rows, tiers and slots of their places. */
const plan: [id: number, letter: string, name: string, kind: AreaKind, rows: number, tiers: number, slots: number][] = [
  [10, 'A', 'Thực phẩm khô', 'pick', 2, 2, 3],
  [20, 'B', 'Sữa và đồ uống', 'pick', 2, 2, 3],
  [30, 'C', 'Hóa mỹ phẩm', 'pick', 2, 2, 2],
  [40, 'D', 'Đồ gia dụng', 'pick', 2, 2, 2],
  [50, 'R', 'Kệ dự trữ', 'reserve', 4, 1, 4],
  [60, 'S', 'Khu chờ', 'standby', 1, 1, 3],
  [70, 'X', 'Khu xuất hàng', 'output', 1, 1, 3],
]

/** Where the screens bring what they have picked when nobody named another place. */
export const outputLocation = 3069

type Goods = [name: string, unit: string, ...packs: [name: string, rate: number][]]

/** Products by main group, which is the name of their area, and sub-group. */
const range: [maingroup: string, subgroup: string, goods: Goods[]][] = [
  [
    'Thực phẩm khô',
    'Mì, bún, phở',
    [
      ['Mì ăn liền tôm chua cay 75 g', 'Gói', ['Thùng', 30]],
      ['Phở bò ăn liền 65 g', 'Gói', ['Thùng', 30]],
      ['Miến gà ăn liền 57 g', 'Gói', ['Thùng', 24]],
    ],
  ],
  [
    'Thực phẩm khô',
    'Gạo, bột, gia vị',
    [
      ['Gạo thơm 5 kg', 'Túi', ['Bao', 4]],
      ['Bột mì đa dụng 1 kg', 'Gói', ['Thùng', 10]],
      ['Nước mắm cá cơm 500 ml', 'Chai', ['Thùng', 15]],
      ['Nước tương đậu nành 300 ml', 'Chai', ['Thùng', 24]],
      ['Dầu ăn 1 lít', 'Chai', ['Thùng', 12]],
      ['Đường cát trắng 1 kg', 'Gói', ['Thùng', 12]],
    ],
  ],
  [
    'Sữa và đồ uống',
    'Sữa',
    [
      ['Sữa tươi có đường 180 ml', 'Hộp', ['Lốc', 4], ['Thùng', 48]],
      ['Sữa tươi không đường 1 lít', 'Hộp', ['Thùng', 12]],
      ['Sữa đặc có đường 380 g', 'Lon', ['Thùng', 48]],
      ['Sữa chua uống vị dâu 170 ml', 'Hộp', ['Lốc', 4], ['Thùng', 48]],
    ],
  ],
  [
    'Sữa và đồ uống',
    'Nước giải khát',
    [
      ['Nước suối 500 ml', 'Chai', ['Thùng', 24]],
      ['Trà xanh không đường 455 ml', 'Chai', ['Thùng', 24]],
      ['Nước cam ép 330 ml', 'Lon', ['Lốc', 6], ['Thùng', 24]],
      ['Cà phê sữa hòa tan 20 gói', 'Hộp', ['Thùng', 24]],
    ],
  ],
  [
    'Hóa mỹ phẩm',
    'Giặt xả',
    [
      ['Nước giặt hương hoa 3,6 kg', 'Túi', ['Thùng', 4]],
      ['Nước xả vải 1,5 lít', 'Túi', ['Thùng', 8]],
      ['Bột giặt 800 g', 'Gói', ['Thùng', 18]],
    ],
  ],
  [
    'Hóa mỹ phẩm',
    'Chăm sóc cá nhân',
    [
      ['Dầu gội bưởi 650 ml', 'Chai', ['Thùng', 8]],
      ['Kem đánh răng bạc hà 180 g', 'Tuýp', ['Thùng', 36]],
      ['Xà phòng cục 90 g', 'Cục', ['Lốc', 4], ['Thùng', 72]],
    ],
  ],
  [
    'Đồ gia dụng',
    'Giấy',
    [
      ['Khăn giấy hộp 180 tờ', 'Hộp', ['Thùng', 40]],
      ['Giấy vệ sinh 10 cuộn', 'Lốc', ['Thùng', 9]],
    ],
  ],
  [
    'Đồ gia dụng',
    'Nhà bếp',
    [
      ['Màng bọc thực phẩm 30 m', 'Hộp', ['Thùng', 24]],
      ['Túi rác tự hủy 1 kg', 'Cuộn', ['Thùng', 20]],
      ['Nước rửa chén chanh 750 ml', 'Chai', ['Thùng', 15]],
      ['Pin AA vỉ 4 viên', 'Vỉ', ['Hộp', 12]],
      ['Hộp thủy tinh 640 ml', 'Cái'],
    ],
  ],
]

/** The practice warehouse, "Kho Bình Dương": its places, its products and what lies where. */
export class Warehouse {
  readonly storeId = storeId
  readonly areas: Area[] = plan.map(([id, letter, name, kind]) => ({ id, symbol: `${letter}/${storeId}`, name, kind }))
  readonly locations: Location[] = plan.flatMap(([, letter, , , rows, tiers, slots], index) =>
    places(this.areas[index]!, letter, rows, tiers, slots),
  )
  readonly products: Product[] = products()
  /** Changes while people pick, fill up and count. */
  stock: Stock[]

  constructor(today = new Date()) {
    this.stock = this.#firstStock(today)
  }

  /** Puts goods on another place, of one batch or what expires first. Throws, and changes nothing, when there are not so many. */
  move({
    product,
    quantity,
    from,
    to,
    batch,
  }: {
    product: string
    quantity: number
    from: number
    to: number
    batch?: string
  }): void {
    const goods = this.stock
      .filter(
        (row) =>
          row.product.id === product && row.location.id === from && row.quantity > 0 && (!batch || row.batch === batch),
      )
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

  /**
   * Every product has a shelf to pick from and more in reserve. The first of each area also lies on a second shelf; of
   * the second, two deliveries lie on one; the last is nearly sold out.
   */
  #firstStock(today: Date): Stock[] {
    const reserve = this.locations.filter(({ area }) => area.kind === 'reserve')
    return this.areas
      .filter(({ kind }) => kind === 'pick')
      .flatMap((area) => {
        const shelves = this.locations.filter((location) => location.area === area)
        const goods = this.products.filter(({ subgroup }) => subgroup.maingroup.name === area.name)
        return goods.flatMap((product, index): Stock[] => {
          const carton = product.packs.at(-1)!.rate
          const onShelf = index === goods.length - 1 ? 3 : 2 * carton + 5
          const expires = (days: number) => new Date(today.getTime() + days * 86_400_000).toISOString().slice(0, 10)
          const lot = (location: Location, quantity: number, days: number): Stock => ({
            location,
            product,
            quantity,
            expires: expires(days),
            batch: `L${days}`,
          })
          const store = reserve[(area.id + index) % reserve.length]!
          const shelf = shelves[index % shelves.length]!
          const more =
            index === 0 ? [lot(shelves.at(-1)!, carton, 120)] : index === 1 ? [lot(shelf, carton + 5, 30)] : []
          return [lot(shelf, onShelf, 90 + index), lot(store, 10 * carton, 180 + index), ...more]
        })
      })
  }
}

function places(area: Area, letter: string, rows: number, tiers: number, slots: number): Location[] {
  const two = (number: number) => String(number).padStart(2, '0')
  return Array.from({ length: rows * tiers * slots }, (_, place) => {
    const [row, tier, slot] = [
      Math.floor(place / (tiers * slots)) + 1,
      (Math.floor(place / slots) % tiers) + 1,
      (place % slots) + 1,
    ]
    const id = area.kind === 'output' && place === 0 ? outputLocation : area.id * 100 + place + 1
    return { id, symbol: `${letter}${two(row)}-${two(tier)}-${two(slot)}`, area }
  })
}

function products(): Product[] {
  let number = 0
  const maingroups = [...new Set(range.map(([maingroup]) => maingroup))]
  return range.flatMap(([maingroup, subgroup, goods], group) => {
    const maingroupId = maingroups.indexOf(maingroup) + 1
    return goods.map(([name, unit, ...packs]): Product => {
      const id = String(1_010_000_000 + ++number)
      return {
        id,
        name,
        packs: [[unit, 1] as const, ...packs].map(([name, rate], index) => ({
          id: number * 10 + index,
          name,
          rate,
          lot: number === 2 && index === 1 ? '89310100000011' : `893${id}${index}`,
        })),
        subgroup: { id: 100 + group, name: subgroup, maingroup: { id: maingroupId, name: maingroup } },
      }
    })
  })
}
