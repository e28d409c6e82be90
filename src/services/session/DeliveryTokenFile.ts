/*
 * Keeps one token as JSON at a fixed path in the folder that deviceFolder picks. File errors are
 * caught in both methods, so a caller can't tell from the promise whether the file changed.
 */
import type { App } from '@/app/App'
import { deviceFolder } from '../phone/files/deviceFolder'

const path = 'userdata/token.txt'

/** The user's token for the delivery service, where the online half reads it. */
export class DeliveryTokenFile {
  constructor(readonly app: App) {}

  async write(token: object): Promise<void> {
    const folder = deviceFolder(this.app)
    try {
      await this.app.device.files.write(folder, path, JSON.stringify(token))
    } catch (error) {
      // Outside the data folder a failed write leaves no trace.
      if (folder === 'data') this.app.errorLog.AddErrorLocal('CreateFile - exception', String(error), '')
    }
  }

  async remove(): Promise<void> {
    const { device, errorLog } = this.app
    const folder = deviceFolder(this.app)
    try {
      if (await device.files.exists(folder, path)) await device.files.remove(folder, path)
    } catch (error) {
      errorLog.AddErrorLocal('Lỗi xóa token giao hàng - Session.become', String(error), '')
    }
  }
}
