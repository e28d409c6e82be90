import { watch } from 'vue'
import type { App } from '@/app/App'
import { keepScansOutOfNumbers } from './keepScansOutOfNumbers'

/**
 * Keeps the box that waits for the next scan within reach of the scanner, which types into whatever has the focus.
 * A tap on a button takes the focus away, and so does a page that changes: the code would be lost, and its Enter
 * would press the button once more.
 */
export class AwaitedBox {
  /** Boxes that had the focus or were to get it, the latest last. */
  #boxes: HTMLInputElement[] = []

  constructor(app: App) {
    keepScansOutOfNumbers((code) => this.#enter(code))
    document.addEventListener('click', () => this.focusAgain())
    watch(
      () => app.working.count === 0,
      (idle) => {
        if (idle) this.focusAgain()
        // The cover keeps fingers off the button that started the work, but not the Enter of a scan.
        else if (document.activeElement instanceof HTMLButtonElement) document.activeElement.blur()
      },
    )
    // The character typed lands in the box that gets the focus here.
    document.addEventListener(
      'keydown',
      ({ key, ctrlKey }) => key.length === 1 && key !== ' ' && !ctrlKey && this.#find()?.focus(),
      true,
    )
  }

  /** From now on `box` waits for the next scan; when it goes, the one before it does again. */
  set(box: HTMLInputElement): void {
    this.#boxes = [...this.#boxes.filter((other) => other !== box && other.isConnected), box]
  }

  /** Once what just happened has changed the page. A box that still holds a text has got its code and waits no more. */
  focusAgain(): void {
    setTimeout(() => {
      const box = this.#find()
      if (box?.value === '') box.focus({ preventScroll: true })
    })
  }

  /** A code that was scanned while a number box had the focus. */
  #enter(code: string): void {
    const box = this.#latestFree()
    if (!box) return
    box.value = code
    box.dispatchEvent(new Event('input', { bubbles: true }))
    box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  }

  /** Null while the worker types elsewhere. */
  #find(): HTMLInputElement | null | undefined {
    if (document.activeElement?.matches('input:not([type=checkbox], [type=radio]), select, textarea')) return null
    return this.#latestFree()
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
