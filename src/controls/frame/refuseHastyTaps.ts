/** Milliseconds for which something new is only looked at. */
const newFor = 300
/** Pixels between the two taps of one double tap. */
const sameSpot = 20

const pressable = 'button, a, label, input, select, textarea, summary'

/**
 * The second tap of a double tap, or one that was meant for what had been there before, must not press what has just
 * come up under the thumb, nor what lies beneath it. A button that was there before gets every tap.
 */
export function refuseHastyTaps(): void {
  /** With the time in which each is new. */
  const appeared = new WeakMap<Element, Animation>()
  let isRefused = false
  /** The last tap, with the time in which another one is its second half. */
  let last: { target: Element; x: number; y: number; time: Animation } | undefined

  new MutationObserver((changes) => {
    const newOnes = changes.flatMap(appearing)
    if (newOnes.length === 0) return
    const time = startTime()
    for (const element of newOnes) appeared.set(element, time)
  }).observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ['open', 'style'],
    attributeOldValue: true,
  })

  function isNew(element: Element | null): boolean {
    return element !== null && (isRunning(appeared.get(element)) || isNew(element.parentElement))
  }

  function isHasty({ target: touched, clientX: x, clientY: y }: PointerEvent): boolean {
    const target = (touched as Element).closest(pressable) ?? (touched as Element)
    // What a tap takes away, or moves, leaves its place to something that was elsewhere.
    const hasMovedHere =
      last && isRunning(last.time) && last.target !== target && Math.hypot(x - last.x, y - last.y) < sameSpot
    if (hasMovedHere || isNew(target)) return true
    last = { target, x, y, time: startTime() }
    return false
  }

  function tapped(event: Event) {
    if (event.type === 'pointerdown') isRefused = isHasty(event as PointerEvent)
    // The keyboard's click has no pointer.
    else if (event.type === 'click' && (event as PointerEvent).pointerId < 0) return
    if (!isRefused) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  for (const type of ['pointerdown', 'mousedown', 'click']) window.addEventListener(type, tapped, true)
}

/** It begins with the frame that shows what has just changed. */
const startTime = () => document.body.animate([], newFor)

const isRunning = (time?: Animation) => time?.playState === 'running'

function appearing({ type, target, addedNodes, oldValue }: MutationRecord): Element[] {
  if (type === 'childList') return [...addedNodes].filter((node) => node instanceof Element)
  // A dialog that closes shows all that it had covered.
  if (target instanceof HTMLDialogElement) return [target.open ? target : document.body]
  const element = target as HTMLElement
  return oldValue?.includes('display: none') && element.style.display !== 'none' ? [element] : []
}
