import type { App } from './App'
import { ReactiveState } from './ReactiveState'

/** What a screen is joined from: state of its own, and the operations on it. It gets the app as its page sees it. */
export abstract class Part extends ReactiveState {
  protected readonly app: App

  constructor(app: App) {
    super()
    this.app = app
  }
}
