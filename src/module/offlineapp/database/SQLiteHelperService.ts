import type { App } from '@/app/App'
import type { DatabaseName } from '@/app/RootState'
import { LocalDatabase } from './LocalDatabase'

/** The one door to the app's databases. Whoever needs one names it, whichever page is open. */
export class SQLiteHelperService {
  readonly warehouse: LocalDatabase
  readonly delivery: LocalDatabase

  constructor({ device }: App) {
    this.warehouse = new LocalDatabase(device, 'OfflineApp.db')
    this.delivery = new LocalDatabase(device, 'DeliveryApp.db')
  }

  /** Opens a database before its first use, for those who have to know whether that works. */
  async initDB(key: string, dbName: DatabaseName): Promise<void> {
    await this.named(dbName).open(key)
  }

  named(dbName: DatabaseName): LocalDatabase {
    return dbName === 'OfflineApp.db' ? this.warehouse : this.delivery
  }
}
