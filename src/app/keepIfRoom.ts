/**
 * Writes stored keys that only help the work along. On a phone without room for them nobody is kept from working, and what
 * is booked isn't told as a failure, after which it would be confirmed a second time.
 */
export function keepIfRoom(keep?: () => void): void {
  try {
    keep?.()
  } catch (reason) {
    console.warn('what helps the work along could not be saved:', reason)
  }
}
