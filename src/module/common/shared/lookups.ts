import type { App } from '@/app/App'
import type { StoreInfo } from '@/app/SessionRecord'
import { failed, type Failed } from '@/services/servers/failed'
import { catalogueOperation, erpOperation, systemOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

export interface ProductSuggestion {
  ProductId: number | string
  ProductName: string
  Price: number
}

/** A store with the place where it stands. */
export type LocatedStore = StoreInfo & { ProvinceID?: number; DistrictID?: number }

export interface Customer {
  FULLNAME: string
  MAINMOBILE?: string
  GENDER: number
  ADDRESS: string
}

export interface Company {
  /** "NOTVALID" for a tax number that is refused. */
  TAXNO: string
  COMPANYNAME?: string
  MAINPHONE?: string
  ADDRESS?: string
}

export interface Province {
  PROVINCEID: number
  PROVINCENAME: string
}

export interface District {
  DISTRICTID: number
  DISTRICTNAME: string
}

export interface Ward {
  WARDID: number
  WARDNAME: string
}

const ProductSearch = webService({
  SearchProductNew: catalogueOperation<
    { strKeyword: string; isSuggest: boolean; iPageIndex: number },
    ProductSuggestion[] | 'timeout'
  >('SearchProductNew', 'rows', 'Lỗi tìm kiếm sản phẩm - SearchService.Search', {
    timeout: 2000,
    onTimeout: 'timeout',
  }),
})

/** Products whose name or code holds a keyword. */
export class SearchService {
  /** Posts since a search ran out of its attempts; a success leaves it as it is. */
  trysearch = 0

  constructor(readonly app: App) {}

  /** Tries again, up to three posts, when time runs out. */
  async Search(strKeyword: string): Promise<ProductSuggestion[] | Failed> {
    this.trysearch++
    const found = await this.app.use(ProductSearch).SearchProductNew({ strKeyword, isSuggest: true, iPageIndex: 0 })
    if (found !== 'timeout') return found
    if (this.trysearch < 3) return this.Search(strKeyword)
    this.trysearch = 0
    return failed
  }
}

/** The group's stores. */
export class StoreService extends webService({
  Search: catalogueOperation<{ strKeyword: string }, StoreInfo[]>(
    'SearchAllStoreNew',
    'rows',
    'Lỗi tìm kiếm tìm siêu thị  - StoreService.Search',
  ),
  GetAllStore: erpOperation<object, StoreInfo[]>(
    'LoadAllStore',
    'rows',
    'Lỗi lấy toàn bộ danh sách siêu thị - StoreService.GetAllStore',
  ),
  storeOfId: erpOperation<{ iStoreId: number }, LocatedStore>(
    'GetStoreByID',
    'd',
    'Lỗi lấy thong tin sieu thị theo id - StoreService.GetStoreById',
  ),
}) {
  /** Null when there is no such store, and at once when no id is given. */
  async GetStoreById(storeId: number | string | null | undefined): Promise<LocatedStore | null | Failed> {
    const iStoreId = Number.parseInt(String(storeId), 10)
    return iStoreId ? this.storeOfId({ iStoreId }) : null
  }
}

/** Customers and companies of the sales counter. */
export class CustomerService extends webService({
  customerOfCompany: erpOperation<{ strMobile: string; intCompanyID: number | undefined }, Customer>(
    'GetCRMCustomerInfo',
    'd',
    'Lỗi lấy thông tin khách hàng theo mobile - CustomerService.GetCustomerInfo',
  ),
  GetInfoCompanyByTaxCode: erpOperation<{ strTaxCode: string }, Company>(
    'SearchCompanyByTaxNo',
    'd',
    'Lỗi lấy thông tin khách hàng theo mã số thuế - CustomerService.GetInfoCompanyByTaxCode',
  ),
}) {
  /** The customer with this phone number, at the company of the session's store. */
  GetCustomerInfo({ strMobile }: { strMobile: string }) {
    return this.customerOfCompany({ strMobile, intCompanyID: this.app.root.BRANDID })
  }
}

/** Provinces, their districts and wards. */
export const AddressService = webService({
  GetAllProvince: addressLookup<{ strKeyword: string }, Province>('GetAllProvince'),
  GetAllDistrictByProvinceId: addressLookup<{ strKeyword: string; ProvinceId: number }, District>(
    'GetAllDistrictByProvinceId',
  ),
  GetAllWardByDistrictId: addressLookup<{ DistrictId: number }, Ward>('GetAllWardByDistrictId'),
})

function addressLookup<Fields, Place>(name: string) {
  return systemOperation<Fields, Place[]>(name, 'rows', 'Lỗi SystemService.' + name)
}
