import type { PageApp } from './App'
import { Part } from './Part'

/** State and operations of one page, without knowing the page. What it began through its `app` ends when the page is left. */
export abstract class Screen extends Part {
  declare protected readonly app: PageApp

  constructor(app: PageApp) {
    super(app)
  }

  protected get root() {
    return this.app.root
  }

  leave(): void {
    this.app.leave()
  }
}
