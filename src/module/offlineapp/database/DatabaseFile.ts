import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { DatabaseName } from '@/app/RootState'
import type { KeptTable } from '@/device/database/database'
import { diskIsFull, tellsOfDamage } from '@/device/database/storageFailures'
import { fetchFile } from '@/device/storage/fileTransfer'
import { joined } from '@/lib/joined'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { OfflineBusinessApi } from '../OfflineBusinessApi'
import { OfflineAppService } from '../queue/OfflineAppService'
import { checkDatabase } from './databaseCheck'
import { indexLots } from './indexLots'
import { SQLiteHelperService } from './SQLiteHelperService'

/** Tables whose rows exist on this device alone, by database. A replaced file hands them to the new one. */
const unsentTables: Record<DatabaseName, KeptTable[]> = {
  'OfflineApp.db': [
    { name: 'OFFLINE_SYNC_MESSAGEPUSH', parts: { name: 'OFFLINE_SYNC_MESSAGEPUSHDETAIL', ownerColumn: 'TRANID' } },
  ],
  'DeliveryApp.db': [{ name: 'LSM_DELIVERY_JSON' }],
}

/** What is told when a damaged file may not have given all of them. */
export const workMayBeLost: Record<DatabaseName, string> = {
  'OfflineApp.db':
    'Dữ liệu trên máy bị hỏng: một số thao tác chưa gửi lên máy chủ có thể đã mất. ' +
    'Không lấy lại hàng đã lấy. Vui lòng báo quản lý để kiểm tra.',
  'DeliveryApp.db':
    'Dữ liệu trên máy bị hỏng: một số trạng thái giao hàng và số tiền đã thu chưa gửi lên máy chủ có thể đã mất. ' +
    'Vui lòng tải lại tuyến giao, kiểm tra từng đơn hàng và báo quản lý.',
}

/** A reminder, once the device has had this database: a file that is gone is then no sign of a new phone. */
const hadKey = (name: string) => `had_database_${name}`

/** A download of which nothing arrives for so long has died. */
const silence = 60_000

/** How long nobody is asked again about a newer version that was declined, or didn't come. */
const pause = 30 * 60_000

/**
 * The one owner of the database files: whoever wants a newer one asks here. A file is exchanged whole, with the work
 * that still waits in it, and by one run at a time; until the new one is complete and checked the old one stays in use.
 */
export class DatabaseFile {
  /** Goes up with every new warehouse file: what the server said about one doesn't hold for the next. */
  generation = 0
  /** No newer version is offered now. */
  isPutOff = false
  readonly #app: App
  readonly #replacements = new Map<string, Promise<void>>()
  #offer: Promise<1 | 0 | -1 | null> | undefined

  /**
   * Checks the warehouse database at start and tells the worker about it in the database dialog.
   * Resolves when the app can go on: 1 after a download or while messages hold an update back, 0 otherwise.
   * Rejects when there is no sound one: with 0 offline, 1 without an answer that helps, 2 after a failed download.
   */
  readonly CheckDatabaseFile: () => Promise<0 | 1>

  constructor(app: App) {
    this.#app = app
    app.device.databases.whenTaken((taken) =>
      taken ? app.popups.turnOn('databaseTaken') : app.popups.turnOff('databaseTaken'),
    )
    this.CheckDatabaseFile = joined(() => checkDatabase(app, this))
  }

  /** phoneIsFull: the device gives none before there is room again. none: it has no databases at all. */
  access(): Promise<'given' | 'phoneIsFull' | 'none'> {
    return this.#app.device.databases.exists('OfflineApp.db').then(
      () => 'given',
      (reason) => (failureText(reason) === diskIsFull ? 'phoneIsFull' : 'none'),
    )
  }

  /**
   * Downloads `name` without a question when it is missing, or when it is the driver's and damaged: the warehouse's has a
   * check of its own, behind a dialog. Resolves with 1 then; rejects as `CheckDatabaseFile` does.
   */
  async ensure(name: DatabaseName): Promise<0 | 1> {
    const { root, config, device } = this.#app
    if ((await device.databases.exists(name)) && (name === 'OfflineApp.db' || (await this.#isDeliverySound()))) return 0
    if (!root.IsOnline) throw 0
    return this.marked(async () => {
      let link = config.UrlMobileService + '/SqlLiteTemplate/DeliveryTemplateV1.db'
      if (name === 'OfflineApp.db') {
        const reply = await this.askForWhole()
        if (reply?.result !== 0) throw 1
        if (!reply.t.isUpdateVersion) return 0
        link = reply.t.downloadLink
      }
      await this.DownloadSqlLite(link, name).catch(() => {
        throw 2
      })
      return 1
    }).finally(() => void this.#app.use(ContentUpdate).checkPutOff())
  }

  /** Asks the server for a complete warehouse database; null without an answer. */
  askForWhole() {
    return this.#app
      .use(OfflineBusinessApi)
      .CheckVersionAPI({ clientVersion: -1, clientPassword: '' })
      .catch(() => null)
  }

  /** Puts the file behind `link` in the place of `name`. `say` gets each line for the database dialog. */
  async DownloadSqlLite(
    link: string,
    name: DatabaseName = 'OfflineApp.db',
    say: (progress: string) => void = () => {},
  ): Promise<void> {
    let running = this.#replacements.get(name)
    if (!running) {
      running = this.#replace(link, name).finally(() => this.#replacements.delete(name))
      this.#replacements.set(name, running)
    }
    try {
      await running
    } catch (reason) {
      // Not for the error log: it comes again every few seconds.
      console.warn(`${name} could not be replaced:`, reason)
      if (name === 'OfflineApp.db') this.#putOff()
      say('')
      throw reason
    }
    say('Tải xong, ứng dụng đang chờ đồng bộ dữ liệu')
    await this.#app
      .use(OfflineBusinessApi)
      .RemoveSqliteTemporaryAPI({ filePath: link })
      .catch(() => {})
    say('Ứng dụng đồng bộ dữ liệu thành công')
  }

  /** Asks the worker, then downloads. 1: the new file is in place; 0: the download failed; -1: declined. */
  async UpdateVersion(link: string, say: (progress: string) => void = () => {}): Promise<1 | 0 | -1> {
    if (!(await this.#app.confirm('Có phiên bản dữ liệu mới. Vui lòng cập nhật để tiếp tục.'))) {
      this.#putOff()
      return -1
    }
    return this.#app.busy(async () => {
      say('Bắt đầu tải dữ liệu mới từ Server')
      const replaced = await this.#version()
      try {
        await this.DownloadSqlLite(link, 'OfflineApp.db', say)
      } catch {
        this.#app.alert('Gặp lỗi cập nhật dữ liệu mới. Ứng dụng sẽ tự thử lại sau.')
        return 0
      }
      // The server announces a version that its file doesn't have yet: it would be offered again at once.
      if ((await this.#version()) === replaced) this.#putOff()
      this.#app.alert('Đã cập nhật dữ liệu mới thành công!', 'success')
      return 1
    }, 'Đang cập nhật dữ liệu…')
  }

  /**
   * Offers a newer data version once no message waits; null while some do, or while it is put off. Rejects when they can't
   * be counted. Asks once: a second caller gets the same answer.
   */
  async offerDataVersion(link: string, say?: (progress: string) => void): Promise<1 | 0 | -1 | null> {
    if (this.isPutOff) return null
    return (this.#offer ??= this.#app
      .use(OfflineAppService)
      .CheckPushData()
      .then((waiting) => (waiting > 0 ? null : this.UpdateVersion(link, say)))
      .finally(() => (this.#offer = undefined)))
  }

  /** Tells the rest of the app, for as long as `work` runs, that a whole database is on its way. */
  async marked<Outcome>(work: () => Promise<Outcome>): Promise<Outcome> {
    const { root } = this.#app
    root.IsDownLoadingDB = true
    try {
      return await work()
    } finally {
      root.IsDownLoadingDB = false
    }
  }

  #version(): Promise<number | null> {
    return this.#app
      .use(OfflineAppService)
      .GetClientVersion()
      .catch(() => null)
  }

  #putOff(): void {
    this.isPutOff = true
    this.#app.life.after(pause, () => (this.isPutOff = false))
  }

  #isDeliverySound(): Promise<boolean> {
    return this.#app
      .use(SQLiteHelperService)
      .delivery.check(['LSM_DELIVERY_JSON'])
      .then(
        () => true,
        (reason) => !tellsOfDamage(failureText(reason)),
      )
  }

  async #replace(link: string, name: DatabaseName): Promise<void> {
    const { device, errorLog, $localstorage, fetch, http } = this.#app
    const content = await fetchFile({ source: encodeURI(link) }, fetch, silence, (end) => http.slow.watch(end))
    const isGone = $localstorage.get(hadKey(name)) !== null && !(await device.databases.exists(name))
    const damage = await device.databases.replace(name, content, unsentTables[name]).catch((reason) => {
      // The callers' own texts blame the network.
      if (failureText(reason) === diskIsFull) this.#app.alert(diskIsFull)
      throw reason
    })
    if (name === 'OfflineApp.db') this.generation++
    if (damage || isGone) {
      errorLog.AddErrorLocal('Error: DatabaseFile.replace', damage ?? 'the old file is gone', name)
      this.#app.alert(workMayBeLost[name])
    }
    $localstorage.set(hadKey(name), true)
    // Takes seconds, in which the app may be closed. Without them it is only slower.
    if (name === 'OfflineApp.db') await indexLots(this.#app.use(SQLiteHelperService).warehouse).catch(() => {})
  }
}
