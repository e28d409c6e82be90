/*
 * Puts pallets of goods on high shelves and records which pick shelves need them. The constructor
 * adds the areas and two extra locations first, then each stock call creates a product and its
 * deliveries, and need ties that product to shelves and targets. The finished needs are also
 * handed to ShelfLines.
 */
import type { Area, Goods, Product } from '../common/Warehouse'
import { ShelfLines } from '../lineRefill/ShelfLines'
import type { Need } from '../replenishment/suggestionRows'
import type { World } from '../World'

/** Pallets on high shelves that each serve several pick shelves. They are suggested like those of any line. */
export class ForkliftPallets {
  readonly needs: Need[] = []
  readonly area: Area

  constructor(world: World) {
    const { warehouse } = world
    const size = { rows: 4, tiers: 1, slots: 2 }
    this.area = warehouse.addArea({ id: 260, letter: 'V', name: 'Nước chấm', kind: 'pick', ...size })
    const high = warehouse.addArea({ id: 261, letter: 'VR', name: 'Kệ cao', kind: 'reserve', ...size })
    // Their codes give no letter.
    warehouse.locations.push(
      { id: 26099, symbol: 'V-DEM', area: this.area },
      { id: 26199, symbol: 'VR-SAN', area: high },
    )

    /** `deliveries` lie on the pallet, the first with the nearest date. */
    const stock = (pallet: string, deliveries: number[], ...goods: Goods) => {
      const product = warehouse.addProduct(this.area, ...goods)
      deliveries.forEach((quantity, index) => warehouse.put(pallet, product, quantity, 90 * (index + 1)))
      return product
    }
    const need = (product: Product, targets: Record<string, number>) => {
      for (const [shelf, target] of Object.entries(targets)) {
        this.needs.push({ shelf: warehouse.location(shelf), product, target })
      }
    }
    // The target of 50 is more than the first delivery's 30, so filling it also takes 20 from the
    // second.
    need(stock('VR01-01-01', [30, 40], 'Nước mắm nhĩ 500 ml', 'Chai', ['Thùng', 12]), { 'V01-01-01': 50 })
    // One pallet serves two shelves: 12 and 10 make 22 of its 30.
    need(stock('VR01-01-01', [30], 'Dầu mè thơm 250 ml', 'Chai', ['Lốc', 6]), { 'V01-01-02': 12, 'V02-01-01': 10 })
    need(stock('VR01-01-01', [8], 'Giấm gạo 400 ml', 'Chai'), { 'V03-01-01': 8 })
    need(stock('VR02-01-01', [30, 25], 'Mắm nêm 250 ml', 'Chai', ['Thùng', 12]), { 'V04-01-01': 50 })
    need(stock('VR-SAN', [20], 'Sa tế tôm 90 g', 'Hũ', ['Lốc', 6]), { 'V-DEM': 12 })
    // Has to come last, since the spread passes on only the needs recorded so far.
    world.use(ShelfLines).needs.push(...this.needs)
  }
}
