import { networkText } from '@/app/failures'
import { failed } from '@/services/servers/failed'
import { OldProductService } from '../shared/OldProductService'
import { accessoryFields, asSaved, type AccessoryLine } from './accessories'
import { DeviceChange } from './DeviceChange'
import type { OldProductInfo } from './ShownDevice'

/** The panel in which a device gets its scratch state and the accessories that came with it. */
export class DeviceEdit extends DeviceChange {
  private isOpen = false
  /** The chosen scratch state. */
  STATEID: OldProductInfo['STATEID'] = null
  /** Asked for once in a visit. */
  lstAccessories: AccessoryLine[] = []

  /** While the device can be changed. What was typed outlasts an approval. */
  get showEdit(): boolean {
    return this.isOpen && !this.device.isApproved
  }

  async showHideEditPanel(show: boolean): Promise<void> {
    // What is saved would be read over what was typed.
    if (show && this.showEdit) return
    const info = this.device.oldProductInfo
    this.isOpen = false
    if (!show || !info) return
    if (!(await this.app.busy(this.#readAccessories(info), 'Đang tải phụ kiện…'))) return this.app.alert(networkText)
    this.STATEID = info.STATEID
    this.isOpen = true
  }

  async updateInfo(): Promise<void> {
    const info = this.device.oldProductInfo
    if (!info) return
    const send = () =>
      this.app.use(OldProductService).updateOldProductInfo({
        strProductCode: info.PRODUCTCODE.trim(),
        strIMEI: info.IMEI.trim(),
        strStatusID: this.STATEID,
        ...accessoryFields(this.lstAccessories),
        strUserLogin: this.app.root.user?.data?.UserName,
      })
    // It may go again: it says what the device has, not what changes.
    if (await this.change({ send }, () => false)) this.isOpen = false
  }

  /** False when it isn't known what is saved: an update with missing or unticked lines would then remove it. */
  async #readAccessories({ PRODUCTCODE, IMEI }: OldProductInfo): Promise<boolean> {
    const service = this.app.use(OldProductService)
    if (this.lstAccessories.length === 0) {
      const lines = await service.getAccessoriesByProductID({ strProductID: PRODUCTCODE.trim() })
      if (lines === failed) return false
      if (lines.length === 0) return true
      this.lstAccessories = lines
    }
    // This one operation knows the device by its untrimmed codes.
    const saved = await service.GetOldProductAccessories({ strProductCode: PRODUCTCODE, strIMEI: IMEI })
    if (saved === failed) return false
    this.lstAccessories = asSaved(this.lstAccessories, saved)
    return true
  }
}
