import { ReactiveState } from './ReactiveState'

/** The works that the worker has to wait for. The start page covers itself while there are any. */
export class Busy extends ReactiveState {
  /** Each with the text that the worker reads meanwhile, if it has one; the latest last. */
  private readonly works = new Map<symbol, string | undefined>()

  get count(): number {
    return this.works.size
  }

  get text(): string {
    return [...this.works.values()].findLast(Boolean) ?? 'Đang xử lý…'
  }

  /** Counts one work until the given function is called; calling it again does nothing. */
  begin(text?: string): () => void {
    const work = Symbol()
    this.works.set(work, text)
    return () => void this.works.delete(work)
  }
}
