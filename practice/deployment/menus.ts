import type { Hono } from 'hono'
import type { MenuRight } from '@/app/MenuRight'
import type { MenuItem } from '@/app/RootState'
import { logistics, webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'

/** Opens a page of the online half. */
const about: MenuItem = {
  MenuID: 1,
  MenuName: 'Thông tin ứng dụng',
  URL: 'about',
  IsOffline: false,
  CSSClass: 'icon-info',
  Color: '#5b6a64',
}

/** A row of the side bar's "ERP" menu. `URL`: the route without "#/". */
export function erpEntry(MenuID: number, MenuName: string, URL: string): MenuRight {
  return { IsPermission: 0, ProjectID: 1, MenuID, MenuName, URL, IsOffline: true }
}

/** The warehouse menu, and the side bar's with the user's rights: what the areas offer. */
export function menus(routes: Hono, world: World, areas: PracticeArea[]): void {
  const MenuList = [...areas.flatMap(({ warehouseMenu = [] }) => warehouseMenu), about]
  for (const name of ['LoadMenuMobileApp', 'LoadMenuWHS']) {
    logistics(routes, name, 'text', () => ({ IsError: false, lstMenuModel: [{ MenuList }] }))
  }

  webService<{ strUsername: string }>(
    routes,
    '/mobile/Common/SystemSvc.asmx/GetMenuAndRight',
    'text',
    ({ strUsername }): MenuRight[] => {
      const person = world.users.get(strUsername)
      if (!person) return []
      return [
        ...areas.flatMap((area) => area.erpMenu?.(person, world) ?? []),
        ...(person.rights ?? []).map((right) => ({ IsPermission: 1, ...right })),
      ]
    },
  )
}
