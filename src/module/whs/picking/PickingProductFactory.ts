import { networkText } from '@/app/failures'
import { logisticsService } from '@/app/logisticsApi'
import { lookupOperations } from '@/app/lookups'
import { areaOperations } from './operations/areas'
import { orderOperations } from './operations/orders'
import { outputOperations } from './operations/output'
import { packageOperations } from './operations/packages'
import { pendingWorkOperations } from './operations/pendingWork'
import { preparationOperations } from './operations/preparation'
import { printingOperations } from './operations/printing'
import { stockOperations } from './operations/stock'
import { suggestionOperations } from './operations/suggestions'
import { weighingOperations } from './operations/weighing'

/**
 * What the picking screens ask of the server at once. An answer that refuses (`IsError`) is a success of the call; only a
 * request that brought no answer rejects, with something that `failureText` reads.
 */
export const PickingProductFactory = logisticsService(
  {
    ...orderOperations,
    ...pendingWorkOperations,
    ...suggestionOperations,
    ...areaOperations,
    ...outputOperations,
    ...packageOperations,
    ...printingOperations,
    ...stockOperations,
    ...lookupOperations,
    ...preparationOperations,
    ...weighingOperations,
  },
  { captionPrefix: 'Error: WHSService.', failure: () => networkText, emptyFails: true },
)
export type PickingProductFactory = InstanceType<typeof PickingProductFactory>
