import { ReactiveState } from './ReactiveState'

/** The works that the worker has to wait for. The start page covers itself while there are any. */
export class Busy extends ReactiveState {
  count = 0
  /** What the works that say so wait for, the latest last. */
  private readonly texts = new Map<symbol, string>()

  get text(): string {
    return [...this.texts.values()].at(-1) ?? 'Đang xử lý…'
  }

  /** Counts one work until the given function is called; calling it again does nothing. */
  begin(text?: string): () => void {
    const work = Symbol()
    this.count++
    if (text) this.texts.set(work, text)
    let running = true
    return () => {
      if (running) this.count--
      this.texts.delete(work)
      running = false
    }
  }
}
