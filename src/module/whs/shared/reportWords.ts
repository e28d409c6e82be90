import type { Report } from './feedback'

// How picking and replenishment name goods in the warehouse's feedback list.

/** A product, and the shelf that it was to be taken from. */
export interface Goods {
  ProductID: string
  ProductName: string
  LocationSymbol: string | null
}

/** What the worker was doing: picking or replenishing. */
type Work = 'Lấy hàng' | 'Châm hàng'

export type ReportWords = Pick<Report, 'detailAction' | 'notes' | 'content'>

export function codeFirst({ ProductID, ProductName }: Goods): string {
  return `[Sản phẩm: ${ProductID.trim()} - ${ProductName.trim()}]`
}

export function nameFirst({ ProductID, ProductName }: Goods): string {
  return `[${ProductName.trim()} (${ProductID.trim()})]`
}

/** "Thùng(24) - Chai(1)" */
export function packsNamed(
  units: { EXCHANGEQUANTITYUNITNAME?: string; QUANTITYUNIT?: string; EXCHANGEQUANTITY: number }[],
): string {
  return units
    .map((unit) => `${unit.EXCHANGEQUANTITYUNITNAME || unit.QUANTITYUNIT}(${unit.EXCHANGEQUANTITY})`)
    .join(' - ')
}

/** The words of a report that the shelf was found empty at this `work`. */
export function shelfEmptyWords(work: Work, goods: Goods): ReportWords {
  return {
    detailAction: `Cập nhật Feedback ${codeFirst(goods)} hết tồn kệ`,
    notes: 'Nội dung báo cáo hết tồn kệ',
    content: `(${work}) Báo sản phẩm ${nameFirst(goods)} tại vị trí [${goods.LocationSymbol}] hết tồn`,
  }
}

/** The same for a product that isn't packed as the catalogue says. */
export function wrongPacksWords(work: Work, goods: Goods, description: string): ReportWords {
  return {
    detailAction: `Cập nhật Feedback ${codeFirst(goods)}`,
    notes: 'Nội dung báo cáo sai quy cách',
    content: `(${work}) ${codeFirst(goods)} ${description}`,
  }
}
