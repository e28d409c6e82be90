/*
 * Builds the practice warehouse in three steps: areas with their places, then products, then stock
 * on the shelves. Products and areas are tied together by name alone: a main group must be spelled
 * exactly like its pick area, or its products get no stock. Expiry dates count from the day it is
 * built.
 */
import { newProduct, Warehouse, type Area, type AreaPlan, type Goods } from './Warehouse'

/**
 * Place ids are the area's id times 100 plus a running number: the eighth place of A is A02-01-02
 * with id 1008. `fill` stocks only pick and reserve areas; the others start empty.
 */
const plan: AreaPlan[] = [
  { id: 10, letter: 'A', name: 'Thực phẩm khô', kind: 'pick', rows: 2, tiers: 2, slots: 3 },
  { id: 20, letter: 'B', name: 'Sữa và đồ uống', kind: 'pick', rows: 2, tiers: 2, slots: 3 },
  { id: 30, letter: 'C', name: 'Hóa mỹ phẩm', kind: 'pick', rows: 2, tiers: 2, slots: 2 },
  { id: 40, letter: 'D', name: 'Đồ gia dụng', kind: 'pick', rows: 2, tiers: 2, slots: 2 },
  { id: 50, letter: 'R', name: 'Kệ dự trữ', kind: 'reserve', rows: 4, tiers: 1, slots: 4 },
  { id: 60, letter: 'S', name: 'Khu chờ', kind: 'standby', rows: 1, tiers: 1, slots: 3 },
  { id: 70, letter: 'X', name: 'Khu xuất hàng', kind: 'output', rows: 1, tiers: 1, slots: 3 },
]

/** Where the screens bring what they have picked when nobody named another place. */
export const outputLocation = 3069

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

/** "Kho Bình Dương" before any area of the practice servers has added to it. */
export function sampleWarehouse(): Warehouse {
  const warehouse = new Warehouse()
  for (const area of plan) warehouse.addArea(area)
  // Its computed id would be 7001. Moves look places up by id, so this one must bear the id that
  // the screens send. Area 30 ends at 3008, so no other place has it.
  warehouse.location('X01-01-01').id = outputLocation
  // Main groups are numbered from 1 in the order in which they first appear.
  const maingroups = [...new Set(range.map(([maingroup]) => maingroup))]
  for (const [index, [main, name, goods]] of range.entries()) {
    const subgroup = { id: 100 + index, name, maingroup: { id: maingroups.indexOf(main) + 1, name: main } }
    // The number follows from the position in `range`, so a product inserted in the middle shifts
    // the ids and codes of all after it. The first gets number 1, id 1010000001 and packs 10 and
    // 11.
    for (const one of goods) warehouse.products.push(newProduct(warehouse.products.length + 1, one, subgroup))
  }
  // Two products whose cartons bear the same code.
  warehouse.products[1]!.packs[1]!.lot = warehouse.products[0]!.packs[1]!.lot
  for (const area of warehouse.areas.filter(({ kind }) => kind === 'pick')) fill(area, warehouse)
  return warehouse
}

/**
 * Every product has a shelf to pick from and more in reserve. The first of each area also lies on a second shelf; of
 * the second, two deliveries lie on one; the last is nearly sold out.
 */
function fill(area: Area, warehouse: Warehouse): void {
  // Inside this callback `area` is the place's own area, which hides the parameter.
  const reserve = warehouse.locations.filter(({ area }) => area.kind === 'reserve')
  const shelves = warehouse.locations.filter((location) => location.area === area)
  const goods = warehouse.products.filter(({ subgroup }) => subgroup.maingroup.name === area.name)
  for (const [index, product] of goods.entries()) {
    // Packs go from small to large, so the last is the carton. A product with only a base unit
    // gives 1.
    const carton = product.packs.at(-1)!.rate
    // The remainder starts again at the first shelf if an area has more products than shelves.
    const shelf = shelves[index % shelves.length]!.symbol
    // Noodles in cartons of 30 get 2 * 30 + 5 = 65, so there are loose ones beside full cartons.
    // The last product gets 3, fewer than the 5 glass boxes that a sample order asks for.
    warehouse.put(shelf, product, index === goods.length - 1 ? 3 : 2 * carton + 5, 90 + index)
    // Pick areas share the 16 reserve places: product 0 of area 10 and product 6 of area 20 both
    // come to index 10, R03-01-03.
    warehouse.put(reserve[(area.id + index) % reserve.length]!.symbol, product, 10 * carton, 180 + index)
    // The order for 80 noodles needs this second shelf, since 65 + 30 = 95 covers it and the first
    // shelf alone doesn't.
    if (index === 0) warehouse.put(shelves.at(-1)!.symbol, product, carton, 120)
    // The different number of days gives this delivery a batch of its own. Of 80 soups, a move
    // without a batch takes these 35 first, as they expire sooner, then 45 of the other 65.
    if (index === 1) warehouse.put(shelf, product, carton + 5, 30)
  }
}
