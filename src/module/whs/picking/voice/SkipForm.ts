import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { accessAdvice } from '@/device/camera/CameraError'
import { base64Of } from '@/lib/base64'
import { skipReport, type SkippedGoods, type SkipReason } from '../shared/reasons/skipReport'

export const skipReasons = { 1: 'Lát lấy sau', 2: 'Hết sản phẩm', 3: 'Sai barcode sản phẩm', 4: 'Sai quy đổi' }

/** Why a picker who stands at the shelf leaves a product there. Each stop has a form of its own. Shown by `SkipPanel.vue`. */
export class SkipForm extends Part {
  /** The form stands in place of the stop. Closing it keeps what was entered. */
  IsSkip = false
  readonly Skip: Required<SkipReason> = { ErrorType: '1', Note: '', ImageData: '' }

  /** The goods are at fault: internal control wants a note and a photo. */
  get needsEvidence(): boolean {
    return ['3', '4'].includes(this.Skip.ErrorType)
  }

  get isSoldOut(): boolean {
    return this.Skip.ErrorType === '2'
  }

  async TakePhotoOffline(): Promise<void> {
    try {
      const camera = this.app.device.camera.takePicture({ quality: 100, width: 600, height: 600 })
      const picture = await this.app.busy(camera, 'Đang chụp hình…')
      if (picture) this.Skip.ImageData = await base64Of(picture).catch(unreadable)
    } catch (failure) {
      this.app.alert(accessAdvice(failure) ?? failureText(failure))
    }
  }

  /** True when the stop may be skipped. */
  async send(goods: SkippedGoods): Promise<boolean> {
    const refusal = await this.#refusal(goods)
    if (refusal !== undefined) this.app.alert(refusal)
    return refusal === undefined
  }

  async #refusal(goods: SkippedGoods): Promise<string | undefined> {
    const { ErrorType, Note, ImageData } = this.Skip
    if (this.needsEvidence && !Note.trim()) return 'Vui lòng điền thêm thông tin để KSNB dễ hỗ trợ!'
    if (this.needsEvidence && !ImageData) return 'Vui lòng chụp hình để KSNB dễ hỗ trợ!'
    if (this.app.root.IsOnline) return this.app.busy(skipReport(this.app, goods, this.Skip), 'Đang gửi lý do bỏ qua…')
    return ErrorType === '1' ? undefined : 'Cần Online để thao tác chức năng xác nhận bỏ qua sản phẩm!'
  }
}

function unreadable(): never {
  throw 'Lỗi chụp hình khi có sự cố lấy hàng!'
}
