import { Part } from '@/app/Part'
import type { Failed } from '@/services/servers/failed'
import { EvidenceStore } from '../shared/evidence/EvidenceStore'
import type { ImageBO } from '../shared/evidence/records'
import { DeliveryService } from '../shared/portal/DeliveryService'
import { isSameOrder, type DeliveryRow, type PhotoRow } from '../shared/portal/rows'

/** The photos of an order: those that wait on the device, and those that the portal has. */
export class OrderPhotos extends Part {
  /** Null while they aren't shown. */
  lstImage: { onDevice: ImageBO[]; onServer: PhotoRow[] | Failed } | null = null
  loading = false

  hide(): void {
    this.lstImage = null
  }

  async GetImageByDelivery({ DELIVERYID: lDeliveryID, SALEORDERID }: DeliveryRow): Promise<void> {
    const { app } = this
    this.loading = true
    const onServer = app.root.IsOnline ? await app.use(DeliveryService).GetImageByDelivery({ lDeliveryID }) : []
    this.lstImage = { onDevice: await this.#onDevice(SALEORDERID), onServer }
    this.loading = false
  }

  async #onDevice(code: string): Promise<ImageBO[]> {
    try {
      const records = await this.app.use(EvidenceStore).readAll('delivery')
      return records.flatMap(({ SaleOrderID, ImageBO }) => (ImageBO && isSameOrder(SaleOrderID, code) ? [ImageBO] : []))
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Error: DetailController.GetImageByDelivery', String(error), '')
      this.app.alert('Lỗi khi xem hình')
      return []
    }
  }
}
