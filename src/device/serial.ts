/** The USB serial link. There is one for the whole phone. */
export interface Serial {
  /** Lets the app use the device at the other end; rejects when there is none or the worker refuses. */
  requestPermission(): Promise<unknown>
  /** Opens the link, anew when it is open. What comes in goes to `received`, in pieces of any length. */
  open(baudRate: number, received: (bytes: Uint8Array) => void, failed: (error: unknown) => void): Promise<void>
  write(text: string): Promise<void>
  close(): Promise<unknown>
}
