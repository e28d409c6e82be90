import type { App } from '@/app/App'
import type { CodeType } from '@/device/camera/scanner'

/** How long the scanner of iOS takes to leave the screen. */
const iosScannerLeaves = 200

/** The one way to read a code with the camera. There is one camera: a new scan takes it from the one before. */
export class BarcodeScanner {
  readonly #app: App
  /** Answers the scan that waits. */
  #answer: (code: string | null) => void = () => {}
  /** Its view opens once, however often a button is tapped before it is there. */
  #view: Promise<string | null> | undefined
  #title = ''

  constructor(app: App) {
    this.#app = app
  }

  /**
   * The code read, without blanks around it; empty when the scanner ended without one, null when it was closed or
   * failed, or a new scan came. iOS lets the worker choose the kind of code when the caller names none; Android reads
   * every kind. `title`: tells the worker which code is awaited.
   */
  async scanBarcode(title: string, codeType?: CodeType): Promise<string | null> {
    const { root } = this.#app
    this.#title = title
    if (root.OSId !== 1 && root.OSId !== 2) return null
    this.#answer(null)
    const code = new Promise<string | null>((resolve) => (this.#answer = resolve))
    if (root.OSId === 2) {
      // The app has come to the front since: a scan that still waits gets no answer any more.
      if (!root.IsOpenCamera) this.#view = undefined
      root.IsOpenCamera = true
      void this.#read().then(this.#answer)
      return code
    }
    root.globalProperties.showBarcodeOptions = !codeType
    if (codeType) void this.scanZBar(codeType)
    return code
  }

  /** iOS: scans for the scan that waits. When nothing is read, an open chooser stays for another try. */
  async scanZBar(codeType: CodeType): Promise<void> {
    const { root } = this.#app
    const answer = this.#answer
    const code = await this.#read(codeType)
    if (code === null) {
      if (!root.globalProperties.showBarcodeOptions) answer(null)
      return
    }
    await this.#app.life.wait(iosScannerLeaves)
    root.globalProperties.showBarcodeOptions = false
    answer(code)
  }

  /** Closes the chooser; the scan that waits ends without a code. */
  HideBarcodeOptions(): void {
    this.#app.root.globalProperties.showBarcodeOptions = false
    this.#answer(null)
  }

  #read(codeType?: CodeType): Promise<string | null> {
    if (this.#view) return this.#view
    const view = this.#app.device.scanner
      .scan(codeType, this.#title)
      .then((code) => code?.toString().trim() ?? null, ignored)
      .finally(() => {
        if (this.#view === view) this.#view = undefined
      })
    return (this.#view = view)
  }
}

function ignored(failure: unknown): null {
  console.warn(failure)
  return null
}
