/** Brings up to date what the phone remembers, once work is booked. Told as a failure, that work would be confirmed a second time. */
export function keepAfterBooking(keep?: () => void): void {
  try {
    keep?.()
  } catch (reason) {
    console.warn('what belongs to booked work could not be kept:', reason)
  }
}
