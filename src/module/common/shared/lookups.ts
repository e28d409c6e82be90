import type { App } from '@/app/App'
import type { FailedRequest } from '@/app/Http'
import type { StoreInfo } from '@/app/SessionRecord'
import { webOperation, webService } from '@/services/servers/webServices'

export interface ProductSuggestion {
  ProductId: number | string
  ProductName: string
  Price: number
}

/** A store with the place where it stands. */
export type LocatedStore = StoreInfo & { ProvinceID?: number; DistrictID?: number }

export interface Customer {
  FULLNAME: string
  MAINMOBILE: string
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
  SearchProductNew: webOperation<{ strKeyword: string; isSuggest: boolean; iPageIndex: number }, ProductSuggestion[]>({
    path: '/Common/Search.asmx/SearchProductNew',
    auth: true,
    timeout: 2000,
    take: 'd',
    caption: 'Lỗi tìm kiếm sản phẩm - SearchService.Search',
    onEmpty: 'null',
    onFailure: 'reject',
  }),
})

/** Products whose name or code holds a keyword. */
export class SearchService {
  /** Posts since a search ran out of its attempts; a success leaves it as it is. */
  trysearch = 0

  constructor(readonly app: App) {}

  /** Tries again, up to three posts, when time runs out. Undefined: no answer, the caller keeps what it shows. */
  async Search(strKeyword: string): Promise<ProductSuggestion[] | null | undefined> {
    this.trysearch++
    try {
      return await this.app.use(ProductSearch).SearchProductNew({ strKeyword, isSuggest: true, iPageIndex: 0 })
    } catch (failed) {
      if (!(failed as FailedRequest).timedOut) return undefined
      if (this.trysearch < 3) return this.Search(strKeyword)
      this.trysearch = 0
    }
  }
}

/** The group's stores. */
export class StoreService extends webService({
  Search: webOperation<{ strKeyword: string }, StoreInfo[]>({
    path: '/Common/Search.asmx/SearchAllStoreNew',
    auth: true,
    take: 'd',
    caption: 'Lỗi tìm kiếm tìm siêu thị  - StoreService.Search',
    onEmpty: 'null',
    onFailure: 'null',
  }),
  GetAllStore: webOperation<object, StoreInfo[]>({
    path: '/ERP/Wendo.asmx/LoadAllStore',
    auth: true,
    take: 'json',
    caption: 'Lỗi lấy toàn bộ danh sách siêu thị - StoreService.GetAllStore',
    onEmpty: 'null',
    onFailure: 'null',
  }),
  storeOfId: webOperation<{ iStoreId: number }, LocatedStore>({
    path: '/ERP/Wendo.asmx/GetStoreByID',
    auth: true,
    take: 'd',
    caption: 'Lỗi lấy thong tin sieu thị theo id - StoreService.GetStoreById',
    onEmpty: 'silent',
    onFailure: 'null',
  }),
}) {
  /** Null at once when no id is given; undefined when there is no such store. */
  async GetStoreById(storeId: number | string | null | undefined): Promise<LocatedStore | null | undefined> {
    const iStoreId = Number.parseInt(String(storeId), 10)
    return iStoreId ? this.storeOfId({ iStoreId }) : null
  }
}

/** Customers and companies of the sales counter. */
export class CustomerService extends webService({
  customerOfCompany: webOperation<{ strMobile: string; intCompanyID: number | undefined }, Customer>({
    path: '/ERP/Wendo.asmx/GetCRMCustomerInfo',
    auth: true,
    take: 'd',
    caption: 'Lỗi lấy thông tin khách hàng theo mobile - CustomerService.GetCustomerInfo',
    onEmpty: 'null',
    onFailure: 'null',
  }),
  GetInfoCompanyByTaxCode: webOperation<{ strTaxCode: string }, Company>({
    path: '/ERP/Wendo.asmx/SearchCompanyByTaxNo',
    auth: true,
    take: 'd',
    caption: 'Lỗi lấy thông tin khách hàng theo mã số thuế - CustomerService.GetInfoCompanyByTaxCode',
    onEmpty: 'null',
    onFailure: 'null',
  }),
}) {
  /** The customer with this phone number, at the company of the session's store. */
  GetCustomerInfo({ strMobile }: { strMobile: string }) {
    return this.customerOfCompany({ strMobile, intCompanyID: this.app.root.BRANDID })
  }
}

/** Provinces, their districts and wards. Undefined, a reply without any, leaves the caller's list as it is. */
export const AddressService = webService({
  GetAllProvince: addressLookup<{ strKeyword: string }, Province>('GetAllProvince'),
  GetAllDistrictByProvinceId: addressLookup<{ strKeyword: string; ProvinceId: number }, District>(
    'GetAllDistrictByProvinceId',
  ),
  GetAllWardByDistrictId: addressLookup<{ DistrictId: number }, Ward>('GetAllWardByDistrictId'),
})

function addressLookup<Fields, Place>(name: string) {
  return webOperation<Fields, Place[]>({
    path: '/Common/SystemSvc.asmx/' + name,
    auth: true,
    take: 'json',
    caption: 'Lỗi SystemService.' + name,
    onEmpty: 'silent',
    onFailure: 'null',
  })
}
