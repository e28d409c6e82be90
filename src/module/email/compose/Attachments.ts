import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AlbumPicture } from '@/device/camera/album'
import { base64Of } from '@/lib/base64'
import { failed } from '@/services/servers/failed'
import { attachmentsOf, type Attachment } from '../shared/attachmentFiles'
import { EmailService } from '../shared/EmailService'
import type { MailRecord } from '../shared/mailRecords'
import { recordFailure } from '../shared/stepFailures'

/** As large as every phone can still draw. */
const pictureOptions = { quality: 60, width: 4096, height: 4096 }

/** What goes with a mail: the attachments of the one that it forwards, then pictures from the album. */
export class Attachments extends Part {
  pictures: Attachment[] = []
  /** Pictures on their way. */
  uploads = 0
  readonly #forwarded: MailRecord | undefined

  constructor(app: App, forwarded: MailRecord | undefined) {
    super(app)
    this.#forwarded = forwarded
  }

  get forwarded(): Attachment[] {
    return attachmentsOf(this.#forwarded ?? {})
  }

  /** The lists of a forwarded mail go on as they came, also empty ones. */
  get fields(): { strListFile: string; listFileGuid: string } {
    const mail = this.#forwarded
    const first = mail ? [{ name: mail.AttachDisplay1?.trim(), storedName: mail.AttachFile1?.trim() }] : []
    const all = [...first, ...this.pictures]
    return {
      strListFile: all.map(({ name }) => name).join(':'),
      listFileGuid: all.map(({ storedName }) => storedName).join(':'),
    }
  }

  async selectFile(): Promise<void> {
    const app = this.app
    const picture = await app.device.album.choosePicture(pictureOptions).catch(String)
    if (!picture || typeof picture === 'string') {
      const caption = 'Lỗi khi chọn file hình để đính kèm theo email - NewEmailController.selectFile()'
      return recordFailure(app, caption, picture ?? 'Selection cancelled.')
    }
    this.uploads++
    const storedName = await app.loadingBar.during(app.life, () => this.#upload(picture))
    this.uploads--
    // A ":" in a name would shift the two lists against each other.
    if (storedName) this.pictures.push({ name: picture.name.replaceAll(':', '-'), storedName })
    else app.alert('Lỗi khi đính kèm file')
  }

  async remove({ name, storedName }: Attachment): Promise<void> {
    if (!(await this.app.confirm(`Bạn có chắc muốn xóa ${name} ?`))) return
    // A mail that names a file which the server no longer has can't be sent.
    this.pictures = this.pictures.filter((picture) => picture.storedName !== storedName)
    void this.app.use(EmailService).deleteFile({ fileName: storedName })
  }

  /** The name under which the server stores it; empty when it doesn't. */
  async #upload({ content }: AlbumPicture): Promise<string> {
    const base64Data = await this.app.life.hold(content.then(base64Of)).catch(() => '')
    if (!base64Data) return ''
    const storedName = await this.app.use(EmailService).SendBase64({ base64Data, fileExtention: 'jpg' })
    return storedName === failed ? '' : (storedName ?? '')
  }
}
