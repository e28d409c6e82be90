import { isSame } from '@/lib/isSame'
import { sameGoods } from '../shared/count/SkipCount'
import type { BufferAreas } from '../shared/line/bufferAlias'
import { usualLines, type LineRules } from '../shared/line/LineChoice'
import { keepingRest, loweringStock } from '../shared/rows/afterPut'
import { inShelfOrder } from '../shared/rows/rowOrder'
import { newGoods, type Suggestion } from '../shared/rows/suggestions'
import type { EntryRules } from '../shared/take/PutEntry'
import { rowKey, type Share } from '../shared/take/takes'

/** What a list becomes when a share was recorded. */
type AfterShare = (rows: Suggestion[], share: Share) => Suggestion[]

/** The same for all that was loaded, and for what is left of the chosen area and line. */
export interface ListChanges {
  loaded: AfterShare
  chosen: AfterShare
}

/** In what the two tools of this screen differ. */
export interface Profile {
  title: string
  start: LineRules
  /** The rows of a chosen line as they are worked. */
  lineRows: (rows: Suggestion[], storeId: number) => Suggestion[]
  /** Those of the set areas whose buffer shelves it knows. */
  bufferAreas: (set: BufferAreas) => BufferAreas
  /** Whether a product's code has to come with its row, or is looked up on the phone. */
  productCodes: 'ofRow' | 'lookedUp'
  cap: EntryRules['cap']
  afterPut: ListChanges
  afterCount: ListChanges
  /** After a count of 0 no pick shelf gets the product from there: rows leave that agree with the counted one in these. */
  emptied: readonly (keyof Suggestion)[]
  /** "QUAY LẠI" stays once the pick shelf is scanned. */
  returnsAfterScan: boolean
}

const leaving =
  (key: readonly (keyof Suggestion)[]): AfterShare =>
  (rows, share) =>
    rows.filter((row) => !isSame(row, share.row, key))

export const gone = (key: readonly (keyof Suggestion)[]): ListChanges => ({
  loaded: leaving(key),
  chosen: leaving(key),
})

const lowering: AfterShare = (rows, { row, quantity }) => loweringStock(rows, row, quantity, rowKey)

export const shelfCount: Profile = {
  title: 'CHÂM HÀNG',
  start: usualLines,
  lineRows: (rows) => rows,
  bufferAreas: (set) => set,
  productCodes: 'ofRow',
  cap: 'never',
  afterPut: { loaded: lowering, chosen: lowering },
  // A count takes nothing, so other pick shelves find as much as before.
  afterCount: gone(rowKey),
  emptied: [...sameGoods, 'INVENTORYSTATUSID'],
  returnsAfterScan: true,
}

const anyStatus = rowKey.filter((member) => member !== 'INVENTORYSTATUSID')

const keeping: ListChanges = {
  loaded: (rows, { row, quantity }) => keepingRest(rows, row, quantity, anyStatus),
  chosen: leaving(anyStatus),
}

/** All goods count as new here, and what wasn't put is offered again. */
export const bufferShelf: Profile = {
  title: 'CHÂM HÀNG KỆ ĐỆM',
  start: {
    ...usualLines,
    request: (factory, strStoreIDs, upToDate) =>
      factory.SuggestAddProductByProperty({ strStoreIDs, intTypeID: 2 }, upToDate),
    helpers: 'anyone',
  },
  lineRows: (rows, storeId) => inShelfOrder(rows, storeId).map((row) => ({ ...row, ...newGoods })),
  bufferAreas: ({ byName }) => ({ bySymbol: [], byName }),
  productCodes: 'lookedUp',
  cap: 'onLeaving',
  afterPut: keeping,
  afterCount: keeping,
  emptied: sameGoods,
  returnsAfterScan: false,
}
