import type { App } from '@/app/App'

/** What the phone remembers, each by its name. It outlasts a restart of the app, which is what people try next. */
export abstract class NamedRecords<Value> {
  protected abstract readonly storageKey: string
  /** Milliseconds after which whoever asks for the same means it. */
  protected readonly keptFor: number = 24 * 3_600_000

  constructor(readonly app: App) {}

  get(name: string): Value | undefined {
    return this.#recent()[name]?.value
  }

  has(name: string): boolean {
    return name in this.#recent()
  }

  set(name: string, value: Value): void {
    this.#write({ ...this.#recent(), [name]: { at: Date.now(), value } })
  }

  remove(name: string): void {
    const records = this.#recent()
    delete records[name]
    this.#write(records)
  }

  #write(records: Record<string, Kept<Value>>): void {
    this.app.$localstorage.setObject(this.storageKey, records)
  }

  #recent(): Record<string, Kept<Value>> {
    const stored = this.app.$localstorage.getObject<Record<string, Kept<Value>>>(this.storageKey) ?? {}
    return Object.fromEntries(Object.entries(stored).filter(([, { at }]) => Date.now() - at < this.keptFor))
  }
}

interface Kept<Value> {
  at: number
  value: Value
}
