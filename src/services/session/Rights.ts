import type { App } from '@/app/App'
import { impersonationMenu, type MenuRight } from '@/app/MenuRight'
import type { Permission } from '@/app/SessionRecord'
import { inFramedList } from '@/lib/framedList'
import { failed } from '../servers/failed'
import { systemOperation } from '../servers/webOperations'
import { webService } from '../servers/webServices'
import { KeptMenus } from './KeptMenus'
import { Session } from './Session'

const MenuService = webService({
  GetMenuAndRight: systemOperation<{ strUsername?: string; bolIsGetCache: boolean }, MenuRight[]>(
    'GetMenuAndRight',
    'rows',
    'Lỗi nạp danh sách menu  - CommonService.GetMenuAndRight',
    { timeout: 10_000 },
  ),
})

/** What the acting user may open and do. */
export class Rights {
  constructor(readonly app: App) {}

  /**
   * May the user do this? Answers without a request: from the session, or, until that has rights, from those that were
   * kept last.
   */
  CheckRight(ProjectID: number | string, FunctionID: string): boolean {
    const { user } = this.app.root
    if (!user) return false
    const permissions = user.Permission ?? (this.app.use(KeptMenus).rows.filter((row) => !isMenu(row)) as Permission[])
    return permissions.some(
      (entry) => String(entry.ProjectID) === String(ProjectID) && inFramedList(entry.FunctionIDs, FunctionID),
    )
  }

  /**
   * Loads menus and rights of the acting user; without a network the menus that were kept last. False: the server gave no
   * answer, and nobody knows whether the user may sell.
   */
  async BindMenu(isGetCache: boolean): Promise<boolean> {
    try {
      if (this.app.root.IsOnline) return await this.#bindFromServer(isGetCache)
      this.#bindKept()
    } catch (error) {
      this.app.errorLog.AddErrorLocal('SystemService.BindMenu', String(error), '')
    }
    return true
  }

  async #bindFromServer(bolIsGetCache: boolean): Promise<boolean> {
    const { root } = this.app
    const kept = this.app.use(KeptMenus)
    const strUsername = root.globals?.currentUser?.username
    if (!root.globals?.currentUser) return true
    const rows = await this.app.use(MenuService).GetMenuAndRight({ strUsername, bolIsGetCache })
    const user = root.globals?.currentUser
    // Someone else acts by now: these aren't that person's rights.
    if (!user || user.username !== strUsername) return true
    root.isPosRight = undefined
    // Everyone may open something, so an empty list tells nothing either.
    if (rows === failed || rows.length === 0) return false

    const menu = rows.filter(isMenu)
    const impersonation = menu.findLast(({ MenuID }) => MenuID === impersonationMenu)
    root.isPosRight = menu.some(({ IsHome }) => IsHome === 1)
    user.Permission = rows.filter((row) => !isMenu(row)) as Permission[]
    this.app.use(Session).save()

    root.lstERPMenu = menu.filter(({ ProjectID }) => ProjectID === 1)
    // Whoever acts as another person needs the way back, whatever that person may open.
    const wayBack = impersonation ?? kept.impersonation
    if (root.Imposibled && wayBack && !root.lstERPMenu.some(({ MenuID }) => MenuID === impersonationMenu))
      root.lstERPMenu.push(wayBack)
    root.lstQOMBMenu = menu.filter(({ ProjectID }) => ProjectID !== 1 && ProjectID !== 4)
    kept.keep(rows, impersonation)
    return true
  }

  #bindKept(): void {
    const { root } = this.app
    root.isPosRight = false
    const menu = this.app.use(KeptMenus).rows.filter(isMenu)
    if (menu.length === 0) return
    root.isPosRight = menu.some(({ IsHome }) => IsHome === 1)
    root.lstERPMenu = menu.filter(({ ProjectID, IsOffline }) => ProjectID === 1 && IsOffline)
    root.lstQOMBMenu = []
  }
}

function isMenu({ IsPermission }: MenuRight): boolean {
  return IsPermission === 0
}
