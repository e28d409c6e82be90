import { withCamera } from './CameraView'

/** qr: QR codes; bar: linear codes. */
export type CodeType = 'qr' | 'bar'

/** Reads one code with the phone's camera. */
export interface Scanner {
  /**
   * The code's text, or a number; empty when the scanner ended without one, null when the worker closed it.
   * Reads every kind of code without a `codeType`. Rejects when the camera can't be used.
   * `title`: tells the worker which code is awaited.
   */
  scan(codeType?: CodeType, title?: string): Promise<string | number | null>
}

/** The view opens at once, before a second tap could open another. The reader is large, so it comes with the first scan. */
export const browserScanner: Scanner = {
  scan: (codeType, title = 'Quét mã') =>
    withCamera(title, (view) =>
      Promise.race([view.typedCode(), import('./cameraScan').then(({ seenCode }) => seenCode(view, codeType))]),
    ),
}
