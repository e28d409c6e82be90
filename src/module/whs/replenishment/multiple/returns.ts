import { sum } from '@/lib/exact'
import { bundles } from '@/lib/lists'
import { share } from '@/module/whs/shared/units/quantities'
import { inTextOrder } from '../shared/rows/rowOrder'
import { productOf } from '../shared/rows/suggestions'
import type { InHand } from './Trip'

const quantityOf = (goods: InHand[]) => sum(goods, (part) => part.share)

/**
 * What is to go back to the reserve shelves, where the server still has it. Below 0 stands what a pick shelf took beyond its
 * share: that came out of what others have left of the product.
 */
export function toReturn(goods: InHand[]): InHand[] {
  return bundles(goods, ({ line }) => productOf(line)).flatMap((ofProduct) => {
    const shelves = bundles(ofProduct, ({ line }) => line.FROMLOCATIONSYMBOL)
    return share(quantityOf(ofProduct), shelves, (ofShelf) => Math.max(0, quantityOf(ofShelf)))
      .filter((part) => part.share > 0)
      .map((part) => ({ line: part.line[0]!.line, share: part.share }))
  })
}

/** `heading`, and a line for each of the goods in the order of the walk: "G01-01-01: 3 Gói Bánh quy". Empty without any. */
export function returnList(heading: string, goods: InHand[]): string {
  const lines = inTextOrder(goods, ({ line }) => line.FROMLOCATIONSYMBOL).map(
    ({ line, share: quantity }) =>
      `\n• ${line.FROMLOCATIONSYMBOL}: ${quantity} ${line.QUANTITYUNIT} ${line.PRODUCTNAME}`,
  )
  return lines.length > 0 ? heading + lines.join('') : ''
}
