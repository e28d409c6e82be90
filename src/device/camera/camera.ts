import { withCamera } from './CameraView'

export interface PictureOptions {
  /** Of the JPEG, 1 to 100. */
  quality: number
  /** The picture is made smaller to fit into this many pixels, never larger. */
  width: number
  height: number
}

/** Takes pictures that stay with the app: none of them goes to the phone's album. */
export interface Camera {
  /** A new upright JPEG; null when the worker closed the camera. Rejects with a `CameraError`. */
  takePicture(options: PictureOptions): Promise<Blob | null>
}

export const browserCamera: Camera = {
  takePicture: (options) =>
    withCamera('Chụp hình', async (view) => (await import('./cameraPicture')).takePicture(view, options)),
}
