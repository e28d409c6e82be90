/*
 * Words a picker's reports about goods: each adds its category and action to the texts that the
 * shared report words give.
 */
import type { Report } from '@/module/whs/shared/feedback'
import { shelfEmptyWords, wrongPacksWords, type Goods } from '@/module/whs/shared/reportWords'

/** The product isn't packed as the catalogue says. */
export function wrongPacksReport(goods: Goods, description: string): Report {
  const action = 'Thực thi lệnh người dùng báo sai quy cách sản phẩm'
  return { category: 1, action, ...wrongPacksWords('Lấy hàng', goods, description) }
}

/** `ending` closes its content. */
export function shelfEmptyReport(goods: Goods, ending = ''): Report {
  // Spread before `content`, so that the content with the ending replaces the plain one.
  const words = shelfEmptyWords('Lấy hàng', goods)
  return { category: 3, action: 'Thực thi lệnh người dùng báo hết tồn kệ', ...words, content: words.content + ending }
}
