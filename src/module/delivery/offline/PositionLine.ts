import { Part } from '@/app/Part'
import { DevicePosition } from '@/services/phone/position/DevicePosition'

export const locatingText = 'Đang xác định vị trí của bạn...'

/** Tells the worker whether the next photo will carry a position. */
export class PositionLine extends Part {
  messageLocation = ''
  isShowGetLocation = false

  /** False only when the location service is off. */
  async getLocationFunc(): Promise<boolean> {
    this.messageLocation = locatingText
    this.isShowGetLocation = false
    const isServiceOn = await this.app.use(DevicePosition).GetLocation()
    const { lat, lng } = this.app.root.myLatLng
    const isKnown = isServiceOn && Number(lat) > 0
    this.messageLocation = isKnown ? `Vị trí hiện tại: ${lat} | ${lng}` : 'Vị trí của bạn chưa được xác định'
    this.isShowGetLocation = !isKnown
    return isServiceOn
  }
}
