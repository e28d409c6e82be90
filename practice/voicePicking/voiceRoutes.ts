/*
 * Answers the app's calls while goods are picked by voice. A scan lists the areas with their
 * holders, the request for shelves takes the chosen areas and allocates from them, and the unlock
 * calls give them back. Skip reports are stored on the way and change what later allocations may
 * use. Locks and reports live in the world, so all these answers share them.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRequest } from '@/module/whs/picking/shared/orders/OrderJob'
import { find } from '../common/orders'
import { operationsOf } from '../operations'
import { allocate } from '../picking/allocation'
import { orderAreas, upToDate } from '../picking/pickingRoutes'
import type { World } from '../World'
import { Locks } from './Locks'
import { SkipReports } from './SkipReports'

/**
 * "230,231" gives [230, 231]. An empty piece would become 0, so the list must come without commas
 * at its ends.
 */
export const idsOf = (list: string) => list.split(',').map(Number)

/** The answer to a scan of an order, with who has which of its areas. */
export function lockedAreas(world: World, order: string) {
  const reply = orderAreas(world, order)
  return { ...reply, Result: reply.Result.map((area) => world.use(Locks).mark(order, area)) }
}

/** Shelves that were reported empty are left out. */
export function lockAndAllocate(world: World, { strVoucherConcern, strUsername, listParentLocationID }: AreaRequest) {
  // Whatever throws here or in `find` does so before an area is taken, so no lock is left behind.
  upToDate(world, strUsername)
  const orders = find(world.orders, strVoucherConcern)
  world.use(Locks).take(strVoucherConcern, idsOf(listParentLocationID), world.users.get(strUsername)!)
  const { areas, storeId, stock } = world.warehouse
  // Only this view of the warehouse lacks the reported rows; the real stock keeps them, and they
  // count again once the reports are cleared.
  const believed = { areas, storeId, stock: stock.filter((row) => !world.use(SkipReports).isSoldOut(row)) }
  return { IsError: false, ...allocate(orders, idsOf(listParentLocationID), believed) }
}

/** Areas that are kept for their picker, and reports of goods that were left. */
export function voiceRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const locks = world.use(Locks)
  const skips = world.use(SkipReports)

  answers('GetAllocatedProductGroupByParentLocationv1', ({ strVoucherConcern }) =>
    lockedAreas(world, strVoucherConcern),
  )
  answers('GetAllocatedProductByParentLocationIDv1', (request) => lockAndAllocate(world, request))
  answers('UnlockLocation', ({ strVoucherConcern, strUsername, listParentLocationID }) => {
    locks.giveBack(strVoucherConcern, strUsername, idsOf(listParentLocationID))
    return { IsError: false }
  })
  // No areas are named here, unlike in the answer above.
  answers('UnlockLocationByUser', ({ strVoucherConcern, strUsername }) => {
    locks.giveBack(strVoucherConcern, strUsername)
    return { IsError: false }
  })
  // From now on `lockAndAllocate` weighs this report for every order, not just the one it came
  // from.
  answers('PutAwayProductSkipSaveImg', ({ objPutAwayProductSkipBO }) => {
    skips.reports.push(objPutAwayProductSkipBO)
    return { IsError: false }
  })
}
