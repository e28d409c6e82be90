import type { RefusedRow } from '@/module/offlineapp/queue/OfflineAppService'
import type { Parameter } from '@/module/whs/data/pushMessages'

export interface LostWork {
  /** What was done, with which goods and how many of them, as far as the message tells. */
  work: string
  when: string
  user: string
}

/** Messages in a worker's words. Where goods were moved, the further steps of the message only say the same again. */
export function lostWork(rows: RefusedRow[]): LostWork[] {
  const movesGoods = ({ STORENAME }: RefusedRow) => STORENAME === 'WHS.WHS_PAPRODUCT_CHANGELOCATION'
  const moved = new Set(rows.filter(movesGoods).map(({ TRANID }) => TRANID))
  return rows
    .filter((row) => (moved.has(row.TRANID) ? movesGoods(row) : row.ORDERINDEX === 1))
    .map((row) => {
      const quantity = (JSON.parse(row.PARAM || '[]') as Parameter[]).find(({ name }) => name === 'V_QUANTITY')?.value
      return {
        work: row.ACTION + (quantity === undefined ? '' : `: ${quantity}`),
        when: row.CREATEDATE.slice(0, 16).replace(/(\d+)-(\d+)-(\d+)T(.+)/, '$4 $3/$2/$1'),
        user: row.CREATEBY,
      }
    })
}
