import { isInShell, shellServices } from './nativeShell'

/** The window that shows the app. */
export interface WebView {
  /** Sends the whole page to another address. */
  leaveFor(address: string): void
  /** Opens an address outside the app. */
  openOutside(address: string): void
  /** Closes the app. */
  exit(): void
  hideSplashScreen(): void
  /** The page begins below the status bar, and keeps its size when a box gets the focus. */
  fitIPhone(): void
}

/** `saved` resolves when nothing that the page stored is still on its way; leaving waits for it. */
export function browserWebView(saved: () => Promise<unknown>): WebView {
  return {
    leaveFor(address) {
      void saved().then(() => location.assign(address))
    },

    openOutside(address) {
      const { protocol } = new URL(address, location.href)
      if (protocol === 'http:' || protocol === 'https:') window.open(address, '_blank', 'noopener')
      // The phone's dialler and its maps open beside the page.
      else if (protocol !== 'javascript:') location.assign(address)
    },

    exit() {
      if (isInShell()) return void shellServices.exec('InternetChecker', 'ExitApp', [])
      window.close()
      // A browser closes only the windows that a page opened; of any other the app can at least disappear.
      setTimeout(() => location.replace('about:blank'), 100)
    },

    hideSplashScreen() {
      if (isInShell()) shellServices.exec('SplashScreen', 'hide', []).catch(() => {})
    },

    fitIPhone() {
      const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')!
      viewport.content = 'width=device-width, initial-scale=1.0, maximum-scale=1.0,target-densityDpi=device-dpi'
      if (isInShell()) shellServices.exec('StatusBar', 'setOverlay', [false]).catch(() => {})
    },
  }
}
