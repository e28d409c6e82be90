import { signedOperation, webService } from '@/services/servers/webServices'
import type { PriceSupport, ProductERP } from '../ProductERP'
import { catalogue, erp } from './paths'
import type {
  LockProductInfo,
  PriceOfStoreBO,
  ProductColor,
  ProductFifo,
  ProductImageColor,
  ProductSearchItem,
  ProductWeb,
  StoreInStock,
} from './productReplies'

/** A product of the catalogue in one state at one store. */
export interface ProductAtStore {
  intProductIDRef: number
  StoreId: number
  intInventoryStatusId: number
}

/** The store that the user chose on this device. */
type UserStore = number | string | undefined

/** Looks products up, and takes the sellers' reports about them. */
export const ProductService = webService({
  SearchProduct: signedOperation<
    { strKeyword: string; isSuggest: false; iPageIndex: number },
    { d?: ProductSearchItem[] | null }
  >(catalogue + 'SearchProductNew', 'reply', 'Lỗi tìm kiếm tìm sản phẩm  - ProductService.SearchProduct'),
  GetProductWeb: signedOperation<{ iProd: number }, ProductWeb>(
    catalogue + 'GetProductWebInfo',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetProductWeb',
  ),
  CheckTaxID: signedOperation<{ strTaxID: string }, unknown>(
    erp + 'CheckTaxID',
    'd',
    'Lỗi kiểm tra mã số thuế - ProductService.CheckTaxID',
  ),
  /** A text says why there are no records. An empty reply gives an empty list, a failed request null. */
  GetProductERP: signedOperation<ProductAtStore, ProductERP[] | string>(
    erp + 'GetProductInfo',
    'json',
    'Lỗi lấy Thong tin gia va trang thai ton kho - ProductService.GetProductERP',
    { onEmpty: { answer: [] } },
  ),
  GetListProductColor: signedOperation<ProductAtStore, ProductColor[]>(
    erp + 'GetProductCorlor',
    'd',
    'Lỗi Lay danh sach san pham theo mau - ProductService.GetListProductColor',
  ),
  /** `ProductId` is a product code. */
  GetProductInStock: signedOperation<{ ProductId: string; StoreId: number; InventoryStatusId: number }, StoreInStock[]>(
    erp + 'GetStoresInStockNearest',
    'json',
    'Lỗi lấy Danh sach sieu thi ton kho gan nhat - ProductService.GetProductInStock',
  ),
  LoadPriceSupport: signedOperation<
    { StoreId: number; ProductId: string; InventoryStatusId: number; SalePrice: number },
    PriceSupport[]
  >(erp + 'GetPriceProduct', 'json', 'Lỗi lấy Vong quay may man - ProductService.LoadPriceSupport'),
  GetFeatureProductHtml: signedOperation<{ ProductIdWeb: number }, string>(
    catalogue + 'GetProductFeatureHtml',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureProductHtml',
  ),
  GetFeatureShortHtml: signedOperation<{ ProductIdWeb: number }, string>(
    catalogue + 'GenFeatureProductAPI',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureShortHtml',
  ),
  /** "success", or why not. */
  ReportHighPrice: signedOperation<{ objPriceOfStoreBO: PriceOfStoreBO }, string>(
    erp + 'ReportHighPrice',
    'd',
    'Lỗi Báo giá cao - ProductService.ReportHighPrice',
  ),
  /** "success", or why not. */
  ReportError: signedOperation<
    { intBrandID?: number; strUrl: string; strContent: string; strStoreAddress: string; strUsername?: string },
    string
  >(erp + 'ReportError', 'd', 'Lỗi gửi mail - ProductService.ReportError'),
  /** The catalogue id of a scanned code; four characters or fewer are no product. */
  GetProductByProductCode: signedOperation<{ ProductCode: string }, string>(
    erp + 'GetProductByProductCode',
    'd',
    'Lỗi gửi mail - ProductService.GetProductByProductCode',
  ),
  GetProductColorByProductID: signedOperation<{ iProd: number }, ProductImageColor[]>(
    catalogue + 'GetProductColorByProductID',
    'd',
    'Lỗi gửi mail - ProductService.GetProductColorByProductID',
  ),
  GetBestSellerProductCache: signedOperation<{ StoreId: UserStore }, unknown>(
    erp + 'GetBestSellerProductCache',
    'd',
    'Lỗi gửi mail - ProductService.GetBestSellerProductCache',
  ),
  GetProductFifo: signedOperation<{ strProductID: string; intStoreID: UserStore }, ProductFifo[]>(
    erp + 'GetProductFifo',
    'json',
    'Lỗi gửi mail - ProductService.GetProductFifo',
  ),
  GetLockProductInfo: signedOperation<
    { intStoreID: UserStore; intProductIDRef: number; intInventoryStatusID: number },
    LockProductInfo[]
  >(erp + 'GetLockProductInfo', 'json', 'Lỗi lấy thông tin lock hàng - ProductService.GetLockProductInfo'),
  /** "succeed", or why not. */
  UpdateNewStaffUser: signedOperation<{ strSaleorderID: string; strStaffUser: string }, string>(
    erp + 'UpdateNewStaffUser',
    'd',
    'Lỗi cập nhật nhân viên bán hàng mới - ProductService.UpdateNewStaffUser',
  ),
})
export type ProductService = InstanceType<typeof ProductService>
