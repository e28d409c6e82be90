/*
 * Answers the requests by which a picker scans an order, sees its areas and closes them, and by
 * which a pickup request is suggested and finished. `linesIn` cuts an order down to one area, and
 * both the must-have counts and the progress of an area are worked out from it. Facts about orders
 * and products come from `LetterGoods`, while switchable rules and records of what was closed live
 * in `LetterStore`. An area is closed in a fixed order: the progress check, the return of the
 * locks, then the record of completion.
 */
import type { Hono } from 'hono'
import type { LockedAreasReply } from '@/module/whs/data/picking/operations/orders'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find, type OrderLine } from '../common/orders'
import type { Session } from '../common/session'
import { logistics, operationsOf } from '../operations'
import { mayConfirm } from '../supervisors/supervisors'
import { Locks } from '../voicePicking/Locks'
import { idsOf, lockedAreas } from '../voicePicking/voiceRoutes'
import type { World } from '../World'
import { LetterGoods } from './LetterGoods'
import { LetterStore, type StoreRule } from './LetterStore'

/** An area counts as complete above this share of its lines. */
const completeAbove = 0.9

/**
 * Picking more than was requested still counts: 5 of 4 is picked, 3 of 4 is not.
 */
const isPicked = ({ picked, requested }: OrderLine) => picked >= requested

/** The lines of an order that are picked in an area. */
export function linesIn(world: World, order: string, areaId: number): OrderLine[] {
  // The order has to exist, since reading `lines` of a missing first match throws. An area in
  // which the order has no goods gives an empty list.
  return find(world.orders, order)[0]!.lines.filter(({ product }) => product.subgroup.maingroup.id === areaId)
}

/** The answer to a scan of an order, with how the store picks it. */
export function letterAreas(world: World, order: string, { STOREINFO }: Session): LockedAreasReply {
  // Both are shared through the world, so an order's facts and the store's rules are read anew at
  // each scan.
  const { orderFacts, productFacts } = world.use(LetterGoods)
  const { rules } = world.use(LetterStore)
  const { pickupType = 0, isTransit, isOmni } = orderFacts.get(order) ?? {}
  // The id stands between commas so that a search for `,501,` can't hit 1501 or 5010. With the
  // rule off, the answer is `,,`, which holds no id.
  const where = (rule: StoreRule, id = STOREINFO.storeIDField) => (rules.has(rule) ? `,${id},` : ',,')
  const reply = lockedAreas(world, order)
  // An order without areas counts as done, because `every` is true for an empty list.
  const isDoneAll = reply.Result.every(({ ISDONE }) => ISDONE)
  // A product without facts gives undefined here, which `filter` takes as no.
  const mustHave = (line: OrderLine) => !isPicked(line) && productFacts.get(line.product.id)?.isMustHave
  return {
    ...reply,
    Result: reply.Result.map((area) => ({
      ...area,
      MUSTHAVESKU: linesIn(world, order, area.LOCATIONID).filter(mustHave).length,
    })),
    objStoreCageBO: reply.objStoreCageBO.map((record) => ({ ...record, requestpickuptype: pickupType })),
    requestRouteType: pickupType === 300 ? 'FROMORDERSUPERSPEED' : '',
    isTransitment: isTransit,
    isOmni,
    isDoneAll,
    isDonePickAll: isDoneAll,
    strICTStoreID: where('ict'),
    strListBranchStoreID: where('branch'),
    lstBatchNoBrandIDs: where('batches', STOREINFO.BrandID),
    lstBatchNoStoreIDs: ',-1,',
  }
}

/** How an order comes to a picker, and how its areas and a pickup request are closed. */
export function letterOrderRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const { orderFacts } = world.use(LetterGoods)
  const store = world.use(LetterStore)
  // Progress counts whole lines, not pieces: with 4 of 4 picked on one line and 9 of 10 on
  // another, it is 0.5. An area without lines gives 0 / 0, which is NaN.
  const progressOf = (order: string, areaId: number) => {
    const lines = linesIn(world, order, areaId)
    return lines.filter(isPicked).length / lines.length
  }

  logistics(routes, 'GetConfigPickingProductSymbol', 'record', () => ({
    IsError: false,
    isPickingRP: store.rules.has('suggests'),
    isNotPutInPackageNumber: store.rules.has('outsideBox'),
    isCheckPalletCode: store.rules.has('palletCheck'),
    isStoreEcommerce: store.rules.has('ecommerce'),
    isStoreAffiliate: store.rules.has('affiliate'),
  }))
  logistics<{ requestPickupType: number }>(routes, 'SuggestPickingRPForDC', 'record', ({ requestPickupType }) => {
    // The first match in the order of the map wins, and requests that are finished are passed
    // over. The empty array leaves `code` undefined when nothing matches, which leads to the error
    // reply.
    const [code] =
      [...orderFacts].find(([code, { pickupType }]) => pickupType === requestPickupType && !store.isFinished(code)) ??
      []
    return code
      ? { IsError: false, Data: { REQUESTPICKUPID: code, SALEORDERID: saleOrderOf(code) } }
      : { IsError: true, Message: 'Không còn yêu cầu lấy hàng nào' }
  })

  answers('GetCompletePickProductArea', ({ strVoucherConcern, listParentLocationID }) => ({
    IsError: false,
    lstPercentCompleteParentLocation: idsOf(listParentLocationID).map((areaId) => ({
      PERCENTCOMPLETE: progressOf(strVoucherConcern, areaId),
      PERCENTCONFIG: completeAbove,
    })),
  }))
  answers('UnlockLocationAndComplete', (request) => {
    const { strVoucherConcern: order, strConfirmUser: supervisor, strUsername, IsComplete } = request
    const areaIds = idsOf(request.listParentLocationID)
    // The bound itself isn't enough: 9 of 10 lines give 0.9 and still need a supervisor, 10 of 10
    // don't. One such area holds up the whole request. The check stands before any change, so a
    // refused request keeps its locks and records nothing.
    if (IsComplete && !mayConfirm(supervisor) && areaIds.some((id) => progressOf(order, id) <= completeAbove))
      throw new Error('Khu chưa lấy đủ hàng, cần giám sát xác nhận')
    world.use(Locks).giveBack(order, strUsername, areaIds)
    // A mere unlock returns the locks but leaves no record. The name sent as supervisor is kept
    // even where progress alone was enough.
    if (IsComplete) store.completed.push(...areaIds.map((areaId) => ({ order, areaId, supervisor })))
    return { IsError: false }
  })
  logistics<{ strRequestPickupID: string }>(routes, 'UpdatePickingUserFinishRP', 'record', ({ strRequestPickupID }) => {
    // The call is counted before the store is asked, so the question already sees this call. Until
    // the store calls the request finished, the reply is the error `retry`.
    store.finishes.set(strRequestPickupID, (store.finishes.get(strRequestPickupID) ?? 0) + 1)
    return store.isFinished(strRequestPickupID) ? { IsError: false } : { IsError: true, Message: 'retry' }
  })
}

/**
 * Only the first `SC` is replaced, so `SC000302` becomes `SO000302`; a code without it comes back
 * unchanged.
 */
function saleOrderOf(request: string): string {
  return request.replace('SC', 'SO')
}
