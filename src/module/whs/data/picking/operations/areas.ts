import { networkText, requestFailure } from '@/app/failures'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import { long, type ByUser, type ForOrders, type InAreas, type InStores } from './fields'

/** How far an area is. It may be completed above `PERCENTCONFIG`, or at 1. */
export interface AreaProgress {
  PERCENTCOMPLETE: number
  PERCENTCONFIG: number
}

/** Areas that the server keeps for a picker. */
export const areaOperations = {
  UnlockLocation: operation<ByUser & ForOrders & InAreas, LogisticApiResponse>({
    reply: 'text',
    failure: requestFailure,
  }),
  /** Every area of these orders that the user holds. */
  UnlockLocationByUser: operation<ByUser & ForOrders, LogisticApiResponse>({ reply: 'text', failure: requestFailure }),
  UnlockLocationAndComplete: operation<
    ByUser &
      InAreas &
      ForOrders &
      Partial<InStores> & {
        /** Supervisor who lets an unfinished area be completed; empty when nobody had to. */
        strConfirmUser: string
        /** False: the areas are only given back. */
        IsComplete: boolean
        /** The goods are on their way out. */
        IsOutProduct?: boolean
        saleOrderID?: string
        /** The request behind the order was closed before. */
        isFinishSC?: boolean
      },
    LogisticApiResponse
  >({ reply: 'text', empty: 'failed' }),
  /** One row for each area asked about. */
  GetCompletePickProductArea: operation<
    ByUser & InAreas & ForOrders & InStores,
    LogisticApiResponse & { lstPercentCompleteParentLocation?: AreaProgress[] }
  >({ reply: 'text', lists: ['lstPercentCompleteParentLocation'] }),
  /**
   * Closes a request that was picked. A refusal with "retry": the server isn't ready, ask again. Without an answer nobody is
   * told to restart: the server may have closed the request, and its areas couldn't be given back any more.
   */
  UpdatePickingUserFinishRP: operation<
    ForOrders & ByUser & InStores & { strRequestPickupID: string },
    LogisticApiResponse
  >({ failure: () => networkText, ...long }),
}
