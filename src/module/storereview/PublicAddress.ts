import type { App } from '@/app/App'

const timeout = 30_000

/** The address under which the internet sees this device; in a store's Wi-Fi it is the store's. */
export class PublicAddress {
  constructor(readonly app: App) {}

  /** Null when it can't be told. */
  async find(): Promise<string | null> {
    try {
      const url = new URL(this.app.settings.publicAddressLookup ?? '')
      url.searchParams.set('format', 'jsonp')
      url.searchParams.set('callback', 'address')
      const reply = await this.app.fetch(url.href, { cache: 'no-store', signal: AbortSignal.timeout(timeout) })
      // The answer is a foreign server's script. It is never run: only what stands in its call is read, as data.
      const text = await reply.text()
      const { ip } = JSON.parse(/\((.*)\)/s.exec(text)?.[1] ?? text)
      return reply.ok && typeof ip === 'string' ? ip : null
    } catch {
      return null
    }
  }
}
