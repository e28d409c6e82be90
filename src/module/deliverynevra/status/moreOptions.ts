import { Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

/** A status with a new time asks for that time first. */
export interface StatusOption {
  status: number
  /** Absent: the note stays as it was typed. */
  note?: string
  isChangeTime?: true
}

/** It leads to a sub-page, or sets a status. */
export type Option = { text: string } & ({ page: number } | StatusOption)

/** A part of a page, shown in this order. */
export interface OptionGroup {
  heading?: string
  /** Of a box for the note, if there is one. */
  placeholder?: string
  options: Option[]
}

/** A note that holds these words moves the order to the next slot. */
export const toNextSlot = 'SMS cho khách và đổi sang mốc giao sau'

/** The sub-page that asks why the customer refuses the goods. */
export const refusalPage = 6

const { newTime, late, againLater, cancelled, putBack } = Status
const badRoute = 'Xếp tuyến không hợp lí'
const confirm = (status: number): Option[] => [{ text: 'XÁC NHẬN', status }]
const laterSlot = (why: string): Option => ({
  text: toNextSlot,
  status: againLater,
  note: `${why}. ${toNextSlot}.`,
  isChangeTime: true,
})

/** Before the driver has arrived; this list has no sub-pages. */
export const onTheWay: OptionGroup[] = [
  {
    options: [
      { text: 'KHÁCH YÊU CẦU ĐỔI GIỜ GIAO', status: newTime },
      { text: 'NEVRA GIAO TRỄ CAM KẾT, ĐỔI GIỜ GIAO', status: late },
      { text: 'KHÔNG LIÊN LẠC ĐƯỢC GIAO SAU', status: putBack, note: 'Gọi khách không liên lạc được' },
      { text: 'XẾP TUYẾN KHÔNG HỢP LÍ', status: putBack, note: badRoute },
    ],
  },
]

/** At the customer's door, by sub-page; 0 is the list. */
export function atTheDoor({ cannotContact }: DeliverySaleOrder): Record<number, OptionGroup[]> {
  const missed = cannotContact ?? 0
  const sameSlot = 'SMS cho khách và sẽ giao lại cùng mốc giờ'
  const unreachable = `không liên lạc được ${missed + 1} lần`
  return {
    0: [
      {
        heading: 'TẠM THỜI KHÔNG GIAO VÀ SẼ GIAO LẠI SAU:',
        options: [
          { text: 'Không liên lạc được', page: 1 },
          { text: 'Khách yêu cầu đổi giờ giao', status: newTime },
          { text: 'NEVRA giao trễ cam kết, đổi giờ giao', page: 2 },
          { text: 'Khách yêu cầu đổi địa chỉ giao', page: 3 },
          { text: 'Khách không có nhà', page: 4 },
          { text: badRoute, status: putBack, note: badRoute },
        ],
      },
      {
        heading: 'KHÔNG GIAO VÀ HỦY GIAO HÀNG:',
        options: [
          { text: `Không liên lạc được ${missed + 1} lần`, page: 5 },
          { text: 'Khách từ chối nhận hàng', page: refusalPage },
          { text: 'Khách mua đi bán lại', status: cancelled, note: 'Khách mua đi bán lại' },
          { text: 'Khách dùng nhiều sđt đặt hàng', status: cancelled, note: 'Khách dùng nhiều số điện thoại đặt hàng' },
          { text: 'Nguyên nhân khác', page: 8 },
        ],
      },
    ],
    1: [{ heading: 'Bạn hãy đến địa chỉ nhà khách để giao hàng', options: confirm(againLater) }],
    2: [
      {
        heading: 'Chọn lý do trễ cam kết:',
        options: ['Giao không kịp (quá tải)', 'Xe hư', 'Trời mưa to', 'Bị sót đơn hàng'].map((text) => ({
          text,
          status: late,
          note: text,
        })),
      },
    ],
    3: [{ placeholder: 'Nhập ghi chú địa chỉ giao mới', options: confirm(newTime) }],
    4: [
      {
        options: [
          { text: sameSlot, status: againLater, note: `Khách không có nhà. ${sameSlot}.` },
          laterSlot('Khách không có nhà'),
        ],
      },
    ],
    5: [
      {
        heading: missed > 0 ? `Đơn hàng này đã không liên lạc với khách hàng ${missed} lần` : undefined,
        options: [
          missed >= 2
            ? {
                text: `SMS và hủy giao hàng do ${unreachable}`,
                status: cancelled,
                note: `Hủy giao hàng do ${unreachable}.`,
              }
            : laterSlot('Không liên lạc được'),
        ],
      },
    ],
    [refusalPage]: [
      {
        heading: 'Chọn lý do từ chối nhận hàng:',
        options: [
          ...[
            'Không hài lòng với sản phẩm',
            'Đổi ý không mua nữa',
            'Đã mua sản phẩm đó rồi',
            'Giao hàng chậm, trễ',
          ].map((text) => ({ text, status: cancelled, note: text + '.' })),
          { text: 'Lý do khác', page: 7 },
        ],
      },
    ],
    7: [{ placeholder: 'Lý do từ chối nhận hàng', options: confirm(cancelled) }],
    8: [{ placeholder: 'Lý do hủy giao hàng', options: confirm(cancelled) }],
  }
}
