/*
 * Serves the pickup of a wholesale picking code in three calls: its kind, its areas with their
 * holders, then the shelves in the areas chosen. The last call takes those areas, which the second
 * then shows as held. Locks go by the picking code, while allocation goes by the orders behind it.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find, lineOf } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf } from '../operations'
import { allocate, areasOf } from '../picking/allocation'
import { upToDate } from '../picking/pickingRoutes'
import { Locks } from '../voicePicking/Locks'
import { idsOf } from '../voicePicking/voiceRoutes'
import type { World } from '../World'
import { extraKey, ordersText, PickingCodes } from './PickingCodes'

/** The kind of a picking code, its areas, and the shelves in those that a picker takes. */
export function pickupRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const codes = world.use(PickingCodes)
  const locks = world.use(Locks)

  answers('DetectOtionOddEvenOfPickingCode', ({ strVoucherConcern }) => {
    const { IsOdd, intPickingType } = codes.find(strVoucherConcern)
    return { IsError: false, intIsOdd: IsOdd, intPickingType }
  })
  answers('SuggestParentLocationForPickup', ({ strVoucherConcern }) => {
    const code = codes.find(strVoucherConcern)
    return {
      IsError: false,
      lstParentLocation: areasOf(code.orders, world.warehouse).map((area) => locks.mark(code.code, area)),
      lstVoucher: ordersText(code),
      intOutputLocationID: outputLocation,
    }
  })
  answers('SuggestLocationForPickup', (asked) => {
    upToDate(world, asked.strUsername)
    const areaIds = idsOf(asked.listParentLocationID)
    const { objLocation, lstNotEnough } = allocate(
      find(world.orders, asked.strVoucherConcern),
      areaIds,
      world.warehouse,
    )
    // Taken after the allocation, so a throw there locks nothing.
    locks.take(codes.find(asked.strPickingSO).code, areaIds, world.users.get(asked.strUsername)!)
    for (const row of objLocation) {
      // A row must name at least one order; the first decides whose extra it shows.
      const order = row.VoucherConcernList[0]!.VoucherConcern
      row.ExtraQuantity = codes.extras.get(extraKey(order, row.ProductID)) ?? 0
      // The last pack is the largest: 24 for a product in packs of 1, 6 and 24, and 1 for one
      // without cartons.
      row.MaxExchangedQuantity = lineOf(world.orders, order, row.ProductID).product.packs.at(-1)!.rate
      // The app names cartons by their size.
      if (asked.IsOdd === 0) row.ConvertQuantityUnit.ExchangeQuantityRateDisplay = null
    }
    // The commas at both ends keep an id from being found inside a longer one.
    const overPickers = codes.allowsOverPick ? `,${world.warehouse.storeId},` : undefined
    return { IsError: false, objLocation, lstNotEnough, strDivisionProductQuantityAppStoreIDs: overPickers }
  })
}
