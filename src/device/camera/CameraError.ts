/** Why there is no picture. */
export class CameraError extends Error {
  constructor(
    message: string,
    /** The worker or the phone does not let the app use the camera. */
    readonly noAccess: boolean,
  ) {
    super(message)
  }
}

/** What the worker is told when the camera failed for want of access; undefined for every other failure. */
export function accessAdvice(failure: unknown): string | undefined {
  // A shell gives a plain object in place of a `CameraError`.
  const noAccess = (failure as Partial<CameraError> | null)?.noAccess
  return noAccess ? 'Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)' : undefined
}
