import type { App } from '@/app/App'
import { dashedDay } from '@/lib/dates'
import { Delivery, type HourChoice } from '../shared/delivery/Delivery'
import { fullAddress } from '../shared/delivery/fullAddress'
import { CartStore } from '../shared/order/CartStore'
import {
  afterSalesDelivery,
  isDelivered,
  newCustomer,
  pickUp,
  storeDelivery,
  type CustomerInfo,
} from '../shared/order/CustomerInfo'
import { LastCustomer } from '../shared/order/LastCustomer'
import type { SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import { GetTotalVolume } from '../shared/salesMoney'

/** The delivery of the cart's order, as the seller may still change it. */
export class CartDelivery extends Delivery {
  CustomerInfo: CustomerInfo

  constructor(
    app: App,
    private readonly order: SaleOrderInfo,
  ) {
    super(app)
    this.CustomerInfo = {
      ...workingCopy(app.use(LastCustomer).read() ?? newCustomer(), order),
      ...order.delivery,
    }
    app.life.atEnd(() => this.keep())
    // In the background the phone may end the app, and nothing runs then.
    app.life.atEnd(app.device.events.on('pause', () => this.keep()))
  }

  /** Elsewhere the order keeps the type that it got with its first product. */
  get types(): number[] {
    return this.session.isChainStore ? [pickUp, storeDelivery, afterSalesDelivery] : []
  }

  /** The earliest hour doesn't count as busy. */
  get hours(): HourChoice[] {
    const offered = this.SuggestTimeDelivery?.LSTSUGGESTTIME ?? []
    return offered.map(({ HOUR, ISWARNING }) => ({
      hour: HOUR,
      isBusy: ISWARNING && HOUR !== this.earliest?.getHours(),
    }))
  }

  async GetSuggestTimeDelivery(): Promise<void> {
    const { DeliveryType, DeliveryAdrress, VehiclesType } = this.CustomerInfo
    if (DeliveryType !== afterSalesDelivery) return this.askStoreHours()
    if (!DeliveryAdrress) return
    const query = {
      strCustomerAddress: DeliveryAdrress,
      iVehicleType: VehiclesType,
      iStoreID: this.order.OUTPUTSTOREID,
      dVolumeOrder: GetTotalVolume(this.order),
      strDeliveryTime: '',
      intHour: 0,
      intMinute: 0,
      dDeliveryDistance: 0,
    } as const
    return this.askEarliest(query)
  }

  /** What the order that is sent says otherwise than the cart. The vehicle chosen here only serves to find the hours. */
  orderFields(): Partial<SaleOrderInfo> {
    const customer = this.CustomerInfo
    if (!isDelivered(customer)) return { DELIVERYTYPE: customer.DeliveryType, DELIVERYVEHICLES: 0 }
    return {
      DELIVERYTYPE: customer.DeliveryType,
      DELIVERYDATE: dashedDay(this.time),
      TIMETO: this.hour,
      MINUTE: this.minute,
      DELIVERYADRRESS: customer.DeliveryAdrress,
    }
  }

  /** For the next opening, which comes with every product that is added or dropped. */
  private keep(): void {
    const { DeliveryType, DeliveryAdrress, DELIVERYDATE, TimeTo, Minute } = this.CustomerInfo
    const time = Minute >= 0 && { DELIVERYDATE, TimeTo, Minute }
    this.app.use(CartStore).note({ delivery: { DeliveryType, DeliveryAdrress, ...time } })
  }
}

function workingCopy(stored: CustomerInfo, order: SaleOrderInfo): CustomerInfo {
  const { DELIVERYDATE, TimeTo, Minute } = newCustomer()
  const customer = { ...stored, DeliveryType: Number(order.DELIVERYTYPE), DELIVERYDATE, TimeTo, Minute }
  if (!isDelivered(customer)) return customer
  return {
    ...customer,
    TimeTo: Number(order.TIMETO),
    Minute: Number(order.MINUTE),
    DELIVERYDATE: order.DELIVERYDATE ?? DELIVERYDATE,
    DeliveryAdrress: fullAddress(customer),
  }
}
