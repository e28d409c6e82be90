/** Services of the native shell, called by name. */
export interface NativeServices {
  /** Rejects with the service's own failure, or with a text when there is no such service. */
  exec(service: string, action: string, args: unknown[]): Promise<unknown>
}
