import { watch } from 'vue'
import type { App } from '@/app/App'
import { recogniseScans } from './recogniseScans'

/** Knows the box that waits for the next scan, and gives it the focus back after taps and waits. */
export class AwaitedBox {
  /** Boxes that had the focus or were to get it, the latest last. */
  #boxes: HTMLInputElement[] = []

  constructor(app: App) {
    recogniseScans(() => this.#latestFree())
    document.addEventListener('click', () => this.focusAgain())
    watch(
      () => app.working.count === 0,
      (idle) => idle && this.focusAgain(),
    )
  }

  /** From now on `box` waits for the next scan; when it goes, the one before it does again. */
  set(box: HTMLInputElement): void {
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

  #latestFree(): HTMLInputElement | undefined {
    return this.#boxes.findLast((box) => box.isConnected && !box.disabled && isUncovered(box))
  }
}

/**
 * No dialog or panel lies over the box. One that is scrolled out of sight counts as free, also behind the pinned
 * actions, and so does one under the cover of a wait: it keeps what is scanned meanwhile.
 */
function isUncovered(box: HTMLInputElement): boolean {
  if (document.querySelector('dialog:modal') && !box.closest('dialog:modal')) return false
  const { x, y, width, height } = box.getBoundingClientRect()
  const front = document
    .elementsFromPoint(x + width / 2, y + height / 2)
    .find((element) => !element.closest('.cover, .actions'))
  return front === undefined || front === box
}
