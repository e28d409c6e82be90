import type { Product, Warehouse } from './Warehouse'

/** Goods that the warehouse owes a shop. */
export interface Order {
  code: string
  /** Shop that it is for. */
  storeId: number
  lines: OrderLine[]
}

/** One product of an order. All quantities are in base units. */
export interface OrderLine {
  product: Product
  requested: number
  picked: number
  /** On vouchers that left the warehouse. */
  output: number
}

/** Orders to try, and what each is good for. */
const samples: [code: string, storeId: number, goods: [name: string, quantity: number][]][] = [
  // Three areas; noodles from two shelves, soup from two deliveries on one, milk in a carton and loose, too little sugar.
  [
    'SC2603000101',
    501,
    [
      ['Mì ăn liền tôm chua cay 75 g', 80],
      ['Phở bò ăn liền 65 g', 80],
      ['Đường cát trắng 1 kg', 10],
      ['Sữa tươi có đường 180 ml', 54],
      ['Trà xanh không đường 455 ml', 7],
      ['Kem đánh răng bạc hà 180 g', 36],
    ],
  ],
  [
    'SC2603000102',
    502,
    [
      ['Gạo thơm 5 kg', 6],
      ['Nước mắm cá cơm 500 ml', 15],
      ['Dầu ăn 1 lít', 5],
    ],
  ],
  // More than there is: once the shelf is empty, the picker reads what is missing.
  ['SC2603000103', 502, [['Hộp thủy tinh 640 ml', 5]]],
]

export function sampleOrders({ products }: Warehouse): Order[] {
  return samples.map(([code, storeId, goods]) => ({
    code,
    storeId,
    lines: goods.map(([name, requested]) => ({
      product: products.find((product) => product.name === name)!,
      requested,
      picked: 0,
      output: 0,
    })),
  }))
}

/** Orders by their codes, joined by commas. Throws for one that nobody knows. */
export function find(orders: Order[], codes: string): Order[] {
  return codes
    .split(',')
    .filter(Boolean)
    .map((code) => {
      const order = orders.find((one) => one.code === code.trim())
      if (!order) throw new Error(`Không tìm thấy lệnh chia ${code}`)
      return order
    })
}

export function lineOf(orders: Order[], code: string, productId: string): OrderLine {
  const line = find(orders, code)[0]?.lines.find(({ product }) => product.id === productId.trim())
  if (!line) throw new Error(`Lệnh chia ${code} không có sản phẩm ${productId}`)
  return line
}
