import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import { getWorkStore } from '@/module/whs/shared/workStores'

/** What the worker reads, where a screen has its own words. */
export interface LookupTexts {
  unknown?: (symbol: string) => string
  unanswered?: () => string
}

/**
 * A location of the work stores by its code. Null when the server doesn't know it, undefined when the server couldn't be
 * asked; the worker has read why.
 */
export async function findLocation(
  app: App,
  strLocationSymbol: string,
  { unknown = () => 'Không tìm thấy vị trí này.', unanswered }: LookupTexts = {},
): Promise<{ LocationID: number; ZoneType?: number } | null | undefined> {
  const strStoreIDs = getWorkStore(app)
  if (strStoreIDs === null) return undefined
  const request = app.use(PickingProductFactory).GetLocationBySymbol({ strStoreIDs, strLocationSymbol })
  const reply = await answerOf(app, request, 'Đang kiểm tra vị trí…', unanswered)
  if (!reply) return undefined
  const { IsError, LocationID, ZoneType } = reply
  if (!IsError && LocationID) return { LocationID, ZoneType }
  app.alert(IsError ? failureText(reply) : unknown(strLocationSymbol))
  return null
}
