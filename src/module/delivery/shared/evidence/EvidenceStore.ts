import type { App } from '@/app/App'
import { FileError, fileErrorCode } from '@/device/storage/files'
import { base64Of, jpegSource } from '@/lib/base64'
import { Turns } from '@/lib/Turns'
import { evidencePrefix, fileNameOf, type Photo, type StatusBO } from './records'

/** What follows the name of the data folder in the name of each. */
const folders = { delivery: '', warranty: 'Warranty', photos: 'img' }
export type EvidenceKind = 'delivery' | 'warranty'

/** What lies in a folder. */
interface Entry {
  path: string
  file: File
  isEvidence: boolean
}

const fiveDays = 432_000

/** What the worker reads when a photo or its record could not be written. */
export const notWrittenText = 'Lỗi khi chụp hình, vui lòng thử lại'

/** The evidence files and their photos. They wait on the device until the online half has sent and removed them. */
export class EvidenceStore {
  /** Two records of one second must not both find the same name free. */
  readonly #writes = new Turns()

  constructor(readonly app: App) {}

  /** Writes a record into a file of its own. False: nothing of it is on the device. */
  CreateFile(record: StatusBO, kind: EvidenceKind = 'delivery'): Promise<boolean> {
    return this.#writes.take(async () => {
      try {
        const wanted = `${this.#folder(kind)}/${fileNameOf(record)}`
        let path = wanted
        for (let number = 2; await this.#files.exists('root', path); number++) path = `${wanted}_${number}`
        await this.#write(path, JSON.stringify(record))
        return true
      } catch (error) {
        this.#record(error)
        return false
      }
    })
  }

  /** Puts a picture into the photo folder; the photo with its place, or null when it is empty or wasn't written. */
  async MoveOrCopyFile(picture: Blob, shot: Omit<Photo, 'ImageData'>): Promise<Photo | null> {
    try {
      if (picture.size === 0) throw new FileError(1, 'the camera gave an empty picture')
      const path = `${this.#folder('photos')}/${shot.Filename}`
      await this.#write(path, picture)
      return { ImageData: (await this.#addressOf(path)) || '/' + path, ...shot }
    } catch (error) {
      this.#record(error)
      return null
    }
  }

  /** What an `img` needs to draw a photo; empty when its file is gone. A stored address or markup is never used. */
  async sourceOf({ ImageData, Filename }: Photo): Promise<string> {
    // Base64 holds neither of them, every path or address does.
    if (!/[.:]/.test(ImageData)) return jpegSource(ImageData)
    const file = await this.#files.read('root', `${this.#folder('photos')}/${Filename}`).catch(() => null)
    return file ? jpegSource(await base64Of(file)) : ''
  }

  /** Every record that can be read, the oldest first. Rejects when the folder can't be listed. */
  async readAll(kind: EvidenceKind): Promise<StatusBO[]> {
    const records = (await this.#recordFiles(kind)).map(({ record }) => record)
    return records.sort((one, other) => Date.parse(one.UpdatedDate) - Date.parse(other.UpdatedDate))
  }

  /** Something waits to be sent, of a delivery or a warranty visit. Reads no further than the first such record. */
  async CheckExistFileData(): Promise<boolean> {
    for (const kind of ['delivery', 'warranty'] as const)
      for (const entry of await this.#entries(kind)) if ((await this.#recordIn(entry)).length > 0) return true
    return false
  }

  /** Removes the record of a photo; false when its file stays. Rejects when the folder can't be listed. */
  async removePhoto(kind: EvidenceKind, Filename: string): Promise<boolean> {
    const found = (await this.#recordFiles(kind)).find(({ record }) => record.ImageBO?.Filename === Filename)
    try {
      if (found) await this.#files.remove('root', found.path)
      return true
    } catch (error) {
      return fileErrorCode(error) === 1
    }
  }

  /** Removes what is no evidence and has not changed for five days. Evidence stays however old it is. */
  async sweep(kind: EvidenceKind): Promise<void> {
    for (const { path, file, isEvidence } of await this.#entries(kind)) {
      const age = Math.round((Date.now() - file.lastModified) / 1000)
      if (!isEvidence && age > fiveDays) await this.#files.remove('root', path).catch(() => {})
    }
  }

  get #files() {
    return this.app.device.files
  }

  #folder(kind: keyof typeof folders): string {
    return (this.app.root.kaltudata || 'kaltudata') + folders[kind]
  }

  /** Nothing when the shell has none to give: the photo is kept all the same. */
  async #addressOf(path: string): Promise<string | undefined> {
    try {
      return await this.#files.address?.('root', path)
    } catch (error) {
      console.warn(error)
    }
  }

  /** A write that fails can leave an empty file, which would pass for evidence that waits. */
  async #write(path: string, content: string | Blob): Promise<void> {
    try {
      await this.#files.write('root', path, content)
    } catch (error) {
      await this.#files.remove('root', path).catch(() => {})
      throw error
    }
  }

  async #entries(kind: EvidenceKind): Promise<Entry[]> {
    const folder = this.#folder(kind)
    const entries = (await this.#files.list('root', folder)).map(async (name) => {
      const path = `${folder}/${name}`
      try {
        const file = await this.#files.read('root', path)
        return [{ path, file, isEvidence: name.startsWith(evidencePrefix) && file.size > 0 }]
      } catch (error) {
        // One that was removed meanwhile is no failure.
        if (fileErrorCode(error) !== 1) this.app.errorLog.AddErrorLocal('fileEntry.file error', String(error), '')
        return []
      }
    })
    return (await Promise.all(entries)).flat()
  }

  async #recordFiles(kind: EvidenceKind): Promise<{ path: string; record: StatusBO }[]> {
    return (await Promise.all((await this.#entries(kind)).map((entry) => this.#recordIn(entry)))).flat()
  }

  /** None where the entry is no evidence, or damaged. */
  async #recordIn({ path, file, isEvidence }: Entry): Promise<{ path: string; record: StatusBO }[]> {
    if (!isEvidence) return []
    try {
      const record = JSON.parse(await file.text()) as StatusBO | null
      if (record?.SaleOrderID === undefined) throw new Error(`${path} holds no record`)
      return [{ path, record }]
    } catch (error) {
      this.app.errorLog.AddErrorLocal('reader.onloadend error, error=null, state=2', String(error), '')
      return []
    }
  }

  #record(error: unknown): void {
    this.app.errorLog.AddErrorLocal(`DeliveryService - fail error.code=${fileErrorCode(error)}`, String(error), '')
  }
}
