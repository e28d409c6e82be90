/** qr: QR codes; bar: linear codes. */
export type CodeType = 'qr' | 'bar'

/** Reads one code with the phone's camera. */
export interface Scanner {
  /**
   * The code's text; empty when the scanner ended without one, null when the worker closed it.
   * Reads every kind of code without a `codeType`. Rejects when the camera can't be used.
   */
  scan(codeType?: CodeType): Promise<string | null>
}

/** The reader is large, so it comes with the first scan. */
export const browserScanner: Scanner = {
  scan: async (codeType) => (await import('./cameraScan')).scanWithCamera(codeType),
}
