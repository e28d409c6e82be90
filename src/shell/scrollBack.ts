/** The rows of a list come this long after its page, at most. */
const patience = 2_000

/**
 * Scrolls a page that was come back to as far down as it was left, as its rows come, unless somebody scrolls or types
 * meanwhile.
 */
export async function scrollBack(left: number, isOpen: () => boolean): Promise<void> {
  const end = performance.now() + patience
  let place = 0
  scrollTo(0, 0)
  while (isOpen() && !isTyping() && scrollY === place && place < left - 1 && performance.now() < end) {
    scrollTo(0, left)
    place = scrollY
    await new Promise(requestAnimationFrame)
  }
}

function isTyping(): boolean {
  return document.activeElement instanceof HTMLInputElement
}
