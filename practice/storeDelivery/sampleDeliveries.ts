import type { OutsideOrder } from '@/module/delivery/shared/portal/rows'

export const store = 501
export const driver = '1401'
export const manager = '1402'

export const staff = [
  { UserName: driver, FullName: 'Trần Văn Tài', phone: '0901401401', isAtWork: true },
  { UserName: manager, FullName: 'Võ Thị Quỳnh', phone: '0901402402', isAtWork: true },
  { UserName: '1403', FullName: 'Huỳnh Quốc Bảo', phone: '0901403403', isAtWork: false },
]

/** An order as the portal keeps it. */
export interface Delivery {
  id: number
  code: string
  status: number
  /** 2: brought home by the store; 41: left to the after-sales service. */
  type: number
  drivers: string[]
  goods: string
  outputStore: number
  customer: string
  phone: string
  address: string
  time: Date
  amount: number
  paid: number
  driverNote: string
  history: { at: Date; status: number; user: string }[]
}

const goods: [string, number, number][] = [
  ['Máy lạnh 1.5 HP <i>(kèm ống đồng)</i>', 12_490_000, 2_000_500],
  ['Tủ lạnh 2 cánh 236 lít', 6_790_000, 500_000],
  ['Máy giặt cửa trước 9 kg<br>Bột giặt 3 kg', 8_990_000, 8_990_000],
  ['Tivi 55 inch', 11_900_000, 0],
  ['Nồi cơm điện 1.8 lít', 890_000, 900_000],
]
const customers = ['Nguyễn Thị Lan', 'Phan Đức Huy', 'Lý Mỹ Duyên', 'Đặng Văn Hậu']
const streets = ['Nguyễn Trãi, Quận 5', 'Lê Hồng Phong, Quận 10', 'Trần Hưng Đạo, Quận 1']

/** More than a page for the driver, and more than a page that is still open for the manager. */
const sampleStatuses = [1, 2, 2, 10, 11, 3, 4, 5, 6, 2, 2, 3, 2, 2, 1, 2]

/** The first has a code of 15 characters, and so has every fifth after it; the others have 17. */
export function codeOf(number: number): string {
  return (number % 5 === 1 ? '' : '00') + `${store}SO2614${String(number).padStart(6, '0')}`
}

export function sampleDeliveries(): Delivery[] {
  return sampleStatuses.map((status, index) => {
    const [name, amount, paid] = goods[index % goods.length]!
    const time = new Date()
    time.setHours(9 + (index % 9) - (status === 3 ? 24 : 0) + (index > 11 ? 48 : 0), 30, 0, 0)
    return {
      id: 14_001 + index,
      code: codeOf(index + 1),
      status,
      type: 2,
      drivers: status === 1 ? [] : [driver],
      goods: name,
      outputStore: index === 2 ? 502 : store,
      customer: customers[index % customers.length]!,
      phone: String(912_000_101 + index).padStart(10, '0'),
      address: `${12 + 7 * index} ${streets[index % streets.length]}`,
      time,
      amount,
      paid,
      driverNote: '',
      history: [{ at: new Date(Date.now() - 86_400_000), status, user: manager }],
    }
  })
}

export const outsideOrder: OutsideOrder = {
  ISEXISTS: 0,
  SALEORDERID: codeOf(91),
  ISDELETED: 0,
  ISINCOME: 0,
  ISREVIEWED: 0,
  DELIVERYTYPENAME: 'Nhận tại siêu thị',
  SALEORDERTYPENAME: 'Xuất bán hàng',
  OUTPUTSTOREID: 502,
  STOREOUTPUTNAME: 'Siêu thị Lê Văn Sỹ',
}
