import type { Order } from '../common/orders'
import type { Area, Product } from '../common/Warehouse'
import type { World } from '../World'

/** The store, "SO" and ten digits. */
export const saleOrder = (number: number) => `01488SO${2619000100 + number}`

/** Stands for three orders. */
export const groupCode = 'LH2619000100'

export const freeBins = ['TXL1900001', 'TXL1900002', 'TXL1900003', 'TXL1900004', 'TXL1900005']
export const usedBin = 'TXL1900009'

/** Goods of an order in one package, in base units. */
interface Packed {
  order: string
  number: string
  /** 0: the order itself; 1: a green bin. */
  type: number
  product: Product
  quantity: number
}

/** Customers' orders that are picked piece by piece: their shelves, who picks them, and what went into which package. */
export class SaleOrders {
  readonly areas: Area[]
  readonly orders: Order[]
  readonly groups = new Map([[groupCode, [11, 12, 13].map(saleOrder)]])
  /** User names by order. */
  readonly pickers = new Map([[saleOrder(2), ['1002']]])
  /** Orders by user name. */
  readonly assigned = new Map([['1001', [5, 6].map(saleOrder)]])
  readonly packed: Packed[] = []
  /** Where picked goods are brought, for orders that leave by another door. */
  readonly otherOutputs: Map<string, number>

  constructor({ warehouse, orders }: World) {
    this.otherOutputs = new Map([[saleOrder(8), warehouse.location('X01-01-02').id]])
    const area = (id: number, letter: string, name: string) =>
      warehouse.addArea({ id, letter, name, kind: 'pick', rows: 1, tiers: 1, slots: 2 })
    const [dry, drinks, household] = (this.areas = [
      area(190, 'M', 'Hàng lẻ: đồ khô'),
      area(191, 'N', 'Hàng lẻ: đồ uống'),
      area(192, 'Y', 'Hàng lẻ: gia dụng'),
    ] as [Area, Area, Area])
    const porridge = warehouse.addProduct(dry, 'Cháo thịt bằm 50 g', 'Gói', ['Thùng', 30])
    const biscuits = warehouse.addProduct(dry, 'Bánh quy bơ 200 g', 'Hộp')
    const water = warehouse.addProduct(drinks, 'Nước khoáng 350 ml', 'Chai', ['Lốc', 6], ['Thùng', 24])
    const tea = warehouse.addProduct(drinks, 'Thùng 24 lon trà bí đao', 'Thùng')
    const tissues = warehouse.addProduct(household, 'Khăn giấy rút 250 tờ', 'Gói')
    const flask = warehouse.addProduct(household, 'Bình giữ nhiệt 500 ml', 'Cái')
    warehouse.put('M01-01-01', porridge, 200)
    warehouse.put('M01-01-02', biscuits, 3, 30)
    warehouse.put('M01-01-02', biscuits, 40, 120)
    warehouse.put('N01-01-01', water, 300)
    warehouse.put('N01-01-02', tea, 20)
    warehouse.put('Y01-01-01', tissues, 50)
    warehouse.put('Y01-01-02', flask, 2)

    const order = (number: number, ...goods: [Product, number][]): Order => ({
      code: saleOrder(number),
      storeId: 501,
      lines: goods.map(([product, requested]) => ({ product, requested, picked: 0, output: 0 })),
    })
    const begun = order(7, [tissues, 4], [water, 6])
    this.orders = [
      order(1, [porridge, 5], [biscuits, 7], [water, 24]),
      order(2, [porridge, 4], [tissues, 2]),
      order(3, [flask, 5]),
      order(4, [porridge, 64], [water, 12]),
      order(5, [porridge, 3], [water, 48]),
      order(6, [tissues, 6]),
      begun,
      order(8, [tissues, 5]),
      order(11, [porridge, 2], [water, 24]),
      order(12, [porridge, 3], [water, 12]),
      order(13, [porridge, 4], [tea, 2]),
    ]
    orders.push(...this.orders)
    begun.lines[0]!.picked = 1
    warehouse.put('X01-01-01', tissues, 1)
    this.packed.push({ order: begun.code, number: usedBin, type: 1, product: tissues, quantity: 1 })
  }

  /** The orders that a code stands for; none when it is another area's. */
  named(code: string): Order[] {
    const codes = this.groups.get(code) ?? [code]
    return this.orders.filter((order) => codes.includes(order.code))
  }

  areaOf({ subgroup }: Product): Area {
    return this.areas.find(({ id }) => id === subgroup.maingroup.id)!
  }

  /** Letters of the order's areas, as its barcode names them. */
  zonesOf({ lines }: Order): string {
    return [...new Set(lines.map(({ product }) => this.areaOf(product).symbol[0]))].join(',')
  }

  addPicker(code: string, userName: string): void {
    for (const order of this.named(code))
      this.pickers.set(order.code, [...new Set([...(this.pickers.get(order.code) ?? []), userName])])
  }

  /** Throws for a package that holds another order. */
  pack(goods: Packed): void {
    const other = this.packed.find(({ number, order }) => number === goods.number && order !== goods.order)
    if (other) throw new Error(`Thùng ${goods.number} đang chứa đơn hàng ${other.order}`)
    this.packed.push(goods)
  }
}
