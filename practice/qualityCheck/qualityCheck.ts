/*
 * Sets up the practice of quality check and dispatch and joins its parts into one area.
 * Preparation adds the orders, the routes answer the phone, the bookings handle queued messages,
 * and the guide explains the steps; they meet in the state that Dispatch and the world's orders
 * hold.
 */
import { openingShop } from '../greenBoxPicking/WaitingLines'
import { LetterGoods } from '../letterPicking/LetterGoods'
import type { PracticeArea } from '../PracticeArea'
import { Dispatch, specialOrders } from './Dispatch'
import { ictRoutes } from './ictRoutes'
import { lineRoutes } from './lineRoutes'
import { palletBookings, palletRoutes } from './palletRoutes'
import { qualityGuides } from './qualityGuides'

/** How goods that were picked with check letters pass the quality check and reach their line, or packing. */
export const qualityCheck: PracticeArea = {
  prepare(world) {
    // Dispatch's constructor adds the waiting-line area to the warehouse.
    world.use(Dispatch)
    const { soap, detergent, orderFacts } = world.use(LetterGoods)
    const shops = {
      [specialOrders.overPicked]: 502,
      SC2617000102: 502,
      [specialOrders.twoFloors]: 502,
      [specialOrders.storeChange]: 502,
      SC2617000105: openingShop,
      SC2617000106: 501,
      SC2617000107: 502,
      SC2617000108: 502,
      SC2617000109: 502,
      SC2617000110: 502,
    }
    for (const [code, storeId] of Object.entries(shops)) {
      // Built anew for each order, because picking and output change the counts in place.
      const lines = [
        { product: detergent, requested: 2, picked: 0, output: 0 },
        { product: soap, requested: 5, picked: 0, output: 0 },
      ]
      world.orders.push({ code, storeId, lines })
      // Empty facts are enough: the line routes only ask whether the order is known.
      orderFacts.set(code, {})
    }
  },
  routes(routes, world) {
    lineRoutes(routes, world)
    palletRoutes(routes, world)
    ictRoutes(routes, world)
  },
  books: palletBookings,
  onlineSteps: { qcoutput: new URL('qcoutput.js', import.meta.url) },
  guides: qualityGuides,
}
