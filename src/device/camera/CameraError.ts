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

/**
 * What the worker is told when a camera failed for want of access, also with what a shell gives in place of a `CameraError`;
 * undefined for every other failure.
 */
export function accessAdvice(failure: unknown): string | undefined {
  const noAccess = (failure as Partial<CameraError> | null)?.noAccess
  return noAccess ? 'Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)' : undefined
}
