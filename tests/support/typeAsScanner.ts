import type { Page } from 'playwright-core'
import { numberBox } from '@/controls/boxes/keepScansOutOfNumbers'

/**
 * Types a code and Enter into whatever has the focus. A number box tells a scanner by its pace, which keys sent from
 * outside can't keep on a loaded machine: there the page's time stands still until the last key has come.
 */
export async function typeAsScanner(page: Page, code: string): Promise<void> {
  const { keyboard } = page
  const isHeld = await page.evaluate(holdTime, numberBox)
  await Promise.all([...[...code].map((character) => keyboard.type(character)), keyboard.press('Enter')])
  if (isHeld) await page.evaluate(() => window.dispatchEvent(new Event('scanended')))
}

/** Runs in the page. False when the focus is elsewhere than in such a box. */
function holdTime(box: string): boolean {
  if (!document.activeElement?.matches(box)) return false
  const { setTimeout } = window
  const ended = new Promise((resolve) => window.addEventListener('scanended', resolve, { once: true }))
  Object.defineProperty(KeyboardEvent.prototype, 'timeStamp', { value: performance.now(), configurable: true })
  Object.assign(window, { setTimeout: (work: () => void, ms: number) => setTimeout(() => ended.then(work), ms) })
  void ended.then(() => {
    Reflect.deleteProperty(KeyboardEvent.prototype, 'timeStamp')
    Object.assign(window, { setTimeout })
  })
  return true
}
