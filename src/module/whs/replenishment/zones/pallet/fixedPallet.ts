import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { Shelf } from '../booking/Booking'
import { shelfStock } from './shelfStock'

/** The pallet that the server has on a shelf. */
export interface FixedPallet {
  shelf: string
  code?: string | null
}

/** Undefined when the shelf's stock doesn't tell; the worker then proves the shelf again. */
export async function palletOnShelf(
  app: App,
  { id, symbol }: Shelf,
  upToDate: UpToDate,
): Promise<FixedPallet | undefined> {
  const stock = await shelfStock(app, id, upToDate)
  if ('failure' in stock) return void app.alert(failureText(stock.failure))
  if (stock.rows?.length === 0) app.alert(`Không có dữ liệu tồn kệ${id}, vui lòng báo IT kiểm tra lại!`)
  return stock.rows?.[0] && { shelf: symbol, code: stock.rows[0].PACKAGENUMBER }
}

/** False, and a text for the worker, unless the scan is that pallet's code. */
export function provesPallet(app: App, scanned: string, { shelf, code }: FixedPallet): boolean {
  const expected = String(code ?? '').trim()
  if (expected && expected === scanned.trim()) return true
  app.alert(
    expected
      ? `Kệ ${shelf} đang chứa pallet ${expected} không phải pallet ${scanned} bạn vừa quét. ` +
          `Vui lòng kiểm tra lại, nếu sai sót vui lòng kiểm kệ ${shelf} trước khi thao tác.`
      : `Kệ ${shelf} chưa có pallet. Vui lòng kiểm kệ ${shelf} trước khi thao tác`,
  )
  return false
}
