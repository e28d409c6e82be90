import { exact } from '@/lib/exact'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { PackageDetail } from '@/module/whs/data/picking/records'
import { bareUser, detail, message, moveType, param, standbyMove } from '@/module/whs/data/pushMessages'

export interface StandbyTerms {
  /** The orders' output location, and where the goods wait for the truck. */
  from: number
  to: number
  userName: string
  /** The stock move names the user as a text, also when it is a staff number. */
  userAsText?: boolean
  /** User names of the helpers, framed by commas; empty without any. */
  supporters: string
  /**
   * What goes along with a row. package: its whole package, and the row's quantity counts as it is. packageDetail: only
   * its own place in the package, and the quantity counts in base units.
   */
  moves: 'package' | 'packageDetail'
}

/** One message for each row: its goods, then its package, go to where they wait for the truck. */
export function standbyMessages(rows: PackageDetail[], terms: StandbyTerms): WorkMessage[] {
  return rows.map((row) =>
    message('Chuyển sản phẩm ra vị trí chờ xe', [goodsMoved(row, terms), packageMoved(row, terms)]),
  )
}

/** The server frees the green boxes that were scanned for an order and got no goods. */
export function boxResetMessage(order: string, userName: string): WorkMessage {
  // An order's code travels like a user's name: as a number where it is one.
  const step = detail('WHS.WHS_PACKAGE_STATUS_RS', `Mã lệnh chia: ${order} - User: ${userName}`, [
    param('I_VOUCHERCONCERN', bareUser(order), 'Mã lệnh chia'),
    param('I_USERNAME', bareUser(userName), 'Mã user'),
  ])
  return message('Reset lại thùng đã quét nhưng không sử dụng', [step])
}

/** Not by `readList`: a list may hold null for no date, and a text be the date itself. */
function firstExpiry({ ExpiredDate: dates }: PackageDetail): string | null {
  if (typeof dates !== 'string') return dates?.[0] ?? null
  return /^(\[|null$)/.test(dates) ? (JSON.parse(dates)?.[0] ?? null) : dates || null
}

function goodsMoved(row: PackageDetail, terms: StandbyTerms): WorkMessageDetail {
  const { from, to, userName, userAsText, supporters, moves } = terms
  const quantity = moves === 'package' ? row.Quantity : exact(row.Quantity * (row.ExchangeQuantity || 0))
  const move = standbyMove({
    V_VOUCHERCONCERN: row.DevisionCode,
    V_PRODUCTID: row.ExchangeProductID,
    V_QUANTITY: quantity,
    V_SUGGESTEDLOCATIONID: to,
    V_SUGGESTEDQUANTITY: quantity,
    V_EXPIREDDATE: firstExpiry(row),
    V_PUTAWAYUSER: userAsText ? userName : bareUser(userName),
    V_FROMLOCATIONID: from,
    v_TOLOCATIONID: to,
    V_ROOTPRODUCTID: row.RootProductID,
    V_INVENTORYSTATUSID: row.InventoryStatusID,
    V_SUPPORTUSERIDLIST: supporters,
    V_ACTIONTYPE: moveType.toStandby,
    V_REASON: 0,
  })
  const action = `Đưa sản phẩm ra vị trí chờ ${row.ProductID} (${row.DevisionCode})`
  return detail('WHS.WHS_PAPRODUCT_CHANGELOCATION', action, move)
}

function packageMoved(row: PackageDetail, { to, userName, moves }: StandbyTerms): WorkMessageDetail {
  const action = `Cập nhật location của thùng xanh: ${row.PackageID} - locationid: ${to}`
  const id = param('I_PACKAGEID', row.PackageID, 'Mã kiện')
  const location = param('I_LOCATIONID', to, 'Mã location')
  if (moves === 'package') return detail('WHS.WHS_PACKAGE_UPDLOCATIONID', action, [id, location])
  return detail('WHS.WHS_PACKAGEDETAIL_MOVETOLINE', action, [
    id,
    param('I_PACKAGEDETAILID', row.PackageDetailID, 'Mã kiện'),
    location,
    param('I_USERNAME', userName, 'Mã nhân viên'),
  ])
}
