import type { App } from '@/app/App'
import { LocalStorage } from '@/app/LocalStorage'
import type { KeyValueStore } from '@/device/storage/keyValueStore'

/**
 * Local storage for what only helps the work along, and keeps nobody from working: what a phone has no room for is known
 * until the app closes, and what can't be read is as good as forgotten.
 */
export class Reminders extends LocalStorage {
  constructor({ device }: App) {
    super(new OverflowingStore(device.localStorage), device.protectedStorage)
  }

  override getTwice<T>(key: string): T | null {
    try {
      return super.getTwice(key)
    } catch {
      return null
    }
  }
}

class OverflowingStore implements KeyValueStore {
  readonly #unsaved = new Map<string, string>()

  constructor(private readonly saved: KeyValueStore) {}

  getItem(key: string): string | null {
    return this.#unsaved.get(key) ?? this.saved.getItem(key)
  }

  setItem(key: string, value: string): void {
    try {
      this.saved.setItem(key, value)
      this.#unsaved.delete(key)
    } catch (reason) {
      console.warn(`"${key}" is known only until the app closes:`, reason)
      this.#unsaved.set(key, value)
    }
  }

  removeItem(key: string): void {
    this.#unsaved.delete(key)
    this.saved.removeItem(key)
  }
}
