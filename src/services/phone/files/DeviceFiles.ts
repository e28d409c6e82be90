import type { App } from '@/app/App'
import { fileErrorCode, type Folder } from '@/device/storage/files'
import { dataUrl } from '@/lib/base64'
import { deviceFolder } from './deviceFolder'

/** Reads and deletes the files that the app and its online half keep on the device. Failures end in the error log. */
export class DeviceFiles {
  constructor(readonly app: App) {}

  /** Content as text, or as a data URL for `datatype` 2; null when it can't be read. */
  ReadContentFile(path: string, datatype: 1 | 2 = 1): Promise<string | null> {
    return this.#read(deviceFolder(this.app), path, datatype)
  }

  ReadContentFileAndroid(path: string, datatype: 1 | 2 = 1): Promise<string | null> {
    return this.#read('data', path, datatype)
  }

  DeleteFile(path: string): Promise<void> {
    return this.#remove(deviceFolder(this.app), path)
  }

  DeleteFileAndroid(path: string): Promise<void> {
    return this.#remove('data', path)
  }

  async #read(folder: Folder, path: string, datatype: 1 | 2): Promise<string | null> {
    try {
      const content = await this.app.device.files.read(folder, path)
      return datatype === 2 ? await dataUrl(content) : await content.text()
    } catch (error) {
      // On the persistent root a missing file is nothing unusual: the user has not signed in yet.
      if (folder === 'data' || code(error) !== 1)
        this.#record(folder === 'data' ? 'ReadFile - fail' : 'ReadFile1 - fail', error)
      return null
    }
  }

  async #remove(folder: Folder, path: string): Promise<void> {
    try {
      await this.app.device.files.remove(folder, path)
    } catch (error) {
      if (folder === 'data') this.#record('CommonService - getFileFail', error)
      else if (code(error) !== 1) this.app.errorLog.AddErrorLocal('CommnonService - deleteimagefail', '', '')
    }
  }

  #record(caption: string, error: unknown): void {
    this.app.errorLog.AddErrorLocal(`${caption} error.code=${code(error)}`, String(error), '')
  }
}

function code(error: unknown): number {
  return fileErrorCode(error) ?? 1000
}
