import type { App } from '@/app/App'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'
import { pickable } from './stops'

/**
 * What is left to pick of the orders, as this device has it, in the order of the server's suggestions. Null, and a text
 * for the picker, when there is nothing; when the lines can't be read, the database is offered to be renewed as well.
 */
export async function linesToPick(app: App, orders: string[]): Promise<RequestProduct[] | null> {
  let lines: RequestProduct[]
  try {
    lines = pickable(
      await app.use(PickingTables).GetListProductByListSO(`,${orders.map((order) => order.trim()).join(',')},`, '-1'),
    )
  } catch (failure) {
    const question =
      'Lỗi DB nên lấy danh sách sản phẩm không được! Xác nhận khởi động lại dữ liệu.' + JSON.stringify(failure)
    void app.use(DatabaseRecovery).offer({ question, noAnswer: 'silent' })
    app.alert('Load danh sách sản phẩm để đi lấy thất bại')
    return null
  }
  if (lines.length > 0) return lines
  app.alert('Không còn sản phẩm nào cần đi lấy trong những khu vực đang chọn.', 'notice')
  return null
}
