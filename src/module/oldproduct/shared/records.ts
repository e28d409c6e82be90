/** Where a returned device stands. */
export const Status = { awaitsReview: 1, approved: 2, lacksInfo: 3, inTransit: 4, lacksPhotos: 5, rejected: 6 } as const

export const statusNames: Record<number, string> = {
  [Status.awaitsReview]: 'Chờ duyệt',
  [Status.approved]: 'Đã duyệt',
  [Status.lacksInfo]: 'Thiếu thông tin',
  [Status.inTransit]: 'Đang chuyển kho',
  [Status.lacksPhotos]: 'Chưa đủ hình',
  [Status.rejected]: 'Không duyệt',
}

export const scratchStates: Record<string, string> = { 1: 'Không trầy xước', 2: 'Trầy xước ít', 3: 'Trầy xước nhiều' }

interface OldProduct {
  OLDID: number
  PRODUCTNAME: string
  /** May have blanks at its ends. */
  IMEI: string
  PRICE: number
  WARRANTYSTATUS?: string | null
}

export interface OldProductRow extends OldProduct {
  SITEID: number
  STATUSNAME: string
  /** File name of the thumbnail. */
  REPRESENTIMAGE?: string | null
  /** Rows of the whole search. */
  TOTALRECORD: number
}

export interface OldProductRecord extends OldProduct {
  /** May have blanks at its ends. */
  PRODUCTCODE: string
  STATUSID: number
  /** Reason of the last rejection. */
  DESCRIPTION: string | null
  WEBLINK: string | null
}

export interface WebInfo {
  /** One of `scratchStates`, once it was saved. */
  IMEISTATUSID: number | null
  ACCESSORIESINCLUDES: string | null
}

export interface PhotoRow {
  IMAGEID: number
  /** The slot. */
  DISPLAYORDER: number | string
  /** File name of the full-size photo. */
  IMAGEMOBILE: string
}

/** What a product of this kind comes with. */
export interface Accessory {
  ACCESSORIESID: number
  ACCESSORIESNAME: string
}

export interface SavedAccessory {
  ACCESSORIESID: number
  /** 1: this device came with it. */
  ISSELECT: number
  /** Also the text "null". */
  NOTE: string | null
}

export interface AccessoryChange {
  AccessoriesID: number
  Description?: string | null
}
