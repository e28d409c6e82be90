/*
 * Holds the rules for one stop of a return walk: which lines share it, what counts as picked, what
 * bars a scan or a confirmation, and what a confirmation stores. A scan has to pass `imeiRefusal`
 * before it joins `ListIMEI`, and the stop has to pass `stopRefusal` before `stopMessages` shares
 * its quantity out over the lines. Both of the latter take that quantity from `picked`, so the
 * number that was checked is the number that is booked.
 */
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { param } from '@/module/whs/data/pushMessages'
import { share, total } from '@/module/whs/shared/units/quantities'
import {
  batchOf,
  orderOf,
  pickMessage,
  putIntoPackages,
  takenFromShelf,
  type PickTerms,
} from '../../shared/run/pickDetails'
import type { PickRunRules } from '../../shared/run/PickRun'
import { expiresWith, stopKey, stopOf, type PickStop } from '../../shared/run/stops'
import { presetSuggested } from '../../shared/units/presets'
import type { CountedLine } from '../countedLine'
import { preparedQuantity } from '../preparedQuantity'

/** `ListIMEI`: what was scanned of a line that is picked by its serial number. */
export type ReturnStop = PickStop<CountedLine> & { ListIMEI: string[] }

export const stopRules: PickRunRules<CountedLine, ReturnStop> = {
  // The serial number is part of the key, so two otherwise equal lines with different ones don't
  // share a stop. `picked` and `imeiRefusal` rely on this, as they look at a single `IMEI` for the
  // whole stop.
  key: (line) => [...stopKey(line), line.IMEI],
  isDuplicate: (line, first) => !line.IsClone && expiresWith(line, first),
  stop(lines) {
    const stop = stopOf(lines)
    return { ...stop, listExchangeQuantityUnit: presetSuggested(stop), ListIMEI: [] }
  },
  sameShelfCover: 500,
}

/** In base units. */
export function picked({ IMEI, ListIMEI, listExchangeQuantityUnit }: ReturnStop): number {
  // With a serial number only scans count and the units are ignored. As `imeiRefusal` lets just
  // the one expected number in, and only once, the result is then 0 or 1.
  return IMEI ? ListIMEI.length : total(listExchangeQuantityUnit)
}

export function imeiRefusal({ IMEI, ListIMEI }: ReturnStop, entry: string): string | undefined {
  const check = 'Vui lòng kiểm tra lại, xin cảm ơn!'
  if (!entry) return 'Không lấy được mã imei. Vui lòng thử quét lại, xin cảm ơn!'
  // At a stop without a serial number this refuses every scan, as no entry that got here is empty.
  if (entry !== IMEI?.trim())
    return `Mã imei vừa quét [${entry}] không khớp với imei sản phẩm yêu cầu lấy [${IMEI}]. ${check}`
  if (ListIMEI.includes(entry)) return `Bạn đã quét IMEI ${entry} rồi. ${check}`
}

/** Why the stop can't be confirmed as it is counted. A minus counts for nothing in the pick, but would in its packages. */
export function stopRefusal(stop: ReturnStop): string | undefined {
  const quantity = picked(stop)
  const goods = `sản phẩm ${stop.ProductName} tại kệ ${stop.LocationSymbol}`
  if (quantity <= 0) return `Vui lòng nhập số lượng đã lấy của ${goods}`
  if (quantity > stop.Quantity)
    return (
      `Số lượng đã lấy [${quantity}] của ${goods} vượt số lượng yêu cầu [${stop.Quantity}]. ` +
      'Vui lòng lấy đúng số lượng ứng dụng gợi ý, xin cảm ơn!'
    )
  // One carton of 12 and minus 2 pieces are 12 in `quantity` but 10 here, so the stop is refused.
  // Stops with a serial number are exempt, since their quantity comes from scans and not from the
  // units.
  const packed = total(stop.listExchangeQuantityUnit, { countsMinus: true })
  if (!stop.IMEI && packed !== quantity)
    return `Số lượng lấy ${quantity} khác với số lượng ${packed} có trong thùng xanh. Vui lòng tắt app và thử lại, xin cảm ơn!`
}

/** One message for each line, also for those that get nothing. The first one names the packages of the whole stop. */
export function stopMessages(stop: ReturnStop, request: number, terms: PickTerms, userName: string): WorkMessage[] {
  // Copies are made, so the units of the stop itself don't get a `BOXID`.
  const packages = stop.listExchangeQuantityUnit
    .filter(({ QUANTITY }) => QUANTITY > 0)
    .map((unit) => ({ ...unit, BOXID: stop.ProductID }))
  return share(picked(stop), stop.lines, (line) => line.InstockQuantity).map((part, position) => {
    const { line, share: quantity } = part
    // The name is a parameter because the shelf detail calls it `v_IMEI` and the others `I_IMEI`.
    // An empty number is sent as null.
    const imei = (name: string) => param(name, line.IMEI || null, 'Mã IMEI')
    const expiry = param('I_EXPIREDDATE', line.ExpiredDate || null, 'Hạn sử dụng')
    const action = `Cập nhật số lượng đã lấy ${line.ProductID} (${orderOf(line)})`
    // The details of one line travel in one message. The packages go with position 0 alone,
    // because they cover the whole stop and would otherwise be repeated for each line.
    return pickMessage([
      takenFromShelf(part, terms, [batchOf(line), imei('v_IMEI')]),
      preparedQuantity(action, { request, product: line.ProductID, quantity, userName }, [imei('I_IMEI')]),
      ...putIntoPackages(
        position === 0 ? packages : [],
        line,
        userName,
        [imei('I_IMEI'), expiry],
        'WHS.WHS_PICKING_PACKAGE_ADD',
      ),
    ])
  })
}
