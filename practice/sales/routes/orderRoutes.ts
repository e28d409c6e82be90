import type { Hono } from 'hono'
import { addDays, addHours } from '@/lib/dates'
import { deliveryDate } from '@/module/product/shared/delivery/deliveryRules'
import type { SaleOrderInfo } from '@/module/product/shared/order/SaleOrderInfo'
import type { DeliveryQuery, SuggestTimeDelivery } from '@/module/product/shared/servers/ShoppingCartService'
import { webService } from '../../operations'
import type { World } from '../../World'
import { bookOrder, roundAccessory } from '../bookOrder'
import { accessoryGroups, sellerStore, stampGroups } from '../catalogue'
import { SalesCounter, serverDate } from '../SalesCounter'
import { erp } from './paths'

/** From the cart to the order. */
export function orderRoutes(routes: Hono, world: World): void {
  const counter = world.use(SalesCounter)

  webService(routes, erp + 'GetAccessoryMainGroup', 'record', () => `,${accessoryGroups},`)
  webService(routes, erp + 'GetProcessStampMainGroup', 'record', () => `,${stampGroups},`)
  webService<{ StoreId: number }>(routes, erp + 'GetNewStoreCounterCache', 'text', ({ StoreId }) =>
    Number(StoreId) === sellerStore ? [{ COUNTERNAME: '1' }, { COUNTERNAME: '12' }] : [],
  )
  webService<{ strSalePrice: number }>(routes, erp + 'RoundPriceAccessory', 'record', ({ strSalePrice }) =>
    counter.failsRounding ? new Response('Rounding is down', { status: 503 }) : roundAccessory(strSalePrice),
  )
  webService<Pick<DeliveryQuery, 'strCustomerAddress'>>(routes, erp + 'LoadDeliveryTimeDefault', 'record', (asked) =>
    hoursFor(asked.strCustomerAddress),
  )
  webService<DeliveryQuery>(routes, erp + 'GetDeliveryTime', 'record', (asked): SuggestTimeDelivery => {
    const hours = hoursFor(asked.strCustomerAddress, asked.dDeliveryDistance)
    const isPast = addDays(deliveryDate(asked.strDeliveryTime), 1) <= new Date()
    return isPast ? { ...hours, ISERROR: true, WARNINGNOTE: 'Ngày giao hàng đã qua' } : hours
  })
  webService<{ objSaleInfoBO: SaleOrderInfo }>(routes, erp + 'CreateSaleOrder', 'record', ({ objSaleInfoBO }) => {
    try {
      world.change(() => bookOrder(counter, objSaleInfoBO))
      return 'succeed'
    } catch (refusal) {
      return (refusal as Error).message
    }
  })
}

function hoursFor(address: string, correctedDistance = 0): SuggestTimeDelivery {
  const distance = correctedDistance || (address.includes('Hà Nội') ? 1700 : 4)
  const earliest = addHours(new Date(), 2)
  earliest.setMinutes(30)
  return {
    LSTSUGGESTTIME: Array.from({ length: 13 }, (_, index) => ({
      HOUR: 8 + index,
      ISWARNING: [11, 17].includes(8 + index),
    })),
    WARNINGNOTE: distance > 20 ? 'Địa chỉ xa hơn 20 km, có phụ phí giao hàng' : '',
    DELIVERYDISTANCE: distance,
    DELIVERYTIMEEARLIEST: serverDate(earliest),
    ISERROR: false,
  }
}
