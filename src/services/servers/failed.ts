/** A request without a readable answer. It passes for no list, text or record, so a caller that forgets it doesn't compile. */
export const failed: unique symbol = Symbol('failed')
export type Failed = typeof failed
