import { staffWorkOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

export interface StoreReviewStore {
  StoreID: number
  StoreName: string
}

export interface StoreReviewUserStatus {
  /** "true" in any case: the user may file a review of this store now. */
  IsAllow: string
  PositionId: number | string
}

export interface StoreReviewCriteriaGroup {
  GroupID: number
  GroupName: string
}

/** The server may send further fields, which go back with the review. */
export interface StoreReviewCriterion {
  CriteriaID: number
  CriteriaName: string
  CriteriaTitle: string
  CriteriaPoint: number
  GroupID: number
  /** Absent until the reviewer picks a mark. */
  isPass?: boolean
  /** The reviewer's photo as Base64. */
  ImageName?: string
}

interface Review {
  intStoreId: number
  intTotalPoint: number
  strIp: string
  intPositionID: number
  strUserLogin?: string
  /** The criteria as JSON text. */
  objStoreReviewData: string
}

export const StoreReviewService = webService({
  getStoreOfUser: row<{ strUserName?: string }, StoreReviewStore[]>(
    'StoreReviewGetStoreByUserLogin',
    'Lấy ds các siêu thị theo username - StoreReviewService.getStoreOfUser',
  ),
  getStoreByIP: row<{ strIP: string }, { StoreID: number; STORENAME: string }[]>(
    'StoreReviewFindStoreByIP',
    'Lấy siêu thị by IP - StoreReviewService.getStoreByIP',
  ),
  checkUserIsValid: row<{ strStoreId: number; strUserLogin: string }, StoreReviewUserStatus[]>(
    'StoreReviewCheckUserStatus',
    'Kiểm tra user có chấm điểm có hợp lệ hay không - StoreReviewService.checkUserIsValid',
  ),
  getStoreReviewCriteriaGroup: row<Record<string, never>, StoreReviewCriteriaGroup[]>(
    'GetStoreReview4CCriteriaGroup',
    'lấy ds CriteriaGroup - StoreReviewService.getStoreReviewCriteriaGroup',
  ),
  getStoreReview4CCriteriaByGroupId: row<{ strGroupId: string }, StoreReviewCriterion[]>(
    'GetStoreReview4CCriteriaByGroupId',
    'Error when try fetch list StoreReview4CCriteriaByGroupId - StoreReviewService.getStoreReview4CCriteriaByGroupId',
  ),
  /** 1: saved. */
  AddStoreReview4C: row<Review, number>(
    'AddStoreReview4C',
    'Lỗi khi thêm StoreReview- StoreReviewService.AddStoreReview4C',
  ),
})
export type StoreReviewService = InstanceType<typeof StoreReviewService>

function row<Fields, Answer>(name: string, caption: string) {
  return staffWorkOperation<Fields, Answer>(name, 'json', caption)
}
