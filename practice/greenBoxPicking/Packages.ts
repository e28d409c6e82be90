import type { OutputLine } from '@/module/whs/data/picking/records'
import type { Order } from '../common/orders'
import type { Values } from '../common/ReceivedWork'
import { outputLines } from '../picking/output'

/** Goods of one order line in one package, in base units. */
interface Parcel {
  order: string
  productId: string
  /** Empty for a pick that named no package. */
  number: string
  /** 1: a green box. */
  type: number
  quantity: number
}

/** What was picked into which package, and where the packages stand. */
export class Packages {
  /** In the order of their picks. */
  readonly parcels: Parcel[] = []
  /** Location ids by package id, once a package has left the output location. */
  readonly places = new Map<number, number>()
  /** Packages' lines that are on a voucher, and that the phone still has to move. */
  readonly awaitingMove = new Set<number>()

  /**
   * A stop of several orders names all of its packages for each of them. So the picked quantity says how much there is,
   * and the package lines only what it went into.
   */
  add(order: string, productId: string, picked: number, packageLines: Values[]): void {
    let left = picked
    for (const { I_PACKAGENUMBER, I_PACKAGETYPE, I_QUANTITY, I_EXCHANGEQUANTITY } of packageLines) {
      const quantity = Math.min(left, Number(I_QUANTITY) * Number(I_EXCHANGEQUANTITY))
      const parcel = { order, productId, number: String(I_PACKAGENUMBER), type: Number(I_PACKAGETYPE), quantity }
      if (quantity > 0) this.parcels.push(parcel)
      left -= quantity
    }
    if (left > 0) this.parcels.push({ order, productId, number: '', type: 0, quantity: left })
  }

  idOf(number: string): number {
    return this.parcels.findIndex((parcel) => parcel.number === number) + 1
  }

  /** What still stands at the output location, a line for each parcel. What was picked first has left first. */
  waiting(orders: Order[]): OutputLine[] {
    return outputLines(orders).ListOutputProduct.flatMap((line) => {
      let gone = line.OutputedQuantity
      return this.parcels.flatMap(({ order, productId, number, type, quantity }, index) => {
        if (order !== line.DevisionCode || productId !== line.ProductID) return []
        const Quantity = Math.max(0, quantity - gone)
        gone = Math.max(0, gone - quantity)
        const inPackage = { PackageID: this.idOf(number), PackageDetailID: index + 1, PackageNumber: number }
        return Quantity > 0 ? { ...line, ...inPackage, PackageType: type, Quantity } : []
      })
    })
  }
}
