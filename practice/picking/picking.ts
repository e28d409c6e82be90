import type { PracticeArea } from '../PracticeArea'
import { pickingBookings } from './pickingBookings'
import { pickingRoutes } from './pickingRoutes'
import { scannerGuide } from './scannerGuide'

/** Orders from the shelves to the voucher, and the tool that picks them with the scanner. */
export const picking: PracticeArea = {
  routes: pickingRoutes,
  books: pickingBookings,
  warehouseMenu: [
    {
      MenuID: 2,
      MenuName: 'Lấy hàng theo lệnh chia',
      URL: 'pickingproduct',
      IsOffline: true,
      CSSClass: 'icon-picking',
      Color: '#00695c',
    },
  ],
  guides: (world) => [scannerGuide(world)],
}
