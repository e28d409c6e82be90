import type { PreparationLine } from '@/module/whs/data/picking/operations/suggestions'

/** A suggested line as its request counts it: under its main product, and in base units. */
export interface CountedLine extends Omit<PreparationLine, 'MainProductID' | 'Quantity'> {
  /** Left to take at this shelf. */
  InstockQuantity: number
}

export function countedLine(row: PreparationLine, InstockQuantity: number): CountedLine {
  return { ...row, ProductID: row.MainProductID || row.ProductID, InstockQuantity, ExchangeQuantity: 1 }
}
