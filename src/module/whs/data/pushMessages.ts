import { newGuid } from '@/lib/newGuid'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'

/** Server procedures that a queued message may run, with the way in which each is called. */
const procedures = {
  'WHS.WHS_PAPRODUCT_CHANGELOCATION': plain(),
  'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO': plain(),
  /** None: the server carries out the action that the additional parameters name first. */
  'WHS.NONEEXCUTEPROCEDURE': plain(),
  'WHS.WHS_FEEDBACK_TYPE_INS': { EXEC_TYPE: 0, PARAM_OUT: 'O_RESULT' },
  'WHS.WHS_PACKAGE_ADD': plain(),
  'WHS.LOGISTIC_QUEUEDETAIL_INSERT': plain(),
  'WHS.LOGISTIC_QUEUE_INSERT': plain(),
  'WHS.REQUESTSTOCK_PROCESS_UPD': plain(),
  'WHS.WHS_PICKING_UPSTATUS': plain(),
  'WHS.WHS_PICKINGDETAIL_PICKUPD': plain(),
  'WHS.WHS_PICKING_PACKAGE_ADD': plain(),
  'WHS.WHS_PACKAGE_UPDLOCATIONID': plain(),
  'WHS.WHS_PACKAGEDETAIL_MOVETOLINE': plain(),
  'WHS.WHS_PACKAGE_STATUS_RS': plain(),
  'WHS.WHS_APODD_UPDPKD_SO': plain(),
  'WHS.WHS_APODD_UPDEXTRA': plain(),
}
export type Procedure = keyof typeof procedures

function plain() {
  return { EXEC_TYPE: 1, PARAM_OUT: '' }
}

/** A text, a number, or null for "the row has none". */
export type Value = string | number | null

export interface Parameter {
  name: string
  value: Value
  /** What the value is, for the people who read the queue. */
  notes: string
}

export function param(name: string, value: Value | undefined, notes: string): Parameter {
  return { name, value: value ?? null, notes }
}

/** Staff numbers travel as numbers; any other user name stays a text. */
export function bareUser(name: string): Value {
  return String(Number(name)) === name && Number.isSafeInteger(Number(name)) ? Number(name) : name
}

/** One server procedure of a message. `additional` is data for the server beside the procedure; "" where the server expects an empty text. */
export function detail(
  procedure: Procedure,
  action: string,
  params: Parameter[],
  additional?: Parameter[] | '',
): WorkMessageDetail {
  return {
    ID: newGuid(),
    ACTION: action,
    STORENAME: procedure,
    PARAM: JSON.stringify(params),
    ...procedures[procedure],
    EXEC_MESSAGE: '',
    ...(additional !== undefined && { ADDITIONALPARAM: additional && JSON.stringify(additional) }),
  }
}

/** One business action. Work that may be queued a second time passes the same `id` again, so that the server books it once. */
export function message(action: string, details: WorkMessageDetail[], id = newGuid()): WorkMessage {
  return { message: { ID: id, ACTION: action, MODULE: 'WHS' }, messagedetail: details }
}

/** The parameters by name, for each step of the messages that runs this procedure. */
export function valuesOf(messages: WorkMessage[], procedure: Procedure): Record<string, Value>[] {
  return messages
    .flatMap(({ messagedetail }) => messagedetail.filter(({ STORENAME }) => STORENAME === procedure))
    .map(({ PARAM }) => Object.fromEntries((JSON.parse(PARAM) as Parameter[]).map(({ name, value }) => [name, value])))
}

/** Parameters that several screens send: their names in the order that the server expects, each with its notes. */
function inOrder<Name extends string>(notes: Record<Name, string>) {
  return (values: Record<Name, Value>): Parameter[] =>
    (Object.keys(notes) as Name[]).map((name) => param(name, values[name], notes[name]))
}

/** `V_ACTIONTYPE`: what a move is for. */
export const moveType = {
  pick: 2,
  /** Under a picking code: of several orders at once. */
  pickUnderCode: 9,
  /** Only on the odd-and-even screen: the one for full cartons sends `pickUnderCode`. */
  pickCartonUnderCode: 41,
  /** Picked goods go on to where they wait for the truck. */
  toStandby: 11,
  /** Also what counts a shelf to 0 during a pick. */
  refill: 8,
  regroup: 31,
  palletReturn: 44,
}

const moveNotes = {
  V_PUTAWAYUSER: 'NV lấy hàng',
  V_FROMLOCATIONID: 'Từ vị trí',
  v_TOLOCATIONID: 'Đến vị trí',
  V_ROOTPRODUCTID: 'Mã sản phẩm gốc',
  V_INVENTORYSTATUSID: 'Trạng thái sản phẩm',
  V_SUPPORTUSERIDLIST: 'DSNV hỗ trợ',
  V_ACTIONTYPE: 'Loại lấy hàng',
  V_REASON: 'Lý do xuất',
}

const orderMoveNotes = {
  V_VOUCHERCONCERN: 'Mã đơn hàng',
  V_PRODUCTID: 'Mã sản phẩm',
  V_QUANTITY: 'Tồn kho',
  V_SUGGESTEDLOCATIONID: 'Vị trí đề xuất',
  V_SUGGESTEDQUANTITY: 'Số lượng đề xuất',
  V_EXPIREDDATE: 'Hạn sử dụng',
  ...moveNotes,
}

/** "WHS.WHS_PAPRODUCT_CHANGELOCATION" for an order: goods picked from a shelf. */
export const pickMove = inOrder(orderMoveNotes)

/** The same for picked goods that go on to where they wait for the truck. */
export const standbyMove = inOrder({ ...orderMoveNotes, V_ACTIONTYPE: 'Loại đưa sản phẩm ra vị trí chờ xe' })

/** "WHS.WHS_PAPRODUCT_CHANGELOCATION" between shelves: replenishment, merges, returns. */
export const shelfMove = inOrder({
  V_EXPIREDDATE: 'Hạn sử dụng',
  V_PRODUCTID: 'Mã sản phẩm',
  V_QUANTITY: 'Số lượng vừa châm',
  V_SUGGESTEDLOCATIONID: 'Vị trí đề xuất',
  V_SUGGESTEDQUANTITY: 'Số lượng đề xuất',
  ...moveNotes,
})

/** Closes a move whose packages and packing unit matter. */
export const movedUnit = inOrder({
  v_FROMPACKAGENUMBER: 'Mã kiện từ',
  v_TOPACKAGENUMBER: 'Mã kiện đến',
  v_REALPRODUCTID: 'Mã sản phẩm lấy',
  v_REALQUANTITY: 'số lượng lấy',
})

/** "WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO": what was picked of an order line, in the line's own unit. */
export const pickedQuantity = inOrder({
  V_VOUCHERCONCERN: 'Mã đơn hàng',
  V_PRODUCTID: 'Mã sản phẩm',
  V_PICKEDQUANTITY: 'Số lượng lấy',
  V_PICKEDUSER: 'NV lấy hàng',
  V_INVENTORYSTATUSID: 'Trạng thái sản phẩm',
})

/** "WHS.WHS_PACKAGE_ADD": goods that went into a package or green box. */
export const packageLine = inOrder({
  I_PACKAGENUMBER: 'Mã kiện',
  I_VOUCHERCONCERN: 'Mã đơn hàng',
  I_PACKAGETYPE: 'Loại kiện',
  I_CREATEDUSER: 'nhân viên thao tác',
  I_PRODUCTID: 'mã sản phẩm',
  I_QUANTITYUNITID: 'đơn vị',
  I_QUANTITY: 'số lượng',
  I_ROOTPRODUCTID: 'mã sản phẩm cơ sở',
  I_EXCHANGEQUANTITY: 'số lượng quy đổi',
  I_INVENTORYSTATUSID: 'Trạng thái sản phẩm',
})

/** "WHS.REQUESTSTOCK_PROCESS_UPD": how much of what the server asked for was moved. */
export const processUpdate = inOrder({
  I_REQUESTSTOCKPROCESSID: 'Mã tiến trình xử lý châm hàng',
  I_CONFIRMQUANTITY: 'Số lượng thực châm',
})

/** Additional parameters of a count: "ADDPRODUCT" names a reserve shelf as "from", "STOCKCOUNT" a pick shelf as "to". */
export const countedShelves = inOrder({
  ACTION: 'Loại action',
  FROMSTOREID: 'Chuyển từ kho',
  TOSTOREID: 'Chuyển đến kho',
  COUNTQUANTITY: 'số lượng kiểm kê kệ châm',
  COUNTQUANTITYTOLOCATION: 'số lượng kiểm kê kệ chia',
  PUTAWAYUSER: 'NV lấy hàng',
  FROMLOCATIONID: 'Vị trí kệ châm',
  TOLOCATIONID: 'Vị trí kệ chia',
  PRODUCTID: 'Mã sản phẩm',
  INVENTORYSTATUSID: 'Trạng thái sản phẩm',
  EXPIREDDATE: 'Hạn sử dụng',
})
