import { signedOperation, webService } from '@/services/servers/webServices'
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
  intRecordPerpage: number
  strUserLogin?: string
  intStatus: string
}

interface Identity {
  strProductCode: string
  strIMEI: string
}

interface Upload {
  intOldID: string
  strImageBase64: string
  strProductName: string
  strProductIMEI: string
  intDisplayOrder: number | string
  strUserLogin?: string
  intSiteId: string
}

interface Verdict {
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
  strStatusID?: number | string | null
  strAccessories: string
  strAccessoriesNote: string
  lstAccessoriesId: AccessoryChange[]
  lstRemoveAccessoriesId: AccessoryChange[]
  strUserLogin?: string
}

const base = '/Pelqa/OldProductSvc.asmx/'

/** A photo is stored or deleted when the answer is "1"; an update or a verdict, when it is "succeed". */
export const OldProductService = webService({
  searchOldProduct: signedOperation<Search, OldProductRow[]>(
    base + 'GetListOldProducts',
    'json',
    'Lay danh sach san pham cu - OldProductService.searchOldProduct',
  ),
  getOldProductInfo: signedOperation<{ intOldID: string }, OldProductRecord[]>(
    base + 'GetOldProductInfo',
    'json',
    'Lay chi tiet san pham cu - OldProductService.getOldProductInfo',
  ),
  getWebOldProductInfo: signedOperation<Identity, WebInfo[]>(
    base + 'GetWebOldProductInfo',
    'json',
    'Lay chi tiet san pham cu - OldProductService.getWebOldProductInfo',
  ),
  GetAllMainGroup: signedOperation<Record<string, never>, unknown[]>(
    '/Pelqa/Pelqa.asmx/GetAllMainGroup',
    'json',
    'Lay tat ca nganh hang- OldProductService.GetAllMainGroup',
  ),
  GetOldProductsImage: signedOperation<{ intOldID: string; strUserLogin: string }, PhotoRow[]>(
    base + 'GetOldProductsImage',
    'json',
    'Lay hinh san pham cu - OldProductService.GetOldProductsImage',
  ),
  InsertOldProductImage: signedOperation<Upload, string>(
    base + 'InsertOldProductImage',
    'd',
    'Thêm hinh san pham cu - OldProductService.InsertOldProductImage',
  ),
  DeleteOldProductImage: signedOperation<{ intImageID: number; strUserLogin?: string }, string>(
    base + 'DeleteOldProductImage',
    'd',
    'Xoa hinh san pham cu - OldProductService.DeleteOldProductImage',
  ),
  approvedOldProduct: signedOperation<Verdict, string>(
    base + 'ApprovedOldProduct',
    'd',
    'Duyệt/Bỏ duyệt sản phẩm cũ - OldProductService.approvedOldProduct',
  ),
  updateOldProductInfo: signedOperation<Update, string>(
    base + 'UpdateOldProductInfo',
    'd',
    'Cập nhật thông tin sản phẩm cũ - OldProductService.updateOldProductInfo',
  ),
  /** Null: the product has none. Undefined: it is not known which it has. */
  getAccessoriesByProductID: signedOperation<{ strProductID: string }, Accessory[]>(
    '/ERP/Wendo.asmx/GetPrdAcces',
    'json',
    'Lỗi lấy danh sách phụ kiện theo mã sản phẩm - OldProductService.getAccessoriesByProductID',
    { onFailure: 'silent' },
  ),
  /** Null: nothing is saved. Undefined: it is not known what is saved. */
  GetOldProductAccessories: signedOperation<Identity, SavedAccessory[]>(
    base + 'GetOldProductAccessories',
    'json',
    'Lỗi lấy danh sách phụ kiện theo IMEI - OldProductService.GetOldProductAccessories',
    { onFailure: 'silent' },
  ),
})
export type OldProductService = InstanceType<typeof OldProductService>
