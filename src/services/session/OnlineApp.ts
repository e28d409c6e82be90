import type { App } from '@/app/App'
import { ZORVISwitchUrl } from '../phone/nativePlugins'

/** The online half of the app: login, and the pages that live there. */
export class OnlineApp {
  constructor(readonly app: App) {}

  /** Sends the whole page there; `path` follows the address as it is: "/#/login". */
  open(path = ''): void {
    this.app.device.webView.leaveFor(this.app.config.UrlWebApps + path)
  }

  /** The same for what the worker asks for: without a network it only says so. */
  openWhenOnline(path = ''): void {
    if (this.canLeave()) this.open(path)
  }

  /** For menus, which stand on every page: with a network, the open page is asked whether it may be left. */
  async mayLeavePage(): Promise<boolean> {
    return this.canLeave() && (await this.app.pages.mayLeave())
  }

  /** From a menu, through the shell, which exchanges the two halves. */
  async goOnlineApp(): Promise<void> {
    if (!(await this.mayLeavePage())) return
    const url = this.app.config.UrlWebApps
    this.app.use(ZORVISwitchUrl).SwitchOnline({ url }).catch(console.warn)
  }

  /** Without a network it tells the worker. */
  canLeave(): boolean {
    const { IsOnline } = this.app.root
    if (!IsOnline) this.app.alert('Chỉ chuyển sang Online khi có mạng!')
    return IsOnline
  }
}
