import type { App } from '@/app/App'

/** The online half of the app: login, and the pages that live there. */
export class OnlineApp {
  constructor(readonly app: App) {}

  /** Sends the whole page there; `path` follows the address as it is: "/#/login". */
  open(path = ''): void {
    this.app.device.webView.leaveFor(this.app.config.UrlWebApps + path)
  }

  /** The same for what the worker asks for: without a network it only says so. */
  openWhenOnline(path = ''): void {
    if (this.app.root.IsOnline) this.open(path)
    else this.app.alert('Chỉ chuyển sang Online khi có mạng!')
  }
}
