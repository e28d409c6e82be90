import type { KeyValueStore } from '@/device/storage/keyValueStore'
import { Cache_CurrentUser, Cache_Password } from './storageKeys'

/** Session record and password digest: kept in the device's protected storage, never in plain local storage. */
const protectedKeys: readonly string[] = [Cache_CurrentUser, Cache_Password]

/** The one door to local storage. Each key belongs to one module, which chooses between text and JSON. */
export class LocalStorage {
  readonly #plain: KeyValueStore
  readonly #protected: KeyValueStore

  constructor(plain: KeyValueStore, protectedStore: KeyValueStore) {
    this.#plain = plain
    this.#protected = protectedStore
    for (const key of protectedKeys) this.#rescue(key)
  }

  /** The text under `key`, or null. */
  get(key: string): string | null {
    return this.#store(key).getItem(key)
  }

  set(key: string, value: string | number | boolean): void {
    this.#store(key).setItem(key, String(value))
  }

  /** The value whose JSON stands under `key`, as a fresh copy; null when there is none or it can't be read. */
  getObject<T>(key: string): T | null {
    const text = this.get(key)
    if (text === null) return null
    try {
      return JSON.parse(text) as T
    } catch {
      return null
    }
  }

  setObject(key: string, value: unknown): void {
    this.set(key, JSON.stringify(value ?? null))
  }

  /** For the keys that hold the JSON of a JSON text. */
  getTwice<T>(key: string): T | null {
    const text = this.getObject<string>(key)
    return typeof text === 'string' ? (JSON.parse(text) as T) : null
  }

  setTwice(key: string, value: unknown): void {
    this.setObject(key, JSON.stringify(value))
  }

  remove(key: string): void {
    this.#store(key).removeItem(key)
  }

  #store(key: string): KeyValueStore {
    return protectedKeys.includes(key) ? this.#protected : this.#plain
  }

  /** A secret that an older release left in plain storage moves to the protected one. */
  #rescue(key: string): void {
    const left = this.#plain.getItem(key)
    if (left === null) return
    if (this.#protected.getItem(key) === null) this.#protected.setItem(key, left)
    this.#plain.removeItem(key)
  }
}
