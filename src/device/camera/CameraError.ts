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
