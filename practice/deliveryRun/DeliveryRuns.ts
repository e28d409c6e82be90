import type { Point } from '@/device/maps'
import { sum } from '@/lib/exact'
import { inFramedList } from '@/lib/framedList'
import { toggledRating } from '@/module/deliverynevra/guides/toggledRating'
import type { InputVoucher } from '@/module/deliverynevra/payment/cardSplit'
import { isFinished, Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { vietnamOffset } from '@/module/offlineapp/queue/queuedMessage'
import { sampleRuns, terminals, townCentre, type ServedOrder } from './sampleRuns'

export interface StatusBody {
  SaleOrderID: string
  DeliveryID: unknown
  StatusID: number
  DeliveryNote: string
  DeliveryTime: string | null
  objInputVoucherBO?: InputVoucher
}
export interface RatingBody {
  ID: number
  StatusID: number
  Username: string
}
export interface PointBody {
  saleOrderID: string
  LAT: number
  LNG: number
  Note: string
}

/** An action that the service accepted. */
export interface ReceivedAction {
  saleOrderID: string
  /** A status, a rating or a saved point. */
  what: number | 'rated' | 'unrated' | 'point'
  note?: string
  newTime?: string | null
  cash?: number
  card?: number
}

/** What the delivery service knows. What a method throws is why it refuses. */
export class DeliveryRuns {
  orders = sampleRuns()
  received: ReceivedAction[] = []
  /** Why it refused others. */
  refusals: string[] = []
  /** Drivers by the tokens that they were given. */
  tokens = new Map<string, string>()
  isSettled = false
  /** What a driver's action comes upon. `unanswered`: it is booked, but the answer gets lost; `maintenance`: a web page. */
  actions: 'booked' | 'refused' | 'unanswered' | 'maintenance' = 'booked'
  routing: 'answers' | 'overLimit' | 'fails' = 'answers'

  /** Moves the town to where the first scan comes from: else every order would be too far to be in time. */
  settleAround(driver: Point): void {
    if (this.isSettled) return
    this.isSettled = true
    for (const { origin, destination, tutorials } of this.orders.map(({ order }) => order)) {
      for (const point of [origin, destination, ...(tutorials ?? [])]) {
        if (!point?.lat) continue
        point.lat += driver.lat - townCentre.lat
        point.lng += driver.lng - townCentre.lng
      }
    }
  }

  /** The orders behind the code of a box or an order. A box that is taken has none. */
  behind(code: string): DeliverySaleOrder[] {
    const found = this.orders.filter(
      ({ order, box, driver }) => order.saleOrderID === code || (box === code && !driver),
    )
    return withSlots(found)
  }

  /** Gives these orders to the driver, and answers with all that the driver has. */
  assign(driver: string, ids: string[]): DeliverySaleOrder[] {
    const taken = ids.map((id) => this.#find(id))
    const refused = taken.find((one) => (one.driver ?? driver) !== driver || isFinished(one.order))
    if (refused) throw new Error(`Không được nhận đơn hàng ${refused.order.saleOrderID}`)
    withSlots(taken)
    for (const one of taken.filter((one) => !one.driver)) {
      one.driver = driver
      one.order.statusID = Status.assigned
    }
    return withSlots(this.orders.filter((one) => one.driver === driver))
  }

  setStatus(
    driver: string,
    { SaleOrderID, DeliveryID, StatusID, DeliveryNote, DeliveryTime, objInputVoucherBO }: StatusBody,
  ): void {
    const order = this.#own(driver, SaleOrderID)
    if (DeliveryID !== order.deliveryID) throw new Error(`Đơn hàng ${SaleOrderID} đã có lần giao khác`)
    if (isFinished(order)) throw new Error(`Đơn hàng ${SaleOrderID} đã kết thúc`)
    if (order.statusID === StatusID && [Status.setOff, Status.arrived].some((once) => once === StatusID))
      throw new Error(`Đơn hàng ${SaleOrderID} đã có trạng thái ${StatusID}`)
    if (![3, 4, 5, 6, 8, 10, 11].includes(StatusID)) throw new Error(`Không có trạng thái ${StatusID}`)
    if (StatusID === Status.newTime && !DeliveryTime) throw new Error('Thiếu thời gian giao mới')
    if (StatusID === Status.delivered && !paysFor(order, objInputVoucherBO)) throw new Error('Số tiền không khớp')
    order.statusID = StatusID
    if (DeliveryTime) order.deliveryTime = wallClock(new Date(DeliveryTime))
    this.received.push({
      saleOrderID: SaleOrderID,
      what: StatusID,
      note: DeliveryNote,
      newTime: DeliveryTime && order.deliveryTime,
      cash: objInputVoucherBO?.Cash,
      card: objInputVoucherBO?.MoneyCard,
    })
  }

  rate({ ID, StatusID, Username }: RatingBody): void {
    for (const { saleOrderID, tutorials } of this.orders.map(({ order }) => order)) {
      const guide = tutorials?.find(({ id }) => id === ID)
      if (!guide) continue
      if (inFramedList(guide.listUserRate, Username) !== (StatusID === 1))
        Object.assign(guide, toggledRating(guide, Username))
      this.received.push({ saleOrderID, what: StatusID === 1 ? 'rated' : 'unrated', note: guide.note })
      return
    }
    throw new Error(`Không có hướng dẫn ${ID}`)
  }

  savePoint(driver: string, { saleOrderID, LAT, LNG, Note }: PointBody): void {
    if (typeof LAT !== 'number' || typeof LNG !== 'number') throw new Error('Vị trí không hợp lệ')
    this.#own(driver, saleOrderID).deliverylocation = { lat: LAT, lng: LNG }
    this.received.push({ saleOrderID, what: 'point', note: `${LAT.toFixed(5)}, ${LNG.toFixed(5)} ${Note}` })
  }

  #find(id: string): ServedOrder {
    const found = this.orders.find(({ order }) => order.saleOrderID === id)
    if (!found) throw new Error(`Không có đơn hàng ${id}`)
    return found
  }

  #own(driver: string, id: string): DeliverySaleOrder {
    const found = this.#find(id)
    if (found.driver !== driver) throw new Error(`Đơn hàng ${id} không phải của ${driver}`)
    return found.order
  }
}

/** A slot follows the clock until a driver has taken its order. */
function withSlots(served: ServedOrder[]): DeliverySaleOrder[] {
  const lastFullHour = new Date().setUTCMinutes(0, 0, 0)
  for (const { order, hoursAhead, driver } of served) {
    if (!driver || !order.deliveryTime) order.deliveryTime = wallClock(new Date(lastFullHour + hoursAhead * 3_600_000))
  }
  return served.map(({ order }) => order)
}

/** That of Việt Nam, wherever this runs. */
function wallClock(time: Date): string {
  return new Date(time.getTime() + vietnamOffset).toISOString().slice(0, 19)
}

function paysFor({ totalAmount }: DeliverySaleOrder, voucher: InputVoucher | undefined): boolean {
  if (!voucher) return false
  const { Cash, MoneyCard, lstInComeCard } = voucher
  const known = lstInComeCard.filter(
    ({ CardID, CardCode }) => CardCode && terminals.some(({ MONEYCARDID }) => MONEYCARDID === CardID),
  )
  return Cash + MoneyCard === totalAmount && sum(known, ({ CardMoney }) => CardMoney) === MoneyCard
}
