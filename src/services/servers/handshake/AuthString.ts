import type { App } from '@/app/App'
import { FailedRequest } from '@/app/Http'
import type { CurrentUser } from '@/app/SessionRecord'
import { encrypt } from '@/lib/cipher'
import { joined } from '@/lib/joined'
import { Session } from '@/services/session/Session'
import { HandShakeSSO } from './HandShakeSSO'
import { CreateIV } from './timeStamp'

/** What the web services ask for beside an operation's own fields. */
export interface AuthFields {
  strAuthenData: string
  strGUID: string
}

/** Makes the encrypted text by which the web services know the signed-in user. */
export class AuthString {
  constructor(readonly app: App) {}

  /**
   * Null when nobody is signed in. Agrees on a key first when the session has none; without one nothing may be
   * sent, and it rejects like a failed request.
   */
  async fields(): Promise<AuthFields | null> {
    if (!this.#user()?.Token) return null
    if (!this.#user()?.k2 || !this.#user()?.guid2) await this.renew()
    const user = this.#user()
    if (!user?.Token) return null
    const { guid2 } = user
    const strAuthenData = await this.CreateStringAuThen(user)
    if (!strAuthenData || !guid2) throw new FailedRequest(0)
    return { strAuthenData, strGUID: guid2 }
  }

  /** As the session stands: the string is empty when it has no token or no key. */
  async uncheckedFields(): Promise<Partial<AuthFields>> {
    const user = this.#user()
    return { strAuthenData: await this.CreateStringAuThen(user ?? {}), strGUID: user?.guid2 }
  }

  /** The text for a given user, under the key that the record holds; empty when key or token is missing. */
  async CreateStringAuThen({ Token, k2 }: Partial<CurrentUser>): Promise<string> {
    return Token && k2 ? encrypt(`${Token}|${CreateIV()}`, k2) : ''
  }

  /** Agrees on a new key with the mobile web services and keeps it with the session. False: the session is as it was. */
  readonly renew = joined(async () => {
    const shared = await this.app.use(HandShakeSSO).HandShakeMobileService()
    const user = this.#user()
    if (!shared || !user) return false
    user.k2 = shared.key
    user.guid2 = shared.guid
    this.app.use(Session).save()
    return true
  })

  #user(): CurrentUser | undefined {
    return this.app.root.globals?.currentUser
  }
}
