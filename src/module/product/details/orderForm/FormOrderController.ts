/*
 * Keeps the customer of the sale being entered and asks for delivery hours once the address is
 * complete enough. Choosing a delivery loads the place lists and then asks for hours, while
 * choosing a ward asks for them directly. The place lists and the lookups write their answers into
 * the same customer that the hours are asked for. Restoring the last customer runs through the
 * same two steps, unless the goods are picked up.
 */
import type { App } from '@/app/App'
import { dashedDay } from '@/lib/dates'
import type { Ward } from '@/module/common/shared/lookups'
import { Delivery, type HourChoice } from '../../shared/delivery/Delivery'
import { pickedTime } from '../../shared/delivery/deliveryRules'
import { fullAddress } from '../../shared/delivery/fullAddress'
import { CartStore } from '../../shared/order/CartStore'
import { afterSalesDelivery, newCustomer, pickUp, storeDelivery } from '../../shared/order/CustomerInfo'
import { LastCustomer } from '../../shared/order/LastCustomer'
import type { ProductRecords } from '../goods/ProductRecords'
import { CustomerLookups } from './CustomerLookups'
import { Places } from './Places'

/** The customer and the delivery of a sale. With a cart that has both already, it asks only how many. */
export class FormOrderController extends Delivery {
  /**
   * GetOldCustommer puts a new object here, so a reference kept from before no longer shows what
   * the form holds.
   */
  CustomerInfo = newCustomer()
  /** The cart has lines, as it was last looked up. */
  isHashProduct: boolean
  /** Whose cart it is. */
  readonly buyer: string | null | undefined
  /**
   * It gets the form itself rather than the customer, so each call starts from the object that
   * stands in CustomerInfo by then.
   */
  readonly places: Places = new Places(this.app, this)
  readonly lookups = new CustomerLookups(this.app)

  constructor(
    app: App,
    private readonly goods: ProductRecords,
  ) {
    super(app)
    const cart = app.use(CartStore).LoadShoppingCart()
    this.isHashProduct = cart !== null
    this.buyer = cart?.FULLNAME
  }

  get types(): number[] {
    return [pickUp, storeDelivery, ...(this.session.isChainStore ? [afterSalesDelivery] : [])]
  }

  get hours(): HourChoice[] {
    return (
      this.SuggestTimeDelivery?.LSTSUGGESTTIME?.map(({ HOUR, ISWARNING }) => ({ hour: HOUR, isBusy: ISWARNING })) ?? []
    )
  }

  /** `distance`: kilometres, when the seller has corrected them. */
  async GetSuggestTimeDelivery(distance = 0): Promise<void> {
    // Without a street or a ward nothing is asked. A type other than after-sales delivery takes
    // the store's hours, and `distance` plays no part there.
    const customer = this.CustomerInfo
    if (!customer.DeliveryAdrress || !customer.WardBO) return
    if (customer.DeliveryType !== afterSalesDelivery) return this.askStoreHours()
    const query = {
      strCustomerAddress: fullAddress(customer),
      iVehicleType: customer.VehiclesType,
      iStoreID: this.session.outputStore,
      dVolumeOrder: this.goods.PRODUCTERP?.PRODUCTSIZE ?? 0,
      strDeliveryTime: dashedDay(this.time),
      intHour: 0,
      intMinute: 0,
      dDeliveryDistance: distance,
    } as const
    return this.askEarliest(query)
  }

  /**
   * The order matters: binding the lists may set or clear the ward, and without a ward no hours
   * are asked for.
   */
  override async deliveryChosen(): Promise<void> {
    await this.places.BindProvinceData()
    await this.GetSuggestTimeDelivery()
  }

  /**
   * Choosing the same delivery again is a retry only after the lists failed to load.
   */
  override async chosenAgain(): Promise<void> {
    if (this.places.hasFailed) await this.deliveryChosen()
  }

  SelectWard(ward: Ward | undefined): void {
    this.CustomerInfo.WardBO = ward
    void this.GetSuggestTimeDelivery()
  }

  SelectHour(): void {
    if (!this.CustomerInfo.WardBO) this.app.alert('Vui lòng nhập địa chỉ và chọn phường xã để hiển thị giờ giao')
  }

  /** Brings back the customer who was entered last, with the time that was agreed. The vehicle is the product's own. */
  async GetOldCustommer(): Promise<void> {
    const old = this.app.use(LastCustomer).read()
    if (!old) return this.app.alert('Không tồn tại thông tin khách hàng cũ')
    const { Quantity, VehiclesType } = this.CustomerInfo
    const agreed = pickedTime(old)
    // The old time is taken over only while it lies ahead and the form has none of its own. One
    // agreed for 15:00 comes back at 14:00, but at 16:00 the form's own fields stay.
    const isAgreed = agreed && agreed.getTime() > Date.now() && !pickedTime(this.CustomerInfo)
    const { DELIVERYDATE, TimeTo, Minute } = isAgreed ? old : this.CustomerInfo
    this.CustomerInfo = { ...old, Quantity, VehiclesType, DELIVERYDATE, TimeTo, Minute }
    // This has to come before the tax check, because it drops the open questions and the answer to
    // a dropped one is ignored.
    this.lookups.startWith(old)
    if (old.IsCompany) void this.lookups.checkTaxNumber(this.CustomerInfo)
    if (old.DeliveryType === pickUp) return
    await this.places.BindProvinceData()
    await this.GetSuggestTimeDelivery()
  }
}
