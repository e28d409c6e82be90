import type { PracticeArea } from '../PracticeArea'
import { VoiceGoods } from '../voicePicking/VoiceGoods'
import { voiceTool } from '../voicePicking/voicePicking'
import { greenBoxGuides } from './greenBoxGuides'
import { greenBoxRoutes } from './greenBoxRoutes'
import { packageBookings } from './packageBookings'
import { openingShop, WaitingLines } from './WaitingLines'

/** The three tools that pick by voice into packages. Shop 501 gets its goods from a standby location, 502 on a voucher. */
export const greenBoxPicking: PracticeArea = {
  prepare(world) {
    world.use(WaitingLines)
    const goods = world.use(VoiceGoods)
    const { shampoo, yoghurt, biscuits, wipes } = goods
    // The first takes all of the older yoghurt, so the second gets some of another expiry.
    goods.order('000301', 501, [yoghurt, 5], [shampoo, 14])
    goods.order('000302', 501, [yoghurt, 3])
    goods.order('000303', 502, [wipes, 2])
    goods.order('000401', 501, [biscuits, 5], [shampoo, 12])
    goods.order('000402', 501, [biscuits, 5])
    goods.order('000501', 502, [biscuits, 3], [shampoo, 24], [wipes, 2])
    goods.order('000502', openingShop, [wipes, 4])
  },
  routes: greenBoxRoutes,
  books: packageBookings,
  warehouseMenu: [
    voiceTool(122, 'Lấy hàng theo lệnh chia Voice (THÙNG XANH)', 'voicepickingproductv2'),
    voiceTool(123, 'Lấy hàng nhiều lệnh chia Voice', 'pickingmultiproductvoice'),
    voiceTool(124, 'Lấy hàng sỉ Voice (lẻ)', 'voicepickingproductv3'),
  ],
  guides: greenBoxGuides,
}
