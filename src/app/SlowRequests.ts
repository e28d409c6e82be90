import { ReactiveState } from './ReactiveState'

const slowAfter = 10_000

/**
 * Requests that have been open for so long that the worker may end them: a network can swallow one, and be back long before
 * its time runs out.
 */
export class SlowRequests extends ReactiveState {
  private readonly ends = new Set<() => void>()

  get isAny(): boolean {
    return this.ends.size > 0
  }

  /** From when a request leaves, or a part of its file has come, until the function that this gives is called. */
  watch(end: () => void): () => void {
    const timer = setTimeout(() => this.ends.add(end), slowAfter)
    return () => {
      clearTimeout(timer)
      this.ends.delete(end)
    }
  }

  /** "Ngừng chờ" */
  end(): void {
    for (const end of this.ends) end()
  }
}
