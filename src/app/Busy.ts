import { ReactiveState } from './ReactiveState'

/** How many works the worker has to wait for. The start page covers itself while there are any. */
export class Busy extends ReactiveState {
  count = 0

  /** Counts one work until the given function is called; calling it again does nothing. */
  begin(): () => void {
    this.count++
    let running = true
    return () => {
      if (running) this.count--
      running = false
    }
  }
}
