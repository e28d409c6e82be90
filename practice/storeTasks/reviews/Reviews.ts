import { day } from '@/lib/dates'
import type { StoreReviewCriterion } from '@/module/storereview/StoreReviewService'
import { areaManager, otherShop, shop, storeManager } from '../shared/managers'

export const groups = [
  { GroupID: 1, GroupName: 'Dễ vào, dễ tìm' },
  { GroupID: 2, GroupName: 'Dễ chọn, dễ mua' },
]

export const criteria: StoreReviewCriterion[] = (
  [
    [1, 'Bãi xe gọn gàng', 10],
    [1, 'Bảng chỉ dẫn rõ ràng', 15],
    [2, 'Hàng có đủ bảng giá', 35],
    [2, 'Thanh toán dưới 5 phút', 40],
  ] as const
).map(([GroupID, CriteriaName, CriteriaPoint], index) => ({
  CriteriaID: index + 1,
  CriteriaName,
  CriteriaTitle: `Tiêu chí ${index + 1}`,
  CriteriaPoint,
  GroupID,
}))

export const reviewers: Record<string, { position: number; stores: number[] }> = {
  [storeManager]: { position: 5, stores: [shop] },
  [areaManager]: { position: 8, stores: [shop, otherShop] },
}

/** The shops by their public address. */
export const shopAt: Record<string, number> = { '203.0.113.1': shop, '203.0.113.2': otherShop }

export interface Review {
  user: string
  store: number
  total: number
  day: string
  marks: { criterion: number; isPass?: boolean; photo: string }[]
}

export class Reviews {
  /** What the address lookup tells every phone; empty: it fails. */
  address = '203.0.113.1'
  /** Its answer also holds a statement that the app must not run. */
  answersWithScript = false
  readonly filed: Review[] = []

  /** Each manager has one review a day. */
  mayReview(user: string): boolean {
    return user in reviewers && !this.filed.some((review) => review.user === user && review.day === day(new Date()))
  }
}
