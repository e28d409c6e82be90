import type { App } from '@/app/App'
import { FailedRequest } from '@/app/Http'
import { Turns } from '@/lib/Turns'

/** A key that the app and a service share, and the service's id of it. */
export interface SharedKey {
  key: string
  guid: string
  /** The sign-on service's clock, in words for the worker. */
  serviceTime?: string
}

const longestWait = 10_000

/** Agrees on keys with the sign-on service and the mobile web services, one exchange at a time. */
export class HandShakeSSO {
  readonly #turns = new Turns()

  constructor(readonly app: App) {}

  /** A new key with the sign-on service; rejects when there is none. */
  HandShake(): Promise<SharedKey> {
    return this.#exchange((strClientResponse) =>
      this.#postForm(this.app.config.Url_HandShake_KeyExchange, { strClientResponse }),
    )
  }

  /** Does the sign-on service still know this key? Rejects when it doesn't answer. */
  async CheckHandShakeSSO(strGUID: string): Promise<boolean> {
    return (await this.#postForm(this.app.config.Url_CheckHandShake, { strGUID })) === 'true'
  }

  /** A new key with the mobile web services; null when there is none. */
  HandShakeMobileService(): Promise<SharedKey | null> {
    return this.#exchange(async (strClientResponse) => {
      const reply = await this.app.http.PostDataAjaxSync(
        this.app.config.Url_HandShakeMobile_KeyExchange,
        JSON.stringify({ strClientResponse }),
      )
      return (reply as { d: string }).d
    }).catch(() => null)
  }

  /** Do the mobile web services still know this key? Without an answer they count as having forgotten it. */
  async CheckHandShakeMobileService(strGUID: string | undefined): Promise<boolean> {
    if (!strGUID) return false
    try {
      const reply = await this.app.http.PostDataAjax(
        this.app.config.Url_HandShakeMobile_CheckHandShake,
        JSON.stringify({ strGUID }),
      )
      return (reply as { d?: unknown } | null)?.d === 'succeed'
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Lỗi HandShakeSSO.CheckHandShakeMobileService', String(error), '')
      return false
    }
  }

  #exchange(send: (request: string) => Promise<string>): Promise<SharedKey> {
    return this.#turns.take(async () => {
      const { DiffieHellman } = await import('./DiffieHellman')
      const exchange = new DiffieHellman()
      const [number = '', guid, serviceTime] = (await send(exchange.GenerateRequest())).split('|')
      if (!guid) throw new Error('the service sent no id')
      return { key: exchange.HandleResponse(number), guid, serviceTime }
    })
  }

  /** The sign-on service answers in XML: one element around a text. */
  async #postForm(url: string, fields: Record<string, string>): Promise<string> {
    const reply = await this.app.fetch(url, {
      method: 'POST',
      body: new URLSearchParams(fields),
      signal: AbortSignal.timeout(longestWait),
    })
    const text = /<(string|boolean)\b[^>]*>([^<]*)<\/\1>/.exec(await reply.text())?.[2]
    if (!reply.ok || text === undefined) throw new FailedRequest(reply.status)
    return text.trim()
  }
}
