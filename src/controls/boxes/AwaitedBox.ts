import { watch } from 'vue'
import type { App } from '@/app/App'
import { recogniseScans } from './recogniseScans'

/** Knows what waits for the next scan, and gives a box that does the focus back after taps, waits and dialogs. */
export class AwaitedBox {
  /** Boxes that had the focus or were to get it, the latest last. */
  #boxes: HTMLInputElement[] = []
  /** The code that was taken last, in whichever box. A scanner often reads one twice. */
  lastTaken = { code: '', inDialog: false }

  constructor(app: App) {
    recogniseScans(() => this.#awaiting())
    document.addEventListener('click', () => this.focusAgain())
    // What is scanned after a press is meant for the page, also when a dialog took the same code last.
    document.addEventListener('click', () => app.working.count === 0 && (this.lastTaken.inDialog = false), true)
    // Esc and the phone's way back close a dialog without a tap.
    for (const event of ['cancel', 'close']) document.addEventListener(event, () => this.focusAgain(), true)
    watch(
      () => app.working.count === 0,
      (idle) => idle && this.focusAgain(),
    )
  }

  /** From now on `box` waits for the next scan; when it goes, the one before it does again. */
  set(box: HTMLInputElement): void {
    const focused = this.#boxes.find((one) => one === document.activeElement)
    // Typing is off in it: only the camera counts, and the box before must not get its code.
    if (box.disabled) focused?.blur()
    this.#boxes = [...this.#boxes.filter((other) => other !== box && other.isConnected), box]
  }

  /** Once what just happened has changed the page. A box that still holds a text has got its code and waits no more. */
  focusAgain(): void {
    setTimeout(() => {
      if (document.activeElement?.matches('input:not([type=checkbox], [type=radio]), select, textarea')) return
      const box = this.#latestFree()
      if (box?.value === '') box.focus({ preventScroll: true })
    })
  }

  /** Without a box, a `ScanButton` does: that of the page's next step, or the first. */
  #awaiting(): HTMLElement | undefined {
    const box = this.#latestFree()
    if (box) return box.disabled ? undefined : box
    const buttons = [...document.querySelectorAll<HTMLElement>('[data-takes-scans]:enabled')].filter(isUncovered)
    return buttons.find((button) => button.matches('.next')) ?? buttons[0]
  }

  #latestFree(): HTMLInputElement | undefined {
    return this.#boxes.findLast((box) => box.isConnected && isUncovered(box))
  }
}

/**
 * No dialog or panel lies over it. What is scrolled out of sight counts as free, also behind the pinned actions or the
 * warning about the network, and so does what is under the cover of a wait: it keeps what is scanned meanwhile.
 */
function isUncovered(element: HTMLElement): boolean {
  if (document.querySelector('dialog:modal') && !element.closest('dialog:modal')) return false
  const { x, y, width, height } = element.getBoundingClientRect()
  const front = document
    .elementsFromPoint(x + width / 2, y + height / 2)
    .find((one) => element.contains(one) || !one.closest('.cover, .actions, .offline'))
  return front === undefined || element.contains(front)
}
