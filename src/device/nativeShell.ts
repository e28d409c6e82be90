/** Services of the native shell, called by name. */
export interface NativeServices {
  /** Rejects with the service's own failure, or with a text when there is no such service. */
  exec(service: string, action: string, args: unknown[]): Promise<unknown>
}

declare global {
  interface Window {
    /** The bridge of the shell that hosts the page; absent in a plain browser. */
    nativeShell?: NativeShell
  }
}

/** Beside these it may hold any capability of `Device`, from before the page's script runs: see `browserDevice`. */
interface NativeShell {
  /** Resolves when the services can be called. */
  ready: Promise<unknown>
  exec(
    success: (answer: unknown) => void,
    failure: (error: unknown) => void,
    service: string,
    action: string,
    args: unknown[],
  ): void
}

export function isInShell(): boolean {
  return window.nativeShell !== undefined
}

export const shellServices: NativeServices = {
  exec: (service, action, args) =>
    new Promise((resolve, reject) => window.nativeShell!.exec(resolve, reject, service, action, args)),
}
