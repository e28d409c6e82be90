import type { Files, Folder } from './files'

/** Hands a file of the device to the system's program for its type. */
export interface FileOpener {
  /** Resolves with the file's own address once the system has been asked. */
  open(folder: Folder, path: string, mediaType: string): Promise<string>
}

/** A browser offers the file as a download, which it opens itself. */
export function browserFileOpener(files: Files): FileOpener {
  return {
    async open(folder, path, mediaType) {
      const content = await files.read(folder, path)
      const link = document.createElement('a')
      link.href = URL.createObjectURL(new Blob([content], { type: mediaType }))
      link.download = path.split('/').at(-1)!
      link.click()
      return link.href
    },
  }
}
