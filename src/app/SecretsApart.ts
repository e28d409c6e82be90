import type { KeyValueStore } from '@/device/storage/keyValueStore'
import { Cache_CurrentUser, Cache_Password } from './storageKeys'

/** Session record and password digest. */
const secretKeys: readonly string[] = [Cache_CurrentUser, Cache_Password]

/** Local storage with its secrets in the device's protected one. */
export class SecretsApart implements KeyValueStore {
  constructor(
    private readonly plain: KeyValueStore,
    private readonly secrets: KeyValueStore,
  ) {
    for (const key of secretKeys) this.#rescue(key)
  }

  getItem(key: string): string | null {
    return this.#storeOf(key).getItem(key)
  }

  setItem(key: string, value: string): void {
    this.#storeOf(key).setItem(key, value)
  }

  removeItem(key: string): void {
    this.#storeOf(key).removeItem(key)
  }

  #storeOf(key: string): KeyValueStore {
    return secretKeys.includes(key) ? this.secrets : this.plain
  }

  /** A secret that an older release left in plain storage moves to the protected one. */
  #rescue(key: string): void {
    const left = this.plain.getItem(key)
    if (left === null) return
    if (this.secrets.getItem(key) === null) this.secrets.setItem(key, left)
    this.plain.removeItem(key)
  }
}
