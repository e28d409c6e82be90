import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import { operationsOf } from '../operations'
import { allocate } from '../picking/allocation'
import { orderAreas, upToDate } from '../picking/pickingRoutes'
import type { World } from '../World'
import { Locks } from './Locks'
import { SkipReports } from './SkipReports'

const idsOf = (list: string) => list.split(',').map(Number)

/** Areas that are kept for their picker, and reports of goods that were left. */
export function voiceRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const locks = world.use(Locks)
  const skips = world.use(SkipReports)

  answers('GetAllocatedProductGroupByParentLocationv1', ({ strVoucherConcern }) => {
    const reply = orderAreas(world, strVoucherConcern)
    return { ...reply, Result: reply.Result.map((area) => locks.mark(strVoucherConcern, area)) }
  })
  answers('GetAllocatedProductByParentLocationIDv1', ({ strVoucherConcern, strUsername, listParentLocationID }) => {
    upToDate(world, strUsername)
    const orders = find(world.orders, strVoucherConcern)
    locks.take(strVoucherConcern, idsOf(listParentLocationID), world.users.get(strUsername)!)
    const { areas, storeId, stock } = world.warehouse
    const believed = { areas, storeId, stock: stock.filter((row) => !skips.isSoldOut(row)) }
    return { IsError: false, ...allocate(orders, idsOf(listParentLocationID), believed) }
  })
  answers('UnlockLocation', ({ strVoucherConcern, strUsername, listParentLocationID }) => {
    locks.giveBack(strVoucherConcern, strUsername, idsOf(listParentLocationID))
    return { IsError: false }
  })
  answers('UnlockLocationByUser', ({ strVoucherConcern, strUsername }) => {
    locks.giveBack(strVoucherConcern, strUsername)
    return { IsError: false }
  })
  answers('PutAwayProductSkipSaveImg', ({ objPutAwayProductSkipBO }) => {
    skips.reports.push(objPutAwayProductSkipBO)
    return { IsError: false }
  })
}
