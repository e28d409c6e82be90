import type { PageApp } from '@/app/App'
import { pagePath } from '@/app/pages'
import { Screen } from '@/app/Screen'
import { ZORVISwitchUrl } from '@/services/phone/nativePlugins'
import { StartupService } from '@/services/session/StartupService'

/** Half a second for the shell to settle before it is asked which module the online half handed over. */
const handOverAfter = 500

/** The home page: four modules to choose from, unless the online half chose already. */
export class HomeController extends Screen {
  constructor(app: PageApp) {
    super(app)
    app.life.after(handOverAfter, () => void this.checkUrlRequestApi())
  }

  redirectPageToWHS(): void {
    this.app.pages.open('/whs')
  }

  redirectPageToDeliveryNevra(): void {
    this.app.pages.open('/deliverynevra')
  }

  /**
   * Opens the module that the online half handed over, in the history place of this page, unless the worker has chosen a
   * page meanwhile. Where no module was named, the store decides. The shell tells only once, so it is asked no earlier.
   */
  async checkUrlRequestApi(): Promise<void> {
    await this.app.life.hold(this.app.use(StartupService).userKnown)
    let module: unknown
    try {
      module = await this.app.use(ZORVISwitchUrl).CheckRedirectUrl()
    } catch (error) {
      this.app.alert('checkUrlRequest PLUGIN ZORVISwitchUrl: ' + error)
      return
    }
    if (this.root.currentpath !== '/') return
    if (typeof module === 'string' && module) {
      this.app.pages.replace(pagePath(module))
    } else if (Array.isArray(module) && module.length === 0) {
      this.app.pages.replace(this.root.StoreMessageError ? '/delivery' : '/whs')
    }
  }
}
