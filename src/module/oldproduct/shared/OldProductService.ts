/*
 * Declares the server operations for returned devices, each with the types of its request and its
 * answer. Reads answer with rows, writes with a text that the caller has to compare. The detail
 * page first reads the record by its id and takes from it the product code and IMEI that the web
 * facts are asked with. A caller may get `failed` in place of an answer and must test for it
 * before it touches the rows.
 */
import { erpOperation, operationsAt, staffWorkOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import type {
  Accessory,
  AccessoryChange,
  OldProductRecord,
  OldProductRow,
  PhotoRow,
  SavedAccessory,
  WebInfo,
} from './records'

interface Search {
  intStoreID?: number | string
  strTextSearch: string
  intCategoryId: string
  /** From 0. */
  intCurrentPage: number
  /**
   * The list page computes what is left from the same number: 25 devices after two pages of 10
   * leave 5.
   */
  intRecordPerpage: number
  strUserLogin?: string
  intStatus: string
}

/**
 * `ShownDevice` trims both texts, as the record may have blanks at their ends, and sends '' for a
 * device without an IMEI.
 */
interface Identity {
  strProductCode: string
  strIMEI: string
}

interface Upload {
  intOldID: string
  strImageBase64: string
  strProductName: string
  strProductIMEI: string
  /**
   * A text for an empty slot, because `photoSlots` takes it from the keys of `slotHeadings`.
   */
  intDisplayOrder: number | string
  strUserLogin?: string
  intSiteId: string
}

interface Verdict {
  /**
   * A number here, while the reads and `Upload` take the id as text.
   */
  intOldID: number
  strProductCode: string
  strImei: string
  /** True approves, false rejects. */
  IsActived: boolean
  strComment: string
  arrImageStatus: { ImageID: number; IsImageError: boolean }[]
  strUserLogin?: string
}

interface Update extends Identity {
  /**
   * The code of the scratch state, not a `Status`: a device that awaits review (1) and is badly
   * scratched sends 3.
   */
  strStatusID?: number | string | null
  strAccessories: string
  /**
   * Notes of the ticked lines, joined by commas, without empty ones and the text "null".
   */
  strAccessoriesNote: string
  lstAccessoriesId: AccessoryChange[]
  /**
   * The unticked lines; `accessoryFields` puts each line into exactly one of the two lists.
   */
  lstRemoveAccessoriesId: AccessoryChange[]
  strUserLogin?: string
}

const row = operationsAt('/Pelqa/OldProductSvc.asmx/')

/** A photo is stored or deleted when the answer is "1"; an update or a verdict, when it is "succeed". */
export const OldProductService = webService({
  searchOldProduct: row<Search, OldProductRow[]>(
    'GetListOldProducts',
    'rows',
    'Lay danh sach san pham cu - OldProductService.searchOldProduct',
  ),
  getOldProductInfo: row<{ intOldID: string }, OldProductRecord[]>(
    'GetOldProductInfo',
    'rows',
    'Lay chi tiet san pham cu - OldProductService.getOldProductInfo',
  ),
  getWebOldProductInfo: row<Identity, WebInfo[]>(
    'GetWebOldProductInfo',
    'rows',
    'Lay chi tiet san pham cu - OldProductService.getWebOldProductInfo',
  ),
  GetAllMainGroup: staffWorkOperation<Record<string, never>, object[]>(
    'GetAllMainGroup',
    'rows',
    'Lay tat ca nganh hang- OldProductService.GetAllMainGroup',
  ),
  GetOldProductsImage: row<{ intOldID: string; strUserLogin?: string }, PhotoRow[]>(
    'GetOldProductsImage',
    'rows',
    'Lay hinh san pham cu - OldProductService.GetOldProductsImage',
  ),
  InsertOldProductImage: row<Upload, string>(
    'InsertOldProductImage',
    'd',
    'Thêm hinh san pham cu - OldProductService.InsertOldProductImage',
  ),
  DeleteOldProductImage: row<{ intImageID: number; strUserLogin?: string }, string>(
    'DeleteOldProductImage',
    'd',
    'Xoa hinh san pham cu - OldProductService.DeleteOldProductImage',
  ),
  approvedOldProduct: row<Verdict, string>(
    'ApprovedOldProduct',
    'd',
    'Duyệt/Bỏ duyệt sản phẩm cũ - OldProductService.approvedOldProduct',
  ),
  updateOldProductInfo: row<Update, string>(
    'UpdateOldProductInfo',
    'd',
    'Cập nhật thông tin sản phẩm cũ - OldProductService.updateOldProductInfo',
  ),
  getAccessoriesByProductID: erpOperation<{ strProductID: string }, Accessory[]>(
    'GetPrdAcces',
    'rows',
    'Lỗi lấy danh sách phụ kiện theo mã sản phẩm - OldProductService.getAccessoriesByProductID',
  ),
  GetOldProductAccessories: row<Identity, SavedAccessory[]>(
    'GetOldProductAccessories',
    'rows',
    'Lỗi lấy danh sách phụ kiện theo IMEI - OldProductService.GetOldProductAccessories',
  ),
})
/**
 * Shares its name with the constant, so one import serves as value and as type.
 */
export type OldProductService = InstanceType<typeof OldProductService>
