/*
 * Downloads an attachment under the loading bar, then opens it with the media type its file name
 * gives. An error at any step ends in one alert and one log entry, so the promise still resolves
 * and callers need no handling of their own.
 */
import type { App } from '@/app/App'
import type { TransferError } from '@/device/storage/fileTransfer'
import { attachmentAddress, attachmentPath, mediaTypeOf, type Attachment } from '../shared/attachmentFiles'
import { recordFailure } from '../shared/stepFailures'

/** Brings it onto the device and hands it to the system's program for it: it never becomes a page of the app. */
export function openAttachment(app: App, { name, storedName }: Attachment): Promise<void> {
  return app.loadingBar.during(app.life, async (progress) => {
    const { portal } = app.settings.servers
    // These start with the raw names, so that the log has something to show when building the
    // address or the path throws.
    let source = storedName
    let path = name
    progress(0.3)
    try {
      if (!portal) throw new Error('the settings name no portal')
      source = attachmentAddress(portal, storedName)
      path = attachmentPath(name, app.root.IsIOS)
      const inPercent = (fraction: number) => progress(Math.floor(fraction * 100) / 100)
      await app.device.fileTransfer.download({ source, folder: 'root', path, progress: inPercent })
      await app.device.fileOpener.open('root', path, mediaTypeOf(path))
    } catch (error) {
      // An error that is no `TransferError` has neither field; its text then serves as the body.
      const { code = '', body = String(error) } = error as Partial<TransferError>
      app.alert('lỗi dowload file, vui lòng thử lại.')
      recordFailure(
        app,
        'lỗi dowload attach file - EmailDetailController.DownloadFile',
        ` error code: ${code} target: ${path} source: ${source} ${body}`,
      )
    }
  })
}
