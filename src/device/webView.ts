/** The window that shows the app. */
export interface WebView {
  /** Sends the whole page to another address. */
  leaveFor(address: string): void
  /** Opens an address outside the app. */
  openOutside(address: string): void
  /** Closes the app. */
  exit(): void
  hideSplashScreen(): void
}
