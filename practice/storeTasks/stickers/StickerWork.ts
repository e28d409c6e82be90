/*
 * Builds sample sticker jobs and warranty data for one store, and holds the stock and orders that
 * warranty claims change. The device constants are spread into the sales, and warrantyRows turns a
 * sale into one row for each sticker that may replace the old one. Stock is read when the rows are
 * built, so rows made after an order show the lower count. Keep no rows across an order.
 */
import type { StickerSOInfo, StickerWarrantyInfo } from '@/module/phonesticker/shared/PhoneStickerService'
import type { World } from '../../World'
import { shop, storeManager, storeName } from '../shared/managers'
import { inDays } from '../shared/storeTask'

/** Where the names stand, the server has ids. */
export const stickerNames: Record<string, string> = {
  KINH: 'Kính cường lực',
  DEO: 'Miếng dán dẻo',
  MO: 'Kính chống nhìn trộm',
  LUNG: 'Miếng dán mặt lưng',
  CAM: 'Kính bảo vệ camera',
}

export const customer = { CUSTOMERID: 2201, CUSTOMERNAME: 'Ngô Thanh Tâm', CUSTOMERPHONE: '0903220220' }

/** A sticker on one of the customer's devices. Its warranty lasts 180 days. */
interface Sale {
  order: string
  imei: string
  device: string
  sticker: string
  replacements: string[]
  /**
   * Days since the sale, not a date, so the warranty cases stay the same whatever day the program
   * runs.
   */
  daysAgo: number
  /** What it is there to show. */
  note: string
}

const phone = { order: 'SO2622001', imei: '356221000000011', device: 'Điện thoại Sao Mai S9', daysAgo: 1 }
const tablet = { order: 'SO2622002', imei: '356221000000022', device: 'Máy tính bảng Hạ Long 10', daysAgo: 400 }
const ownDevice = { order: 'SO2622003', imei: '356221000000033', device: '', daysAgo: 30 }

/**
 * Two sales share the phone's order and IMEI, so those two values alone don't identify a sale.
 * LUNG may be replaced by LUNG or DEO, but only DEO has stock.
 */
export const sales: Sale[] = [
  { ...tablet, sticker: 'KINH', replacements: ['KINH'], note: 'hết hạn bảo hành' },
  { ...phone, sticker: 'KINH', replacements: ['KINH', 'DEO', 'MO'], note: 'còn bảo hành' },
  { ...phone, sticker: 'CAM', replacements: [], note: 'chưa khai báo miếng thay thế' },
  { ...ownDevice, sticker: 'LUNG', replacements: ['LUNG', 'DEO'], note: 'hết tồn, phải chọn miếng khác' },
]

/** The shop's sticker jobs, its stock of stickers and the warranty orders made. */
export class StickerWork {
  /** Three wait; the store manager has done more than a page of them today. */
  readonly jobs = Array.from({ length: 15 }, (_, index) => ({
    row: sampleJob(index),
    takenBy: index < 3 ? '' : storeManager,
  }))
  /**
   * Keyed by the replacement's product code. CAM has no entry, and warrantyRows counts a missing
   * code as 0.
   */
  readonly stock: Record<string, number> = { KINH: 5, DEO: 12, MO: 0, LUNG: 0 }
  readonly orders: { oldOrder: string; imei: string; product: string; user: string }[] = []
  readonly #storeName: string

  constructor(world: World) {
    this.#storeName = storeName(world, shop)
  }

  /**
   * A sale is expired only after more than 180 days, so day 180 itself is still covered. The
   * tablet, sold 400 days ago, gets ISEXPIRY 1 and an end date of inDays(-220); the phone, sold 1
   * day ago, gets 0 and inDays(179).
   */
  warrantyRows({ order, imei, device, sticker, replacements, daysAgo }: Sale): StickerWarrantyInfo[] {
    // With no replacements, the single blank entry keeps the sale in the result as one row with a
    // blank product name and stock 0. Mapping the empty list would drop the sale from the search.
    return (replacements.length > 0 ? replacements : ['']).map((PRODUCTID) => ({
      ...customer,
      IMEI: imei,
      SALEORDERID: order,
      APPLYPRODUCTNAME: device,
      INPUTPRODUCTID: sticker,
      INPUTPRODUCTNAME: stickerNames[sticker]!,
      PRODUCTID,
      PRODUCTNAME: stickerNames[PRODUCTID] ?? '',
      INSTOCKQUANTITY: this.stock[PRODUCTID] ?? 0,
      ISEXPIRY: daysAgo > 180 ? 1 : 0,
      ADDMONTH: inDays(180 - daysAgo),
      OUTPRODUCTDATE: inDays(-daysAgo),
      STORENAME: this.#storeName,
    }))
  }
}

/**
 * Derives the fields from the index, so a given index keeps its order code and IMEI. Index 0 gives
 * SO2622101, the phone and a date of yesterday; index 2 gives SO2622103 and a null device name.
 */
function sampleJob(index: number): Omit<StickerSOInfo, 'TOTALRECORD'> {
  return {
    SALEORDERID: `SO2622${101 + index}`,
    INPUTIMEIID: 101 + index,
    SALEORDERTYPEID: 7,
    IMEI: String(356222000000101 + index),
    APPLYPRODUCTNAME: [phone.device, tablet.device, null][index % 3] ?? null,
    PRODUCTNAME: stickerNames[index % 2 ? 'DEO' : 'KINH']!,
    CUSTOMERNAME: ['Bùi Văn Lộc', 'Đặng Mỹ Linh', 'Hồ Gia Huy', 'Lý Kim Chi'][index % 4]!,
    CUSTOMERPHONE: `0908220${101 + index}`,
    SOCREATEDUSER: '2001 - Lê Minh Khoa',
    SOINPUTTIME: inDays(index === 0 ? -1 : 0),
  }
}
