/*
 * Offers two refill tools for work shared by a floor worker and a forklift driver, with a guide to
 * playing both parts. ForkliftPallets supplies the goods and the needs. The guide lists these
 * through the common refill listings and adds a table of booked moves, which is where the result
 * of the cooperation shows on the server.
 */
import { picturesPath } from '../deployment/pictures'
import type { Guide, Table } from '../guide/Guide'
import type { PracticeArea } from '../PracticeArea'
import { listings } from '../replenishment/refillGuides'
import { refillTool } from '../replenishment/replenishment'
import type { World } from '../World'
import { ForkliftPallets } from './ForkliftPallets'

/** Refilling by a floor worker and a forklift driver. The servers take no part in what passes between the two. */
export const twoPerson: PracticeArea = {
  prepare: (world) => world.use(ForkliftPallets),
  settings: () => ({ UrlProductImage: picturesPath + '/' }),
  warehouseMenu: [
    refillTool(260, 'Châm hàng chẵn lẻ', 'addproductlocationinventorystepbystepmain'),
    refillTool(261, 'Châm hàng xe nâng', 'addproductlocationinventorystepbystep'),
  ],
  guides: (world) => [guide(world)],
}

function guide(world: World): Guide {
  // The needs are paired with the store's id because listings takes a list of stores, here just
  // one.
  const { codes, tables } = listings(world, [[world.warehouse.storeId, world.use(ForkliftPallets).needs]])
  return {
    id: 'addproductlocationinventorystepbystepmain',
    family: 'Châm hàng',
    title: 'Châm hàng chẵn lẻ và xe nâng',
    steps: [
      'Cần hai máy có camera: mỗi máy quét mã QR trên màn hình máy kia.',
      'Máy 1: đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng chẵn lẻ", nhấn "BẮT ĐẦU CHÂM HÀNG".',
      'Máy 1: chọn khu "Nước chấm", nhấn "ĐI CHÂM HÀNG", chọn dãy V01 và V02 rồi nhấn lần nữa. Máy hiện mã QR.',
      'Máy 2: đăng nhập bằng `1002`, mật khẩu `1`, mở "Châm hàng xe nâng", quét mã QR của máy 1 rồi chọn chữ cái của kệ VR01-01-01 (có ở dưới).',
      'Máy 2: scan nước mắm, sửa thành 40, nhấn "Cập nhật". Scan dầu mè, nhấn "Cập nhật". Nhấn "Xóa" ở giấm gạo, "Đồng ý" rồi "ĐÃ XONG".',
      'Máy 1: nhấn "QUÉT MÃ QR ĐI RẢI HÀNG" và quét mã QR của máy 2. Sau đó máy 2 nhấn "ĐÃ XONG" rồi "Đồng ý".',
      'Máy 1, với từng sản phẩm: chọn, nhấn "ĐÃ CHỌN XONG", chọn chữ cái của kệ châm rồi nhấn "XÁC NHẬN CHÂM HÀNG".',
      'Dãy V04 làm như trên; V03 không còn giấm gạo để châm. Dãy V không có chữ cái: ở máy 1 nhấn "Scan vị trí châm" và quét (hoặc gõ) kệ `V-DEM`.',
    ],
    codes,
    tables: [supportedMoves(world), ...tables],
  }
}

/**
 * Lists booked moves that ended on one of the shelves in need, with who refilled and who helped.
 * The helpers arrive as one comma-separated text whose empty parts are dropped, so '1001,,1002'
 * becomes '1001, 1002'.
 */
function supportedMoves(world: World): Table {
  const { needs } = world.use(ForkliftPallets)
  // A move to any other shelf yields an empty list, which flatMap removes. Looking up by shelf
  // alone works because each shelf has just one need; a second product for a shelf would be shown
  // under the first one's name.
  const rows = world.received.booked('WHS.WHS_PAPRODUCT_CHANGELOCATION').flatMap(({ values }) => {
    const need = needs.find(({ shelf }) => shelf.id === values.v_TOLOCATIONID)
    if (!need) return []
    const supporters = String(values.V_SUPPORTUSERIDLIST).split(',').filter(Boolean).join(', ')
    return [
      [
        need.shelf.symbol,
        need.product.name,
        Number(values.V_QUANTITY),
        `Châm: ${values.V_PUTAWAYUSER}`,
        `Hỗ trợ: ${supporters}`,
      ],
    ]
  })
  return { title: 'Đã châm', columns: ['Kệ', 'Sản phẩm', 'Số lượng', 'Người châm', 'Người hỗ trợ'], rows }
}
