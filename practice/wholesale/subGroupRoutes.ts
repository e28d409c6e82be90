/*
 * Lets a picking code be picked by sub-group instead of by area. The first answer lists main
 * groups and sub-groups with their progress and holders, the second takes the chosen sub-groups
 * and returns their shelves, and the third gives them back. Sub-groups are locked in the same
 * `Locks` as areas, under the picking code, so their ids must differ from those of areas.
 */
import type { Hono } from 'hono'
import type { MainGroup, SubGroup } from '@/module/whs/data/picking/operations/orders'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find, type OrderLine } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf } from '../operations'
import { allocate } from '../picking/allocation'
import { upToDate } from '../picking/pickingRoutes'
import { Locks } from '../voicePicking/Locks'
import type { World } from '../World'
import { ordersText, PickingCodes } from './PickingCodes'

/** The groups of a picking code. A sub-group is kept for its picker as an area is. */
export function subGroupRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const codes = world.use(PickingCodes)
  const locks = world.use(Locks)
  // Here the list may have commas at both ends: ",2301,2302," gives [2301, 2302]. Without the
  // filter the empty ends would become 0.
  const idsOf = (framed: string) => framed.split(',').filter(Boolean).map(Number)

  answers('GetAllocatedProductGroupBySubGroup', ({ strVoucherConcern }) => {
    const code = codes.find(strVoucherConcern)
    const lines = code.orders.flatMap((order) => order.lines)
    // Each area doubles as a main group with the same id. One without lines would still be listed,
    // with a total of 0.
    const mainGroups = codes.areas.map(({ id, name }): MainGroup => {
      const within = lines.filter(({ product }) => product.subgroup.maingroup.id === id)
      return { MAINGROUPID: id, MAINGROUPNAME: name, ...progress(within) }
    })
    // Keyed by id, so the two products of sub-group 2301 in 2623002 give one entry even if each
    // has a subgroup object of its own.
    const named = new Map(lines.map(({ product: { subgroup } }) => [subgroup.id, subgroup]))
    const subGroups = [...named.values()].map(({ id, name, maingroup }): SubGroup => {
      // Only a lock on the sub-group itself counts. In 2623001 user 1002 is shown at 2321, while
      // the lock on area 232 doesn't appear here.
      const lock = locks.held.find(({ order, areaId }) => order === code.code && areaId === id)
      return {
        SUBGROUPID: id,
        SUBGROUPNAME: name,
        MAINGROUPID: maingroup.id,
        LOCATIONID: maingroup.id,
        LOCATIONSYMBOL: codes.areas.find((area) => area.id === maingroup.id)!.symbol,
        PICKINGUSER: lock?.holder.UserName ?? null,
        PICKINGFULLNAME: lock?.holder.FullName ?? null,
        PICKINGTIMED: lock?.since ?? null,
        ...progress(lines.filter(({ product }) => product.subgroup.id === id)),
      }
    })
    return {
      IsError: false,
      lstMainGroup: JSON.stringify(mainGroups),
      lstSubGroup: JSON.stringify(subGroups),
      lstVoucher: ordersText(code),
      intOutputLocationID: outputLocation,
    }
  })
  answers('GetAllocatedProductBySubGroup', ({ strVoucherConcern, strUsername, strSubGroupID }) => {
    upToDate(world, strUsername)
    const ids = idsOf(strSubGroupID)
    const areaIds = codes.areas.map(({ id }) => id)
    // Allocation knows areas, not sub-groups, so it runs over all the code's areas and the rows
    // are narrowed down afterwards.
    const { objLocation } = allocate(find(world.orders, strVoucherConcern), areaIds, world.warehouse)
    // The orders must be exactly those of one picking code, joined in its order, or there is no
    // code to lock under and this throws.
    locks.take(codes.ofOrders(strVoucherConcern)!.code, ids, world.users.get(strUsername)!)
    return { IsError: false, objLocation: objLocation.filter(({ SubGroupID }) => ids.includes(SubGroupID)) }
  })
  answers('MarkAllocatedProductBySubGroupID', ({ strVoucherConcern, strUsername, strSubGroupID }) => {
    locks.giveBack(codes.ofOrders(strVoucherConcern)!.code, strUsername, idsOf(strSubGroupID))
    return { IsError: false }
  })
}

/** A product is done when all orders have it in full. */
function progress(lines: OrderLine[]) {
  // Counts products, not lines: one that three orders want counts once.
  const productsOf = (some: OrderLine[]) => new Set(some.map(({ product }) => product)).size
  // One short order is enough to leave a product open; more than requested counts as full.
  const left = productsOf(lines.filter(({ picked, requested }) => picked < requested))
  // In 2623001 with only the soap picked, 4 of 5 products are left: status 1, total 5, done 1.
  return { STATUSID: left > 0 ? 1 : 0, TOTAL: productsOf(lines), DONETOTAL: productsOf(lines) - left }
}
