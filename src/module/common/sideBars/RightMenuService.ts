import { operationsAt } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

/** The server's whole reply; null without a menu in it; undefined when nobody is signed in. */
type Menu = { d: unknown } | null | undefined

const row = operationsAt('/BIDashboard/BIDashboard.asmx/', { auth: false, onFailure: 'reject' })
const menuOperation = (name: string, caption: string) =>
  row<{ strUserName: string }, { d: unknown }>(name, 'reply', caption)

/** Dashboards and data loads that the user may open in the report portal. */
export class RightMenuService extends webService({
  dashboards: menuOperation('GetMenuBIDashboard', 'Lỗi lấy BI menu - service.GetMenuBIDashboard'),
  dataLoads: menuOperation('GetMenuETLData', 'Lỗi lấy ETL DATA menu - service.GetMenuETLData'),
}) {
  /** When it fails, the data loads are asked for as well, and their answer is dropped. */
  GetMenuBIDashboard(): Promise<Menu> {
    return this.#ask('dashboards').catch(() => {
      void this.GetMenuETLData()
      return null
    })
  }

  GetMenuETLData(): Promise<Menu> {
    return this.#ask('dataLoads').catch(() => null)
  }

  async #ask(menu: 'dashboards' | 'dataLoads'): Promise<Menu> {
    const strUserName = this.app.root.globals?.currentUser?.username
    if (!strUserName) return undefined
    const reply = await this[menu]({ strUserName })
    return reply?.d ? reply : null
  }
}
