import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { App } from '@/app/App'
import { Cache_IsSavePassword, Cache_Password, Cache_Username } from '@/app/storageKeys'

/** Stands in the place of the password where the app signs the remembered user in. Nobody can type it. */
export const rememberedPassword = '\u0000remembered'

/** What the device keeps for the next login: user name, digest of the password, and whether to remember them. */
export class RememberedLogin {
  constructor(readonly app: App) {}

  get username(): string | null {
    return this.app.$localstorage.get(Cache_Username)
  }

  get digest(): string | null {
    return this.app.$localstorage.get(Cache_Password)
  }

  /** Begins a login; gives the digest to send. */
  begin(username: string, password: string, isremember: boolean): string {
    const { $localstorage } = this.app
    const known =
      password === rememberedPassword && username === this.username && $localstorage.get(Cache_IsSavePassword)
        ? this.digest
        : null
    if (!isremember) {
      this.#forget()
      $localstorage.remove(Cache_IsSavePassword)
    } else {
      $localstorage.set(Cache_Username, username)
      if (password === rememberedPassword && !known) $localstorage.remove(Cache_IsSavePassword)
    }
    return (isremember && known) || bytesToHex(md5(utf8ToBytes(password)))
  }

  accepted(username: string, digest: string, isremember: boolean): void {
    const { $localstorage } = this.app
    if (isremember) $localstorage.set(Cache_IsSavePassword, true)
    $localstorage.set(Cache_Password, digest)
    $localstorage.set(Cache_Username, username)
  }

  forgetPassword(): void {
    this.app.$localstorage.remove(Cache_Password)
  }

  /** The remembered user name, or false: then nothing stays remembered. */
  CheckRemember(): string | false {
    if (this.app.$localstorage.get(Cache_IsSavePassword)) return this.username ?? false
    this.#forget()
    return false
  }

  #forget(): void {
    this.app.$localstorage.remove(Cache_Username)
    this.forgetPassword()
  }
}
