import type { App } from '@/app/App'
import type { UpdateError } from '@/device/contentUpdates'

/** Keeps the page's own files current. Its answer also decides when the sync engine may start. */
export class ContentUpdate {
  constructor(readonly app: App) {}

  /** Looks for a newer release. Null: one waits to be installed. */
  fetchUpdateRoot(): Promise<UpdateError | null> {
    return this.app.device.contentUpdates.fetch(this.app.config.UrlCheckUpdate)
  }

  /** The check at start, on resume and after the database check: installs a newer release whatever the user answers. */
  async check(): Promise<void> {
    const { app } = this
    const error = await this.fetchUpdateRoot()
    if (error) {
      app.root.AppReadyForSync = true
      return
    }
    app.root.AppReadyForSync = false
    await app.confirm('Có version mới. Vui lòng cập nhật')
    if (app.root.IsDownLoadingDB) {
      app.alert('Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...', 'notice')
      return
    }
    if (!app.root.IsIOS) await this.#closeSerialLink()
    await app.device.contentUpdates.install()
    app.root.AppReadyForSync = true
  }

  /** Closes the database dialog; an update that waited for the database is asked for again. */
  TurnOffPopupCheckDB(): void {
    this.app.popups.turnOff('modalInitDB')
    void this.check()
  }

  /** The page can't keep the light controller's link over an installation. */
  async #closeSerialLink(): Promise<void> {
    await this.app.device.usbSerial.close().catch(() => {})
  }
}
