import type { App } from '@/app/App'
import { sum } from '@/lib/exact'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { message } from '@/module/whs/data/pushMessages'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { listIn } from '@/services/servers/listIn'
import { moveDetail, type MoveTerms } from '../shared/booking/replenishMessages'
import type { PalletRow } from '../shared/pallet/palletStock'

/** A shelf whose pallet the rest of another can join. */
export interface MergeTarget {
  TOLOCATIONID: number
  TOLOCATIONSYMBOL: string
}

/** Where the server wants a pallet that holds one product. A mixed one just goes back, and so does one without an answer. */
export async function mergeTarget(
  app: App,
  stock: PalletRow[],
  FromLocationID: number,
): Promise<MergeTarget | undefined> {
  const [first] = stock
  if (!first || stock.some(({ PRODUCTID }) => PRODUCTID !== first.PRODUCTID)) return undefined
  const SearchProductBO = {
    ...first,
    QUANTITY: sum(stock, (row) => row.QUANTITY),
    LISTDATETIME: stock.map((row) => row.dteEXPIREDDATE),
  }
  const StoreID = app.root.globals!.STOREINFO!.storeIDField
  try {
    const request = app
      .use(AddProductLocationFactory)
      .SuggestToLocationReturn({ StoreID, FromLocationID, SearchProductBO })
    return listIn<MergeTarget>(await app.busy(request, 'Đang tìm vị trí trả pallet…'), 'ToLocationInfo')[0]
  } catch {
    return undefined
  }
}

/** All that is left on the pallet moves, row by row, in one message. */
export function mergeMessage(stock: PalletRow[], { TOLOCATIONID }: MergeTarget, terms: MoveTerms): WorkMessage {
  const moves = stock.map((row) => {
    const moved = { ...row, EXPIREDDATE: row.dteEXPIREDDATE, FROMLOCATIONID: row.LOCATIONID, TOLOCATIONID }
    const extras = { suggestedLocation: TOLOCATIONID, additional: '' as const }
    return moveDetail(moved, row.QUANTITY, { ...terms, status: row.INVENTORYSTATUSID }, extras)
  })
  return message('Merge Pallet ' + stock[0]!.LOCATIONSYMBOL, moves)
}
