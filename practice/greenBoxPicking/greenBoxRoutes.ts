/*
 * Answers the requests that take picked packages out of the output location. A client first asks
 * what still waits there, then moves it to a standby location or has a voucher created for a
 * waiting line. Packages knows the contents and places of the packages, and WaitingLines knows
 * which line suits an order. Both listings hold back while the user's work is still waiting to be
 * booked, because they are computed from those bookings.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import { logistics, operationsOf, pass } from '../operations'
import { createVoucher, outputLines } from '../picking/output'
import { upToDate } from '../picking/pickingRoutes'
import type { World } from '../World'
import { isPackedHere } from './packageBookings'
import { Packages } from './Packages'
import { WaitingLines } from './WaitingLines'

/** Goods that leave in their packages: to a standby location, or with a voucher to a waiting line. */
export function greenBoxRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const { warehouse, received } = world
  const packages = world.use(Packages)
  const lines = world.use(WaitingLines)
  // Not reported as an error: IsError stays false and NONEXEC alone marks the answer as having no
  // lists.
  const tooEarly = { IsError: false, NONEXEC: true }

  answers('GetAllocatedProductToChangeToStandbyLocation', ({ strVoucherConcern, strUsername }) => {
    if (received.waitingOf(strUsername).length > 0) return tooEarly
    const orders = find(world.orders, strVoucherConcern)
    // The later key replaces the list from outputLines with one line per parcel. With parcels of 6
    // and 2 and 6 already put out, only the 2 is listed.
    return { IsError: false, ...outputLines(orders), ListOutputProduct: packages.waiting(orders) }
  })
  answers('GetOutputProducts2', ({ strVoucherConcern, strUsername }) => {
    if (received.waitingOf(strUsername).length > 0) return tooEarly
    const orders = find(world.orders, strVoucherConcern)
    // The first order decides for all of them, so at least one has to be found, and orders for
    // different kinds of shop would get a single suggestion.
    const SuggestLine = lines.suggest(orders[0]!)
    return { IsError: false, ...outputLines(orders), ListPackage: packages.waiting(orders), SuggestLine }
  })

  // An unknown symbol gives an empty list, not an error.
  logistics<{ strLocationSymbol: string }>(routes, 'GetLocationBySymbolAppOffline', 'text', ({ strLocationSymbol }) => {
    const found = warehouse.locations.filter(({ symbol }) => symbol === strLocationSymbol)
    const rows = found.map((location) => ({ LOCATIONID: location.id, ZONETYPE: lines.zoneOf(location) }))
    return { IsError: false, Data: JSON.stringify(rows) }
  })
  answers('LineInsert', ({ strVoucherConcern, strLocationSymbol }) => {
    if (strLocationSymbol !== lines.opening.symbol) throw new Error(`${strLocationSymbol} không phải line khai trương`)
    // From now on suggest() names the opening line for this order. Being a set, it takes a
    // repeated request without effect.
    lines.opened.add(strVoucherConcern)
    return { IsError: false, LocationID: lines.opening.id }
  })

  answers('CreateOutputVoucher', (request) => {
    const { strUsername, strLocationSymbol, listOutputProduct, lstPackageDetail = [], ToLocationID } = request
    // Decided before anything is changed. An empty product list also ends here, since its missing
    // order code matches no prefix.
    if (!ToLocationID || !isPackedHere(listOutputProduct[0]?.DevisionCode)) return pass
    upToDate(world, strUsername)
    // Has to come before createVoucher, so that a wrong location throws while no voucher exists
    // yet.
    if (request.FromLocationID !== outputLocation || warehouse.location(strLocationSymbol).id !== ToLocationID)
      throw new Error('Vị trí xuất hoặc line chờ không đúng')
    const { code } = createVoucher(world, strUsername, strLocationSymbol, listOutputProduct)
    for (const { PackageID } of lstPackageDetail) packages.places.set(PackageID, ToLocationID)
    return { IsError: false, DevisionCode: code }
  })
}
