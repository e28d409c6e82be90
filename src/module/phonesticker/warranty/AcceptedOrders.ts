import type { Choice, StickerWarrantyGroup } from './warrantyEntries'

/** The warranty orders that the server took while the app has been running. A lookup doesn't tell of them. */
export class AcceptedOrders {
  /** What replaces a sticker, by the sticker as it was sold. */
  readonly #replacements = new Map<string, Choice>()

  add(group: StickerWarrantyGroup): void {
    this.#replacements.set(stickerOf(group), group.product)
  }

  /** Marks a sticker that has its order already. */
  mark(group: StickerWarrantyGroup): void {
    const product = this.#replacements.get(stickerOf(group))
    if (product) Object.assign(group, { product, createdOrder: true })
  }
}

/** Names a sticker as it was sold. */
export function stickerOf({ lstProduct }: StickerWarrantyGroup): string {
  const { SALEORDERID, IMEI, INPUTPRODUCTID } = lstProduct[0]!
  return [SALEORDERID, IMEI, INPUTPRODUCTID].join('|')
}
