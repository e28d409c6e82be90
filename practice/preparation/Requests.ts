/*
 * Sets up and keeps the practice data for preparing goods: areas with products and stock, combos
 * with their components, and returns to suppliers. From these, requests are made with `add`,
 * looked up with `find` or `ofOrder`, and advanced by `count` as goods are picked. The constructor
 * fills the warehouse it is given, so creating an instance also changes the world's stock and
 * products.
 */
import type { PickingType } from '@/module/whs/data/picking/operations/preparation'
import type { Order } from '../common/orders'
import type { Person } from '../common/people'
import type { Area, Goods, Product } from '../common/Warehouse'
import type { World } from '../World'

/**
 * The ids are more than labels: `count` decides by `typeId === 1` whether a request can finish by
 * itself.
 */
export const pickingTypes: PickingType[] = [
  { PICKINGTYPEID: 1, PICKINGTYPENAME: 'Soạn giỏ quà', VOUCHERCODE: 'gift', GETDATA: 'COMBO' },
  { PICKINGTYPEID: 2, PICKINGTYPENAME: 'Xuất trả nhà cung cấp', VOUCHERCODE: 'truck', GETDATA: 'REPAYSUPPLIER' },
]

/** Goods to prepare. That of a return has its order's code and lines. */
export interface Request extends Order {
  /**
   * Numbered from 7001 by `add`; the app may send it as text, which `find` converts.
   */
  id: number
  typeId: number
  creator: Person
  created: Date
  /** 1 new, 2 being picked, 3 picked. */
  status: number
  isCancelled?: boolean
}

/** Combos, orders that go back to their supplier, and the requests that were made for either. */
export class Requests {
  /**
   * Entries are never taken out, only marked as cancelled, because `add` derives the next id from
   * the length.
   */
  readonly requests: Request[] = []
  readonly kitArea: Area
  readonly returnAreas: Area[]
  /** Components in base units for one combo. */
  readonly combos = new Map<Product, [Product, number][]>()
  readonly returns: (Order & { supplier: string; created: Date })[] = []
  /** Of products of which there is one piece. */
  readonly imeis = new Map<string, string>()

  /**
   * Order matters inside: an area must exist before products are added to it, and the products
   * before the combos and returns that refer to them.
   */
  constructor({ warehouse }: World) {
    const area = (id: number, letter: string, name: string) =>
      warehouse.addArea({ id, letter, name, kind: 'pick', rows: 1, tiers: 1, slots: 3 })
    // Puts down one delivery for each number in `deliveries`, passing 30 for the first, 60 for the
    // second and so on. With an empty list nothing is put down, so the shelf may be '' and the
    // product is known but out of stock.
    const stocked = (where: Area, shelf: string, deliveries: number[], ...goods: Goods) => {
      const product = warehouse.addProduct(where, ...goods)
      deliveries.forEach((quantity, index) => warehouse.put(shelf, product, quantity, 30 * (index + 1)))
      return product
    }

    this.kitArea = area(241, 'T', 'Nguyên liệu giỏ quà')
    const drink = stocked(this.kitArea, 'T01-01-01', [120], 'Nước yến 190 ml', 'Lon', ['Thùng', 12])
    const biscuits = stocked(this.kitArea, 'T01-01-02', [40], 'Bánh quy bơ 454 g', 'Hộp')
    // Has no stock on purpose of the second combo's case: that one can be requested, but its tea
    // can't be taken from a shelf.
    const tea = stocked(this.kitArea, '', [], 'Trà sen 200 g', 'Hộp')
    this.combos.set(stocked(this.kitArea, '', [], 'Giỏ quà An Khang', 'Giỏ'), [
      [drink, 10],
      [biscuits, 1],
    ])
    this.combos.set(stocked(this.kitArea, '', [], 'Giỏ quà Phú Quý', 'Giỏ'), [
      [biscuits, 2],
      [tea, 1],
    ])

    const food = area(242, 'TA', 'Thực phẩm xuất trả')
    const devices = area(243, 'TB', 'Điện máy xuất trả')
    this.returnAreas = [food, devices]
    // The return below wants 14, more than the first delivery of 8 holds, so it takes both
    // deliveries to fill it.
    const juice = stocked(food, 'TA01-01-01', [8, 20], 'Nước ép táo 1 lít', 'Hộp', ['Thùng', 6])
    const cereal = stocked(food, 'TA01-01-01', [9], 'Ngũ cốc dinh dưỡng 500 g', 'Túi')
    const honey = stocked(food, '', [], 'Mật ong rừng 350 ml', 'Chai')
    const phone = stocked(devices, 'TB01-01-02', [1], 'Điện thoại phổ thông K2', 'Cái')
    const kettle = stocked(devices, 'TB01-01-03', [5], 'Ấm siêu tốc 1,8 lít', 'Cái')
    // Keyed by the product's id, so there is one IMEI for a product; it fits the phone, of which
    // one piece is stocked.
    this.imeis.set(phone.id, '356938035643809')
    const add = (code: string, supplier: string, goods: [Product, number][]) => {
      const lines = goods.map(([product, requested]) => ({ product, requested, picked: 0, output: 0 }))
      this.returns.push({ code, storeId: warehouse.storeId, supplier, created: new Date(), lines })
    }
    add('XT2624000201', 'Công ty Bình Minh', [
      [juice, 14],
      [cereal, 4],
      [phone, 1],
    ])
    add('XT2624000202', 'Công ty Hải Đăng', [
      [honey, 3],
      [kettle, 2],
    ])
  }

  /** Throws for one that nobody knows. */
  find(id: unknown): Request {
    // A cancelled request counts as unknown, so nothing more can be picked for it.
    const request = this.requests.find((one) => one.id === Number(id) && !one.isCancelled)
    if (!request) throw new Error(`Không tìm thấy yêu cầu lấy hàng ${id}`)
    return request
  }

  ofOrder(code: string | undefined): Request | undefined {
    return this.requests.find((request) => request.code === code)
  }

  add(request: Pick<Request, 'typeId' | 'creator' | 'storeId' | 'lines'> & { code?: string }): Request {
    // The first request gets 7001 and, unless it brings an order's code, the code SH7001. `lines`
    // isn't copied, so counting also changes the lines of whoever passed them in.
    const id = 7001 + this.requests.length
    const made = { ...request, code: request.code ?? `SH${id}`, id, created: new Date(), status: 1 }
    this.requests.push(made)
    return made
  }

  /** A kit is picked when all of it is; a return, when its picker says so. */
  count(id: unknown, productId: string, quantity: number): void {
    const request = this.find(id)
    const line = request.lines.find(({ product }) => product.id === productId)
    // Tested before anything is written, so a refused quantity leaves line and status as they
    // were. With 6 of 10 picked, 4 more pass and 5 throw.
    if (!line || line.picked + quantity > line.requested) throw new Error(`Sản phẩm ${productId} vượt số lượng yêu cầu`)
    line.picked += quantity
    // For a kit of 10 drinks and 1 box of biscuits, the drinks alone leave status 2 and the
    // biscuits then make it 3. A return stays at 2 here, even with all its lines full.
    request.status = request.typeId === 1 && request.lines.every((one) => one.picked === one.requested) ? 3 : 2
  }
}
