import type { Hono } from 'hono'
import type { MenuItem } from '@/app/RootState'
import { logistics } from './operations'

/** What the menus offer: only what works. An online item opens a page of the online half. */
const tools: MenuItem[] = [
  {
    MenuID: 2,
    MenuName: 'Lấy hàng theo lệnh chia',
    URL: 'pickingproduct',
    IsOffline: true,
    CSSClass: 'icon-picking',
    Color: '#00695c',
  },
  {
    MenuID: 1,
    MenuName: 'Thông tin ứng dụng',
    URL: 'about',
    IsOffline: false,
    CSSClass: 'icon-info',
    Color: '#5b6a64',
  },
]

export function menu(routes: Hono): void {
  for (const name of ['LoadMenuMobileApp', 'LoadMenuWHS']) {
    logistics(routes, name, 'text', () => ({ IsError: false, lstMenuModel: [{ MenuList: tools }] }))
  }
}
