import type { App } from '@/app/App'
import type { LocalStorage } from '@/app/LocalStorage'
import { sum } from '@/lib/exact'

const key = 'usersWithSentWork'

/**
 * Whose messages this phone has sent, until the server had executed them all. The phone passes from hand to hand, and what
 * the former user did counts for the next one too.
 */
export class SentUsers {
  readonly #storage: LocalStorage
  #names: string[]
  /** Ends with the request that left last. Only one is on its way at a time. */
  #lastSent: Promise<unknown> = Promise.resolve()
  /** The same request, once the server had executed all that it brought. */
  #executed = this.#lastSent

  constructor(app: App) {
    this.#storage = app.$localstorage
    this.#names = this.#storage.getObject(key) ?? []
  }

  /** Lets messages of these users leave. Their names are kept before: nobody may hear of the arrival. */
  send<Answer>(names: string[], request: () => Promise<Answer>): Promise<Answer> {
    this.#keep([...new Set([...this.#names, ...names])])
    const sent = request()
    this.#lastSent = sent.catch(() => {})
    return sent
  }

  /** All of them, and whoever is signed in now. */
  with(current: string): string[] {
    return [...new Set([current, ...this.#names])]
  }

  /** No message has left since the server last had nothing to execute. */
  get isAllExecuted(): boolean {
    return this.#lastSent === this.#executed
  }

  /** How much the server has still to execute for them and for `current`, as `count` asks it for one. */
  async unexecuted(current: string, count: (name: string) => Promise<number>): Promise<number> {
    const sent = this.#lastSent
    await sent
    const names = this.with(current)
    const counts = await Promise.all(names.map(count))
    // A message that was on its way meanwhile may not be counted.
    if (sent !== this.#lastSent) return this.unexecuted(current, count)
    this.#keep(names.filter((_, index) => counts[index]! > 0))
    const left = sum(counts, Number)
    if (left === 0) this.#executed = sent
    return left
  }

  #keep(names: string[]): void {
    if (names.join() === this.#names.join()) return
    this.#names = names
    this.#storage.setObject(key, names)
  }
}
