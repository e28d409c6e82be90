import type { App } from '@/app/App'
import type { UpdateError } from '@/device/contentUpdates'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { ZORVISwitchUrl } from '@/services/phone/nativePlugins'

/** What the right side bar offers. It outlives the pages, so its work goes on when one is left. */
export class RightMenuController {
  constructor(readonly app: App) {}

  /** Works out whether the user may act as another person. */
  async offerImpersonation(): Promise<void> {
    const { root } = this.app
    const { Rights } = await import('@/services/session/Rights')
    root.ShowImposible = root.Imposibled || this.app.use(Rights).CheckRight(1, 'MA_Imposible')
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
