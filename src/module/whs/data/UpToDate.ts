declare const shown: unique symbol

/**
 * Shows that the server has booked all work of this phone, so that it won't hand out again what was done. A screen gets it
 * from its `Gate`, and nowhere else; every operation that reads what is left to do asks for it.
 */
export interface UpToDate {
  readonly [shown]: true
}
