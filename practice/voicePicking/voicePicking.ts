/*
 * Sets up voice picking in the practice world: `prepare` creates three orders and one lock, which
 * the routes and guides later find again through the same `world`. The order numbers matter, since
 * a guide collects its orders by the start of their code.
 */
import type { MenuItem } from '@/app/RootState'
import type { PracticeArea } from '../PracticeArea'
import { Locks } from './Locks'
import { VoiceGoods } from './VoiceGoods'
import { voiceGuides } from './voiceGuides'
import { voiceRoutes } from './voiceRoutes'

/**
 * In the menu below, `URL` is the same text as the `id` of the tool's guide.
 */
export function voiceTool(MenuID: number, MenuName: string, URL: string): MenuItem {
  return { MenuID, MenuName, URL, IsOffline: true, CSSClass: 'icon-microphone', Color: '#00695c' }
}

/** The two tools that pick by voice without green boxes. */
export const voicePicking: PracticeArea = {
  prepare(world) {
    const goods = world.use(VoiceGoods)
    const { shampoo, biscuits, wipes, far } = goods
    // Both want shampoo in cartons, so they meet at its shelf.
    goods.order('000101', 502, [shampoo, 14], [biscuits, 4])
    // With the order above, 26 shampoo are wanted: 14 and 12.
    goods.order('000102', 502, [shampoo, 12], [wipes, 3])
    const shared = goods.order('000201', 502, [shampoo, 10], [biscuits, 6], [wipes, 2])
    // User 1002 holds the far area from the start, so whoever scans this order meets one that is
    // taken.
    world.use(Locks).take(shared.code, [far.id], world.users.get('1002')!)
  },
  routes: voiceRoutes,
  warehouseMenu: [
    voiceTool(120, 'Lấy hàng theo lệnh chia Voice', 'voicepickingproduct'),
    voiceTool(121, 'Lấy hàng theo lệnh chia Voice - Online', 'voicepickingproductonline'),
  ],
  guides: voiceGuides,
}
