/** Why there is nothing to install, or why an installation failed. Code 2: the content is the newest already. */
export interface UpdateError {
  code: number
  description: string
}

/** Replaces the page's own files on the device, only when the app asks for it. */
export interface ContentUpdates {
  /** Looks for a newer release. Null: one has been fetched and waits to be installed. */
  fetch(manifestAddress: string): Promise<UpdateError | null>
  /** Installs the release that waits. Null: done. */
  install(): Promise<UpdateError | null>
}
