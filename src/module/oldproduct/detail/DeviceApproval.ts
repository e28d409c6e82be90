/*
 * Decides which review steps the shown device's status allows, and sends the reviewer's decision
 * to the server. A rejection first has its reason settled; the write then goes through the
 * inherited `change`, which reads the device again and checks that it has the new status. The
 * panel's entries and the image error marks are cleared only after that succeeds.
 */
import { Rights } from '@/services/session/Rights'
import { OldProductService } from '../shared/OldProductService'
import { Status } from '../shared/records'
import { DeviceChange } from './DeviceChange'

const typedReason = 'Lý do khác'
export const arrReasons = [
  'Máy sai tên, IMEI, màu sắc',
  'Máy thiếu phụ kiện',
  'Máy bể màn hình',
  'Máy cho mượn',
  'Máy mất',
  'Máy lỗi',
  typedReason,
]

/** A reviewer approves a device, or rejects it with a reason. */
export class DeviceApproval extends DeviceChange {
  private isOpen = false
  unverifyReason = ''
  otherReason = ''

  get canApprove(): boolean {
    return this.app.use(Rights).CheckRight(1, 'MA_UploadedImage_Review')
  }

  get offersApproval(): boolean {
    return this.#isIn(Status.awaitsReview, Status.rejected)
  }

  get offersRejection(): boolean {
    return this.#isIn(Status.awaitsReview, Status.approved)
  }

  /** The panel for the reason. It keeps what was typed while the device can't be rejected. */
  get showUnverify(): boolean {
    return this.isOpen && this.offersRejection
  }

  get wantsTypedReason(): boolean {
    return this.unverifyReason === typedReason
  }

  showHideUnverifyPanel(show: boolean): void {
    this.isOpen = show
  }

  changeReason(): void {
    // Text typed for the last choice is dropped once another reason is chosen.
    if (!this.wantsTypedReason) this.otherReason = ''
  }

  #reset(): void {
    this.isOpen = false
    this.unverifyReason = this.otherReason = ''
    for (const slot of this.device.oldProductImages) slot.ISIMAGEERROR = false
  }

  async approveProduct(approve: boolean): Promise<void> {
    const { oldProductInfo: info, oldProductImages: slots } = this.device
    // The reason is settled last, so no alert about it appears while a write is running or no
    // device is loaded.
    if (!info || this.isWriting || !(approve || this.#settleReason())) return
    const send = () =>
      this.app.use(OldProductService).approvedOldProduct({
        intOldID: info.OLDID,
        strProductCode: info.PRODUCTCODE.trim(),
        strImei: info.IMEI.trim(),
        IsActived: approve,
        strComment: this.unverifyReason.trim(),
        arrImageStatus: slots.map((slot) => ({ ImageID: slot.IMAGEID, IsImageError: slot.ISIMAGEERROR })),
        strUserLogin: this.app.root.user?.data?.UserName,
      })
    const STATUSID = approve ? Status.approved : Status.rejected
    // The status is part of the key, so approving and rejecting one device are different writes.
    const once = `status ${STATUSID} of device ${info.OLDID}`
    if (await this.change({ send, once }, () => this.#isIn(STATUSID))) this.#reset()
  }

  /** A typed reason takes the place of the choice. False: there is no reason, and the reviewer is told. */
  #settleReason(): boolean {
    const reason = this.wantsTypedReason ? this.otherReason : this.unverifyReason
    // With 'Lý do khác' chosen and 'Vỡ góc' typed, unverifyReason becomes 'Vỡ góc' and is sent as
    // strComment. A further attempt finds the text there and sends it again.
    if (reason.trim()) this.unverifyReason = reason
    else this.app.alert(this.wantsTypedReason ? 'Vui lòng nhập lý do khác!' : 'Vui lòng chọn lý do bỏ duyệt!')
    return reason.trim() !== ''
  }

  #isIn(...statuses: number[]): boolean {
    // Without a loaded device the status is undefined and matches none, so neither step is
    // offered.
    return statuses.some((status) => status === this.device.oldProductInfo?.STATUSID)
  }
}
