/*
 * Translates an order's lines into the messages that CompeltePickToBasket pushes. linesToBook
 * selects the lines, and the details of each are flattened into one list, so that the message with
 * the picks comes before the one from markPicked.
 */
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { packageType } from '@/module/whs/data/picking/records'
import { detail, message, param } from '@/module/whs/data/pushMessages'
import { countedForOrder, orderOf, putIntoPackages, takenFromShelf, type PickTerms } from '../../shared/run/pickDetails'
import type { GroceryOrder } from '../GroceryOrder'
import { basketUnit, linesToBook, takeOf } from './basketLines'

/** All picks of the basket in one message, then one that marks the order as picked. */
export function basketMessages(order: GroceryOrder, terms: PickTerms, userName: string): WorkMessage[] {
  // Where quantities may be reduced, a line lowered to 0 is still booked, with a share of 0;
  // otherwise it is left out.
  const picks = linesToBook(order.lstRequestProduct, order.isSOReduceQuantity).flatMap((line) => {
    // With 8 requested, 4 picked before and a Quantity of 5, share is 4 while suggested stays 5.
    const part = { line, share: takeOf(line), suggested: line.Quantity }
    const inBasket = {
      BOXID: order.PackageNumberID,
      BOXTYPE: packageType.greenBox,
      ROOTPRODUCTID: line.ProductID,
      caption: orderOf(line),
    }
    return [
      takenFromShelf(part, terms),
      countedForOrder(part, terms.user),
      ...putIntoPackages([{ ...basketUnit(line), ...inBasket }], line, userName),
    ]
  })
  if (picks.length > 0) return [message('Lấy hàng lẻ grovi online 2020 v1', picks), markPicked(order, userName)]
  // Without picks the mark goes alone, and only if the lines were fully picked before.
  return order.IsFinished ? [markPicked(order, userName)] : []
}

/**
 * An empty RequestPickupID is sent as two quote characters, and code then falls back to
 * SaleOrderID.
 */
function markPicked({ code, SaleOrderID, RequestPickupID }: GroceryOrder, userName: string): WorkMessage {
  return message(`Cập nhật đã lấy hàng xong cho đơn [${code}] nhân viên [${userName}]`, [
    detail('WHS.WHS_PICKING_UPSTATUS', `Update da lay hang xong (${code})`, [
      param('V_VOUCHERCONCERN', SaleOrderID, 'Mã đơn hàng'),
      param('V_REQUESTPICKUPID', RequestPickupID || "''", 'Mã yêu cầu lấy hàng rp'),
      param('V_PICKEDUSER', userName, 'User lay hang'),
      param('V_STATUSID', 2, 'Trang thai da lay xong'),
    ]),
  ])
}
