import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import type { Share } from '@/module/whs/shared/units/quantities'
import { orderOf, pickedForOrder, pickMessage, putIntoPackages, type PickTerms } from '../../shared/run/pickDetails'
import { countedUnit } from '../../shared/units/countedUnit'
import { largestFirst } from '../../shared/units/presets'

/** The package that a pick goes into, and who puts it there. */
export interface Packing {
  BOXID: string
  BOXTYPE: number
  userName: string
}

/** The message of one line: its move, its picked quantity and, with a package, the line of its largest unit. */
export function saleOrderPick(part: Share<RequestProduct>, terms: PickTerms, packing?: Packing): WorkMessage {
  const details = pickedForOrder(part, terms)
  if (!packing) return pickMessage(details)
  const { line, share } = part
  const { userName, ...into } = packing
  const unit = countedUnit(largestFirst(line.listExchangeQuantityUnit), line.ProductID, share)
  const packed = { ...unit, ...into, ROOTPRODUCTID: line.ProductID, caption: orderOf(line) }
  return pickMessage([...details, ...putIntoPackages([packed], line, userName)])
}
