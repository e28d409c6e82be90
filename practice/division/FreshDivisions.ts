import type { DivisionLine } from '@/module/whs/division/fresh/DivideProductFreshFactory'

export interface FreshLine extends Omit<DivisionLine, 'realquantity'> {
  /** As its QR code reads. */
  code: string
  shop: string
  unit: string
}

export interface Divided {
  line: FreshLine
  realquantity: number
  user: string
  time: number
}

const shops = ['501 - Nguyễn Trãi', '502 - Lê Văn Sỹ']

/** Fresh goods to divide, and every confirmation that has come. */
export class FreshDivisions {
  readonly lines: FreshLine[] = []
  /** The first one first. A line that was sent twice stands here twice. */
  received: Divided[] = []
  /** A colleague's work of today: enough for the report to have pages. */
  readonly earlier: Divided[]

  constructor() {
    this.lines.push(...this.#plan('262301+1', 'Cải ngọt', 'Kg', [4, 2.5, 3]))
    this.lines.push(...this.#plan('262301+2', 'Cá basa phi lê', 'Khay', [6, 2]))
    const tomatoes = this.#plan('262300+1', 'Cà chua', 'Kg', Array(64).fill(5))
    this.earlier = tomatoes.map((line) => ({ line, realquantity: 5, user: '1002', time: Date.now() }))
  }

  /** What counts of each line, the newest first. */
  get divided(): Divided[] {
    const latest = new Map([...this.earlier, ...this.received].map((one) => [one.line, one]))
    return [...latest.values()].reverse()
  }

  #plan(code: string, productname: string, unit: string, quantities: number[]): FreshLine[] {
    return quantities.map((quantity, index) => ({
      productdevisiondetailid: (this.lines.length + 1) * 100 + index,
      orderno: `SC26230009${String(index + 1).padStart(2, '0')}`,
      shop: shops[index % shops.length]!,
      code,
      productname,
      unit,
      quantity,
    }))
  }
}
