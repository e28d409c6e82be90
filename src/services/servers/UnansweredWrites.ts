import type { App } from '@/app/App'

const storageKey = 'unanswered_writes'
/** Milliseconds after which whoever asks for the same means it. */
const rememberedFor = 24 * 3_600_000

/**
 * Writes that left the phone and got no answer, so that the server may have booked them. They outlast a restart of the
 * app, which is what people try next.
 */
export class UnansweredWrites {
  constructor(readonly app: App) {}

  has(name: string): boolean {
    return name in this.#recent()
  }

  add(name: string): void {
    this.app.$localstorage.setObject(storageKey, { ...this.#recent(), [name]: Date.now() })
  }

  remove(name: string): void {
    const others = Object.entries(this.#recent()).filter(([other]) => other !== name)
    this.app.$localstorage.setObject(storageKey, Object.fromEntries(others))
  }

  /** When each was sent, by its name. */
  #recent(): Record<string, number> {
    const stored = this.app.$localstorage.getObject<Record<string, number>>(storageKey) ?? {}
    return Object.fromEntries(Object.entries(stored).filter(([, sentAt]) => Date.now() - sentAt < rememberedFor))
  }
}
