import type { App } from './App'
import { Cache_Password } from './storageKeys'

/** A shorter value would take ordinary words with it. */
const shortest = 8

/** Whatever was encrypted under a passphrase, such as the auth string, begins alike. */
const encrypted = `U2FsdGVkX1(?:\\w|${[...'+/='].map(spelled).join('|')})*`

/** Knows what nobody may read of the session: its tokens and keys. */
export class Secrets {
  constructor(readonly app: App) {}

  /** The text without them, however they are written in it. */
  hide(text: string): string {
    const secrets = this.#values().map((value) => value.replace(/[^\w\u0080-\uffff]/g, spelled))
    return text.replace(new RegExp([encrypted, ...secrets].join('|'), 'gi'), '')
  }

  #values(): string[] {
    const { root, config, $localstorage } = this.app
    const { Token, TokenString, BearerToken, Guidgateway, k1, k2, authAPI } = root.user ?? {}
    const ofUser = [Token, TokenString, BearerToken, Guidgateway, k1, k2, authAPI?.access_token]
    return [...ofUser, config.LogisticAPIAuthenKey, $localstorage.get(Cache_Password)].filter(
      (value): value is string => typeof value === 'string' && value.length >= shortest,
    )
  }
}

/** Matches a character as it is, after the backslashes of JSON in JSON, and by its number as in an address. */
function spelled(character: string): string {
  const number = character.charCodeAt(0).toString(16).padStart(2, '0')
  return `(?:\\\\*\\x${number}|\\\\+u00${number}|%${number})`
}
