import type { App } from '@/app/App'
import type { CodeType } from '@/device/camera/scanner'

/** How long the scanner of iOS takes to leave the screen. */
const iosScannerLeaves = 200

/** The one way to read a code with the camera. */
export class BarcodeScanner {
  readonly #app: App
  /** Answers the scan that waits on iOS. There is one camera: a new scan takes it from the one before. */
  #answer: (code: string | null) => void = () => {}

  constructor(app: App) {
    this.#app = app
  }

  /**
   * The code read, without blanks around it; empty when the scanner ended without one, null when it was closed or
   * failed. iOS lets the worker choose the kind of code when the caller names none; Android reads every kind.
   */
  async scanBarcode(codeType?: CodeType): Promise<string | null> {
    const { root, device } = this.#app
    if (root.OSId === 2) {
      root.IsOpenCamera = true
      return trimmed(await device.scanner.scan().catch(ignored))
    }
    if (root.OSId !== 1) return null
    this.#answer(null)
    const code = new Promise<string | null>((resolve) => (this.#answer = resolve))
    root.globalProperties.showBarcodeOptions = !codeType
    if (codeType) void this.scanZBar(codeType)
    return code
  }

  /** iOS: scans for the scan that waits. When nothing is read, an open chooser stays for another try. */
  async scanZBar(codeType: CodeType): Promise<void> {
    const { root, device } = this.#app
    const answer = this.#answer
    const code = trimmed(await device.scanner.scan(codeType).catch(ignored))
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
}

function trimmed(code: string | null): string | null {
  return code === null ? null : code.trim()
}

function ignored(failure: unknown): null {
  console.warn(failure)
  return null
}
