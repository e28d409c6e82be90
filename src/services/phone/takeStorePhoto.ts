import type { App } from '@/app/App'
import { accessAdvice } from '@/device/camera/CameraError'
import { base64Of } from '@/lib/base64'

/** How a screen reports a camera that failed. */
export interface CameraFailure {
  /** In the error log. */
  caption: string
  /** For the worker, when the reason is not that access was refused; absent: nothing is said then. */
  text?: string
}

/**
 * One upright JPEG, small enough to be sent over a weak network. Null when the worker closed the camera or it failed;
 * without `failure` that goes unreported.
 */
export async function takeStorePhoto(app: App, failure?: CameraFailure): Promise<Blob | null> {
  try {
    // The cover keeps a second tap from opening a second camera.
    return await app.busy(app.device.camera.takePicture({ quality: 60, width: 600, height: 600 }), 'Đang mở camera…')
  } catch (error) {
    if (!failure) return null
    app.errorLog.AddErrorLocal(failure.caption, String(error), '')
    const text = accessAdvice(error) ?? failure.text
    if (text) app.alert(text)
    return null
  }
}

/** The same as bare Base64. `captions`: what the error log calls a camera that fails, and a photo that can't be read. */
export async function takeBase64Photo(
  app: App,
  captions?: { camera: string; reading: string },
): Promise<string | null> {
  const photo = await takeStorePhoto(app, captions && { caption: captions.camera })
  try {
    return photo && (await app.life.hold(base64Of(photo)))
  } catch (error) {
    if (captions) app.errorLog.AddErrorLocal(captions.reading, String(error), '')
    return null
  }
}
