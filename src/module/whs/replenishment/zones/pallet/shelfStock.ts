import type { App } from '@/app/App'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { StockRow } from '@/module/whs/data/replenishment/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { readList } from '@/services/servers/listIn'
import { dated, type PalletRow } from '../../shared/pallet/palletStock'

/** `rows` is absent where the reply has no list at all. A failure is the server's refusal, or why it didn't answer. */
type Reading = { rows?: PalletRow[] } | { failure: unknown; isRefusal: boolean }

/** What the server has on a shelf just now. */
export async function shelfStock(app: App, FromLocationID: number, upToDate: UpToDate): Promise<Reading> {
  const StoreID = app.root.globals!.STOREINFO!.storeIDField
  const request = app
    .use(AddProductLocationFactory)
    .WHSPutAwayProductByLocationID({ StoreID, FromLocationID, ListProduct: [] }, upToDate)
  try {
    const reply = await app.busy(request, 'Đang tải tồn kệ…')
    if (reply.IsError) return { failure: reply, isRefusal: true }
    return reply.dtReturn === undefined ? {} : { rows: readList<StockRow>(reply.dtReturn).map(dated) }
  } catch (failure) {
    return { failure, isRefusal: false }
  }
}
