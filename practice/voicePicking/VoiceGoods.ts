import type { Order } from '../common/orders'
import type { Area, Goods, Product } from '../common/Warehouse'
import type { World } from '../World'

/** Every order of the voice tools begins so. */
export const voiceOrders = 'SC2612'

/** The shelves and products of the voice tools. */
export class VoiceGoods {
  readonly near: Area
  readonly far: Area
  readonly shampoo: Product
  /** Five of an older delivery lie before the rest. */
  readonly yoghurt: Product
  /** Lies on two shelves. */
  readonly biscuits: Product
  readonly wipes: Product
  readonly #world: World

  constructor(world: World) {
    this.#world = world
    const { warehouse } = world
    const shelves = { kind: 'pick', rows: 1, tiers: 2, slots: 3 } as const
    this.near = warehouse.addArea({ id: 120, letter: 'E', name: 'Hàng lấy bằng giọng nói', ...shelves })
    this.far = warehouse.addArea({ id: 121, letter: 'EB', name: 'Hàng lấy bằng giọng nói, khu sau', ...shelves })
    this.shampoo = this.#inCartons(5, this.near, 'DG bồ kết 650G', 'Chai', ['Thùng', 12])
    this.yoghurt = this.#inCartons(504, this.near, 'Sữa chua nha đam', 'Hũ', ['Thùng', 48])
    this.biscuits = this.#inCartons(984, this.near, 'Bánh quy bơ', 'Hộp', ['Thùng', 24])
    this.wipes = warehouse.addProduct(this.far, 'Khăn ướt em bé', 'Gói')
    warehouse.put('E01-01-01', this.shampoo, 200)
    warehouse.put('E01-01-02', this.yoghurt, 5, 20)
    warehouse.put('E01-01-02', this.yoghurt, 45, 40)
    warehouse.put('E01-02-01', this.biscuits, 50)
    warehouse.put('E01-02-03', this.biscuits, 50, 120)
    warehouse.put('EB01-01-01', this.wipes, 50)
  }

  /** `number` closes the order's code. */
  order(number: string, storeId: number, ...goods: [Product, requested: number][]): Order {
    const lines = goods.map(([product, requested]) => ({ product, requested, picked: 0, output: 0 }))
    const order = { code: voiceOrders + number, storeId, lines }
    this.#world.orders.push(order)
    return order
  }

  /** `unitId`: one of those by which the app knows a carton. */
  #inCartons(unitId: number, area: Area, ...goods: Goods): Product {
    const product = this.#world.warehouse.addProduct(area, ...goods)
    product.packs[1]!.id = unitId
    return product
  }
}
