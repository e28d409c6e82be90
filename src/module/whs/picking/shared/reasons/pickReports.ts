import type { RequestProduct } from '@/module/whs/data/picking/records'
import type { Report } from '@/module/whs/shared/feedback'

type Goods = Pick<RequestProduct, 'ProductID' | 'ProductName' | 'LocationSymbol'>

export function codeFirst({ ProductID, ProductName }: Goods): string {
  return `[Sản phẩm: ${ProductID.trim()} - ${ProductName.trim()}]`
}

export function nameFirst({ ProductID, ProductName }: Goods): string {
  return `[${ProductName.trim()} (${ProductID.trim()})]`
}

/** The product isn't packed as the catalogue says. */
export function wrongPacksReport(goods: Goods, description: string): Report {
  return {
    category: 1,
    action: 'Thực thi lệnh người dùng báo sai quy cách sản phẩm',
    detailAction: `Cập nhật Feedback ${codeFirst(goods)}`,
    notes: 'Nội dung báo cáo sai quy cách',
    content: `(Lấy hàng) ${codeFirst(goods)} ${description}`,
  }
}

/** `ending` closes its content. */
export function shelfEmptyReport(goods: Goods, ending = ''): Report {
  return {
    category: 3,
    action: 'Thực thi lệnh người dùng báo hết tồn kệ',
    detailAction: `Cập nhật Feedback ${codeFirst(goods)} hết tồn kệ`,
    notes: 'Nội dung báo cáo hết tồn kệ',
    content: `(Lấy hàng) Báo sản phẩm ${nameFirst(goods)} tại vị trí [${goods.LocationSymbol}] hết tồn${ending}`,
  }
}
