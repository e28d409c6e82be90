import { inBrowserDatabase } from './browserDatabase'
import type { DeviceCipher } from './DeviceCipher'

/** Texts by key that survive a restart; what the browser's `localStorage` offers of itself. */
export interface KeyValueStore {
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
}

/** Texts in memory, each kept encrypted in the browser's database as well. */
export class ProtectedStorage implements KeyValueStore {
  readonly #texts = new Map<string, string>()
  readonly #cipher: DeviceCipher | null
  #saved: Promise<unknown> = Promise.resolve()

  private constructor(cipher: DeviceCipher | null) {
    this.#cipher = cipher
  }

  /** With what is kept on the device. Without a cipher it forgets everything when the page closes. */
  static async open(cipher: DeviceCipher | null): Promise<ProtectedStorage> {
    const storage = new ProtectedStorage(cipher)
    if (!cipher) return storage
    const kept = await inBrowserDatabase<SealedText[]>('texts', (texts) => texts.getAll()).catch(() => [])
    for (const { key, sealed } of kept) {
      // What a lost key has sealed is as good as gone.
      const text = await cipher.decrypt(sealed).catch(() => null)
      if (text !== null) storage.#texts.set(key, text)
    }
    return storage
  }

  getItem(key: string): string | null {
    return this.#texts.get(key) ?? null
  }

  setItem(key: string, value: string): void {
    this.#texts.set(key, value)
    this.#save(async (cipher) => {
      const row: SealedText = { key, sealed: await cipher.encrypt(value) }
      await inBrowserDatabase('texts', (texts) => texts.put(row))
    })
  }

  removeItem(key: string): void {
    this.#texts.delete(key)
    this.#save(() => inBrowserDatabase('texts', (texts) => texts.delete(key)))
  }

  /** Resolves when everything set or removed so far is on the device. */
  saved(): Promise<unknown> {
    return this.#saved
  }

  /** One write after the other, so that the last one counts. */
  #save(write: (cipher: DeviceCipher) => Promise<unknown>): void {
    const cipher = this.#cipher
    if (cipher) this.#saved = this.#saved.then(() => write(cipher)).catch(console.error)
  }
}

interface SealedText {
  key: string
  sealed: string
}
