import type { App } from '../App'

/** What the web services ask for beside an operation's own fields. */
export interface AuthFields {
  strAuthenData: string
  strGUID: string
}

/** Makes the encrypted text by which the web services know the signed-in user. */
export class AuthString {
  constructor(readonly app: App) {}

  /** Null when nobody is signed in or no key could be agreed on: then nothing may be sent. */
  fields(): Promise<AuthFields | null> {
    return Promise.resolve(null)
  }
}
