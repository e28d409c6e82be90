import type { PendingRules } from '@/module/whs/shared/gates/Gate'
import type { WaitingLineRules } from '../shared/output/WaitingLine'

/** What tells the two pages apart that pick into green boxes by voice. */
export interface Profile extends Pick<WaitingLineRules, 'takesFloors'> {
  /** The gate's dialog about what waits on the phone. */
  pending: PendingRules
  /** For a page without the dialog of reasons: what the picker reads in its place. */
  noReasons?: string
  /** The same for the scans of a serial number and of a batch. */
  noProofs?: string
  /** The same for the choice of a pallet, and for the scan of its code. */
  noPallets?: string
}

/** A letter proves each shelf. */
export const byLetter: Profile = { pending: { form: 'progress' }, takesFloors: true }

export const otherPageHint = 'Vui lòng mở lệnh chia bằng tool lấy hàng thùng xanh có chữ cái xác nhận.'

/** Of goods that pass a check or are packed, which only the other page can hand over. */
export const noHandOff = `Lệnh này phải qua QC hoặc đóng gói. ${otherPageHint}`

/** The older page: a tap proves the shelf. */
export const byTap: Profile = {
  pending: {
    ...byLetter.pending,
    total: true,
    warning: (count) =>
      `Có ${count} dữ liệu chưa được đồng bộ lên hệ thống. Bấm ĐỒNG BỘ NGAY để đồng bộ dữ liệu lên hệ thống!`,
  },
  noReasons: `Lấy khác số lượng hoặc quy cách gợi ý cần có lý do. ${otherPageHint}`,
  noProofs: `Sản phẩm cần quét IMEI hoặc mã lô. ${otherPageHint}`,
  noPallets: noHandOff,
}
