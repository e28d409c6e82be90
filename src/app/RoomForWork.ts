import type { KeyValueStore } from '@/device/storage/keyValueStore'
import type { App } from './App'
import { Cache_Errorlog } from './storageKeys'

/** Stored texts: for one that finds no room, the error log gives up records. Without room even so, a write throws. */
export class RoomForWork implements KeyValueStore {
  constructor(
    private readonly app: App,
    private readonly store: KeyValueStore,
  ) {}

  getItem(key: string): string | null {
    return this.store.getItem(key)
  }

  setItem(key: string, value: string): void {
    try {
      this.store.setItem(key, value)
    } catch (reason) {
      if (key === Cache_Errorlog) throw reason
      this.app.errorLog.giveWayTo(() => this.store.setItem(key, value))
    }
  }

  removeItem(key: string): void {
    this.store.removeItem(key)
  }
}
