/** The store of the practice seller, and another of its company. */
export const sellerStore = 2101
export const sisterStore = 2102

export interface Product {
  id: number
  name: string
  mainGroup: number
  brand: number
  /** Cubic metres. */
  size: number
  /** Goes by truck, and can't be picked up. */
  isBulky?: true
  hasImei?: true
  /** Levels of price support, in đồng. */
  support?: number[]
  priceWar?: { code: string; name: string }
}

/** A colour of new goods, or one used or display item. */
export interface Item {
  product: Product
  code: string
  color: string
  /** 1 new, 2 used, 3 on display. */
  status: number
  imei: string | null
  /** Before tax, which is 10 % on everything. */
  price: number
  /** By store. */
  stock: Record<number, number>
}

const accessory = (id: number, name: string): Product => ({ id, name, mainGroup: 16, brand: 7, size: 0.001 })

export const phone: Product = {
  id: 210001,
  name: 'Điện thoại Orion X5',
  mainGroup: 13,
  brand: 136,
  size: 0.002,
  hasImei: true,
  support: [50_000, 100_000],
}
export const earphones = accessory(210002, 'Tai nghe Echo')
export const watch: Product = {
  id: 210003,
  name: 'Đồng hồ Tempo 2',
  mainGroup: 304,
  brand: 9,
  size: 0.001,
  hasImei: true,
}
export const television: Product = {
  id: 210004,
  name: 'Tivi Lumo 55 inch',
  mainGroup: 30,
  brand: 11,
  size: 0.35,
  isBulky: true,
  priceWar: { code: '2100110', name: 'Giá treo tường' },
}
export const phoneCase = accessory(210005, 'Ốp lưng Orion')
export const charger = accessory(210006, 'Sạc nhanh Orion')
export const cable = accessory(210007, 'Cáp sạc Orion')
export const screenGuard = accessory(210008, 'Kính cường lực Orion')
export const backpack = accessory(210009, 'Ba lô du lịch')
export const raincoat = accessory(210010, 'Áo mưa')

/** Code, colour, price and the stock of the seller's store. A further value is the IMEI of a used or display item. */
type Row = [code: string, color: string, price: number, stock: number, imei?: string]

export function sampleItems(): Item[] {
  const items = (product: Product, status: number, ...rows: Row[]) =>
    rows.map(([code, color, price, stock, imei = null]) => {
      const elsewhere: Item['stock'] = status === 1 && stock > 0 ? { [sisterStore]: 2, 501: 4 } : {}
      return { product, code, color, status, imei, price, stock: { [sellerStore]: stock, ...elsewhere } }
    })
  return [
    ...items(phone, 1, ['2100011', 'Trắng', 4_718_182, 3], ['2100012', 'Đen', 4_536_364, 5]),
    ...items(phone, 2, ['2100011', 'Trắng', 3_500_000, 1, '356938035643809']),
    ...items(phone, 3, ['2100012', 'Đen', 4_100_000, 1, '356938035641122']),
    ...items(earphones, 1, ['2100021', 'Trắng', 250_000, 8]),
    ...items(watch, 2, ['2100031', 'Bạc', 1_500_000, 1, '490154203237518'], ['2100032', 'Vàng', 1_400_000, 1, '7731']),
    ...items(watch, 3, ['2100031', 'Bạc', 1_800_000, 1, '490154203230046']),
    ...items(television, 1, ['2100041', 'Đen', 8_000_000, 2]),
    ...items(phoneCase, 1, ['2100051', 'Xanh', 150_000, 6], ['2100052', 'Hồng', 150_000, 0]),
    ...items(charger, 1, ['2100061', 'Trắng', 300_000, 9]),
    ...items(cable, 1, ['2100071', 'Trắng', 100_000, 0]),
    ...items(screenGuard, 1, ['2100081', 'Trong', 80_000, 20]),
    ...items(backpack, 1, ['2100091', 'Xám', 200_000, 10]),
    ...items(raincoat, 1, ['2100101', 'Vàng', 50_000, 10]),
  ]
}

export const accessoryGroups = [16, 184]
export const stampGroups = [304, 305, 484]

export function priceWithTax(price: number): number {
  return Math.round((price * 11) / 10)
}
