/*
 * Loads the installed and the newest version side by side with the release notes, and starts an
 * upgrade on request. The constructor does not wait for the load, so the page first shows the
 * empty starting values.
 */
import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { failed } from '@/services/servers/failed'
import { Upgrade, type VersionNote } from '../shared/Upgrade'
import { installableVersion, isNewer } from '../shared/versions'

/** Which version is installed, which is the newest, and what the latest ones brought. */
export class AboutController extends Screen {
  version = ''
  serverVersion = ''
  /** Undefined until both versions are known. */
  isUpToDate: boolean | undefined = undefined
  notes: VersionNote[] = []

  constructor(app: PageApp) {
    super(app)
    void this.#load()
  }

  async #load(): Promise<void> {
    const { device, use } = this.app
    const [server, notes] = await Promise.all([use(Upgrade).GetServerVersion(), use(Upgrade).GetTopVersionInfo()])
    if (notes && notes !== failed) this.notes = notes
    // One alert covers both requests. Notes that did arrive are already shown, even when the
    // version failed.
    if (server === failed || notes === failed) this.app.alert(networkText)
    if (!server || server === failed) return
    // When the installed version can't be read, the text of the error takes its place.
    this.version = await device.appVersion.read().catch(String)
    this.serverVersion = installableVersion(device.record.platform, server.Version)
    this.isUpToDate = !isNewer(this.serverVersion, this.version)
  }

  updateversion(): void {
    void this.app.use(Upgrade).upgradeInstall()
  }
}
