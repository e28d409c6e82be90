import { NamedRecords } from '@/services/servers/NamedRecords'
import type { Choice, StickerWarrantyGroup } from './warrantyEntries'

/** The warranty orders that the server took from this phone: what replaces each sticker. A lookup doesn't tell of them. */
export class AcceptedOrders extends NamedRecords<Choice> {
  protected readonly storageKey = 'accepted_warranty_orders'

  add(group: StickerWarrantyGroup): void {
    const { PRODUCTNAME, INPUTPRODUCTNAME } = group.product
    this.set(stickerOf(group), { PRODUCTNAME, INPUTPRODUCTNAME })
  }

  /** Marks a sticker that has its order already. */
  mark(group: StickerWarrantyGroup): void {
    const product = this.get(stickerOf(group))
    if (product) Object.assign(group, { product, createdOrder: true })
  }
}

/** Names a sticker as it was sold. */
export function stickerOf({ lstProduct }: StickerWarrantyGroup): string {
  const { SALEORDERID, IMEI, INPUTPRODUCTID } = lstProduct[0]!
  return [SALEORDERID, IMEI, INPUTPRODUCTID].join('|')
}
