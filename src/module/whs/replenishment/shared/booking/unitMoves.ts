import { exact } from '@/lib/exact'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { movedUnit, param } from '@/module/whs/data/pushMessages'
import type { EntryUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'
import { rowOnShelf } from '../take/takes'
import { moveDetail, type MovedRow, type MoveTerms } from './replenishMessages'

/** As much of a share as its moves name. */
interface Moved {
  row: MovedRow & Pick<SuggestionRow, 'IMEI' | 'BATCHNO'>
  quantity: number
  units?: EntryUnit[]
  countedExpiry?: string
}

/** A move for each packing unit of which something was put, or one for the whole share where it has no units. */
export function unitMoves(share: Moved, terms: MoveTerms): WorkMessageDetail[] {
  const { quantity, units = [] } = share
  const row = rowOnShelf(share)
  const move = (baseUnits: number, v_REALPRODUCTID: string, v_REALQUANTITY: number) =>
    moveDetail(row, baseUnits, terms, {
      after: [
        param('V_IMEI', row.IMEI || null, 'Mã IMEI'),
        param('V_BATCHNO', row.BATCHNO || null, 'Mã BATCHNO'),
        ...movedUnit({ v_FROMPACKAGENUMBER: null, v_TOPACKAGENUMBER: null, v_REALPRODUCTID, v_REALQUANTITY }),
      ],
      additional: '',
    })
  if (units.length === 0) return [move(quantity, '', 0)]
  return units
    .filter(({ QUANTITY }) => QUANTITY > 0)
    .map((unit) => move(exact(unit.QUANTITY * unit.EXCHANGEQUANTITY), String(unit.PRODUCTID ?? ''), unit.QUANTITY))
}
