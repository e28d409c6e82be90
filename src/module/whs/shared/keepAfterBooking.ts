/**
 * Brings stored keys up to date that only help the work along. Where local storage is full, nobody is kept from working, and
 * what is booked isn't told as a failure, after which it would be confirmed a second time.
 */
export function keepAfterBooking(keep?: () => void): void {
  try {
    keep?.()
  } catch (reason) {
    console.warn('what helps the work along could not be saved:', reason)
  }
}
