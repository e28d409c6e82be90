import type { Weighing } from '@/module/whs/data/picking/operations/weighing'
import type { Order } from '../common/orders'
import type { Area, Goods, Product } from '../common/Warehouse'
import type { World } from '../World'

export interface OnlineOrder extends Order {
  request: string
  /** What it is good for, as the guide says it. */
  purpose: string
  status: 'Chờ lấy' | 'Đã lấy xong' | 'Call Center' | 'Hết tồn'
  mayShrink?: boolean
  /** Its promotion needs all that was ordered. */
  hasPromotion?: boolean
  isPackedAtOnce?: boolean
  basket?: string
  /** Base units in the basket, and the weighed packs, by product id. */
  packed: Record<string, number>
  weighings: Record<string, Weighing[]>
}

/** Customers' online orders, which are handed out in turn. */
export class OnlineOrders {
  readonly area: Area
  readonly orders: OnlineOrder[] = []
  /** Nominal kilograms of a pack, for what is sold by weight. */
  readonly weights = new Map<Product, number>()
  /** So many of the next requests for an order meet a colleague's. */
  clashes = 0
  /** What lies on the scale that is switched on. */
  grams = 500

  constructor({ warehouse, orders }: World) {
    this.area = warehouse.addArea({
      id: 240,
      letter: 'Q',
      name: 'Hàng online',
      kind: 'pick',
      rows: 2,
      tiers: 1,
      slots: 3,
    })
    const stocked = (shelves: Record<string, number>, ...goods: Goods) => {
      const product = warehouse.addProduct(this.area, ...goods)
      for (const [shelf, quantity] of Object.entries(shelves)) warehouse.put(shelf, product, quantity, 12)
      return product
    }
    const eggs = stocked({ 'Q01-01-01': 40 }, 'Trứng gà hộp 10 quả', 'Hộp')
    const yoghurt = stocked({ 'Q01-01-02': 48 }, 'Sữa chua nha đam 100 g', 'Hũ', ['Lốc', 4])
    const pork = stocked({ 'Q02-01-01': 2, 'Q02-01-02': 10 }, 'Thịt ba rọi 500 g', 'Gói')
    const tofu = stocked({ 'Q01-01-03': 30 }, 'Đậu hũ non 220 g', 'Hộp')
    const salmon = stocked({}, 'Cá hồi phi lê 200 g', 'Khay')
    this.weights.set(pork, 0.5)

    const add = (purpose: string, goods: [Product, number][], kind: Partial<OnlineOrder> = {}) => {
      const number = `262400010${this.orders.length + 1}`
      const lines = goods.map(([product, requested]) => ({ product, requested, picked: 0, output: 0 }))
      const named = { code: 'SO' + number, request: 'RP' + number, storeId: 501, purpose }
      this.orders.push({ ...named, lines, status: 'Chờ lấy', packed: {}, weighings: {}, ...kind })
    }
    add('Đơn thường', [
      [eggs, 2],
      [yoghurt, 8],
    ])
    add(
      'Có hàng cân',
      [
        [pork, 3],
        [tofu, 4],
        [salmon, 1],
      ],
      { mayShrink: true },
    )
    add('Khuyến mãi', [[eggs, 3]], { mayShrink: true, hasPromotion: true })
    add('Đóng gói ngay', [[tofu, 2]], { isPackedAtOnce: true })
    add('Hết tồn', [[salmon, 2]])
    orders.push(...this.orders)
  }

  get next(): OnlineOrder | undefined {
    return this.orders.find(({ status }) => status === 'Chờ lấy')
  }

  /** By its own code or its request's. */
  find(code: unknown): OnlineOrder | undefined {
    return this.orders.find((order) => order.code === code || order.request === code)
  }
}
