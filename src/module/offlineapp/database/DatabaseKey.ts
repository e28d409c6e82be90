import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { fileErrorCode } from '@/device/storage/files'
import { ZORVITextSecurity } from '@/services/phone/nativePlugins'

interface SecuredText {
  key: string
  value: string
}

/**
 * Keeps a key for the local database on the device, encoded by the text-security plugin. The databases are opened
 * without a key so far, so nothing calls this yet.
 */
export class DatabaseKey {
  readonly #app: App

  constructor(app: App) {
    this.#app = app
  }

  async CreatePassword(password: string): Promise<{ result: boolean; message: string }> {
    try {
      const encoded: SecuredText[] = JSON.parse(await this.#app.use(ZORVITextSecurity).Encode([{ key: password }]))
      const content = encoded.slice(0, 1).map(({ value }) => ({ value }))
      await this.#app.device.files.write('data', this.#path, JSON.stringify(content))
      return { result: true, message: '' }
    } catch (reason) {
      const code = fileErrorCode(reason)
      if (code !== undefined)
        this.#app.errorLog.AddErrorLocal(`CreateFile - fail error.code=${code}`, failureText(reason), '')
      return { result: false, message: failureText(reason) }
    }
  }

  /** The key is the `value` of the first item of `objDecode`. */
  async GetPassword(): Promise<{ result: boolean; objDecode: SecuredText[] | null; message: string }> {
    const content = await this.#app.device.files.read('data', this.#path).then(
      (file) => file.text(),
      () => '',
    )
    if (!content) return { result: false, objDecode: null, message: 'File chưa có dữ liệu' }
    try {
      const encoded: { value: string }[] = JSON.parse(content)
      const decoded = await this.#app
        .use(ZORVITextSecurity)
        .Decode(JSON.stringify(encoded.map(({ value }) => ({ key: value }))))
      return { result: true, objDecode: JSON.parse(decoded), message: '' }
    } catch (reason) {
      return { result: false, objDecode: null, message: failureText(reason) }
    }
  }

  get #path(): string {
    return (this.#app.root.IsIOS ? 'Documents/' : '') + 'userdata/data.txt'
  }
}
