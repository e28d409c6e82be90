/*
 * Takes letter orders from picked goods to a waiting line. The first answer tells the phone which
 * store rules apply, the warnings hold back over-picks until a supervisor's approval is stored,
 * and the output answer lists the goods with a suggested line, after which a voucher is created
 * and its papers are fetched. Rules, approvals and pallets live in Dispatch, and handlers decline
 * with pass what is not theirs.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import { Packages } from '../greenBoxPicking/Packages'
import { WaitingLines } from '../greenBoxPicking/WaitingLines'
import { LetterGoods } from '../letterPicking/LetterGoods'
import { letterAreas } from '../letterPicking/letterOrderRoutes'
import { logistics, operationsOf, pass } from '../operations'
import { createVoucher, Output, outputLines, papersOf } from '../picking/output'
import { upToDate } from '../picking/pickingRoutes'
import type { World } from '../World'
import { Dispatch, specialOrders, type DispatchRule } from './Dispatch'

/** From picked goods to a waiting line: the store's rules, over-picks, lines and vouchers. */
export function lineRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const { orderFacts } = world.use(LetterGoods)
  const dispatch = world.use(Dispatch)
  const { rules, main, sub } = dispatch
  const { awaitingMove } = world.use(Packages)
  // Used at the start of picking and again at output, so that both answers give an order the same
  // type.
  const orderType = (order: string) => (order === specialOrders.storeChange ? 15 : 1)

  answers('GetAllocatedProductGroupByParentLocationv1', ({ strVoucherConcern: order, strPackageNumber }, session) => {
    if (!orderFacts.has(order)) return pass
    // The phone gets lists of users as text between commas, where -1 stands for everyone; `,,`
    // therefore names nobody.
    const everyoneIf = (rule: DispatchRule) => (rules.has(rule) ? ',-1,' : ',,')
    // The queue list is the reverse of its rule: it names all stores when the phone does not move
    // goods. IsMoveToLine is true only for a pallet standing somewhere other than packing; an
    // unknown or unplaced pallet has an undefined place, which equals the first value compared,
    // and gives false.
    return {
      ...letterAreas(world, order, session),
      OrderTypeID: orderType(order),
      isPrintPalletCode: rules.has('pallets'),
      IsScanSubLine: rules.has('subLines'),
      strQCPalletStoreIDs: ',-1,',
      strQCPalletUsers: everyoneIf('alwaysQC'),
      strQCPalleConfirmtUsers: everyoneIf('confirmsQC'),
      strMoveToLineQueueSTOREIDs: rules.has('phoneMoves') ? ',,' : ',-1,',
      IsMoveToLine: [undefined, dispatch.packing].every(
        (place) => dispatch.pallet(strPackageNumber, order)?.place !== place,
      ),
    }
  })

  answers('GetWHSSyncWarning', ({ strVoucherConcern: order }) => {
    const picks = world.received.booked('WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO')
    const Data = find(world.orders, order)[0]!.lines.flatMap(({ product, picked, requested }, index) => {
      // The first line of the over-picked order counts as cut by one: 2 requested makes 1 wanted,
      // so 2 picked gives a warning.
      const wanted = requested - Number(order === specialOrders.overPicked && index === 0)
      // The latest booked pick of the product lends the warning its id. Approval is stored under
      // that id, so a further pick of the same product raises the warning anew.
      const pick = picks.findLast(
        ({ values }) => values.V_VOUCHERCONCERN === order && values.V_PRODUCTID === product.id,
      )
      const TRANID = pick?.message.messagePush.ID
      // Without a booked pick there is no id to approve, so the line is left out.
      if (picked <= wanted || !TRANID || dispatch.approvals.has(TRANID)) return []
      return { TRANID, EXCEPTION_MESSAGE: `${product.name}: đã lấy ${picked}, lớn hơn số lượng yêu cầu ${wanted}` }
    })
    return { IsError: false, Data }
  })
  answers('InsertWHSSyncWarning', ({ listParamFeedbackBO }) => {
    // Here voucherconcern carries the TRANID of a warning, not an order code; the warning check
    // looks it up under the same key.
    for (const { voucherconcern, content } of listParamFeedbackBO) dispatch.approvals.set(voucherconcern, content)
    return { IsError: false }
  })

  answers('GetOutputProducts2', ({ strVoucherConcern: order, strUsername, intParentLocationID }) => {
    // Declined while this user still has messages waiting, because picked quantities change only
    // when those are booked.
    if (!orderFacts.has(order) || world.received.waitingOf(strUsername).length > 0) return pass
    const orders = find(world.orders, order)
    const usual = world.use(WaitingLines).suggest(orders[0]!)
    // Later spreads win. An opening store keeps its usual line and others get the main one; the
    // two-floor order overrides both, with LocationID 0 and a choice of areas while the area is 0,
    // then with the main line and a list of both floors.
    const SuggestLine = {
      ...usual,
      ...(!usual.IsOpeningStore && { LocationID: main.id, LocationSymbol: main.symbol, GateSymbol: '3' }),
      ...(order === specialOrders.twoFloors && dispatch.suggestOnFloors(intParentLocationID)),
    }
    // Nothing is listed before the area is chosen.
    const listed = SuggestLine.IsChoseParentLocation ? [] : orders
    const ListPackage = world.use(Packages).waiting(listed)
    const traceid = crypto.randomUUID()
    return { IsError: false, ...outputLines(listed), ListPackage, SuggestLine, OrderTypeID: orderType(order), traceid }
  })
  logistics<{ strLocationSymbol: string }>(routes, 'GetLocationBySymbolAppOffline', 'text', ({ strLocationSymbol }) =>
    strLocationSymbol === sub.symbol
      ? { IsError: false, Data: JSON.stringify([{ LOCATIONID: sub.id, ZONETYPE: 8 }]) }
      : pass,
  )
  answers('LineInsert', ({ strLocationSymbol }) =>
    strLocationSymbol === sub.symbol ? { IsError: false, LocationID: sub.id } : pass,
  )
  answers('UpdateVoucherConcernLine', () => ({ IsError: false }))
  answers('GetInfoStoreChangeOrderDetail', () => ({ IsError: false }))

  answers('CreateOutputVoucher', (request) => {
    const { strUsername, strLocationSymbol, listOutputProduct: lines, lstPackageDetail = [], ToLocationID } = request
    // A box that leaves by itself names no place.
    const isBox = strLocationSymbol === ''
    // Handled here are a box that leaves by itself, or goods that the phone moves, which need a
    // ToLocationID and the rule switched on. The order code is read from the first line, so the
    // list must not be empty.
    if (!orderFacts.has(lines[0]!.DevisionCode) || !(isBox || (ToLocationID && rules.has('phoneMoves')))) return pass
    upToDate(world, strUsername)
    const place = isBox ? main.symbol : strLocationSymbol
    const { code } = createVoucher(world, strUsername, place, lines, isBox ? 'server' : 'phone')
    // Done after the voucher, so that a voucher that throws leaves no box marked as awaiting its
    // move.
    for (const { PackageDetailID } of lstPackageDetail) awaitingMove.add(PackageDetailID)
    return { IsError: false, DevisionCode: code }
  })
  answers('GetInfoPrinterYRMO', ({ strOutputVoucher }) => {
    const voucher = world.use(Output).vouchers.find(({ code }) => code === strOutputVoucher)
    if (!voucher) throw new Error(`Không tìm thấy phiếu xuất ${strOutputVoucher}`)
    return { IsError: false, listObj: [JSON.stringify(papersOf(voucher))] }
  })
  answers('InsertHistoryUpdatedLog', (entry) => {
    dispatch.history.push(entry)
    return { IsError: false }
  })
}
