import type { PictureOptions } from './camera'
import { CameraError } from './CameraError'
import { isRefused, withCamera, type CameraView } from './CameraView'

export function takePicture(options: PictureOptions): Promise<Blob | null> {
  return withCamera('Chụp hình', async (view) => {
    try {
      await view.start()
      await shoot(view)
      return await jpeg(view.video, options)
    } catch (error) {
      throw new CameraError(String(error), isRefused(error))
    }
  })
}

/** Ends with a still picture that the worker found good. */
async function shoot(view: CameraView): Promise<void> {
  do {
    await view.video.play()
    view.say('Đưa camera đến vật cần chụp')
    await view.ask('Chụp')
    view.video.pause()
    view.say('Hình có rõ không?')
  } while ((await view.ask('Chụp lại', 'Dùng hình')) === 'Chụp lại')
}

async function jpeg(video: HTMLVideoElement, { quality, width, height }: PictureOptions): Promise<Blob> {
  const scale = Math.min(1, width / video.videoWidth, height / video.videoHeight)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(video.videoWidth * scale)
  canvas.height = Math.round(video.videoHeight * scale)
  canvas.getContext('2d')!.drawImage(video, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (picture) => (picture ? resolve(picture) : reject(new Error('no picture'))),
      'image/jpeg',
      quality / 100,
    ),
  )
}
