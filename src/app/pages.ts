/** The pages of the app, opened by route: "/whs". */
export interface Pages {
  open(path: string): void
  /** Opens `path` in the history place of the current page, which the back button then skips. */
  replace(path: string): void
  /** To the page before. Where none of the app lies before this one: to `otherwise`, in its place, or out of the app. */
  back(otherwise?: string): void
  /** Asks the open page, if it has something to lose. False: the worker stays. */
  mayLeave(): Promise<boolean>
  /** What that page asks (see `useLeaveQuestion`). */
  leaveQuestion?: () => Promise<boolean>
}

/** Path of the page that the shell or a notification names: "whs", or as an address has it, "/whs" or "#/whs". */
export function pagePath(module: string): string {
  return '/' + module.trim().replace(/^#?\/?/, '')
}
