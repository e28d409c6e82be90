/*
 * Writes the instructions for the three refill tools and adds the codes to scan and the stock
 * behind them. Each guide picks its needs from Refills and spreads the result of listings into
 * itself, so labels and tables follow the present stock. The steps are fixed text that names
 * shelves, products and areas directly. Whoever changes the goods in Refills must change these
 * steps as well.
 */
import { productCodes, shelfLabels, stockTable } from '../common/listings'
import type { Guide } from '../guide/Guide'
import type { World } from '../World'
import { countingStore, putOverride, Refills } from './Refills'
import type { Need } from './suggestionRows'

/** Labels, barcodes and stock of some needs, store by store. */
export function listings({ warehouse, stores }: World, needs: [storeId: number, needs: Need[]][]) {
  // Chosen by product, not by shelf, so it finds the reserve, the pick shelf and any other place
  // where the product lies. Each stock row comes once, even for biscuits, which three needs ask
  // for.
  const stockOf = (some: Need[]) => warehouse.stock.filter((row) => some.some(({ product }) => product === row.product))
  return {
    codes: needs.flatMap(([storeId, some]) => {
      // The shelves that hold the goods come first, then those to be filled. A shelf can come
      // twice: G01-01-01 is there for biscuits and again for candy.
      const shelves = [...stockOf(some).map(({ location }) => location), ...some.map(({ shelf }) => shelf)]
      const products = some.map(({ product }) => product)
      // The world must know every store that is passed in; there is no fallback for a missing one.
      const store = stores.get(storeId)!.name
      return [shelfLabels(`${store}: kệ`, shelves, storeId), productCodes(`${store}: sản phẩm`, products)]
    }),
    tables: [stockTable(stockOf(needs.flatMap(([, some]) => some)))],
  }
}

/** The single, multiple and task tools work off the same suggestions. */
export const sharedNeeds =
  '"Châm hàng", "Châm hàng nhiều sản phẩm" và "Châm hàng mới" dùng chung gợi ý: khu đã châm xong không hiện lại.'

/**
 * The only guide that covers all three stores. Spreading the map gives pairs of store and needs in
 * the order in which Refills set them, which is the form that listings takes.
 */
export function singleGuide(world: World): Guide {
  return {
    id: 'addproductlocation',
    family: 'Châm hàng',
    title: 'Châm hàng',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng" rồi nhấn "TẢI DỮ LIỆU CHÂM HÀNG".',
      'Chọn "Đồ hộp" rồi nhấn "ĐI CHÂM HÀNG". Có thể thêm `1002` làm người hỗ trợ.',
      'Scan kệ dự trữ `G01-01-02/1488`, sản phẩm, rồi kệ châm `FB01-01-01/1488`. Kiểm số lượng và nhấn "Xác nhận".',
      'Mất mạng vẫn châm tiếp được theo danh sách đã tải.',
      `Đăng nhập bằng \`1301\` và chọn kho ${countingStore}: ở đó phải nhập thêm số lượng còn lại trên kệ dự trữ.`,
      `Đăng nhập và chọn kho ${putOverride.store}: ở đó có thể scan \`CC-100\` thay cho kệ châm. Việc đó sẽ hiện lại cho đến khi kệ dự trữ hết hàng.`,
      sharedNeeds,
    ],
    ...listings(world, [...world.use(Refills).needs]),
  }
}

/**
 * Limited to the main store. Its example relies on biscuits and candy sharing G01-01-01: one pick
 * of 30 biscuits serves three shelves of 10, and the candy then needs no second scan of the shelf.
 */
export function multipleGuide(world: World): Guide {
  const { storeId } = world.warehouse
  return {
    id: 'addproductlocationmultiple',
    family: 'Châm hàng',
    title: 'Châm hàng nhiều sản phẩm',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng nhiều sản phẩm" rồi nhấn "TẢI DỮ LIỆU CHÂM HÀNG".',
      'Chọn "Bánh kẹo" rồi nhấn "ĐI CHÂM HÀNG".',
      'Lấy hàng: scan kệ dự trữ `G01-01-01/1488`, scan sản phẩm, nhấn "Xác nhận". Bánh quy được lấy một lần cho ba kệ.',
      'Kẹo dừa ở cùng kệ: chỉ scan sản phẩm rồi nhấn "Xác nhận".',
      'Nhấn "BẮT ĐẦU CHÂM". Ở mỗi kệ: scan kệ, scan sản phẩm, nhấn "Xác nhận".',
      'Nếu tắt ứng dụng giữa chừng, mở lại, nhấn "Tiếp tục" rồi "BẮT ĐẦU CHÂM".',
      sharedNeeds,
    ],
    ...listings(world, [[storeId, world.use(Refills).needs.get(storeId)!]]),
  }
}

/**
 * Uses lightNeeds, which are not in the map by store, so the main store's number is paired with
 * them here. The second floor of the example is the chili on FL01-02-01, the one light shelf with
 * -02- in its symbol.
 */
export function lightGuide(world: World): Guide {
  return {
    id: 'addproductlocationlight',
    family: 'Châm hàng',
    title: 'Châm hàng kệ đèn',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Châm hàng kệ đèn", nhấn "BẮT ĐẦU CHÂM HÀNG" rồi chọn "Tầng 1".',
      'Lấy hàng: chọn 3 số cuối của mã vạch đơn vị lẻ (có ở dưới). Trà túi lọc không có mã vạch: nhấn "XÁC NHẬN LẤY HÀNG".',
      'Châm hàng: chọn chữ của kệ (có ở dưới). Kệ FL-DEM không có chữ: nhấn "XÁC NHẬN CHÂM HÀNG".',
      'Ở "Tầng 2", nhấn "BỎ QUA SẢN PHẨM NÀY", nhập số lượng có trên kệ dự trữ rồi nhấn "XÁC NHẬN KIỂM KỆ".',
      'Đếm được 0 thì sản phẩm được bỏ qua. Nếu kệ còn hàng, lấy tiếp: số lượng đề xuất không nhiều hơn số đã đếm.',
    ],
    ...listings(world, [[world.warehouse.storeId, world.use(Refills).lightNeeds]]),
  }
}
