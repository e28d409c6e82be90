import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { DevicePosition } from '@/services/phone/position/DevicePosition'

export const locatingText = 'Đang xác định vị trí của bạn...'

/** Tells the worker whether the next photo will carry a position. */
export class PositionLine extends ReactiveState {
  messageLocation = ''
  isShowGetLocation = false

  constructor(private readonly app: App) {
    super()
  }

  async getLocationFunc(): Promise<void> {
    this.messageLocation = locatingText
    this.isShowGetLocation = false
    const isServiceOn = await this.app.use(DevicePosition).GetLocation()
    const { lat, lng } = this.app.root.myLatLng
    const isKnown = isServiceOn && Number(lat) > 0
    this.messageLocation = isKnown ? `Vị trí hiện tại: ${lat} | ${lng}` : 'Vị trí của bạn chưa được xác định'
    this.isShowGetLocation = !isKnown
  }
}
