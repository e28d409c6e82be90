import type { PictureOptions } from './camera'
import { drawJpeg } from './drawJpeg'

export interface AlbumPicture {
  /** File name, without folders. */
  name: string
  /** An upright JPEG; empty when the chosen file is no picture. A large one takes seconds to draw. */
  content: Promise<Blob>
}

/** The pictures that the phone holds. */
export interface Album {
  /** Lets the worker choose one; null when the album was closed. Opens only in answer to a tap. */
  choosePicture(options: PictureOptions): Promise<AlbumPicture | null>
}

export const browserAlbum: Album = {
  async choosePicture(options) {
    const file = await chooseFile()
    if (!file) return null
    const name = /\.jpe?g$/i.test(file.name) ? file.name : file.name.replace(/\.\w+$/, '') + '.jpg'
    return { name, content: asJpeg(file, options).catch(() => new Blob()) }
  },
}

function chooseFile(): Promise<File | undefined> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true })
  // An iPhone forgets an input that isn't on the page.
  document.body.append(input)
  return new Promise((resolve) => {
    input.onchange = input.oncancel = () => {
      input.remove()
      resolve(input.files?.[0])
    }
    input.click()
  })
}

async function asJpeg(file: File, options: PictureOptions): Promise<Blob> {
  const picture = await createImageBitmap(file)
  return drawJpeg(picture, picture, options).finally(() => picture.close())
}
