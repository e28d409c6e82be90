import type { App } from '@/app/App'
import type { Life } from '@/app/Life'
import type { DatabaseName } from '@/app/RootState'
import { joined } from '@/lib/joined'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { WorkStores } from '@/services/session/WorkStores'
import { DatabaseFile } from '../database/DatabaseFile'
import { SQLiteHelperService } from '../database/SQLiteHelperService'
import { DeliveryReplay } from '../delivery/DeliveryReplay'
import { QueuePush } from '../queue/QueuePush'
import { Cycle } from './Cycle'
import { DataUpdates } from './DataUpdates'

const minute = 60_000
const noData = 'Lỗi khởi tạo dữ liệu, vui lòng kiểm tra lại mạng. Ứng dụng sẽ tự thử lại.'

/**
 * The sync engine of one page visit: it opens the page's database, keeps that current and carries the queued work to the
 * server for as long as `life` lasts. What is under way at its end is still settled, but starts nothing more.
 */
export class OfflineAppController {
  readonly #app: App
  readonly #life: Life
  readonly #dbName: DatabaseName
  /** Of the warehouse's data; a driver's comes with the orders. */
  readonly #updates: Cycle[]
  readonly #push: Cycle
  readonly #tellOpen: () => void

  constructor(app: App, life: Life) {
    this.#app = app
    this.#life = life
    this.#dbName = app.root.dbName
    this.#tellOpen = app.use(SQLiteHelperService).opening()
    const versionCheck = new Cycle(life, 30 * minute, () => this.#update((updates) => updates.checkVersion()))
    const pull = new Cycle(life, 60 * minute, () => this.#update((updates) => updates.pull()))
    this.#updates = this.#warehouse ? [versionCheck, pull] : []
    this.#push = new Cycle(life, this.#warehouse ? 1_000 : 10_000, () => this.#send())
  }

  /**
   * Starts the engine of a page that has just opened, and covers the page until then. The first warehouse page also has
   * its database checked. Data that couldn't be had is asked for again while the page is open. A page that can't start for
   * another reason stays covered: a text asks to close the app.
   */
  async runBegin(): Promise<void> {
    const { root, working } = this.#app
    const opensOnline = root.IsOnline
    const uncover = working.begin('Đang kiểm tra dữ liệu…')
    this.#life.atEnd(uncover)
    await this.#untilRoom()
    try {
      await (opensOnline ? this.#openOnline() : this.#openOffline())
      uncover()
    } catch (reason) {
      console.warn('the sync engine does not start:', reason)
      if (typeof reason !== 'number') return
      uncover()
      root.dbNameOld = ''
      await this.#pause(reason)
      await this.runBegin()
    }
  }

  async #openOnline(): Promise<void> {
    const { root } = this.#app
    const isFirst = this.#warehouse && root.dbNameOld !== this.#dbName
    if (isFirst) await this.#life.wait(500)
    root.dbNameOld = this.#dbName
    if (isFirst) await this.#check()
    await this.InitSync()
  }

  /** Until the data is asked for again. Without a network the page is free: other pages may need none. */
  async #pause(reason: number): Promise<void> {
    const uncover = reason === 0 ? () => {} : this.#app.working.begin(noData)
    this.#life.atEnd(uncover)
    await this.#life.wait(10_000)
    uncover()
  }

  /** A full phone opens no database. The worker is told, and the start goes on as soon as they have made room. */
  async #untilRoom(): Promise<void> {
    const { popups } = this.#app
    const isFull = async () => (await this.#life.hold(this.#app.use(DatabaseFile).access())) === 'phoneIsFull'
    if (!(await isFull())) return
    const close = () => popups.turnOff('phoneIsFull')
    popups.turnOn('phoneIsFull')
    this.#life.atEnd(close)
    do await this.#life.wait(3_000)
    while (await isFull())
    close()
  }

  /**
   * Work that waits on the device can be counted, added to and, once there is a network, sent. Whatever could exchange the
   * database waits for the next page, unless there is none yet.
   */
  async #openOffline(): Promise<void> {
    this.#app.popups.turnOff('modalInitDB')
    try {
      await this.#life.hold(this.#app.use(SQLiteHelperService).initDB('', this.#dbName))
    } catch {
      throw 0
    }
    this.#tellOpen()
    void this.#push.run()
  }

  /** The whole check of the database, behind its dialog, which says why it rejects. */
  async #check(): Promise<void> {
    const { device, popups } = this.#app
    device.webView.hideSplashScreen()
    popups.turnOn('modalInitDB')
    this.#life.atEnd(() => popups.turnOff('modalInitDB'))
    await this.#app.use(DatabaseFile).CheckDatabaseFile()
    await this.#app.use(WorkStores).loadOrBuiltIn()
    this.#app.use(ContentUpdate).TurnOffPopupCheckDB()
  }

  /** Starts as soon as the app is ready for it. */
  async InitSync(): Promise<void> {
    const { root } = this.#app
    while (!root.AppReadyForSync || root.IsDownLoadingDB) await this.#life.wait(100)
    await this.StartSync()
  }

  /**
   * Opens the page's database and sets the cycles going. Rejects with the code of `ensure` when there is none, and when it
   * can't be opened; the worker has been told then.
   */
  readonly StartSync = joined(async () => {
    await this.#openDatabase()
    this.#app.root.AppReadyForSync = true
    for (const cycle of [...this.#updates, this.#push]) void cycle.run()
    this.#tellOpen()
  })

  async #openDatabase(): Promise<void> {
    if ((await this.#life.hold(this.#app.use(DatabaseFile).access())) !== 'given') {
      this.#app.alert('Lỗi khởi chạy ứng dụng đồng bộ, vui lòng tắt ứng dụng và mở lại.')
      throw new Error('no access to databases')
    }
    await this.#life.hold(this.#app.use(DatabaseFile).ensure(this.#dbName))
    try {
      await this.#life.hold(this.#app.use(SQLiteHelperService).initDB('', this.#dbName))
    } catch (reason) {
      this.#app.errorLog.AddErrorLocal('Error: SQLiteHelperService.initDB', String(reason), '')
      this.#app.alert('Lỗi kết nối dữ liệu, vui lòng tắt ứng dụng và mở lại.')
      throw reason
    }
  }

  get #warehouse(): boolean {
    return this.#dbName === 'OfflineApp.db'
  }

  async #update(update: (updates: DataUpdates) => Promise<boolean>): Promise<void> {
    if (!this.#app.root.IsOnline) return
    // A new file is opened, and all of its cycles run, once this run has ended.
    if (await update(this.#app.use(DataUpdates))) this.#life.after(0, () => void this.StartSync().catch(() => {}))
  }

  async #send(): Promise<void> {
    if (!this.#app.root.IsOnline) return
    await (this.#warehouse ? this.#app.use(QueuePush).SyncPushData() : this.#app.use(DeliveryReplay).run())
  }
}
