import { Part } from '@/app/Part'
import { OnlineApp } from '@/services/session/OnlineApp'
import { EvidenceStore } from './EvidenceStore'

/** The way to the online half's page that sends the evidence of this phone. */
export class EvidenceUpload extends Part {
  isWaiting = false

  /** A folder that can't be listed has nothing to send. */
  async look(): Promise<void> {
    this.isWaiting = await this.app
      .use(EvidenceStore)
      .CheckExistFileData()
      .catch(() => false)
  }

  RetunToDeliveryOfflineWebApp(): void {
    if (this.app.root.IsOnline) this.app.use(OnlineApp).open('/#/delivery-offline')
    else this.app.alert('Chỉ được cập nhật hình lên hệ thống khi có mạng!')
  }
}
