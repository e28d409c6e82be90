import type { App } from '@/app/App'

/** How often a user of this store opened a tool of the warehouse menu. */
export interface MenuVisits {
  MenuID: number
  ViewCount: number
  /** Milliseconds since 1970. */
  LastViewDate: number
}

/** Counts visits of the warehouse tools, one list for each session store; the menu shows the most used first. */
export class MenuHistory {
  constructor(readonly app: App) {}

  read(): MenuVisits[] {
    return this.app.$localstorage.getObject<MenuVisits[]>(this.#key()) ?? []
  }

  /** Counts a visit of `path` when the loaded menu offers it. */
  count(path: string): void {
    const { root } = this.app
    const item = root.globalProperties.lstMenu
      ?.flatMap((project) => project.MenuList)
      .find((item) => ('/' + item.URL).toLowerCase() === path.toLowerCase())
    if (!item || !root.globals?.STOREINFO) return
    const visits = this.read()
    let entry = visits.find((entry) => entry.MenuID === item.MenuID)
    if (!entry) visits.push((entry = { MenuID: item.MenuID, ViewCount: 0, LastViewDate: 0 }))
    entry.ViewCount++
    entry.LastViewDate = Date.now()
    this.app.$localstorage.setObject(this.#key(), visits)
  }

  #key(): string {
    return 'Cache_Menu_History_' + this.app.root.globals?.STOREINFO?.storeIDField
  }
}
