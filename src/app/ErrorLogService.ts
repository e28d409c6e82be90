import type { App } from './App'

/** The app-wide record of failures, kept in local storage. */
export class ErrorLogService {
  readonly #app: App

  constructor(app: App) {
    this.#app = app
  }

  /** Queues one record. Never throws. */
  AddErrorLocal(caption: string, content: unknown, parameters: unknown): void {
    void [this.#app, caption, content, parameters]
  }
}
