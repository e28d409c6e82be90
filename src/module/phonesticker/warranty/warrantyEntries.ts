import { bundles } from '@/lib/lists'
import type { StickerWarrantyInfo } from '../shared/PhoneStickerService'

/** A row of the lookup, or only the name of the sold sticker where no row can stand for it. */
export type Choice = Pick<StickerWarrantyInfo, 'PRODUCTNAME' | 'INPUTPRODUCTNAME'> & Partial<StickerWarrantyInfo>

/** One sold sticker of a device. */
export interface StickerWarrantyGroup {
  /** What may replace it. */
  lstProduct: StickerWarrantyInfo[]
  product: Choice
  NoWarrantyProduct: boolean
  /** From the tap on "TẠO ĐƠN HÀNG" until that attempt ends. */
  clicked: boolean
  isCreatingOrder: boolean
  createdOrder: boolean
}

/** One device. */
export interface StickerWarrantySaleOrder {
  objSticker: StickerWarrantyInfo
  lstGroup: StickerWarrantyGroup[]
}

/** The rows by device, the one last stuck first, and within a device by sold sticker. */
export function warrantyEntries(rows: StickerWarrantyInfo[]): StickerWarrantySaleOrder[] {
  const stuckAt = ({ objSticker }: StickerWarrantySaleOrder) => String(objSticker.OUTPRODUCTDATE)
  return bundles(rows, (row) => row.IMEI)
    .map((device) => {
      const first = device[0]!
      const APPLYPRODUCTNAME = first.APPLYPRODUCTNAME?.trim() ? first.APPLYPRODUCTNAME : 'KH ngoài'
      const lstGroup = bundles(device, (row) => row.INPUTPRODUCTID).map(groupOf)
      return { objSticker: { ...first, APPLYPRODUCTNAME }, lstGroup }
    })
    .sort((one, other) => stuckAt(other).localeCompare(stuckAt(one)))
}

/** What a choice without stock gives way to: the sold sticker itself. */
export function fallbackChoice(lstProduct: StickerWarrantyInfo[]): Choice {
  return lstProduct.findLast((row) => isSoldSticker(row) && row.INSTOCKQUANTITY > 0) ?? nameOnly(lstProduct)
}

export function stateOf(group: StickerWarrantyGroup) {
  if (group.product.ISEXPIRY === 1) return 'expired'
  if (group.NoWarrantyProduct) return 'no replacement'
  if (group.createdOrder) return 'created'
  return group.isCreatingOrder ? 'creating' : 'choosing'
}

function groupOf(lstProduct: StickerWarrantyInfo[]): StickerWarrantyGroup {
  const product = lstProduct.findLast(isSoldSticker) ?? { ...nameOnly(lstProduct), PRODUCTID: lstProduct[0]!.PRODUCTID }
  const NoWarrantyProduct = !product.PRODUCTID
  return { lstProduct, product, NoWarrantyProduct, clicked: false, isCreatingOrder: false, createdOrder: false }
}

function isSoldSticker({ PRODUCTID, INPUTPRODUCTID }: StickerWarrantyInfo): boolean {
  return PRODUCTID === INPUTPRODUCTID
}

function nameOnly(lstProduct: StickerWarrantyInfo[]): Choice {
  const { INPUTPRODUCTNAME } = lstProduct[0]!
  return { PRODUCTNAME: INPUTPRODUCTNAME, INPUTPRODUCTNAME }
}
