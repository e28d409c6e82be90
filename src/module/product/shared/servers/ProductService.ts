import { webService } from '@/services/servers/webServices'
import type { PriceSupport, ProductERP } from '../ProductERP'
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
import { catalogue, erp, salesOperation } from './salesOperation'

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
  SearchProduct: salesOperation<
    { strKeyword: string; isSuggest: false; iPageIndex: number },
    { d?: ProductSearchItem[] | null }
  >(catalogue + 'SearchProductNew', 'reply', 'Lỗi tìm kiếm tìm sản phẩm  - ProductService.SearchProduct'),
  GetProductWeb: salesOperation<{ iProd: number }, ProductWeb>(
    catalogue + 'GetProductWebInfo',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetProductWeb',
  ),
  CheckTaxID: salesOperation<{ strTaxID: string }, unknown>(
    erp + 'CheckTaxID',
    'd',
    'Lỗi kiểm tra mã số thuế - ProductService.CheckTaxID',
  ),
  /** A text says why there are no records. An empty reply gives an empty list, a failed request null. */
  GetProductERP: salesOperation<ProductAtStore, ProductERP[] | string>(
    erp + 'GetProductInfo',
    'json',
    'Lỗi lấy Thong tin gia va trang thai ton kho - ProductService.GetProductERP',
    { onEmpty: { answer: [] } },
  ),
  GetListProductColor: salesOperation<ProductAtStore, ProductColor[]>(
    erp + 'GetProductCorlor',
    'd',
    'Lỗi Lay danh sach san pham theo mau - ProductService.GetListProductColor',
  ),
  /** `ProductId` is a product code. */
  GetProductInStock: salesOperation<{ ProductId: string; StoreId: number; InventoryStatusId: number }, StoreInStock[]>(
    erp + 'GetStoresInStockNearest',
    'json',
    'Lỗi lấy Danh sach sieu thi ton kho gan nhat - ProductService.GetProductInStock',
  ),
  LoadPriceSupport: salesOperation<
    { StoreId: number; ProductId: string; InventoryStatusId: number; SalePrice: number },
    PriceSupport[]
  >(erp + 'GetPriceProduct', 'json', 'Lỗi lấy Vong quay may man - ProductService.LoadPriceSupport'),
  GetFeatureProductHtml: salesOperation<{ ProductIdWeb: number }, string>(
    catalogue + 'GetProductFeatureHtml',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureProductHtml',
  ),
  GetFeatureShortHtml: salesOperation<{ ProductIdWeb: number }, string>(
    catalogue + 'GenFeatureProductAPI',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureShortHtml',
  ),
  /** "success", or why not. */
  ReportHighPrice: salesOperation<{ objPriceOfStoreBO: PriceOfStoreBO }, string>(
    erp + 'ReportHighPrice',
    'd',
    'Lỗi Báo giá cao - ProductService.ReportHighPrice',
  ),
  /** "success", or why not. */
  ReportError: salesOperation<
    { intBrandID?: number; strUrl: string; strContent: string; strStoreAddress: string; strUsername?: string },
    string
  >(erp + 'ReportError', 'd', 'Lỗi gửi mail - ProductService.ReportError'),
  /** The catalogue id of a scanned code; four characters or fewer are no product. */
  GetProductByProductCode: salesOperation<{ ProductCode: string }, string>(
    erp + 'GetProductByProductCode',
    'd',
    'Lỗi gửi mail - ProductService.GetProductByProductCode',
  ),
  GetProductColorByProductID: salesOperation<{ iProd: number }, ProductImageColor[]>(
    catalogue + 'GetProductColorByProductID',
    'd',
    'Lỗi gửi mail - ProductService.GetProductColorByProductID',
  ),
  GetBestSellerProductCache: salesOperation<{ StoreId: UserStore }, unknown>(
    erp + 'GetBestSellerProductCache',
    'd',
    'Lỗi gửi mail - ProductService.GetBestSellerProductCache',
  ),
  GetProductFifo: salesOperation<{ strProductID: string; intStoreID: UserStore }, ProductFifo[]>(
    erp + 'GetProductFifo',
    'json',
    'Lỗi gửi mail - ProductService.GetProductFifo',
  ),
  GetLockProductInfo: salesOperation<
    { intStoreID: UserStore; intProductIDRef: number; intInventoryStatusID: number },
    LockProductInfo[]
  >(erp + 'GetLockProductInfo', 'json', 'Lỗi lấy thông tin lock hàng - ProductService.GetLockProductInfo'),
  /** "succeed", or why not. */
  UpdateNewStaffUser: salesOperation<{ strSaleorderID: string; strStaffUser: string }, string>(
    erp + 'UpdateNewStaffUser',
    'd',
    'Lỗi cập nhật nhân viên bán hàng mới - ProductService.UpdateNewStaffUser',
  ),
})
export type ProductService = InstanceType<typeof ProductService>
