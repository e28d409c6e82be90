/*
 * Turns a reason the worker ticked into a message detail for the supervisors. `reasons` holds the
 * dialog's texts, a category and a function that words the report. `reasonFeedback` looks up the
 * entry, describes the goods from the row and passes category and words to `feedbackDetail`.
 * Nothing is queued here: `AdjustmentReasons` keeps the result until a booking takes it along.
 */
import type { App } from '@/app/App'
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { feedbackDetail } from '@/module/whs/shared/feedback'
import {
  codeFirst,
  packsNamed,
  shelfEmptyWords,
  wrongPacksWords,
  type Goods,
  type ReportWords,
} from '@/module/whs/shared/reportWords'
import { productOf, remainder } from '../../shared/rows/suggestions'
import type { ZoneRow } from '../ZoneRow'

/**
 * `IsNoneQuantity` has to stay the first key of `reasons`: `AdjustmentReasons` lists the given
 * reasons in key order and moves the first one to the end when the shelf is empty.
 */
export type Reason = 'IsNoneQuantity' | 'IsWrongQuantityUnit' | 'IsNotEnoughVolume'

/** So much was put of a row of which another quantity was taken. */
export interface Difference {
  row: ZoneRow
  /**
   * Can be 0, as `allows` also asks when nothing was put.
   */
  quantity: number
}

interface Wording {
  caption: string
  /** What follows from it. */
  note: string
  category: number
  words: (goods: Goods, difference: Difference) => ReportWords
}

/** In the order of the dialog. */
export const reasons: Record<Reason, Wording> = {
  IsNoneQuantity: {
    caption: 'Xác nhận hết tồn kệ',
    note: '(Hệ thống ghi nhận bạn Kiểm kệ về 0, kể cả lô khác)',
    category: 7,
    words: (goods) => shelfEmptyWords('Châm hàng', goods),
  },
  IsWrongQuantityUnit: {
    caption: 'Sản phẩm sai quy cách',
    note: '(Không điều chỉnh tồn Logistic. Hệ thống cảnh báo Trưởng nhóm khai báo quy cách đúng)',
    category: 6,
    words: (goods, { row }) =>
      wrongPacksWords(
        'Châm hàng',
        goods,
        `- [Vị trí: ${goods.LocationSymbol}]${packsNamed(row.LSTEXCHANGEQUANTITY)} Sai quy cách`,
      ),
  },
  IsNotEnoughVolume: {
    caption: 'Kệ chia đầy, không đủ thể tích trống',
    note: '(Không điều chỉnh tồn Logistic. Hệ thống cảnh báo GS, TN kiểm tra tồn kệ chia + Max kệ chia)',
    category: 2,
    // The full shelf is the one the goods go to, so its symbol comes from `row.TOLOCATIONSYMBOL`;
    // `goods.LocationSymbol` names the shelf they came from.
    words: (goods, { row, quantity }) => ({
      detailAction: `Cập nhật Feedback ${codeFirst(goods)}`,
      notes: 'Nội dung báo cáo kệ chia đầy, không đủ thể tích trống',
      content:
        `(Châm hàng) ${codeFirst(goods)} - [Vị trí: ${row.TOLOCATIONSYMBOL}] ` +
        `[Max kệ (${row.MINSTOCKQUANTITY}) - Tồn kệ chia (${row.INSTOCKQUANTITY}) - Châm thực tế (${quantity}) - ` +
        `Số lượng yêu cầu (${remainder(row)})]Kệ chia đầy, không đủ thể tích trống`,
    }),
  },
}

/** Tells the supervisors of a reason. */
export function reasonFeedback(app: App, reason: Reason, difference: Difference): WorkMessageDetail {
  const { category, words } = reasons[reason]
  const { row } = difference
  const goods = { ProductID: productOf(row), ProductName: row.PRODUCTNAME, LocationSymbol: row.FROMLOCATIONSYMBOL }
  return feedbackDetail(app, { category, ...words(goods, difference) })
}
