import { asRefusal, wifiText } from '@/app/failures'
import { logisticsService, operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { ByUser, InStores } from '../picking/operations/fields'
import type { UpToDate } from '../UpToDate'
import type { Id } from './records'

/** Which shelves are to be regrouped. */
export class GroupShelfAndDivideGoodsFactory extends logisticsService(
  {
    /** `Data` is the JSON text of the `GroupingArea`s. */
    WHSGetLocationByStore: operation<InStores, LogisticApiResponse & { Data?: string }, UpToDate>({ reply: 'text' }),
    /** `t` is the JSON text of the `GroupingRow`s of one shelf. */
    GetRequestStockGroupOrDelivery: operation<
      ByUser & InStores & { listParentLocationID: Id },
      LogisticApiResponse & { t?: string },
      UpToDate
    >({ reply: 'text' }),
  },
  { captionPrefix: 'Error: WHSService.', failure: () => asRefusal(wifiText) },
) {}
