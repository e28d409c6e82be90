import type { Order } from '../common/orders'
import type { Area, Goods, Product } from '../common/Warehouse'
import type { World } from '../World'

/** Every order of the check-letter tool begins so. */
export const letterOrders = 'SC2616'

/** What the catalogue knows of a product beyond its packs. Weight and size are those of a base unit. */
export interface ProductFacts {
  weight: number
  size: number
  /** Also its packs go into green boxes. */
  isBoxed?: true
  isMustHave?: true
  hasBatches?: true
  needsBarcode?: true
  note?: string
}

/** What kind of order it is; without any of it, an ordinary one. */
export interface OrderFacts {
  /** Of a pickup request, which the server suggests. */
  pickupType?: number
  isTransit?: true
  isOmni?: true
}

/** The shelves, products and orders of the check-letter tool. */
export class LetterGoods {
  readonly near: Area
  readonly far: Area
  /** Twenty of them are too heavy for one green box. */
  readonly detergent: Product
  readonly soap: Product
  readonly towels: Product
  /** Each has a serial number; they lie on two shelves. */
  readonly phone: Product
  /** Two batches lie on its shelf. */
  readonly medicine: Product
  readonly plasters: Product
  readonly productFacts = new Map<string, ProductFacts>()
  readonly orderFacts = new Map<string, OrderFacts>()
  /** Where each phone lies, by its serial number. */
  readonly imeis = new Map<string, number>()
  readonly #world: World

  constructor(world: World) {
    this.#world = world
    const { warehouse } = world
    const shelves = { kind: 'pick', rows: 1, tiers: 2, slots: 3 } as const
    const near = (this.near = warehouse.addArea({ id: 160, letter: 'H', name: 'Hàng chữ cái', ...shelves }))
    const far = (this.far = warehouse.addArea({ id: 161, letter: 'HB', name: 'Hàng chữ cái, khu sau', ...shelves }))
    this.detergent = this.#add(near, { weight: 3, size: 0.002, isBoxed: true }, 'Nước giặt 3 kg', 'Túi', ['Lốc', 12])
    this.soap = this.#add(near, { weight: 0.1, size: 0.0002, note: 'Để xa thực phẩm' }, 'Xà bông sả', 'Cục', [
      'Thùng',
      24,
    ])
    this.towels = this.#add(far, { weight: 0.2, size: 0.001, isMustHave: true }, 'Khăn mặt sợi tre', 'Cái')
    this.phone = this.#add(near, { weight: 0.4, size: 0.001 }, 'Điện thoại Sao Mai S5', 'Cái')
    this.medicine = this.#add(far, { weight: 0.05, size: 0.0001, hasBatches: true }, 'Siro ho thảo dược', 'Chai')
    this.plasters = this.#add(far, { weight: 0.02, size: 0.0001, needsBarcode: true }, 'Băng cá nhân', 'Hộp')
    warehouse.put('H01-01-01', this.detergent, 100)
    warehouse.put('H01-01-02', this.soap, 300)
    warehouse.put('HB01-01-01', this.towels, 30)
    warehouse.put('HB01-01-02', this.medicine, 20, 120)
    warehouse.put('HB01-01-02', this.medicine, 20, 240)
    warehouse.put('HB01-01-03', this.plasters, 50)
    this.#putPhones('H01-02-01', 3, 300)
    this.#putPhones('H01-02-02', 2, 400)
  }

  /** `number` closes the order's code. */
  order(number: string, facts: OrderFacts, ...goods: [Product, requested: number][]): Order {
    const lines = goods.map(([product, requested]) => ({ product, requested, picked: 0, output: 0 }))
    const order = { code: letterOrders + number, storeId: 502, lines }
    this.#world.orders.push(order)
    this.orderFacts.set(order.code, facts)
    return order
  }

  imeisAt(locationId: number): string[] {
    return [...this.imeis].flatMap(([imei, place]) => (place === locationId ? imei : []))
  }

  #add(area: Area, facts: ProductFacts, ...goods: Goods): Product {
    const product = this.#world.warehouse.addProduct(area, ...goods)
    this.productFacts.set(product.id, facts)
    return product
  }

  #putPhones(shelf: string, count: number, days: number): void {
    const { location } = this.#world.warehouse.put(shelf, this.phone, count, days)
    for (let put = 0; put < count; put++) this.imeis.set(`35160000000000${this.imeis.size + 1}`, location.id)
  }
}
