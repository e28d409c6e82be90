/*
 * Supplies the orders, card terminals and cash desks for practice. `sampleRuns` lists the cases,
 * from a regular customer to a cancelled order, and `order` fills in what a case doesn't name. The
 * tuples keep that list short; their positions must match the destructuring in `order`.
 */
import { sum } from '@/lib/exact'
import type { DeliverySaleOrder, DeliverySaleOrderDetail } from '@/module/offlineapp/delivery/DeliverySaleOrder'

/** An order as the service keeps it. */
export interface ServedOrder {
  order: DeliverySaleOrder
  /** What a newcomer can try with it. */
  shows: string
  /**
   * Without one, the order adds nothing to the guide's box codes; if it has several packages,
   * their codes are listed instead.
   */
  box?: string
  /** Until a driver takes it, its slot lies so many hours after the last full one. */
  hoursAhead: number
  driver?: string
}

/**
 * The price is for one unit; `order` multiplies it by the quantity.
 */
type Line = [productName: string, quantity: number, quantityUnit: string, salePrice: number]
/**
 * Latitude comes before longitude here, the reverse of `Place` in the map service.
 */
type Customer = [customerName: string, customerGender: number, deliveryAddress: string, lat: number, lng: number]

/** The customers live around it. */
export const townCentre = { lat: 10.8, lng: 106.7 }

export const terminals = [
  { MONEYCARDID: 11, MONEYCARDNAME: 'Máy POS Sông Hồng' },
  { MONEYCARDID: 12, MONEYCARDNAME: 'Máy POS Cửu Long' },
]

export const cashDesks = [
  { address: 'Siêu thị Nguyễn Trãi, 120 Nguyễn Trãi, Quận 5', lat: 10.758, lng: 106.676 },
  { address: 'Siêu thị Lê Văn Sỹ, 75 Lê Văn Sỹ, Phú Nhuận', lat: 10.792, lng: 106.672 },
]

/**
 * Each call builds fresh orders, down to the tutorials and lines. The guide's reset relies on
 * this: changes made to an earlier set don't reach the new one.
 */
export function sampleRuns(): ServedOrder[] {
  const lan: Customer = ['Trần Thị Lan', 0, '25 Nơ Trang Long', 10.806, 106.694]
  const rice: Line = ['Gạo thơm 5 kg', 1, 'Túi', 135_000]
  const oil: Line = ['Dầu ăn 1 lít', 3, 'Chai', 60_000]
  const milk: Line = ['Sữa tươi 180 ml', 1, 'Thùng', 428_500]
  const tutorials = [
    {
      id: 71,
      lat: 10.8061,
      lng: 106.6941,
      note: 'Hẻm bên cạnh tiệm vàng, nhà thứ ba bên trái.',
      distance: 0.2,
      rateCount: 1,
      listUserRate: ',1002,',
    },
    { id: 72, lat: 0, lng: 0, note: 'Cổng màu xanh, có giàn hoa giấy.', distance: 2 },
  ]
  // The guide's steps name box TH1501 and need an unboxed order with several packages, so both
  // must stay in this list. Order 6 has its slot at the last full hour, which is already past, and
  // so comes too late.
  return [
    {
      box: 'TH1501',
      hoursAhead: 3,
      shows: 'Khách quen, có hướng dẫn tìm nhà',
      order: order(1, lan, [rice, oil], { tutorials, customerNote: 'Giao lên lầu 2 <bấm chuông>' }),
    },
    {
      box: 'TH1501',
      hoursAhead: 3,
      shows: 'Đơn thứ hai của cùng khách',
      // One delivery for both.
      order: order(2, lan, [milk], { deliveryID: 1501, customerPhone: phoneOf(1), quantityPackage: 2 }),
    },
    {
      box: 'TH1501',
      hoursAhead: 3,
      shows: 'Khách yêu cầu gọi trước, đã hai lần không liên lạc được',
      order: order(3, ['Nguyễn Văn Hùng', 1, '310 Phan Văn Trị', 10.818, 106.695], [oil], {
        isCallBeforeDelivery: true,
        cannotContact: 2,
        note: 'Hàng dễ vỡ',
      }),
    },
    {
      hoursAhead: 7,
      shows: 'Ba kiện, đã có vị trí giao hàng',
      order: order(4, ['Lê Quốc Bảo', 1, '48 Bình Quới', 10.82, 106.728], [rice, milk], {
        quantityPackage: 3,
        deliverylocation: { lat: 10.82, lng: 106.728 },
      }),
    },
    {
      box: 'TH1502',
      hoursAhead: 5,
      shows: 'Đến nhà khách lấy hàng',
      order: order(5, ['Võ Thị Mai', 0, '9 Ung Văn Khiêm', 10.758, 106.676], [], {
        isPicking: true,
        origin: { lat: 10.805, lng: 106.716 },
      }),
    },
    {
      hoursAhead: 0,
      shows: 'Không kịp giao',
      order: order(6, ['Đặng Minh Tú', 1, '2 Bạch Đằng', 10.803, 106.7], [rice]),
    },
    {
      hoursAhead: 3,
      driver: '1002',
      shows: 'Đã gán cho người khác',
      order: order(7, ['Bùi Thu Hà', 0, '66 Vũ Tùng', 10.801, 106.698], [rice], { statusID: 2 }),
    },
    {
      hoursAhead: 3,
      shows: 'Đã hủy',
      order: order(8, ['Hồ Gia Huy', 1, '17 Chu Văn An', 10.811, 106.707], [oil], { statusID: 6 }),
    },
  ]
}

/**
 * Set only when the module's evaluation gets here, so the constants above can't call `sampleRuns`
 * while they are being set.
 */
const phoneOf = (number: number) => `090150000${number}`

/**
 * The number makes the order ID, delivery ID and phone. Order 2 would get delivery 1502, so it
 * overrides that ID and the phone with those of order 1.
 */
function order(
  number: number,
  customer: Customer,
  lines: Line[],
  more: Partial<DeliverySaleOrder> = {},
): DeliverySaleOrder {
  const [customerName, customerGender, deliveryAddress, lat, lng] = customer
  const saleOrderDetails: DeliverySaleOrderDetail[] = lines.map(([productName, quantity, quantityUnit, salePrice]) => ({
    productName,
    quantity,
    quantityUnit,
    salePrice,
  }))
  // `more` is spread last, so a case can replace any default. The total comes from `lines`,
  // 135,000 + 3 × 60,000 = 315,000 for order 1, and wouldn't follow details passed in `more`.
  return {
    saleOrderID: `001488SO2615150000${number}`,
    deliveryID: 1500 + number,
    statusID: 1,
    deliveryTime: '',
    deliveryAddress,
    deliveryWardName: 'Phường 12',
    deliveryDistrictName: 'Bình Thạnh',
    customerName,
    customerGender,
    customerPhone: phoneOf(number),
    totalAmount: sum(saleOrderDetails, ({ quantity, salePrice }) => quantity * salePrice),
    quantityPackage: 1,
    isPicking: false,
    destination: { lat, lng },
    isCallBeforeDelivery: false,
    cannotContact: 0,
    tutorials: [],
    saleOrderDetails,
    ...more,
  }
}
