/** Milliseconds for which something new is only looked at. */
const newFor = 300
/** Milliseconds between the two taps of one double tap, at most. A finger in a glove is that slow. */
const doubleTap = 700
/** Pixels between them. */
const sameSpot = 20

const pressable = 'button, a, label, input, select, textarea, summary'
/** What one tap turns on and the next one off. */
const switches = 'input[type=checkbox], summary, [aria-pressed], [aria-expanded]'

/**
 * A tap presses what the finger aimed at. The second half of a double tap presses no other control than the first did,
 * whatever has come to its place by then, and what has just come up takes no tap at all. The same control gets every
 * tap, but a switch turns only once. So a button that stands for something new has a `key`, and is another control then.
 */
export function refuseHastyTaps(): void {
  /** With the time in which each is new. */
  const appeared = new WeakMap<Element, Animation>()
  /** What was pressed last. A touch that scrolls presses nothing. */
  let last: { control: Element; x: number; y: number; at: number } | undefined
  let isRefused = false

  new MutationObserver((changes) => {
    const newOnes = changes.flatMap(appearing)
    if (newOnes.length === 0) return
    // It begins with the frame that shows what has just changed.
    const time = document.body.animate([], newFor)
    for (const element of newOnes) appeared.set(element, time)
  }).observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ['open', 'style'],
    attributeOldValue: true,
  })

  function isNew(element: Element | null): boolean {
    return element !== null && (appeared.get(element)?.playState === 'running' || isNew(element.parentElement))
  }

  function isSecondHalf(control: Element, { clientX, clientY, timeStamp }: MouseEvent): boolean {
    if (!last || timeStamp - last.at >= doubleTap) return false
    if (control !== last.control) return Math.hypot(clientX - last.x, clientY - last.y) < sameSpot
    // The click on a label is also one on its box, at the same time.
    return timeStamp > last.at && control.matches(switches)
  }

  /** Each event of a tap is judged: on a busy phone the second finger is down before the first click has changed the page. */
  function touched(event: MouseEvent) {
    const { type, target, clientX: x, clientY: y, timeStamp: at } = event
    if (type === 'pointerdown') isRefused = false
    // Neither the keyboard nor a script taps.
    else if (type === 'click' && (!event.isTrusted || (event as PointerEvent).pointerId < 0)) return
    const control = controlOf(target as Element)
    isRefused ||= isNew(control) || isSecondHalf(control, event)
    if (isRefused) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else if (type === 'click') last = { control, x, y, at }
  }
  for (const type of ['pointerdown', 'mousedown', 'click'] as const) window.addEventListener(type, touched, true)
}

function controlOf(touched: Element): Element {
  const control = touched.closest(pressable) ?? touched
  return (control instanceof HTMLLabelElement && control.control) || control
}

function appearing({ type, target, addedNodes, oldValue }: MutationRecord): Element[] {
  if (type === 'childList') return [...addedNodes].filter((node) => node instanceof Element)
  // A dialog that closes shows all that it had covered.
  if (target instanceof HTMLDialogElement) return [target.open ? target : document.body]
  const element = target as HTMLElement
  return oldValue?.includes('display: none') && element.style.display !== 'none' ? [element] : []
}
