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
  /** Messages that left since the app started. */
  sends = 0

  constructor(app: App) {
    this.#storage = app.$localstorage
    this.#names = this.#storage.getObject(key) ?? []
  }

  /** Before a message of the user leaves: nobody may hear of its arrival. */
  add(name: string): void {
    this.sends++
    if (!this.#names.includes(name)) this.#keep([...this.#names, name])
  }

  /** All of them, and whoever is signed in now. */
  with(current: string): string[] {
    return [...new Set([current, ...this.#names])]
  }

  /** How much the server has still to execute for them and for `current`, as `count` asks it for one. */
  async unexecuted(current: string, count: (name: string) => Promise<number>): Promise<number> {
    const { sends } = this
    const names = this.with(current)
    const counts = await Promise.all(names.map(count))
    // What was sent meanwhile may not be counted yet.
    if (sends === this.sends) this.#keep(names.filter((_, index) => counts[index]! > 0))
    return sum(counts, Number)
  }

  #keep(names: string[]): void {
    if (names.join() === this.#names.join()) return
    this.#names = names
    this.#storage.setObject(key, names)
  }
}
