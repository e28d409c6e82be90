import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { UpdateError } from '@/device/contentUpdates'
import { joined } from '@/lib/joined'

const newRelease = 'Có version mới. Vui lòng cập nhật'

/** Keeps the page's own files current. Its answer also decides when the sync engine may start. */
export class ContentUpdate {
  constructor(readonly app: App) {}

  /** Looks for a newer release. Null: one waits to be installed, and the sync engine waits for that. */
  async fetchUpdateRoot(): Promise<UpdateError | null> {
    const { device, config, root } = this.app
    const nothingNew = await device.contentUpdates.fetch(config.UrlCheckUpdate).catch(asAnswer)
    root.AppReadyForSync = Boolean(nothingNew)
    return nothingNew
  }

  /** The check at start, on resume and after the database check: installs a newer release whatever the user answers. */
  async check(): Promise<void> {
    if (await this.fetchUpdateRoot()) return
    await this.app.confirm(newRelease)
    if (this.#waitsForDatabase()) return
    if (!this.app.root.IsIOS) await this.#closeSerialLink()
    await this.#install()
  }

  /** The check that the user asks for, where "Bỏ qua" counts. Gives why there was nothing to install, or why that failed. */
  async checkOnRequest(): Promise<UpdateError | null> {
    const { app } = this
    const nothingNew = await app.busy(this.fetchUpdateRoot(), 'Đang kiểm tra phiên bản…')
    if (nothingNew) return nothingNew
    if (await app.confirm(newRelease)) return this.#waitsForDatabase() ? null : this.#install()
    app.root.AppReadyForSync = true
    return null
  }

  /** Closes the database dialog; an update that waited for the database is asked for again. */
  TurnOffPopupCheckDB(): void {
    this.app.popups.turnOff('modalInitDB')
    void this.check()
  }

  /**
   * For when a database has come, or failed to. A release that was found meanwhile was put off, and the sync engine doesn't
   * start until it is asked about again. A database that fails again and again doesn't repeat the question.
   */
  readonly checkPutOff = joined(async () => {
    if (!this.app.root.AppReadyForSync) await this.check()
  })

  /** Nothing is installed while a database is on its way; the user is told so. */
  #waitsForDatabase(): boolean {
    const { IsDownLoadingDB } = this.app.root
    if (IsDownLoadingDB) this.app.alert('Đang cấu hình hệ thống. Vui lòng đợi trong giây lát...', 'notice')
    return IsDownLoadingDB
  }

  /** Begins the page anew, so one with something to lose may keep the release waiting until the next check. */
  async #install(): Promise<UpdateError | null> {
    const { pages, device, root } = this.app
    const failed = (await pages.mayLeave()) ? await device.contentUpdates.install().catch(asAnswer) : null
    root.AppReadyForSync = true
    return failed
  }

  /** The page can't keep the light controller's link over an installation. */
  async #closeSerialLink(): Promise<void> {
    await this.app.device.usbSerial.close().catch(() => {})
  }
}

/** A shell may reject in place of answering. That is an answer too: the sync engine waits for one. */
function asAnswer(reason: unknown): UpdateError {
  const { code = 1, description = failureText(reason) } = Object(reason) as Partial<UpdateError>
  return { code, description }
}
