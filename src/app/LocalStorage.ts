import type { KeyValueStore } from '@/device/storage/keyValueStore'

/** Texts and JSON by key. Each key belongs to one module, which chooses between the two. */
export class LocalStorage {
  readonly #store: KeyValueStore

  constructor(store: KeyValueStore) {
    this.#store = store
  }

  /** The text under `key`, or null. */
  get(key: string): string | null {
    return this.#store.getItem(key)
  }

  set(key: string, value: string | number | boolean): void {
    this.#store.setItem(key, String(value))
  }

  /** The value whose JSON stands under `key`, as a fresh copy; null when there is none or it can't be read. */
  getObject<T>(key: string): T | null {
    return parsed(this.get(key))
  }

  setObject(key: string, value: unknown): void {
    this.set(key, JSON.stringify(value ?? null))
  }

  /** For the keys that hold the JSON of a JSON text. */
  getTwice<T>(key: string): T | null {
    const text = this.getObject(key)
    return typeof text === 'string' ? parsed(text) : null
  }

  setTwice(key: string, value: unknown): void {
    this.setObject(key, JSON.stringify(value))
  }

  remove(key: string): void {
    this.#store.removeItem(key)
  }
}

function parsed<T>(text: string | null): T | null {
  if (text === null) return null
  try {
    return JSON.parse(text) as T
  } catch {
    return null
  }
}
