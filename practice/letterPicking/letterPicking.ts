/*
 * Joins the orders, routes, bookings, menu entries and guides of the letter tools into one
 * practice area. `prepare` places the orders through `LetterGoods`, and the routes later read the
 * facts about orders and goods from there.
 */
import type { PracticeArea } from '../PracticeArea'
import { voiceTool } from '../voicePicking/voicePicking'
import { LetterGoods } from './LetterGoods'
import { letterGuides } from './letterGuides'
import { letterOrderRoutes } from './letterOrderRoutes'
import { letterBookings, letterShelfRoutes } from './letterShelfRoutes'

/** The tool in which a letter proves each shelf and green boxes are filled to their limit, and its older page. */
export const letterPicking: PracticeArea = {
  prepare(world) {
    const goods = world.use(LetterGoods)
    const { detergent, soap, towels, phone, medicine, plasters } = goods
    // Each pair is a product and its requested quantity; the object before them holds the facts
    // about the order.
    goods.order('000101', {}, [detergent, 20], [soap, 26], [towels, 10])
    goods.order('000102', { isTransit: true, isOmni: true }, [soap, 24])
    goods.order('000201', {}, [phone, 3])
    goods.order('000301', { pickupType: 0 }, [medicine, 4], [plasters, 2])
    // `letterAreas` answers type 300 with the route `FROMORDERSUPERSPEED`, and a type such as 301
    // with no route.
    goods.order('000302', { pickupType: 300 }, [soap, 2])
    goods.order('000303', { pickupType: 301 }, [soap, 3])
    goods.order('000401', {}, [detergent, 2], [soap, 24])
  },
  routes(routes, world) {
    letterOrderRoutes(routes, world)
    letterShelfRoutes(routes, world)
  },
  books: letterBookings,
  warehouseMenu: [
    voiceTool(160, 'Lấy hàng thùng xanh (chữ cái)', 'voicepickingproductsymbol'),
    voiceTool(161, 'Lấy hàng thùng xanh (bản cũ)', 'voicepickingproductv2new'),
  ],
  guides: letterGuides,
}
