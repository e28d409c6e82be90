/*
 * Serves task-based replenishment: one call hands rows to a store's user, the other takes back
 * what was done with them. Both go through the world's TaskBoard, and the guide reads its reported
 * statuses from a board obtained the same way. The guide also offers a switch that sets the
 * board's refusesNext, so that a refused report can be tried out.
 */
import type { TaskStatus } from '@/module/whs/data/replenishment/records'
import type { Guide } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { logistics } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'
import { listings, sharedNeeds } from './refillGuides'
import { countingStore, Refills } from './Refills'
import { refillTool } from './replenishment'
import { TaskBoard } from './TaskBoard'

interface Asked {
  strStoreIDs: string
  strUsername: string
  listParentLocationID: number
  intTakeNumber: number
}

/**
 * Words for the guide's result table, looked up directly by StatusID, so a further status needs an
 * entry here.
 */
const statusNames = { 0: 'Trả lại', 2: 'Xong', 3: 'Bỏ qua' }

/** Replenishment by tasks that the server hands out. */
export const tasks: PracticeArea = {
  routes(routes, world) {
    const board = world.use(TaskBoard)
    logistics<Asked>(routes, 'GetAddProductByUser', 'record', (asked) => {
      const { strStoreIDs, strUsername, listParentLocationID: area, intTakeNumber } = asked
      // Expects one store id in the string: "501" becomes 501, but a list with a comma would
      // become NaN.
      const store = Number(strStoreIDs)
      // Area -1 asks for the overview, which needs no count. Any other value is taken as an area
      // id, so area 12 with a take number of 2 calls lease for up to that area and count.
      const rows =
        area === -1 ? board.overview(store, strUsername) : board.lease(store, area, strUsername, intTakeNumber)
      // The rows travel as JSON text inside the reply, so the receiver parses ListObj separately.
      return { IsError: false, ListObj: JSON.stringify(rows) }
    })
    logistics<{ lstWHS_AddProductBO: TaskStatus[] }>(routes, 'UpdateAddProduct', 'record', (fields) => {
      try {
        board.report(fields.lstWHS_AddProductBO)
        return { IsError: false }
      } catch (error) {
        // What report throws becomes an ordinary reply with its message, not a failed request.
        return { IsError: true, Message: (error as Error).message }
      }
    })
  },
  warehouseMenu: [refillTool(133, 'Châm hàng mới', 'addproductlocationtask')],
  guides: (world) => [guide(world)],
}

function guide(world: World): Guide {
  const board = world.use(TaskBoard)
  const { codes, tables } = listings(world, [...world.use(Refills).needs])
  const shelfOf = (id: unknown) => world.warehouse.locations.find((location) => location.id === id)?.symbol ?? ''
  return {
    id: 'addproductlocationtask',
    family: 'Châm hàng',
    title: 'Châm hàng mới',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng mới" rồi nhấn "TẢI DỮ LIỆU CHÂM HÀNG".',
      'Chọn "Bánh kẹo" rồi nhấn "ĐI CHÂM HÀNG". Máy chủ giữ cho bạn hai việc, mỗi việc 30 phút.',
      'Scan kệ dự trữ, sản phẩm và kệ châm nếu muốn, rồi nhấn "Xác nhận" hoặc "Bỏ qua".',
      'Nhấn "Tiếp tục" để làm việc kế tiếp, hoặc "Bỏ qua" để trả lại việc đang giữ.',
      sharedNeeds,
      `Còn việc ở khu "Nước đóng chai": đăng nhập bằng \`1301\` và chọn kho ${countingStore}. Ở đó phải nhập thêm số lượng còn lại trên kệ dự trữ.`,
    ],
    codes,
    tables: [
      {
        title: 'Kết quả đã báo',
        columns: ['Kệ châm', 'Kết quả', 'Số lượng', 'Nhân viên'],
        rows: board.statuses.map((status) => [
          shelfOf(status.WAID),
          statusNames[status.StatusID],
          status.PickedQuantity,
          status.AddProductUser,
        ]),
      },
      ...tables,
    ],
    switches: [toggle('Từ chối kết quả kế tiếp', board.refusesNext, (isOn) => (board.refusesNext = isOn))],
  }
}
