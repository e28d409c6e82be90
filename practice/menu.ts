import type { Hono } from 'hono'
import type { MenuItem } from '@/app/RootState'
import { logistics } from './operations'

/** What the menus offer: only what works. An online item opens a page of the online half. */
const tools: MenuItem[] = [
  { MenuID: 1, MenuName: 'Thông tin ứng dụng', URL: 'about', IsOffline: false, CSSClass: 'icon-info', Color: '#5b6a64' },
]

export function menu(routes: Hono): void {
  logistics(routes, 'LoadMenuMobileApp', 'text', () => ({ IsError: false, lstMenuModel: [{ MenuList: tools }] }))
  logistics(routes, 'LoadMenuWHS', 'text', () => ({ IsError: false, lstMenuModel: [{ MenuList: tools }] }))
}
