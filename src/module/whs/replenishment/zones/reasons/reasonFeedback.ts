import type { App } from '@/app/App'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { CountUnit } from '@/module/whs/data/replenishment/records'
import { feedbackDetail } from '@/module/whs/shared/feedback'
import { productOf, remainder } from '../../shared/rows/suggestions'
import type { ZoneRow } from '../ZoneRow'

export type Reason = 'IsNoneQuantity' | 'IsWrongQuantityUnit' | 'IsNotEnoughVolume'

/** So much was taken or put of a row that asked for another quantity. */
export interface Difference {
  row: ZoneRow
  quantity: number
}

interface Wording {
  caption: string
  /** What follows from it. */
  note: string
  /** When it is given a second time for one product. */
  repeated: string
  category: number
  notes: string
  content: (difference: Difference) => string
}

const named = (row: ZoneRow) => `[Sản phẩm: ${productOf(row)} - ${row.PRODUCTNAME.trim()}]`
const unitsOf = (row: ZoneRow) =>
  (row.LSTEXCHANGEQUANTITY as CountUnit[])
    .map((unit) => `${unit.EXCHANGEQUANTITYUNITNAME}(${unit.EXCHANGEQUANTITY})`)
    .join(' - ')

/** In the order of the dialog. */
export const reasons: Record<Reason, Wording> = {
  IsNoneQuantity: {
    caption: 'Xác nhận hết tồn kệ',
    note: '(Hệ thống ghi nhận bạn Kiểm kệ về 0)',
    repeated: 'Bạn đã xác nhận Kiểm tồn kệ châm về 0 trước đó. Vui lòng không thao tác thêm',
    category: 7,
    notes: 'Nội dung báo cáo hết tồn kệ',
    content: ({ row }) =>
      `(Châm hàng) Báo sản phẩm [${row.PRODUCTNAME.trim()} (${productOf(row)})] tại vị trí [${row.FROMLOCATIONSYMBOL}] hết tồn`,
  },
  IsWrongQuantityUnit: {
    caption: 'Sản phẩm sai quy cách',
    note: '(Không điều chỉnh tồn Logistic. Hệ thống cảnh báo Trưởng nhóm khai báo quy cách đúng)',
    repeated: 'Bạn đã xác nhận tạo yêu cầu báo Sai Quy Cách trước đó. Vui lòng không thao tác thêm',
    category: 6,
    notes: 'Nội dung báo cáo sai quy cách',
    content: ({ row }) => `(Châm hàng) ${named(row)} - [Vị trí: ${row.FROMLOCATIONSYMBOL}]${unitsOf(row)} Sai quy cách`,
  },
  IsNotEnoughVolume: {
    caption: 'Kệ chia đầy, không đủ thể tích trống',
    note: '(Không điều chỉnh tồn Logistic. Hệ thống cảnh báo GS, TN kiểm tra tồn kệ chia + Max kệ chia)',
    repeated:
      'Bạn đã xác nhận tạo yêu cầu báo Kệ chia đầy, không đủ thể tích trống trước đó. Vui lòng không thao tác thêm',
    category: 2,
    notes: 'Nội dung báo cáo kệ chia đầy, không đủ thể tích trống',
    content: ({ row, quantity }) =>
      `(Châm hàng) ${named(row)} - [Vị trí: ${row.TOLOCATIONSYMBOL}] ` +
      `[Max kệ (${row.MINSTOCKQUANTITY}) - Tồn kệ chia (${row.INSTOCKQUANTITY}) - Châm thực tế (${quantity}) - ` +
      `Số lượng yêu cầu (${remainder(row)})]Kệ chia đầy, không đủ thể tích trống`,
  },
}

/** Tells the supervisors of a reason. */
export function reasonFeedback(app: App, reason: Reason, difference: Difference): WorkMessageDetail {
  const { category, notes, content } = reasons[reason]
  const detailAction = `Cập nhật Feedback ${named(difference.row)}${reason === 'IsNoneQuantity' ? ' hết tồn kệ' : ''}`
  return feedbackDetail(app, { category, detailAction, notes, content: content(difference) })
}
