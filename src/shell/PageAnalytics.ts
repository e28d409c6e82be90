import type { App } from '@/app/App'

const reportEvery = 10_000

/** Reports which pages are visited to the analytics service that the settings name; without one it does nothing. */
export class PageAnalytics {
  #pages: { path: string; time: number }[] = []

  constructor(readonly app: App) {}

  visited(path: string): void {
    if (!this.app.settings.analyticsAddress) return
    if (this.#pages.length === 0) setTimeout(() => void this.#report(), reportEvery)
    this.#pages.push({ path, time: Date.now() })
  }

  /** What can't be sent is dropped: it isn't worth a worker's battery. */
  async #report(): Promise<void> {
    const { analyticsAddress, analyticsId } = this.app.settings
    const pages = this.#pages
    this.#pages = []
    await this.app.http
      .PostDataAjax(analyticsAddress, JSON.stringify({ trackingId: analyticsId, pages }))
      .catch(() => {})
  }
}
