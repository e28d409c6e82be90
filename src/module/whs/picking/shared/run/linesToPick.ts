import type { App } from '@/app/App'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'
import { pickable } from './stops'

/** What the picker is told in place of lines. */
export interface NoLines {
  nothingLeft: string
  unreadable: (app: App, failure: unknown) => void
}

export const nothingLeft = 'Không còn sản phẩm nào cần đi lấy trong những khu vực đang chọn.'

/** Of the screens that pick by order: they offer to renew a database that can't be read. */
const ofOrders: NoLines = {
  nothingLeft,
  unreadable(app, failure) {
    const question =
      'Lỗi DB nên lấy danh sách sản phẩm không được! Xác nhận khởi động lại dữ liệu.' + JSON.stringify(failure)
    void app.use(DatabaseRecovery).offer({ question, noAnswer: 'silent' })
    app.alert('Load danh sách sản phẩm để đi lấy thất bại')
  },
}

/**
 * What is left to pick of the orders, as this device has it, in the order of the server's suggestions. Null, and a text
 * for the picker, when there is nothing, or the lines can't be read.
 */
export async function linesToPick(app: App, orders: string[], noLines = ofOrders): Promise<RequestProduct[] | null> {
  let lines: RequestProduct[]
  try {
    lines = pickable(
      await app.use(PickingTables).GetListProductByListSO(`,${orders.map((order) => order.trim()).join(',')},`, '-1'),
    )
  } catch (failure) {
    noLines.unreadable(app, failure)
    return null
  }
  if (lines.length > 0) return lines
  app.alert(noLines.nothingLeft, 'notice')
  return null
}
