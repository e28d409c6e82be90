import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
import { AddressService, StoreService, type District, type Province, type Ward } from '@/module/common/shared/lookups'
import { failed } from '@/services/servers/failed'
import type { CustomerInfo } from '../../shared/order/CustomerInfo'
import { SalesSession } from '../../shared/SalesSession'

/** The lists of provinces, districts and wards. What is chosen in them stands in the form's customer. */
export class Places extends Part {
  lstProvince: Province[] = []
  lstDistrict: District[] = []
  lstWard: Ward[] = []
  /** The lists were asked for in vain. */
  hasFailed = false
  readonly #province = new Latest()
  readonly #district = new Latest()

  constructor(
    app: App,
    private readonly form: { CustomerInfo: CustomerInfo },
  ) {
    super(app)
  }

  /** Fills the lists, unless the customer's place was chosen in them. A customer without one gets the store's own. */
  async BindProvinceData(): Promise<void> {
    const { app } = this
    const customer = this.form.CustomerInfo
    this.hasFailed = false
    if (customer.ProvinceBO && this.lstProvince.includes(customer.ProvinceBO)) return
    // Those on offer may be of another province than the customer's.
    this.lstDistrict = this.lstWard = []
    const store = await this.#province.take(app.use(StoreService).GetStoreById(app.use(SalesSession).store))
    if (store === failed) return this.tellFailure()
    if (!store) return
    const provinceId = customer.ProvinceBO?.PROVINCEID ?? store.ProvinceID
    const storeDistrict = provinceId === store.ProvinceID ? store.DistrictID : undefined
    const districtId = customer.DistrictBO?.DISTRICTID ?? storeDistrict
    const [provinces, districts, wards] = await this.#province.take(
      Promise.all([
        provinceId ? app.use(AddressService).GetAllProvince({ strKeyword: '' }) : undefined,
        provinceId ? this.districtsOf(provinceId) : undefined,
        districtId ? this.wardsOf(districtId) : undefined,
      ]),
    )
    if (provinces === failed || districts === failed || wards === failed) return this.tellFailure()
    if (provinces) {
      this.lstProvince = provinces
      customer.ProvinceBO = provinces.find(({ PROVINCEID }) => PROVINCEID === provinceId)
    }
    if (districts) {
      this.lstDistrict = districts
      customer.DistrictBO = districts.find(({ DISTRICTID }) => DISTRICTID === districtId)
    }
    if (districts || wards) {
      this.lstWard = wards ?? []
      customer.WardBO = this.lstWard.find(({ WARDID }) => WARDID === customer.WardBO?.WARDID)
    }
  }

  /** A province counts as chosen once its districts have come. */
  async SelectProvince(province: Province | undefined): Promise<void> {
    const customer = this.form.CustomerInfo
    this.forgetDistrict()
    if (!province) {
      customer.ProvinceBO = undefined
      this.lstDistrict = []
      return
    }
    const districts = await this.#province.take(this.districtsOf(province.PROVINCEID))
    if (districts === failed) return this.app.alert(networkText)
    this.lstDistrict = districts
    customer.ProvinceBO = province
    // One of the former province may have been chosen meanwhile.
    this.forgetDistrict()
  }

  /** A district counts as chosen once its wards have come. */
  async SelectDistrict(district: District | undefined): Promise<void> {
    const customer = this.form.CustomerInfo
    customer.WardBO = undefined
    if (!district) {
      customer.DistrictBO = undefined
      this.lstWard = []
      return
    }
    const wards = await this.#district.take(this.wardsOf(district.DISTRICTID))
    if (wards === failed) return this.app.alert(networkText)
    if (!this.lstDistrict.includes(district)) return
    this.lstWard = wards
    customer.DistrictBO = district
    // One of the former district may have been chosen meanwhile.
    customer.WardBO = undefined
  }

  private tellFailure(): void {
    this.hasFailed = true
    this.app.alert(networkText)
  }

  private forgetDistrict(): void {
    const customer = this.form.CustomerInfo
    customer.DistrictBO = customer.WardBO = undefined
    this.lstWard = []
  }

  private districtsOf(ProvinceId: number) {
    return this.app.use(AddressService).GetAllDistrictByProvinceId({ strKeyword: '', ProvinceId })
  }

  private wardsOf(DistrictId: number) {
    return this.app.use(AddressService).GetAllWardByDistrictId({ DistrictId })
  }
}
