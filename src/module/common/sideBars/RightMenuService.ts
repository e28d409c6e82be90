import { failed, type Failed } from '@/services/servers/failed'
import { operationsAt } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

type Reply = { d?: object | string | null }
/** The server's whole reply; null without a menu in it; undefined when nobody is signed in. */
type Menu = Reply | null | undefined | Failed

const row = operationsAt('/BIDashboard/BIDashboard.asmx/', { auth: false })
const menuOperation = (name: string, caption: string) => row<{ strUserName: string }, Reply>(name, 'reply', caption)

/** Dashboards and data loads that the user may open in the report portal. */
export class RightMenuService extends webService({
  dashboards: menuOperation('GetMenuBIDashboard', 'Lỗi lấy BI menu - service.GetMenuBIDashboard'),
  dataLoads: menuOperation('GetMenuETLData', 'Lỗi lấy ETL DATA menu - service.GetMenuETLData'),
}) {
  /** When it fails, the data loads are asked for as well, and their answer is dropped. */
  async GetMenuBIDashboard(): Promise<Menu> {
    const menu = await this.#ask('dashboards')
    if (menu === failed) void this.GetMenuETLData()
    return menu
  }

  GetMenuETLData(): Promise<Menu> {
    return this.#ask('dataLoads')
  }

  async #ask(menu: 'dashboards' | 'dataLoads'): Promise<Menu> {
    const strUserName = this.app.root.globals?.currentUser?.username
    if (!strUserName) return undefined
    const reply = await this[menu]({ strUserName })
    return reply === failed || reply?.d ? reply : null
  }
}
