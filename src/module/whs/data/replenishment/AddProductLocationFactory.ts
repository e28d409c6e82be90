import { asRefusal, wifiText } from '@/app/failures'
import { logisticsService } from '@/services/servers/logisticsApi'
import type { InStores } from '../picking/operations/fields'
import type { UpToDate } from '../UpToDate'
import { palletOperations, setupOperations, stockOperations, suggestionOperations } from './operations'

/**
 * What the replenishment screens ask of the server at once. An answer that refuses (`IsError`) is a success of the call;
 * a request that brought no answer rejects, with something that `failureText` reads.
 */
export class AddProductLocationFactory extends logisticsService(
  { ...suggestionOperations, ...setupOperations, ...stockOperations, ...palletOperations },
  { captionPrefix: 'Error: WHSService.', failure: () => asRefusal(wifiText) },
) {
  /** Shelves below their minimum; with a `type` other than 1, the best-selling products. */
  CheckMinStock(fields: InStores, upToDate: UpToDate, type?: string | number) {
    const isByShelf = !type || String(type) === '1'
    return this[isByShelf ? 'CheckMinStockByShelf' : 'CheckMinStockByTopProduct'](fields, upToDate)
  }
}
