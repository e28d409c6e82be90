import type { PromotionExclude } from '@/module/product/shared/promotions/PromotionERP'
import {
  backpack,
  cable,
  charger,
  earphones,
  phone,
  phoneCase,
  raincoat,
  screenGuard,
  television,
  type Product,
} from './catalogue'

/** A product in any of its colours, and what it costs here before tax; absent: nothing. */
export type Offer = [product: Product, price?: number]

export interface Group {
  id: number
  name: string
  /** 0 discount or gift, 1 either or both, 2 all together, 3 the discount once the gifts run out. */
  type: number
  isDeal?: true
  /** Its gifts are taken together. */
  isFixed?: true
  percent?: number
  amount?: number
  condition?: string
  offers?: Offer[]
  /** Deals that only a search finds. */
  searched?: Offer[]
}

export interface Promotion {
  id: number
  name: string
  /** The new goods that it comes with; absent: it is for any whole order. */
  product?: Product
  groups: Group[]
}

export const promotions: Promotion[] = [
  {
    id: 701,
    name: 'Mừng năm mới',
    product: phone,
    groups: [
      { id: 7011, name: 'Giảm giá', type: 1, percent: 7, condition: 'Mỗi khách mua tối đa 2 máy' },
      {
        id: 7012,
        name: 'Chọn một quà',
        type: 0,
        condition: 'Quà <b>không quy đổi</b> ra tiền',
        offers: [[backpack], [raincoat]],
      },
    ],
  },
  {
    id: 702,
    name: 'Phụ kiện mua kèm',
    product: phone,
    groups: [
      {
        id: 7021,
        name: 'Phụ kiện giá tốt',
        type: 0,
        isDeal: true,
        condition: 'Mỗi máy mua kèm một món',
        offers: [[screenGuard, 40_000]],
        searched: [
          [phoneCase, 90_909],
          [charger, 200_000],
          [cable, 50_000],
        ],
      },
    ],
  },
  {
    id: 703,
    name: 'Tuần lễ âm thanh',
    product: earphones,
    groups: [{ id: 7031, name: 'Giảm giá', type: 0, percent: 7 }],
  },
  {
    id: 704,
    name: 'Tivi tặng quà',
    product: television,
    groups: [
      { id: 7041, name: 'Giảm giá kèm quà', type: 2, isFixed: true, amount: 300_000, offers: [[backpack], [raincoat]] },
      { id: 7042, name: 'Quà, hết thì giảm giá', type: 3, amount: 80_000, offers: [[cable]] },
    ],
  },
  {
    id: 705,
    name: 'Tivi giảm sốc',
    product: television,
    groups: [{ id: 7051, name: 'Giảm giá', type: 0, percent: 10 }],
  },
  { id: 711, name: 'Khách hàng thân thiết', groups: [{ id: 7111, name: 'Giảm trên đơn', type: 0, percent: 5 }] },
  {
    id: 712,
    name: 'Mua thêm theo đơn',
    groups: [{ id: 7121, name: 'Chọn một món', type: 2, isDeal: true, offers: [[charger, 150_000]] }],
  },
]

export const exclusions: PromotionExclude[] = [
  { PROMOTIONID: 704, EXCLUDEPROMOTIONID: 705 },
  { PROMOTIONID: 705, EXCLUDEPROMOTIONID: 704 },
]

/** What a percentage on the whole order is taken of. */
export const coveredByOrderPromotions = [phone, earphones, television]

export function groupOf(id: number): Group {
  const group = promotions.flatMap(({ groups }) => groups).find((group) => group.id === id)
  if (!group) throw new Error(`Không có nhóm khuyến mãi ${id}`)
  return group
}
