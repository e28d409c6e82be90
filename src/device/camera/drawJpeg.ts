/*
 * Draws a picture onto a canvas, shrunk to fit the options, and encodes it as a JPEG.
 */
import type { PictureOptions } from './camera'

/** `source` has the given size in pixels. What is transparent in it becomes white. */
export function drawJpeg(
  source: CanvasImageSource,
  size: { width: number; height: number },
  { quality, width, height }: PictureOptions,
): Promise<Blob> {
  // 4000 × 3000 into 1280 × 1280: the smaller ratio, 0.32, gives 1280 × 960. The 1 prevents
  // enlarging.
  const scale = Math.min(1, width / size.width, height / size.height)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(size.width * scale)
  canvas.height = Math.round(size.height * scale)
  const context = canvas.getContext('2d')!
  // Must precede the drawing, or it would cover the picture.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (picture) => (picture ? resolve(picture) : reject(new Error('no picture'))),
      'image/jpeg',
      quality / 100,
    ),
  )
}
