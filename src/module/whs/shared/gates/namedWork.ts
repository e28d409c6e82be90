import type { App } from '@/app/App'
import type { RefusedRow } from '@/module/offlineapp/queue/OfflineAppService'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { Parameter } from '@/module/whs/data/pushMessages'

export interface NamedWork {
  /** What was done, and with how many of which goods, as far as the message tells. */
  work: string
  when: string
  user: string
}

/** Messages in a worker's words. Where goods were moved, the further steps of a message only say the same again. */
export async function namedWork(app: App, rows: RefusedRow[]): Promise<NamedWork[]> {
  const movesGoods = ({ STORENAME }: RefusedRow) => STORENAME === 'WHS.WHS_PAPRODUCT_CHANGELOCATION'
  const moved = new Set(rows.filter(movesGoods).map(({ TRANID }) => TRANID))
  const telling = rows.filter((row) => (moved.has(row.TRANID) ? movesGoods(row) : row.ORDERINDEX === 1))
  return Promise.all(
    telling.map(async (row) => ({
      // A spoilt message is named all the same.
      work: movesGoods(row) ? row.ACTION + (await goodsOf(app, row).catch(() => '')) : actionOf(row),
      when: row.CREATEDATE.slice(0, 16).replace(/(\d+)-(\d+)-(\d+)T(.+)/, '$4 $3/$2/$1'),
      user: row.CREATEBY,
    })),
  )
}

/** Where a shelf was only counted, the message is called as if it had been refilled from. */
function actionOf({ STORENAME, ACTION }: RefusedRow): string {
  return STORENAME === 'WHS.NONEEXCUTEPROCEDURE' ? ACTION.replace(/^Châm sản phẩm/, 'Kiểm tồn kệ') : ACTION
}

async function goodsOf(app: App, { ACTION, PARAM }: RefusedRow): Promise<string> {
  const params = JSON.parse(PARAM) as Parameter[]
  const valueOf = (wanted: string) => params.find(({ name }) => name === wanted)?.value ?? ''
  const { data: lots } = await app.use(PickingTables).ExChangeLOT(String(valueOf('V_PRODUCTID')))
  const name = lots[0]?.PRODUCTNAME ?? ''
  return `: ${valueOf('V_QUANTITY')} ${ACTION.includes(name) ? '' : name}`.trimEnd()
}
