import type { App } from '@/app/App'
import { shelfPart } from '@/lib/locationCode'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { wrongProduct } from '@/module/whs/shared/productProof/ProductProof'
import { productOf } from '../rows/suggestions'

/** A label is the shelf's symbol, a slash and some store's id; so may be the symbol of a row. */
export function isLabelOf(scanned: string, symbol: string): boolean {
  return shelfPart(scanned) === shelfPart(symbol)
}

export function wrongShelf(symbol: string): string {
  return 'Scan sai vị trí. Vui lòng scan lại vị trí ' + symbol
}

/** Proves a product without a look-up: by its id, or by one of the codes that came with its row. */
export function isOwnCode(
  scanned: string,
  row: Pick<SuggestionRow, 'PRODUCTID' | 'LSTLOT' | 'LISTPRODUCTID'>,
): boolean {
  const listed = [row.LSTLOT, row.LISTPRODUCTID].flatMap((list) => (list ?? '').replaceAll(' ', '').split(','))
  return [productOf(row), ...listed].filter(Boolean).includes(scanned.trim())
}

/** The same, with a text for the worker when the code is another product's. */
export function provesProduct(app: App, scanned: string, row: SuggestionRow): boolean {
  const isRight = isOwnCode(scanned, row)
  if (!isRight) app.alert(wrongProduct(productOf(row)))
  return isRight
}
