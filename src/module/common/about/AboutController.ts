import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { Upgrade, type VersionNote } from '../shared/Upgrade'
import { installableVersion, isNewer } from '../shared/versions'

/** Which version is installed, which is the newest, and what the latest ones brought. */
export class AboutController extends Screen {
  version = ''
  serverVersion = ''
  /** Undefined until both versions are known. */
  isUpToDate: boolean | undefined = undefined
  notes: VersionNote[] = []

  constructor(app: App) {
    super(app)
    void this.#compareVersions()
    void this.#loadNotes()
  }

  async #compareVersions(): Promise<void> {
    const { device, use } = this.app
    const server = await use(Upgrade).GetServerVersion()
    if (!server) return
    this.version = await device.appVersion.read().catch(String)
    this.serverVersion = installableVersion(device.record.platform, server.Version)
    this.isUpToDate = !isNewer(this.serverVersion, this.version)
  }

  async #loadNotes(): Promise<void> {
    this.notes = (await this.app.use(Upgrade).GetTopVersionInfo()) ?? []
  }

  updateversion(): void {
    void this.app.use(Upgrade).upgradeInstall()
  }
}
