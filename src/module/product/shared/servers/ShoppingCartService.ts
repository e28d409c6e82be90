import { erpOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import type { SaleOrderInfo } from '../order/SaleOrderInfo'

export interface SuggestTimeDelivery {
  /** The hours on offer; a warned one is busy. */
  LSTSUGGESTTIME: { HOUR: number; ISWARNING: boolean }[] | null
  WARNINGNOTE: string | null
  /** Kilometres. */
  DELIVERYDISTANCE: number
  DELIVERYTIMEEARLIEST: string | null
  /** The wanted time can't be met. */
  ISERROR: boolean
}

/** A delivery by the after-sales service. */
export interface DeliveryQuery {
  strCustomerAddress: string
  iVehicleType: number | undefined
  iStoreID: number
  dVolumeOrder: number
  /** The wanted day, "dd-MM-yyyy"; empty: as early as can be. */
  strDeliveryTime: string
  intHour: 0
  intMinute: 0
  /** Kilometres as the seller corrected them, else 0. */
  dDeliveryDistance: number
}

/** What an order needs of the back office, up to its creation. */
export const ShoppingCartService = webService({
  /** "succeed", or why not. */
  CreateOrder: erpOperation<{ objSaleInfoBO: SaleOrderInfo }, string>(
    'CreateSaleOrder',
    'd',
    'Lỗi Tạo đơn hàng ERP  - ShoppingCartService.CreateOrder',
  ),
  GetSuggestTimeDelivery: erpOperation<DeliveryQuery, SuggestTimeDelivery>(
    'GetDeliveryTime',
    'd',
    'Lỗi Lấy thong tin giao hàng  - ShoppingCartService.GetSuggestTimeDelivery',
  ),
  GetDeliveryTimeDefault: erpOperation<{ iStoreID: number; strCustomerAddress: string }, SuggestTimeDelivery>(
    'LoadDeliveryTimeDefault',
    'd',
    'Lỗi Lấy thong tin giao hàng  - ShoppingCartService.GetDeliveryTimeDefault',
  ),
  GetNewStoreCounterCache: erpOperation<{ StoreId: number | string | undefined }, { COUNTERNAME: string }[]>(
    'GetNewStoreCounterCache',
    'rows',
    'Lỗi - ShoppingCartService.GetNewStoreCounterCache',
  ),
  /** This and the next give ids framed by commas. */
  GetAccessoryMainGroup: erpOperation<Record<string, never>, string>(
    'GetAccessoryMainGroup',
    'd',
    'Lỗi - ShoppingCartService.GetAccessoryMainGroup',
  ),
  GetProcessStampMainGroup: erpOperation<Record<string, never>, string>(
    'GetProcessStampMainGroup',
    'd',
    'Lỗi - ShoppingCartService.GetProcessStampMainGroup',
  ),
  RoundPriceAccessory: erpOperation<{ strSalePrice: number }, number | string>(
    'RoundPriceAccessory',
    'd',
    'Lỗi - ShoppingCartService.RoundPriceAccessory',
    { timeout: 10_000 },
  ),
})
export type ShoppingCartService = InstanceType<typeof ShoppingCartService>
