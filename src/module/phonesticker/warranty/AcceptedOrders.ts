import { NamedRecords } from '@/services/servers/NamedRecords'
import type { StickerWarrantyGroup } from './warrantyEntries'

/** The stickers for which the server took a warranty order from this phone. A lookup doesn't tell of them. */
export class AcceptedOrders extends NamedRecords<true> {
  protected readonly storageKey = 'accepted_warranty_orders'
}

/** Names a sticker as it was sold. */
export function stickerOf({ lstProduct }: StickerWarrantyGroup): string {
  const { SALEORDERID, IMEI, INPUTPRODUCTID } = lstProduct[0]!
  return [SALEORDERID, IMEI, INPUTPRODUCTID].join('|')
}
