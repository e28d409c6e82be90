/*
 * Connects the regrouping work to the requests and bookings of the app. The routes only read: they
 * list the areas and the rows that are open now. The bookings write: they correct counts, mark
 * processes as reported and note where a unit lies, and the next read shows the result. Routes,
 * bookings and guide all work on the Regrouping that they get from the world, so they must not
 * build one of their own.
 */
import type { GroupShelfAndDivideGoodsFactory } from '@/module/whs/data/replenishment/GroupShelfAndDivideGoodsFactory'
import type { StockCountRow } from '@/module/whs/replenishment/grouping/groupingMessages'
import { productCodes, shelfLabels, stockTable } from '../common/listings'
import type { Guide } from '../guide/Guide'
import { operationsOf } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'
import { Regrouping } from './Regrouping'
import { refillTool } from './replenishment'

/**
 * Moves of other kinds come through the same procedure; only those with this action type change
 * the places of the units.
 */
const regroupingMove = 31

/** The goods of a shelf go to the shelves that the server has chosen. */
export const grouping: PracticeArea = {
  prepare: (world) => world.use(Regrouping),
  routes(routes, world) {
    const work = world.use(Regrouping)
    const answers = operationsOf<GroupShelfAndDivideGoodsFactory>(routes)
    // The store comes as text. Anything that isn't a single number becomes NaN, matches no store
    // and gives an empty list. The list itself is sent as JSON text inside the answer.
    answers('WHSGetLocationByStore', ({ strStoreIDs }) => ({
      IsError: false,
      Data: JSON.stringify(work.areas(Number(strStoreIDs))),
    }))
    // There is one area to regroup, so any other id gets an empty list. The rows go under t here,
    // not under Data as above.
    answers('GetRequestStockGroupOrDelivery', ({ listParentLocationID }) => ({
      IsError: false,
      t: JSON.stringify(listParentLocationID === work.area.id ? work.rows() : []),
    }))
  },
  books(world) {
    const work = world.use(Regrouping)
    return {
      'WHS.NONEEXCUTEPROCEDURE': ({ ACTION, PARAM }) => {
        // The procedure also serves the counts of the reserve shelves, which have another ACTION
        // and are booked in shelfCounts.
        if (ACTION !== 'STOCKCOUNTPRODUCT') return
        const rows: StockCountRow[] = JSON.parse(String(PARAM)).listPutAwayProductDetailBO
        // The rows are booked one by one. If one throws, those after it are not reached.
        for (const row of rows) work.count(row)
      },
      'WHS.REQUESTSTOCK_PROCESS_UPD': ({ I_REQUESTSTOCKPROCESSID, I_CONFIRMQUANTITY }) => {
        const process = work.processes.find(({ id }) => id === I_REQUESTSTOCKPROCESSID)
        // Any reported number closes the process, 0 included, because open work is recognised by
        // confirmed being undefined. An unknown id is passed over. No stock moves here.
        if (process) process.confirmed = Number(I_CONFIRMQUANTITY)
      },
      'WHS.WHS_PAPRODUCT_CHANGELOCATION': ({ V_ACTIONTYPE, V_IMEI, V_FROMLOCATIONID, v_TOLOCATIONID }) => {
        // Goods without an IMEI have no entry in the map, so moveUnit would throw for them. The
        // ids are made numbers because the places are compared strictly.
        if (V_ACTIONTYPE === regroupingMove && V_IMEI)
          work.moveUnit(String(V_IMEI), Number(V_FROMLOCATIONID), Number(v_TOLOCATIONID))
      },
    }
  },
  warehouseMenu: [refillTool(134, 'Gộp kệ/Rải hàng', 'groupshelfanddividegoods')],
  guides: (world) => [guide(world)],
}

/**
 * Shows the state at the time of the call. The table lists finished processes too, unlike the rows
 * sent to the app, and a reported 0 stays visible while unreported work gets an empty cell.
 */
function guide(world: World): Guide {
  const { warehouse } = world
  const { area, processes, imeis } = world.use(Regrouping)
  // Each unit must lie on a shelf that the warehouse knows, or reading the symbol throws.
  const symbolOf = (place: number) => warehouse.locations.find(({ id }) => id === place)!.symbol
  return {
    id: 'groupshelfanddividegoods',
    family: 'Châm hàng',
    title: 'Gộp kệ/Rải hàng',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, mở "Gộp kệ/Rải hàng" rồi nhấn "BẮT ĐẦU GỘP KỆ/RẢI HÀNG".',
      'Chọn "Khu gộp kệ", nhấn "ĐI GỘP KÊ/RẢI HÀNG" rồi chọn chữ của kệ (có ở dưới).',
      'Scan từng sản phẩm trên kệ. Nếu thực tế khác, tick sản phẩm rồi sửa số lượng, hoặc scan IMEI bị thiếu hay dư.',
      'Nhấn "Bắt đầu xếp lên kệ". Với mỗi sản phẩm: nhấn "Châm vào vị trí", chọn chữ của kệ, nhấn "Xác nhận châm hàng".',
      'Chọn lại "Khu gộp kệ" để làm kệ thứ hai, GKTAM. Kệ này không có chữ: chọn ô trống.',
    ],
    codes: [
      shelfLabels(
        'Kệ',
        processes.flatMap(({ stock, to }) => [stock.location, to]),
        warehouse.storeId,
      ),
      productCodes(
        'Sản phẩm',
        processes.map(({ stock }) => stock.product),
      ),
      { title: 'IMEI', codes: [...imeis].map(([code, place]) => ({ code, note: symbolOf(place) })) },
    ],
    tables: [
      {
        title: 'Việc gộp kệ',
        columns: ['Sản phẩm', 'Đến kệ', 'Cần chuyển', 'Đã báo'],
        rows: processes.map(({ stock, to, quantity, confirmed }) => [
          stock.product.name,
          to.symbol,
          quantity,
          confirmed ?? '',
        ]),
      },
      stockTable(warehouse.stock.filter(({ location }) => location.area === area)),
    ],
  }
}
