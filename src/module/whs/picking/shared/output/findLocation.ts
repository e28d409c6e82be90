import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import { getWorkStore } from '@/module/whs/shared/workStores'

/**
 * A location of the work stores by its code. Null when the server doesn't know it, undefined when the server couldn't be
 * asked; the worker has read why.
 */
export async function findLocation(
  app: App,
  strLocationSymbol: string,
): Promise<{ LocationID: number; ZoneType?: number } | null | undefined> {
  const strStoreIDs = getWorkStore(app)
  if (strStoreIDs === null) return undefined
  const request = app.use(PickingProductFactory).GetLocationBySymbol({ strStoreIDs, strLocationSymbol })
  const reply = await answerOf(app, request, 'Đang kiểm tra vị trí…')
  if (!reply) return undefined
  const { IsError, LocationID, ZoneType } = reply
  if (!IsError && LocationID) return { LocationID, ZoneType }
  app.alert(IsError ? failureText(reply) : 'Không tìm thấy vị trí này.')
  return null
}
