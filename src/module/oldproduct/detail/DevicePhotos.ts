/*
 * Fills the photo slots of the shown device: a picture is taken, kept in memory by slot, sent, and
 * forgotten here once the reloaded device holds it. What stays in that map is shown in its slot
 * and counts as unsaved when the page is left. Uploads and deletions both go through the inherited
 * `change`, so a second one isn't started while the first is running.
 */
import { jpegSource } from '@/lib/base64'
import { mayLeavePhotos } from '@/services/phone/mayLeavePhotos'
import { takeBase64Photo } from '@/services/phone/takeStorePhoto'
import type { Write } from '@/services/servers/submit'
import { OldProductService } from '../shared/OldProductService'
import { Status } from '../shared/records'
import { storedPhoto } from '../shared/storedPhoto'
import { DeviceChange } from './DeviceChange'
import { holdsPhoto, type PhotoSlot } from './photoSlots'
import ZoomDialog from './ZoomDialog.vue'

/** What the server answers for a photo that it has stored or deleted. */
const done = ['1']

/** Takes, shows and deletes the photos of a device. */
export class DevicePhotos extends DeviceChange {
  /** Photos that the server didn't take, by slot. */
  private readonly unsent = new Map<string, string>()

  /**
   * A stored photo comes first, then the unsent one, then the placeholder image.
   */
  picture(slot: PhotoSlot): string {
    if (holdsPhoto(slot)) return storedPhoto(this.app, 'Mobile', slot.IMAGEMOBILE)
    const photo = this.unsentPhoto(slot)
    return photo ? jpegSource(photo) : 'images/photography.png'
  }

  /**
   * Once the slot holds a stored photo, an entry left in the map no longer counts. Keys are the
   * display order as text, since a Map would treat 3 and '3' as different.
   */
  unsentPhoto(slot: PhotoSlot): string | undefined {
    return holdsPhoto(slot) ? undefined : this.unsent.get(String(slot.DISPLAYORDER))
  }

  /** Whether the page may be left: a photo that the server doesn't have would be lost. */
  mayLeave(): Promise<boolean> {
    const areUnsaved = this.device.oldProductImages.some((slot) => this.unsentPhoto(slot))
    return mayLeavePhotos(this.app, { areSaving: this.isWriting, areUnsaved })
  }

  /** A slot that holds a photo shows it large instead. */
  async takePhoto(slot: PhotoSlot): Promise<void> {
    // Checked before the zoom, so in this status a stored photo isn't shown large either.
    if (this.device.oldProductInfo?.STATUSID === Status.lacksInfo)
      return this.app.alert('Vui lòng cập nhật thông tin trạng thái và danh sách phụ kiện trước khi chụp hình!')
    if (holdsPhoto(slot)) return void this.app.questions.show(ZoomDialog, { photo: this.picture(slot) })
    const photo = await takeBase64Photo(this.app, {
      camera: `${this.#username} | Lỗi khi chụp hình máy cũ - oldProductImage.takePhoto`,
      reading: `${this.#username} | Lỗi lưu hình máy cũ - oldProductImage try catch`,
    })
    if (photo) await this.upload(slot, photo)
  }

  async upload({ DISPLAYORDER }: PhotoSlot, photo: string): Promise<void> {
    const { oldid, siteid, oldProductInfo } = this.device
    if (!oldProductInfo || this.isWriting) return
    const intDisplayOrder = String(DISPLAYORDER)
    // Kept before the request leaves: if the upload fails, the slot still shows the photo and
    // `mayLeave` still knows of it.
    this.unsent.set(intDisplayOrder, photo)
    const write: Write = {
      done,
      cover: 'Đang gửi hình…',
      failure: 'Thêm hình mới không thành công.',
      send: () =>
        this.app.use(OldProductService).InsertOldProductImage({
          intOldID: oldid,
          strImageBase64: photo,
          strProductName: oldProductInfo.PRODUCTNAME,
          strProductIMEI: oldProductInfo.IMEI.trim(),
          intDisplayOrder,
          strUserLogin: this.#username,
          intSiteId: siteid,
        }),
      once: `photo ${intDisplayOrder} of device ${oldid}`,
    }
    // Judged on the slots as just read again: the one with this display order must hold a photo.
    // For slot 2, a photo in slot 3 proves nothing.
    const isStored = await this.change(write, () =>
      this.device.oldProductImages.some((slot) => String(slot.DISPLAYORDER) === intDisplayOrder && holdsPhoto(slot)),
    )
    if (isStored) this.unsent.delete(intDisplayOrder)
  }

  async deleteImage({ IMAGEID, DISPLAYORDER }: PhotoSlot): Promise<void> {
    if (this.isWriting) return
    this.unsent.delete(String(DISPLAYORDER))
    const write: Write = {
      done,
      question: 'Bạn có chắc muốn xóa ảnh này?',
      cover: 'Đang xóa hình…',
      failure: 'Xóa hình không thành công',
      send: () =>
        this.app.use(OldProductService).DeleteOldProductImage({ intImageID: IMAGEID, strUserLogin: this.#username }),
      once: `deletion of photo ${IMAGEID}`,
    }
    // The deletion has taken effect when no slot carries this IMAGEID any more; the slot itself
    // may remain, empty.
    await this.change(write, () => this.device.oldProductImages.every((slot) => slot.IMAGEID !== IMAGEID))
  }

  get #username(): string | undefined {
    return this.app.root.user?.username
  }
}
