import type { App } from '@/app/App'
import { joined } from '@/lib/joined'
import { readList } from '@/services/servers/listIn'
import { DatabaseFile } from '../database/DatabaseFile'
import { OfflineBusinessApi, type PulledRow, type VersionAnswer } from '../OfflineBusinessApi'
import { OfflineAppService } from '../queue/OfflineAppService'

/**
 * Keeps the device's warehouse data current, by the changes that the server publishes or by a whole new file. Each runs
 * once at a time for a file, in the whole app, and resolves with true when a new file has come.
 */
export class DataUpdates {
  constructor(readonly app: App) {}

  readonly checkVersion = this.#joinedPerFile(async (isReplaced) => {
    const clientVersion = await this.app.use(OfflineAppService).GetClientVersion()
    const { result, t } = await this.app.use(OfflineBusinessApi).CheckVersionAPI({ clientVersion, clientPassword: '' })
    return result === 0 && !isReplaced() && t.isUpdateVersion && this.#offer(t)
  })

  readonly pull = this.#joinedPerFile(async (isReplaced) => {
    const data = this.app.use(OfflineAppService)
    const lastPublisherDetailId = await data.GetClientLastPublisherDetailId()
    const { result, t } = await this.app
      .use(OfflineBusinessApi)
      .GetPullDataAPI({ lastPublisherDetailId, clientPassword: '' })
    if (result !== 0 || isReplaced()) return false
    if (t.isUpdateVersion) return this.#offer(t)
    if (t.isSync) await data.ExcPullData(readList<PulledRow>(t.syncData), lastPublisherDetailId)
    return false
  })

  /** A new file doesn't wait for the run that began on the old one, whose answer is of no use to it. */
  #joinedPerFile(work: (isReplaced: () => boolean) => Promise<boolean>): () => Promise<boolean> {
    let current: { generation: number; run: () => Promise<boolean> } | undefined
    return () => {
      const file = this.app.use(DatabaseFile)
      const { generation } = file
      if (current?.generation !== generation)
        current = { generation, run: joined(() => work(() => file.generation !== generation)) }
      return current.run()
    }
  }

  async #offer({ downloadLink }: VersionAnswer): Promise<boolean> {
    return (await this.app.use(DatabaseFile).offerDataVersion(downloadLink)) === 1
  }
}
