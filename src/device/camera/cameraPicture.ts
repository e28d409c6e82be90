/*
 * Starts the view's camera, repeats shot and question until the worker keeps a picture, then draws
 * the paused frame as a JPEG.
 */
import type { PictureOptions } from './camera'
import { CameraError } from './CameraError'
import { isRefused, type CameraView } from './CameraView'
import { drawJpeg } from './drawJpeg'

export async function takePicture(view: CameraView, options: PictureOptions): Promise<Blob> {
  try {
    await view.start()
    await shoot(view)
    const { video } = view
    return await drawJpeg(video, { width: video.videoWidth, height: video.videoHeight }, options)
  } catch (error) {
    // Failures of drawing end here too; only a refusal sets `noAccess`.
    throw new CameraError(String(error), isRefused(error))
  }
}

/** Ends with a still picture that the worker found good. */
async function shoot(view: CameraView): Promise<void> {
  // Playing again matters after a rejected shot, which left the video paused.
  do {
    await view.video.play()
    view.say('Đưa camera đến vật cần chụp')
    await view.ask('Chụp')
    view.video.pause()
    view.say('Hình có rõ không?')
  } while ((await view.ask('Chụp lại', 'Dùng hình')) === 'Chụp lại')
}
