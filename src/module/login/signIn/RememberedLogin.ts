import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { App } from '@/app/App'
import type { LocalStorage } from '@/app/LocalStorage'
import { Cache_IsSavePassword, Cache_Password, Cache_Username } from '@/app/storageKeys'

/** Stands in the place of the password where the app signs the remembered user in. Nobody can type it. */
export const rememberedPassword = '\u0000remembered'

/** What the device keeps for the next login: user name, digest of the password, and whether to remember them. */
export class RememberedLogin {
  readonly #storage: LocalStorage

  constructor(app: App) {
    this.#storage = app.$localstorage
  }

  get username(): string | null {
    return this.#storage.get(Cache_Username)
  }

  get digest(): string | null {
    return this.#storage.get(Cache_Password)
  }

  /** Begins a login; gives the digest to send. */
  begin(username: string, password: string, isremember: boolean): string {
    const known =
      password === rememberedPassword && username === this.username && this.#storage.get(Cache_IsSavePassword)
        ? this.digest
        : null
    if (!isremember) {
      this.#forget()
      this.#storage.remove(Cache_IsSavePassword)
    } else {
      this.#storage.set(Cache_Username, username)
      if (password === rememberedPassword && !known) this.#storage.remove(Cache_IsSavePassword)
    }
    return (isremember && known) || bytesToHex(md5(utf8ToBytes(password)))
  }

  accepted(username: string, digest: string, isremember: boolean): void {
    if (isremember) this.#storage.set(Cache_IsSavePassword, true)
    this.#storage.set(Cache_Password, digest)
    this.#storage.set(Cache_Username, username)
  }

  forgetPassword(): void {
    this.#storage.remove(Cache_Password)
  }

  /** The remembered user name, or false: then nothing stays remembered. */
  CheckRemember(): string | false {
    if (this.#storage.get(Cache_IsSavePassword)) return this.username ?? false
    this.#forget()
    return false
  }

  #forget(): void {
    this.#storage.remove(Cache_Username)
    this.forgetPassword()
  }
}
