import type { App } from './App'
import { Life } from './Life'
import { Part } from './Part'

/**
 * State and operations of one page, without knowing the page. Its timers, and whatever it awaits through
 * `this.app`, end when the page is left.
 */
export abstract class Screen extends Part {
  readonly #life: Life

  constructor(app: App) {
    const life = new Life()
    super(app.forPage(life))
    this.#life = life
  }

  protected get root() {
    return this.app.root
  }

  protected after(ms: number, run: () => void): () => void {
    return this.#life.after(ms, run)
  }

  protected wait(ms: number): Promise<void> {
    return this.#life.wait(ms)
  }

  /** For what is awaited from elsewhere than `this.app`. */
  protected whileOpen<T>(promise: Promise<T>): Promise<T> {
    return this.#life.hold(promise)
  }

  protected atEnd(run: () => void): void {
    this.#life.atEnd(run)
  }

  leave(): void {
    this.#life.end()
  }
}
