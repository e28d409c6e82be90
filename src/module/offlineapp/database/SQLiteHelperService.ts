import type { App } from '@/app/App'
import type { DatabaseName } from '@/app/RootState'
import { LocalDatabase } from './LocalDatabase'

/** The one door to the app's databases. Whoever needs one names it, whichever page is open. */
export class SQLiteHelperService {
  readonly warehouse: LocalDatabase
  readonly delivery: LocalDatabase
  #databaseOpen: Promise<void> = Promise.resolve()

  constructor({ device }: App) {
    this.warehouse = new LocalDatabase(device, 'OfflineApp.db')
    this.delivery = new LocalDatabase(device, 'DeliveryApp.db')
  }

  /** Opens a database before its first use, for those who have to know whether that works. */
  async initDB(key: string, dbName: DatabaseName): Promise<void> {
    await this.named(dbName).open(key)
  }

  /** Resolves once the database of the page that is open may be read. */
  databaseOpen(): Promise<void> {
    return this.#databaseOpen
  }

  /** A page is opened, whose engine looks at the file first, and may fetch a new one. Gives what tells that it is done. */
  opening(): () => void {
    let tellOpen = () => {}
    this.#databaseOpen = new Promise((resolve) => (tellOpen = resolve))
    return tellOpen
  }

  named(dbName: DatabaseName): LocalDatabase {
    return dbName === 'OfflineApp.db' ? this.warehouse : this.delivery
  }
}
