import type { App } from '@/app/App'
import type { UpdateError } from '@/device/contentUpdates'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { ZORVISwitchUrl } from '@/services/phone/nativePlugins'

/** What the right side bar offers. It outlives the pages, so its work goes on when one is left. */
export class RightMenuController {
  #hasMenu = false

  constructor(readonly app: App) {}

  /**
   * Works out what the user may open and whether as another person. A sign-in in the online half brings no menu, so
   * the first opening asks for it; an opening that got none from the server leaves that to the next.
   */
  async opened(): Promise<void> {
    const { root, settings } = this.app
    const rights = this.app.use((await import('@/services/session/Rights')).Rights)
    const offerImpersonation = () => (root.ShowImposible = root.Imposibled || rights.CheckRight(1, 'MA_Imposible'))
    offerImpersonation()
    if (this.#hasMenu || settings.modules.length === 0) return
    const asksServer = root.IsOnline
    await rights.BindMenu(false)
    this.#hasMenu = asksServer && root.lstERPMenu.length > 0
    offerImpersonation()
  }

  /** Hands the user over to the online half through the shell. */
  goOnlineApp(): void {
    const { root, config } = this.app
    if (root.IsOnline)
      void this.app
        .use(ZORVISwitchUrl)
        .SwitchOnline({ url: config.UrlWebApps })
        .catch(() => {})
    else this.app.alert('Chỉ chuyển sang Online khi có mạng!')
  }

  /** The content-update check that the user asks for: unlike the one at start it tells what came of it, and "Bỏ qua" counts. */
  async fetchUpdate(): Promise<void> {
    const { app } = this
    const { root } = app
    const nothingNew = await app.busy(app.use(ContentUpdate).fetchUpdateRoot(), 'Đang kiểm tra phiên bản…')
    if (nothingNew) {
      root.AppReadyForSync = true
      return this.#tell(nothingNew)
    }
    root.AppReadyForSync = false
    if (!(await app.confirm('Có version mới. Vui lòng cập nhật'))) {
      root.AppReadyForSync = true
    } else if (root.IsDownLoadingDB) {
      app.alert('Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...', 'notice')
    } else {
      const failed = await app.device.contentUpdates.install()
      root.AppReadyForSync = true
      if (failed) this.#tell(failed)
    }
  }

  #tell({ code, description }: UpdateError): void {
    if (code === 2) this.app.alert('Đang ở phiên bản mới nhất!', 'success')
    else this.app.alert(`Lỗi upcode, vui lòng liên hệ IT, Mã lỗi: ${code} - ${description}`)
  }
}
