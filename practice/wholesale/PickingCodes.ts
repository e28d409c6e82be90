import type { CodeKind } from '@/module/whs/picking/wholesale/oddEven/codeKind'
import type { Order } from '../common/orders'
import type { Area, Goods, Product } from '../common/Warehouse'
import { Locks } from '../voicePicking/Locks'
import type { World } from '../World'

/** Three orders that are picked together. */
export interface PickingCode extends CodeKind {
  code: string
  orders: Order[]
}

/** What each of the three orders asks for. */
type Wanted = [Product, requested: [number, number, number]]

/** The picking codes, one of each kind, with their shelves and goods. User 1002 holds the far area of each. */
export class PickingCodes {
  readonly all: PickingCode[] = []
  readonly areas: Area[]
  /** What an order has got beyond its request, by `extraKey`. */
  readonly extras = new Map<string, number>()
  /** Pickers of this warehouse may take a fifth of a carton more. */
  allowsOverPick = true
  readonly #world: World

  constructor(world: World) {
    this.#world = world
    const shelves = { kind: 'pick', rows: 2, tiers: 2, slots: 3 } as const
    const drinks = world.warehouse.addArea({ id: 230, letter: 'O', name: 'Sỉ: đồ uống', ...shelves })
    const dry = world.warehouse.addArea({ id: 231, letter: 'P', name: 'Sỉ: đồ khô', ...shelves })
    const far = world.warehouse.addArea({ id: 232, letter: 'PB', name: 'Sỉ: hóa phẩm', ...shelves })
    this.areas = [drinks, dry, far]
    const noodles = this.#stock('P01-01-01', [2311, 'Mì, miến'], 'Miến đậu xanh 200 g', 'Gói', ['Thùng', 30])
    const soap = this.#stock('PB01-01-01', [2321, 'Nước rửa chén'], 'Nước rửa chén chanh', 'Chai', ['Thùng', 12])
    const common: Wanted[] = [
      [noodles, [0, 0, 30]],
      [soap, [12, 0, 0]],
    ]
    const soft: SubGroup = [2301, 'Nước ngọt']
    const water: SubGroup = [2302, 'Nước suối, trà']

    this.#add('2623001', { IsOdd: 1, intPickingType: 1 }, [
      [this.#stock('O01-01-01', soft, 'Nước cam ép 350 ml', 'Chai', ['Thùng', 24]), [48, 24, 0]],
      [this.#stock('O01-01-02', water, 'Nước suối 5 lít', 'Bình'), [3, 2, 0]],
      [this.#stock('O01-01-03', water, 'Trà đào túi lọc', 'Hộp'), [0, 0, 4]],
      ...common,
    ])
    this.#add('2623002', { IsOdd: 1, intPickingType: 0 }, [
      [this.#stock('O01-02-01', soft, 'Sữa đậu nành 200 ml', 'Hộp', ['Thùng', 24]), [10, 6, 8]],
      [this.#stock('O01-02-02', soft, 'Nước dừa 330 ml', 'Hộp', ['Thùng', 20]), [5, 5, 0]],
      [this.#stock('P01-01-02', [2312, 'Rong biển'], 'Rong biển sấy', 'Gói'), [0, 0, 4]],
      [soap, [2, 0, 0]],
    ])
    this.#add('2623003', { IsOdd: 0, intPickingType: 0 }, [
      [this.#stock('O02-01-01', soft, 'Xá xị 320 ml', 'Lon', ['Lốc', 6], ['Thùng', 24]), [30, 18, 0]],
      ...common,
    ])
    this.#add('2623004', { IsOdd: 0, intPickingType: 1 }, [
      [this.#stock('O02-01-02', soft, 'Nước tăng lực 250 ml', 'Lon', ['Thùng', 24]), [24, 24, 0]],
      ...common,
    ])
    for (const { code } of this.all) world.use(Locks).take(code, [far.id], world.users.get('1002')!)
    world.use(Locks).take('2623001', [soap.subgroup.id], world.users.get('1002')!)
  }

  /** Throws for a code that nobody knows. */
  find(code: string): PickingCode {
    const found = this.all.find((one) => one.code === code)
    if (!found) throw new Error(`Không tìm thấy picking code ${code}`)
    return found
  }

  /** The code whose orders these are, joined by commas. */
  ofOrders(lstVoucher: string): PickingCode | undefined {
    return this.all.find((one) => ordersText(one) === lstVoucher)
  }

  /** A product of which 200 lie on that shelf. Its largest pack is a unit by which the app knows a carton. */
  #stock(shelf: string, [id, name]: SubGroup, ...goods: Goods): Product {
    const { warehouse } = this.#world
    const product = warehouse.addProduct(warehouse.location(shelf).area, ...goods)
    Object.assign(product.subgroup, { id, name })
    if (product.packs.length > 1) product.packs.at(-1)!.id = 504
    warehouse.put(shelf, product, 200)
    return product
  }

  #add(code: string, kind: CodeKind, wanted: Wanted[]): void {
    const orders = [501, 502, 502].map((storeId, index) => ({
      code: `SC2623000${code.at(-1)}0${index + 1}`,
      storeId,
      lines: wanted
        .map(([product, requested]) => ({ product, requested: requested[index]!, picked: 0, output: 0 }))
        .filter(({ requested }) => requested > 0),
    }))
    this.#world.orders.push(...orders)
    this.all.push({ code, ...kind, orders })
  }
}

type SubGroup = [id: number, name: string]

export function ordersText({ orders }: PickingCode): string {
  return orders.map(({ code }) => code).join(',')
}

export function extraKey(order: string, productId: string): string {
  return `${order} ${productId}`
}
