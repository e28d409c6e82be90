/*
 * Joins the routes, the menu entry and the guide for returned devices into one practice area. The
 * guide reads the same OldProducts of the world that the routes change, so its tables show the
 * verdicts and states reached in the app. Its switches make one later call of an operation fail;
 * their operation names must equal those declared in the routes.
 */
import { scratchStates, statusNames } from '@/module/oldproduct/shared/records'
import type { Guide } from '../../guide/Guide'
import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'
import { storeManager } from '../shared/managers'
import { failOnce, openAs, shopMenu } from '../shared/storeTask'
import { oldProductRoutes } from './oldProductRoutes'
import { OldProducts } from './OldProducts'

const title = 'Máy đổi trả'

export const returnedDevices: PracticeArea = {
  routes: oldProductRoutes,
  erpMenu: shopMenu(220, title, 'oldproduct'),
  // Takes the world as an argument because the tables are filled when the guide is built, not when
  // the module loads.
  guides: (world) => [guide(world)],
}

/**
 * Turns state into cells: faulty slots 1 and 3 become "1, 3", and a device whose scratch state has
 * no name, such as one not saved yet, gets an empty cell.
 */
function guide(world: World): Guide {
  const { devices, verdicts } = world.use(OldProducts)
  return {
    id: 'oldproduct',
    family: 'Siêu thị',
    title,
    steps: [
      openAs(storeManager, title) + ' Nhân viên `2001` làm được mọi việc trừ duyệt.',
      'Đổi bộ lọc "Chưa đủ hình" sang "Thiếu thông tin" và mở một máy.',
      'Nhấn cây bút, chọn tình trạng và phụ kiện rồi nhấn "Đồng ý".',
      'Chạm vào từng ô hình để chụp. Đủ bốn hình thì máy chuyển sang "Chờ duyệt".',
      'Nhấn "Duyệt", hoặc "Bỏ duyệt" rồi chọn lý do và "Đồng ý". Với máy đã duyệt có thể đánh dấu "Hình bị lỗi" trước khi bỏ duyệt.',
    ],
    tables: [
      {
        title: 'Kết quả duyệt',
        columns: ['IMEI', 'Kết quả', 'Lý do', 'Hình bị lỗi', 'Người duyệt'],
        rows: verdicts.map(({ imei, isApproved, comment, faulty, user }) => [
          imei,
          isApproved ? 'Duyệt' : 'Bỏ duyệt',
          comment,
          faulty.join(', '),
          user,
        ]),
      },
      {
        title: 'Máy của siêu thị 501',
        columns: ['IMEI', 'Máy', 'Trạng thái', 'Tình trạng', 'Phụ kiện', 'Số hình'],
        rows: devices.map(({ imei, name, status, scratches, accessoryText, photos }) => [
          imei,
          name,
          statusNames[status]!,
          scratchStates[scratches] ?? '',
          accessoryText,
          photos.length,
        ]),
      },
    ],
    switches: [
      failOnce(world, 'Lần cập nhật tới bị lỗi', 'UpdateOldProductInfo'),
      failOnce(world, 'Lần gửi hình tới bị lỗi', 'InsertOldProductImage'),
    ],
  }
}
