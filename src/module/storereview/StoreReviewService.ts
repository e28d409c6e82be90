/*
 * Declares the requests by which a store review is prepared and filed, with the records they
 * exchange. A caller asks for the user's stores and for the store at an IP address, then whether
 * the user may review that store. Criteria are read group by group and go back, marked, as one
 * text in the request that files the review. Nothing is kept here between calls, so their order
 * lies with the caller.
 */
import { staffWorkOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

export interface StoreReviewStore {
  StoreID: number
  /**
   * Compared exactly with `STORENAME` of the store found by IP: for a user with a single store, a
   * difference in case or spacing already counts as being elsewhere.
   */
  StoreName: string
}

export interface StoreReviewUserStatus {
  /** "true" in any case: the user may file a review of this store now. */
  IsAllow: string
  /**
   * Sent back as `intPositionID` of the review. The controller puts it through `parseInt`, so 12
   * and "12" come out the same.
   */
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
  /**
   * Absent when nobody is signed in.
   */
  strUserLogin?: string
  /** The criteria as JSON text. */
  objStoreReviewData: string
}

export const StoreReviewService = webService({
  getStoreOfUser: staffWorkOperation<{ strUserName?: string }, StoreReviewStore[]>(
    'StoreReviewGetStoreByUserLogin',
    'rows',
    'Lấy ds các siêu thị theo username - StoreReviewService.getStoreOfUser',
  ),
  getStoreByIP: staffWorkOperation<{ strIP: string }, { StoreID: number; STORENAME: string }[]>(
    'StoreReviewFindStoreByIP',
    'rows',
    'Lấy siêu thị by IP - StoreReviewService.getStoreByIP',
  ),
  checkUserIsValid: staffWorkOperation<{ strStoreId: number; strUserLogin: string }, StoreReviewUserStatus[]>(
    'StoreReviewCheckUserStatus',
    'rows',
    'Kiểm tra user có chấm điểm có hợp lệ hay không - StoreReviewService.checkUserIsValid',
  ),
  getStoreReviewCriteriaGroup: staffWorkOperation<Record<string, never>, StoreReviewCriteriaGroup[]>(
    'GetStoreReview4CCriteriaGroup',
    'rows',
    'lấy ds CriteriaGroup - StoreReviewService.getStoreReviewCriteriaGroup',
  ),
  getStoreReview4CCriteriaByGroupId: staffWorkOperation<{ strGroupId: string }, StoreReviewCriterion[]>(
    'GetStoreReview4CCriteriaByGroupId',
    'rows',
    'Error when try fetch list StoreReview4CCriteriaByGroupId - StoreReviewService.getStoreReview4CCriteriaByGroupId',
  ),
  /** 1: saved. */
  AddStoreReview4C: staffWorkOperation<Review, number>(
    'AddStoreReview4C',
    'json',
    'Lỗi khi thêm StoreReview- StoreReviewService.AddStoreReview4C',
  ),
})
export type StoreReviewService = InstanceType<typeof StoreReviewService>
