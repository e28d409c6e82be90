/*
 * Pins down what ends with a page and what outlives it. A small page state on `forPage()` loads a
 * price through a service and polls, while `app.working.count` tells whether its cover is still
 * up. Leaving must silence all of that, but a service that a page asked for first must keep its
 * watcher.
 */
import { describe, expect, test, vi } from 'vitest'
import { effect, effectScope, watch } from 'vue'
import { testApp } from '@tests/support/testApp'
import type { App } from './App'
import { Screen } from './Screen'

class Prices {
  constructor(readonly app: App) {}
  read = () => this.app.http.PostDataAjax('https://mobile.test/price')
}

class PriceScreen extends Screen {
  price: unknown = 0

  async load() {
    this.price = await this.app.busy(this.app.use(Prices).read())
    this.app.alert('loaded')
  }

  poll() {
    this.app.life.after(1000, () => {
      this.price = Number(this.price) + 1
      this.poll()
    })
  }
}

describe('a screen', () => {
  test('shows what arrives while its page is open', async () => {
    const { app } = testApp({ servers: () => 12 })
    const screen = new PriceScreen(app.forPage())
    const seen: unknown[] = []
    effect(() => seen.push(screen.price))
    // Called without its object, `load` must still write through the reactive state, or the effect
    // would never record 12.
    const { load } = screen
    await load()
    expect(seen).toEqual([0, 12])
    expect(app.working.count).toBe(0)
  })

  test('uncovers its page when the work fails before it waits for anything', async () => {
    const { app } = testApp()
    const page = app.forPage()
    // Throws before there is any promise, so `busy` has to lower the count on that path too.
    const failing = () => {
      throw new Error('no user')
    }
    await expect(page.busy(failing)).rejects.toThrow('no user')
    expect(app.working.count).toBe(0)
  })

  test('does nothing more once its page is left: no late answer, no poll, no cover, no dialog', async () => {
    vi.useFakeTimers()
    const { app, device } = testApp({ servers: () => new Promise((answer) => setTimeout(() => answer(12), 50)) })
    const screen = new PriceScreen(app.forPage())
    void screen.load()
    screen.poll()
    expect(app.working.count).toBe(1)
    screen.leave()
    expect(app.working.count).toBe(0)
    // Time enough for the answer at 50 ms and five polls: a page still alive would show 12 + 5 =
    // 17.
    await vi.advanceTimersByTimeAsync(5000)
    expect([screen.price, device.alerts]).toEqual([0, []])
    vi.useRealTimers()
  })
})

test('a service goes on after the page that asked for it first', () => {
  class Watcher {
    seen = 0
    constructor(app: App) {
      watch(
        () => app.working.count,
        () => this.seen++,
        { flush: 'sync' },
      )
    }
  }
  const { app } = testApp()
  const page = effectScope()
  page.run(() => app.use(Watcher))
  page.stop()
  app.working.begin()
  // The same instance must come back: one made only now would have seen 0.
  expect(app.use(Watcher).seen).toBe(1)
})
