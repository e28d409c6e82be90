/** The time that a page, or whatever else owns timers and waits, is in use. */
export class Life {
  #timers = new Set<ReturnType<typeof setTimeout>>()
  #atEnd = new Set<() => void>()
  #ended = false

  get ended(): boolean {
    return this.#ended
  }

  /** Runs once after `ms`, unless this life ends first. Gives a function that cancels it. */
  after(ms: number, run: () => void): () => void {
    if (this.#ended) return () => {}
    const timer = setTimeout(() => {
      this.#timers.delete(timer)
      run()
    }, ms)
    this.#timers.add(timer)
    return () => {
      clearTimeout(timer)
      this.#timers.delete(timer)
    }
  }

  /** A wait that never goes on after the end. */
  wait(ms: number): Promise<void> {
    return new Promise((resolve) => this.after(ms, resolve))
  }

  /** The same promise, but silent once this life has ended: what awaits it does not go on. */
  hold<T>(promise: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      promise.then(
        (value) => this.#ended || resolve(value),
        (reason) => this.#ended || reject(reason),
      )
    })
  }

  /** Runs when this life ends; at once when it has ended already. Gives a function that takes it back. */
  atEnd(run: () => void): () => void {
    if (this.#ended) run()
    else this.#atEnd.add(run)
    return () => this.#atEnd.delete(run)
  }

  end(): void {
    if (this.#ended) return
    this.#ended = true
    for (const timer of this.#timers) clearTimeout(timer)
    this.#timers.clear()
    for (const run of this.#atEnd) run()
    this.#atEnd.clear()
  }

  /** `target` for the use of this life's owner: whatever its methods promise is held (see `hold`). */
  bind<T extends object>(target: T): T {
    return new Proxy(target, {
      get: (object, key) => {
        const value: unknown = Reflect.get(object, key, object)
        if (typeof value !== 'function') return value
        return (...given: unknown[]) => {
          const answer: unknown = value.apply(object, given)
          return answer instanceof Promise ? this.hold(answer) : answer
        }
      },
      set: (object, key, value) => Reflect.set(object, key, value, object),
    })
  }
}
