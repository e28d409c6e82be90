import type { PutAwayProductSkip } from '@/module/whs/data/picking/operations/stock'
import type { Stock } from '../common/Warehouse'

/** What pickers have told of goods that they left on their shelf. */
export class SkipReports {
  reports: PutAwayProductSkip[] = []

  /** A picker has found its shelf empty, whatever the books say. */
  isSoldOut({ product, location }: Stock): boolean {
    return this.reports.some(
      ({ ErrorType, ProductID, LocationID }) =>
        ErrorType === '2' && ProductID === product.id && LocationID === location.id,
    )
  }
}
