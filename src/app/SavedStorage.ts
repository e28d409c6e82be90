import type { KeyValueStore } from '@/device/storage/keyValueStore'
import type { App } from './App'
import { LocalStorage } from './LocalStorage'
import { Cache_Errorlog } from './storageKeys'

/** For the few texts that must not be lost with the app. When one finds no room, the error log gives up records for it. */
export class SavedStorage extends LocalStorage {
  readonly #app: App

  constructor(app: App, store: KeyValueStore) {
    super(store)
    this.#app = app
  }

  /** Throws when there is no room even so. */
  override set(key: string, value: string | number | boolean): void {
    try {
      super.set(key, value)
    } catch (reason) {
      if (key === Cache_Errorlog) throw reason
      this.#app.errorLog.giveWayTo(() => super.set(key, value))
    }
  }
}
