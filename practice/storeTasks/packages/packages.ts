/*
 * Lets a phone number look up extra packages and register for one. The lookup depends on the
 * number's prefix alone, and the order is checked against the offered list and the registrations
 * made so far. Accepted orders are kept in the world, where the guide reads them for its table.
 */
import type { VASService as Service, VASPackage } from '@/module/vas/VASService'
import type { PracticeArea } from '../../PracticeArea'
import { failOnce, openAs, operationsAt, shopMenu } from '../shared/storeTask'

const title = 'Đăng ký VAS'

const offered: VASPackage[] = [
  { PRODUCTID: '2201', PRODUCTNAME: 'Gói data ngày', PRODUCTDESCRIPTION: '5,000đ/ngày', BRANDPRODUCTCODE: 'NGAY5' },
  {
    PRODUCTID: '2202',
    PRODUCTNAME: 'Gói data tháng',
    PRODUCTDESCRIPTION: '90,000đ/tháng',
    BRANDPRODUCTCODE: 'THANG90',
  },
  { PRODUCTID: '2203', PRODUCTNAME: 'Nhạc chờ', PRODUCTDESCRIPTION: '9,000đ/tháng', BRANDPRODUCTCODE: 'NHAC9' },
]

export class Registrations {
  readonly made: { phone: string; code: string; user?: string; store: number }[] = []
}

/** Numbers that begin with 090, 012 or 07 can take packages, those with 093 none; all others are another carrier's. */
export const packages: PracticeArea = {
  erpMenu: shopMenu(222, title, 'vas'),
  routes(routes, world) {
    const answers = operationsAt(routes, world, '/ERP/Wendo.asmx')
    answers<Service['GetProductVAS']>('GetProductRegisterVAS', 'text', ({ strPhoneNumber }) => {
      // The number must begin with the prefix: 0903220220 gets all three packages, while
      // 0983220220 falls through to the message.
      if (/^(090|012|07)/.test(strPhoneNumber)) return offered
      // An empty list means that the carrier has nothing to offer; a text in place of a list is
      // the refusal.
      return strPhoneNumber.startsWith('093') ? [] : 'Số điện thoại không thuộc nhà mạng này.'
    })
    answers<Service['CreateSaleOrderAndOutputVoucherVAS']>('CreateSaleOrderAndOutputVoucherVAS', 'record', (order) => {
      const { strPhoneNumber: phone, strServiceID: code, strUsername: user } = order
      const { made } = world.use(Registrations)
      // Id and code must belong to the same package: '2201' with 'THANG90' is refused although
      // both exist.
      if (!offered.some((one) => one.PRODUCTID === order.strProductID && one.BRANDPRODUCTCODE === code))
        return 'Gói dịch vụ không hợp lệ.'
      // Compares number and package together, so the same number can still take a different
      // package.
      if (made.some((one) => one.phone === phone && one.code === code)) return 'Thuê bao đang dùng gói này.'
      made.push({ phone, code, user, store: Number(order.intDefaultStoreID) })
      return 'succeed'
    })
  },
  guides: (world) => [
    {
      id: 'vas',
      family: 'Siêu thị',
      title,
      steps: [
        openAs('2001', title),
        'Gõ `0903220220` hoặc `01222022022`, chọn một gói rồi nhấn "ĐĂNG KÝ".',
        'Số `0933220220` không có gói nào; số `0983220220` thuộc nhà mạng khác.',
      ],
      tables: [
        {
          title: 'Đã đăng ký',
          columns: ['Số điện thoại', 'Gói', 'Nhân viên', 'Siêu thị'],
          rows: world.use(Registrations).made.map(({ phone, code, user = '', store }) => [phone, code, user, store]),
        },
      ],
      switches: [failOnce(world, 'Lần đăng ký tới bị lỗi', 'CreateSaleOrderAndOutputVoucherVAS')],
    },
  ],
}
