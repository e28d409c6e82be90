/*
 * Turns one pick of a task into work messages for the queue. `taskMessages` maps the shares to
 * messages one to one, so orders that got 0 are told to the server as well. A message begins with
 * the movement off the shelf, followed by the extra amount where it applies and the count for the
 * order; the first message may also count the shelf to 0. `emptyShelfMessage` serves the case
 * without a movement. Both take the user from `pickerOf`, so the name is written the same way in
 * either.
 */
import type { App } from '@/app/App'
import { exact } from '@/lib/exact'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { bareUser, detail, message, movedUnit, moveType, param, type Value } from '@/module/whs/data/pushMessages'
import { countedToZero } from '../../../shared/reasons/countedToZero'
import { countedForOrder, orderOf, takenFromShelf } from '../../../shared/run/pickDetails'
import { pickAction } from '../../wholesaleTexts'
import { isLooseByLight, type CodeKind } from '../codeKind'
import type { TaskShare } from './overPick'
import type { TaskLine } from './tasks'

interface TaskPick {
  shares: TaskShare[]
  kind: CodeKind
  toLocation: number
  /** The shelf is empty now: the first message counts it to 0. */
  isstockcount: boolean
}

/** One message for each line of the task, also for those that got nothing. */
export function taskMessages(app: App, { shares, kind, toLocation, isstockcount }: TaskPick): WorkMessage[] {
  const picker = pickerOf(app)
  return shares.map((part, index) => {
    const { ExchangeQuantity, ExchangeProductID, MaxExchangedQuantity, ExtraQuantity } = part.line
    const moved = exact(part.share * ExchangeQuantity)
    // With a carton of 24, a move of 24 or 48 is typed as a carton pick and one of 23 isn't. A
    // size of 0 or 1 means no cartons; without the first test a share of 0 would pass 0 >= 0.
    const isCarton = MaxExchangedQuantity > 1 && moved >= MaxExchangedQuantity
    const terms = {
      ...picker,
      toLocation,
      actionType: isCarton ? moveType.pickCartonUnderCode : moveType.pickUnderCode,
    }
    const unit = movedUnit({
      v_FROMPACKAGENUMBER: null,
      v_TOPACKAGENUMBER: null,
      v_REALPRODUCTID: ExchangeProductID,
      v_REALQUANTITY: moved,
    })
    // An `ExtraQuantity` of 0 still gets its detail, as only undefined means that no such count is
    // kept. The shelf is shared by the lines, so its count to 0 goes into the message with index 0
    // and isn't repeated.
    return message(pickAction, [
      takenFromShelf(part, terms, unit),
      ...(ExtraQuantity !== undefined && isLooseByLight(kind) ? [extraForOrder(part, picker.user)] : []),
      countedForOrder(part, picker.user, [], 'WHS.WHS_APODD_UPDPKD_SO'),
      ...(isstockcount && index === 0 ? [countedToZero(app, part, picker)] : []),
    ])
  })
}

/** Nothing could be taken: the line's shelf is only counted to 0. */
export function emptyShelfMessage(app: App, line: TaskLine): WorkMessage {
  const count = countedToZero(app, { line, share: line.InstockQuantity }, pickerOf(app))
  return message('Không thực thi STOREPROCEDURE', [count])
}

function pickerOf({ root }: App) {
  return { user: bareUser(root.UserName), supporters: '' }
}

/**
 * The amounts sent are those of the share, while `taskMessages` looks at the line's own
 * `ExtraQuantity` to decide whether to send them.
 */
function extraForOrder({ line, ExtraQuantity, ExecExtraCount }: TaskShare, user: Value): WorkMessageDetail {
  const action = `Cập nhật số lượng chia thêm cho sản phẩm ${line.ProductID} (${orderOf(line)})`
  return detail('WHS.WHS_APODD_UPDEXTRA', action, [
    param('V_VOUCHERCONCERN', orderOf(line), 'Mã đơn hàng'),
    param('V_PRODUCTID', line.ProductID, 'Mã sản phẩm'),
    param('V_EXTRAQUANTITY', ExtraQuantity, 'Số lượng chia thêm'),
    param('V_EXTRAUSER', user, 'NV lấy hàng'),
    param('V_INVENTORYSTATUSID', line.InventoryStatusID, 'Trạng thái sản phẩm'),
    param('V_EXECEXTRACOUNT', ExecExtraCount, 'Số lượng lấy vượt quá số lượng yêu cầu!'),
  ])
}
