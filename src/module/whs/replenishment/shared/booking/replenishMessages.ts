import type { App } from '@/app/App'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import {
  bareUser,
  countedShelves,
  detail,
  message,
  moveType,
  param,
  shelfMove,
  type Parameter,
} from '@/module/whs/data/pushMessages'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { framed, type SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { productOf } from '../rows/suggestions'

/** As much of a row as its move names. */
export type MovedRow = Pick<
  SuggestionRow,
  'PRODUCTID' | 'PRODUCTNAME' | 'QUANTITY' | 'EXPIREDDATE' | 'FROMLOCATIONID' | 'TOLOCATIONID'
>
type Stores = Pick<SuggestionRow, 'FROMSTOREID' | 'TOSTOREID'>

export interface MoveTerms {
  user: string
  /** Who helps, framed by commas. */
  supporters: string
  /** Inventory status of the goods; 1 is new. */
  status: number
  /** A `moveType`. */
  actionType: number
}

/** What a screen sends beside the usual parameters of a move. */
interface MoveExtras {
  /** Absent: the shelf that the goods come from. */
  suggestedLocation?: number
  before?: Parameter[]
  after?: Parameter[]
  /** Data beside the procedure; absent where the server expects none. */
  additional?: Parameter[] | ''
}

/** The user refills with new goods, which is what most screens do. Without `helpers` the message has no list of them. */
export function refillTerms({ root }: App, helpers?: SupportUsers): MoveTerms {
  return {
    user: root.UserName,
    supporters: helpers ? framed(helpers.listUser) : '',
    status: 1,
    actionType: moveType.refill,
  }
}

/** The same for messages in which nobody who helps is an empty text, not a list of nobody. */
export function termsWithAny(app: App, helpers: SupportUsers): MoveTerms {
  return refillTerms(app, helpers.listUser.length > 0 ? helpers : undefined)
}

function moveParams(row: MovedRow, quantity: number, terms: MoveTerms, suggested = row.FROMLOCATIONID): Parameter[] {
  return shelfMove({
    V_EXPIREDDATE: row.EXPIREDDATE || null,
    V_PRODUCTID: productOf(row),
    V_QUANTITY: quantity,
    V_SUGGESTEDLOCATIONID: suggested,
    V_SUGGESTEDQUANTITY: row.QUANTITY,
    V_PUTAWAYUSER: bareUser(terms.user),
    V_FROMLOCATIONID: row.FROMLOCATIONID,
    v_TOLOCATIONID: row.TOLOCATIONID,
    V_ROOTPRODUCTID: productOf(row),
    V_INVENTORYSTATUSID: terms.status,
    V_SUPPORTUSERIDLIST: terms.supporters,
    V_ACTIONTYPE: terms.actionType,
    V_REASON: 0,
  })
}

export function actionOf(row: MovedRow): string {
  return `Châm sản phẩm ${row.PRODUCTNAME}(${productOf(row)})`
}

/** So much of a row goes from its reserve shelf to its pick shelf. */
export function moveDetail(row: MovedRow, quantity: number, terms: MoveTerms, extras: MoveExtras): WorkMessageDetail {
  const { before = [], after = [], additional } = extras
  const params = [...before, ...moveParams(row, quantity, terms, extras.suggestedLocation), ...after]
  return detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', actionOf(row), params, additional)
}

/** The same as a message of its own. */
export function putMessage(row: MovedRow, quantity: number, terms: MoveTerms, extras: MoveExtras): WorkMessage {
  return message('Châm hàng', [moveDetail(row, quantity, terms, extras)])
}

/** Additional parameters: between which stores the goods move. */
export function storesOf({ FROMSTOREID, TOSTOREID }: Stores): Parameter[] {
  return [param('FROMSTOREID', FROMSTOREID, 'Chuyển từ kho'), param('TOSTOREID', TOSTOREID, 'Chuyển đến kho')]
}

/** Additional parameters: what the move leaves on the reserve shelf. */
export function countBesideMove(row: MovedRow & Stores, count: number, terms: MoveTerms): Parameter[] {
  return [
    param('ACTION', 'ADDPRODUCT', 'Loại action'),
    ...storesOf(row),
    param('COUNTQUANTITY', count, 'số lượng kiểm kệ'),
    param('PUTAWAYUSER', terms.user, 'NV lấy hàng'),
    param('FROMLOCATIONID', row.FROMLOCATIONID, 'Từ vị trí'),
    param('PRODUCTID', productOf(row), 'Mã sản phẩm'),
    param('INVENTORYSTATUSID', terms.status, 'Trạng thái sản phẩm'),
    param('EXPIREDDATE', row.EXPIREDDATE || null, 'Hạn sử dụng'),
  ]
}

/** A count of the reserve shelf that moves nothing, whatever `quantity` says. Without a count it names no shelf. */
export function countMessage(
  row: MovedRow & Stores,
  quantity: number,
  count: number | undefined,
  terms: MoveTerms,
  suggestedLocation?: number,
): WorkMessage {
  const counted = countedShelves({
    ACTION: 'ADDPRODUCT',
    FROMSTOREID: row.FROMSTOREID,
    TOSTOREID: row.TOSTOREID,
    COUNTQUANTITY: count ?? 0,
    COUNTQUANTITYTOLOCATION: 0,
    PUTAWAYUSER: terms.user,
    FROMLOCATIONID: count === undefined ? 0 : row.FROMLOCATIONID,
    TOLOCATIONID: 0,
    PRODUCTID: productOf(row),
    INVENTORYSTATUSID: terms.status,
    EXPIREDDATE: row.EXPIREDDATE || null,
  })
  return message('Không thực thi STOREPROCEDURE', [
    detail('WHS.NONEEXCUTEPROCEDURE', actionOf(row), moveParams(row, quantity, terms, suggestedLocation), counted),
  ])
}
