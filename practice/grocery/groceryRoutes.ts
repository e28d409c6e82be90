/*
 * Answers the requests by which an online grocery order is suggested, given a basket, located,
 * weighed and checked for missing goods. The handlers work on the same order objects in
 * OnlineOrders, so what one stores is what later ones read. The basket has to be assigned before
 * weighings are sent, since they are accepted only under the basket that the order holds. The
 * check for missing goods changes nothing; handing the order to the call centre is a request of
 * its own.
 */
import type { Hono } from 'hono'
import { sum } from '@/lib/exact'
import type { PickedLine, Shortfall, WeighedPacks } from '@/module/whs/data/picking/operations/weighing'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf, pass } from '../operations'
import type { World } from '../World'
import { groceryLines } from './groceryLines'
import { OnlineOrders, type OnlineOrder } from './OnlineOrders'

/** From the next order to its weighings, its promotion and the call centre. */
export function groceryRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const online = world.use(OnlineOrders)
  const ok = { IsError: false }
  function orderOf(code: string): OnlineOrder {
    const order = online.find(code)
    if (!order) throw new Error(`Không tìm thấy đơn hàng ${code}`)
    return order
  }

  // Each waiting clash is used up by one request: with `clashes` at 2, two requests get the error
  // and the third gets an order.
  operationsOf<PickingProductFactory>(routes, 'record')('SuggestPickingSO', () => {
    if (online.clashes > 0) {
      online.clashes--
      return { IsError: true, Message: 'Lỗi gợi ý đơn hàng', MessageDetail: 'unique constraint violated' }
    }
    // With no next order the reply is a success with an empty list, not an error.
    const { next } = online
    const named = next && { SALEORDERID: next.code, REQUESTPICKUPID: next.request, PACKAGENUMBER: next.basket ?? '' }
    return { ...ok, Result: named ? [named] : [] }
  })
  answers('AssignPackageToSO', ({ strVoucherConcern, strPackageNumber }) => {
    const order = online.find(strVoucherConcern)
    // An unknown code is answered with `pass` here, whereas the handlers that use `orderOf` throw.
    if (!order) return pass
    if (!strPackageNumber) throw new Error('Vui lòng quét mã rổ')
    // A basket holds one order at a time. The order itself is left out of the search, so scanning
    // its own basket again succeeds.
    const other = online.orders.find((one) => one !== order && one.basket === strPackageNumber)
    if (other) throw new Error(`Rổ ${strPackageNumber} đang chứa đơn hàng ${other.code}`)
    order.basket = strPackageNumber
    return ok
  })
  answers('SuggestLocationGROVIOnLine', ({ strVoucherConcern }) => {
    const order = orderOf(strVoucherConcern)
    const lines = groceryLines(world, order)
    // An order without a single shelf to pick from is marked as out of stock, but the reply still
    // goes out with its empty list.
    if (lines.objLocation.length === 0) order.status = 'Hết tồn'
    return {
      ...ok,
      ...lines,
      isSOReduceQuantity: order.mayShrink,
      isPackageNow: order.isPackedAtOnce,
      intOutputLocationID: outputLocation,
      objOutputStore: { STOREID: world.warehouse.storeId, STORENAME: world.stores.get(world.warehouse.storeId)!.name },
      ConfigPercentScale: JSON.stringify({ LowerPercent: 70, UpperPercent: 150 }),
    }
  })

  answers('GetReScale', ({ weighingrequesttype, productid }) => ({
    ...ok,
    Data: orderOf(weighingrequesttype).weighings[productid] ?? [],
  }))
  function keepWeighings({ weighingrequesttype, productid, packagenumber, listWhsWeighing }: WeighedPacks) {
    const order = orderOf(weighingrequesttype)
    if (packagenumber !== order.basket) throw new Error(`Rổ ${packagenumber} không thuộc đơn hàng ${order.code}`)
    // The new list replaces the product's former one, so sending the same weighings twice doesn't
    // double them. Entries marked `isupdating` are dropped.
    order.weighings[productid] = listWhsWeighing.filter(({ isupdating }) => !isupdating)
    return ok
  }
  answers('FinishGetScale', keepWeighings)
  answers('FinishGetReScale', keepWeighings)

  answers('CheckAndCalculatorGROVIDebtSaleOrderDetailBySO', ({ strRequestPickupID, listAllocatedProductBO }) => ({
    ...ok,
    Data: shortfall(orderOf(strRequestPickupID), listAllocatedProductBO),
  }))
  answers('DebtGROVIOnlinePushSendCallCenterQueue', ({ strVoucherConcern }) => {
    orderOf(strVoucherConcern).status = 'Call Center'
    return ok
  })
}

function shortfall({ code, request, lines, hasPromotion }: OnlineOrder, picked: PickedLine[]): Shortfall {
  // Adds up the picked lines of each product. Of 3 requested, lines of 1 and 1 give 2, which is
  // short; 3 or more drops the product from the list. A product that was not picked counts as 0.
  const short = lines
    .map(({ product, requested }) => ({
      PRODUCTNAME: product.name,
      LOTID: product.packs[0]!.lot,
      QUANTITY: requested,
      DELIVERYQUANTITY: sum(picked, (line) => (line.PRODUCTID === product.id ? line.PICKEDQUANTITY : 0)),
    }))
    .filter(({ QUANTITY, DELIVERYQUANTITY }) => DELIVERYQUANTITY < QUANTITY)
  // Missing goods matter only to an order with a promotion. Without one the list stays empty,
  // however much is short.
  const fails = Boolean(hasPromotion) && short.length > 0
  const entry = { REQUESTPICKUPID: request, SALEORDERID: code, MESSAGEERROR: 'Mua 3 hộp được giảm 20%' }
  return {
    ISCALLCENTER: fails,
    ISDEBTPRODUCTPROMOTION: true,
    LISTMESSAGEDEBTGROVI: fails ? [{ ...entry, LISTMESSAGEDEBTDETAILGROVI: short }] : [],
  }
}
