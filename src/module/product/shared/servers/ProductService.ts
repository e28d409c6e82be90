/*
 * Declares remote calls about products as a table that webService turns into one service class. A
 * row's type arguments fix the request's fields and the answer's shape; its values name the remote
 * method, the way the reply is read and a caption. The choice between catalogueOperation and
 * erpOperation decides which of the two services is asked. Keys are what callers use and may
 * differ from the remote name: SearchProduct calls SearchProductNew, and GetProductERP calls
 * GetProductInfo. Callers get the service through app.use and have to tell a failed call from an
 * answer, as GetBarcode does by comparing with `failed`.
 */
import { catalogueOperation, erpOperation } from '@/services/servers/webOperations'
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

/** A product of the catalogue in one state at one store. */
export interface ProductAtStore {
  /**
   * The number that identifies the product in the catalogue. It is not the product code, which is
   * text and goes into calls such as GetProductInStock under the name ProductId.
   */
  intProductIDRef: number
  /**
   * Only a number fits here, while UserStore also admits text and undefined. A store taken from
   * the user's choice must be converted, and its absence dealt with, before this record is built.
   */
  StoreId: number
  /**
   * The spelling ends in "Id", but GetLockProductInfo wants intInventoryStatusID and intStoreID.
   * This record therefore can't be handed to that call as it is; its fields have to be renamed one
   * by one.
   */
  intInventoryStatusId: number
}

/** The store that the user chose on this device. */
type UserStore = number | string | undefined

/** Looks products up, and takes the sellers' reports about them. */
export const ProductService = webService({
  SearchProduct: catalogueOperation<{ strKeyword: string; isSuggest: false; iPageIndex: number }, ProductSearchItem[]>(
    'SearchProductNew',
    'rows',
    'Lỗi tìm kiếm tìm sản phẩm  - ProductService.SearchProduct',
  ),
  GetProductWeb: catalogueOperation<{ iProd: number }, ProductWeb>(
    'GetProductWebInfo',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetProductWeb',
  ),
  CheckTaxID: erpOperation<{ strTaxID: string }, string>(
    'CheckTaxID',
    'd',
    'Lỗi kiểm tra mã số thuế - ProductService.CheckTaxID',
  ),
  /** A text says why there are no records. */
  GetProductERP: erpOperation<ProductAtStore, ProductERP[] | string>(
    'GetProductInfo',
    'json',
    'Lỗi lấy Thong tin gia va trang thai ton kho - ProductService.GetProductERP',
  ),
  GetListProductColor: erpOperation<ProductAtStore, ProductColor[]>(
    'GetProductCorlor',
    'rows',
    'Lỗi Lay danh sach san pham theo mau - ProductService.GetListProductColor',
  ),
  /** `ProductId` is a product code. */
  GetProductInStock: erpOperation<{ ProductId: string; StoreId: number; InventoryStatusId: number }, StoreInStock[]>(
    'GetStoresInStockNearest',
    'rows',
    'Lỗi lấy Danh sach sieu thi ton kho gan nhat - ProductService.GetProductInStock',
  ),
  LoadPriceSupport: erpOperation<
    { StoreId: number; ProductId: string; InventoryStatusId: number; SalePrice: number },
    PriceSupport[]
  >('GetPriceProduct', 'rows', 'Lỗi lấy Vong quay may man - ProductService.LoadPriceSupport'),
  GetFeatureProductHtml: catalogueOperation<{ ProductIdWeb: number }, string>(
    'GetProductFeatureHtml',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureProductHtml',
  ),
  GetFeatureShortHtml: catalogueOperation<{ ProductIdWeb: number }, string>(
    'GenFeatureProductAPI',
    'd',
    'Lỗi lấy Thong tin ten va hinh tu web - ProductService.GetFeatureShortHtml',
  ),
  /** "success", or why not. */
  ReportHighPrice: erpOperation<{ objPriceOfStoreBO: PriceOfStoreBO }, string>(
    'ReportHighPrice',
    'd',
    'Lỗi Báo giá cao - ProductService.ReportHighPrice',
  ),
  /** "success", or why not. */
  ReportError: erpOperation<
    { intBrandID?: number; strUrl: string; strContent: string; strStoreAddress: string; strUsername?: string },
    string
  >('ReportError', 'd', 'Lỗi gửi mail - ProductService.ReportError'),
  /** The catalogue id of a scanned code; four characters or fewer are no product. */
  GetProductByProductCode: erpOperation<{ ProductCode: string }, string>(
    'GetProductByProductCode',
    'd',
    'Lỗi gửi mail - ProductService.GetProductByProductCode',
  ),
  GetProductColorByProductID: catalogueOperation<{ iProd: number }, ProductImageColor[]>(
    'GetProductColorByProductID',
    'rows',
    'Lỗi gửi mail - ProductService.GetProductColorByProductID',
  ),
  GetBestSellerProductCache: erpOperation<{ StoreId: UserStore }, object>(
    'GetBestSellerProductCache',
    'd',
    'Lỗi gửi mail - ProductService.GetBestSellerProductCache',
  ),
  GetProductFifo: erpOperation<{ strProductID: string; intStoreID: UserStore }, ProductFifo[]>(
    'GetProductFifo',
    'rows',
    'Lỗi gửi mail - ProductService.GetProductFifo',
  ),
  GetLockProductInfo: erpOperation<
    { intStoreID: UserStore; intProductIDRef: number; intInventoryStatusID: number },
    LockProductInfo[]
  >('GetLockProductInfo', 'rows', 'Lỗi lấy thông tin lock hàng - ProductService.GetLockProductInfo'),
  /** "succeed", or why not. */
  UpdateNewStaffUser: erpOperation<{ strSaleorderID: string; strStaffUser: string }, string>(
    'UpdateNewStaffUser',
    'd',
    'Lỗi cập nhật nhân viên bán hàng mới - ProductService.UpdateNewStaffUser',
  ),
})
/**
 * webService returns a class as a value, which gives no type name by itself. This line adds one,
 * and since it is derived from the table, a new row shows up in it without a second edit.
 */
export type ProductService = InstanceType<typeof ProductService>
