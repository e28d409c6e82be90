import type { App } from '@/app/App'
import { Cache_AppVersion } from '@/app/storageKeys'
import { FailedPost } from '@/device/httpDevices'
import { versionDigits } from './files/deviceFolder'

/** One printer of a store, behind the box that drives it. Rows of the server keep their other fields. */
export interface LinuxPrinter {
  PRINTERNAME: string
  /** The printer's name as its box knows it. */
  PRINTERSHORTNAME: string
  /** Base address of the box, with its closing slash. */
  IPPRINTER: string
}

/** The older shells can't post to the local network themselves. */
const firstShellThatPosts = 2092

/** The box on a store's own network that prints its documents and reads its scales. */
export class StoreBox {
  constructor(readonly app: App) {}

  /**
   * The decoded answer. Rejects with a `FailedPost`, also when the answer is no JSON; iOS hands such a text on,
   * since its sender answers some posts with a text of its own.
   */
  async post(
    printer: Pick<LinuxPrinter, 'IPPRINTER'>,
    operation: 'scale' | 'printArr',
    body: unknown,
  ): Promise<unknown> {
    const { device, root } = this.app
    const url = printer.IPPRINTER + operation
    const json = JSON.stringify(body)
    const version = versionDigits(this.app.$localstorage.get(Cache_AppVersion))
    let answer: string | object
    if (root.OSId === 1) answer = await device.httpDevices.post(url, json, operation === 'scale' ? 5_000 : 30_000)
    else if (operation === 'scale' && version < firstShellThatPosts) answer = await this.#postFromPage(url, json)
    else answer = await device.httpDevices.post(url, json, 60_000)
    if (typeof answer === 'object') return answer
    try {
      return JSON.parse(answer)
    } catch {
      if (root.OSId === 1) return answer
      throw new FailedPost(200, answer)
    }
  }

  /** A page may post to another host only what a form could. */
  async #postFromPage(url: string, json: string): Promise<string> {
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8' }
    const reply = await this.app.fetch(url, { method: 'POST', headers, body: json }).catch((error: unknown) => {
      throw new FailedPost(0, String(error))
    })
    const answer = await reply.text()
    if (!reply.ok) throw new FailedPost(reply.status, answer)
    return answer
  }
}
