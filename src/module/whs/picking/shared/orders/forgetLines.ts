import type { App } from '@/app/App'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'

/** Deletes the pick lines of all but sale orders. False when it can't; the database has been offered to be renewed then. */
export async function forgetLines(app: App): Promise<boolean> {
  try {
    await app.busy(app.use(PickingTables).ClearAllPickingVourcher(), 'Đang kết thúc lệnh chia…')
    return true
  } catch {
    const question = 'Lỗi DB nên không xóa đơn hàng được! Xác nhận khởi động lại dữ liệu'
    await app.use(DatabaseRecovery).offer({ question, noAnswer: 'text' })
    return false
  }
}
