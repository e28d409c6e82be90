import type { App } from '@/app/App'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import { param } from '@/module/whs/data/pushMessages'
import type { Share } from '@/module/whs/shared/units/quantities'
import { countedToZero } from '../../shared/reasons/countedToZero'
import {
  batchOf,
  countedForOrder,
  packsTakenFromShelf,
  pickMessage,
  putIntoPackages,
  type PickTerms,
} from '../../shared/run/pickDetails'
import type { LetterLine } from './letterStop'

export interface ConfirmedPick {
  /** Of each line of the stop, in its own unit. */
  shares: Share<LetterLine>[]
  /** The units that were picked, each with its package. */
  packed: ExchangeQuantityUnit[]
  /** The serial number that was scanned; it may be another than the suggested one. */
  IMEI: string | null
  /** The picker has left the shelf empty. */
  isstockcount: boolean
}

/** One message for each line. The first one moves all of the goods, and the last one counts the shelf. */
export function pickMessages(
  app: App,
  { shares, packed, IMEI, isstockcount }: ConfirmedPick,
  terms: PickTerms,
): WorkMessage[] {
  const first = shares[0]!.line
  const serial = param('v_IMEI', IMEI, 'Mã IMEI')
  const goods = packed.flatMap((unit) => [
    packsTakenFromShelf(unit, first, terms, [batchOf(first), serial]),
    ...putIntoPackages(
      [{ ...unit, BOXID: unit.BOXID || unit.PRODUCTID, caption: unit.BOXID ?? '' }],
      first,
      app.root.UserName,
      [
        param('I_IMEI', IMEI, 'Mã IMEI'),
        param('I_EXPIREDDATE', first.ExpiredDate || null, 'Hạn sử dụng'),
        param('I_BATCHNO', first.BatchNo || null, 'Số lô'),
      ],
    ),
  ])
  const count = countedToZero(app, shares.at(-1)!, terms, [param('IMEI', IMEI ?? '', 'Mã IMEI')])
  return shares.map((part, position) =>
    pickMessage([
      countedForOrder(part, terms.user, [serial]),
      ...(position === 0 ? goods : []),
      ...(isstockcount && position === shares.length - 1 ? [count] : []),
    ]),
  )
}
