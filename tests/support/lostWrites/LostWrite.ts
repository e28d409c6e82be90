import type { workingApp } from '../workingApp'

/** A write that goes straight to a server, on the screen that sends it. */
export interface LostWrite {
  name: string
  /** The server's operation, as its address names it. */
  operation: string
  phone?: Parameters<typeof workingApp>[0]
  /** Opens the screen, and goes up to the tap that sends the write. */
  open(phone: Awaited<ReturnType<typeof workingApp>>): Promise<{
    tap: () => Promise<unknown>
    /** What is done by then, on the servers and on the screen. */
    work: () => unknown
  }>
  /** How the server refuses it: a refused attempt behind the lost one must not make the phone forget that. */
  refusal?: object | string
  /** Parts of what the worker reads, in order, when the first answer is lost and the tap is repeated. */
  told: string[]
}
