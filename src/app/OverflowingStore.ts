import type { KeyValueStore } from '@/device/storage/keyValueStore'

/** Never refuses a text: what a phone has no room for is known until the app closes, and what was stored stays. */
export class OverflowingStore implements KeyValueStore {
  readonly #unsaved = new Map<string, string>()

  constructor(
    private readonly saved: KeyValueStore,
    /** Under which name a text is known here, where `saved` gives one key to several. */
    private readonly nameOf = (key: string) => key,
  ) {}

  getItem(key: string): string | null {
    return this.#unsaved.get(this.nameOf(key)) ?? this.saved.getItem(key)
  }

  setItem(key: string, value: string): void {
    try {
      this.saved.setItem(key, value)
      this.#unsaved.delete(this.nameOf(key))
    } catch (reason) {
      console.warn(`"${key}" is known only until the app closes:`, reason)
      this.#unsaved.set(this.nameOf(key), value)
    }
  }

  removeItem(key: string): void {
    this.#unsaved.delete(this.nameOf(key))
    this.saved.removeItem(key)
  }
}
