import type { Page } from 'playwright-core'

/**
 * Types a code and Enter into whatever has the focus, with `pace` milliseconds from key to key. Keys sent from outside
 * can't keep a pace on a loaded machine. So each is given its time by the page, whose timers wait for the last one.
 */
export async function typeAsScanner(
  page: Page,
  code: string,
  { pace = 5, halfway }: { pace?: number; halfway?: () => Promise<unknown> } = {},
): Promise<void> {
  const { keyboard } = page
  const type = (part: string) => [...part].map((character) => keyboard.type(character))
  const half = halfway ? code.length / 2 : 0
  await page.evaluate(keepPace, pace)
  await Promise.all(type(code.slice(0, half)))
  await halfway?.()
  await Promise.all([...type(code.slice(half)), keyboard.press('Enter')])
  await page.evaluate(() => window.dispatchEvent(new Event('scanended')))
}

/** Runs in the page. */
function keepPace(pace: number): void {
  const { setTimeout } = window
  const ended = new Promise((resolve) => window.addEventListener('scanended', resolve, { once: true }))
  const times = new WeakMap<Event, number>()
  let now = performance.now()
  Object.defineProperty(KeyboardEvent.prototype, 'timeStamp', {
    configurable: true,
    get(this: KeyboardEvent) {
      if (!times.has(this)) times.set(this, this.type === 'keydown' ? (now += pace) : now)
      return times.get(this)
    },
  })
  Object.assign(window, { setTimeout: (work: () => void, ms: number) => setTimeout(() => ended.then(work), ms) })
  void ended.then(() => {
    Reflect.deleteProperty(KeyboardEvent.prototype, 'timeStamp')
    Object.assign(window, { setTimeout })
  })
}
