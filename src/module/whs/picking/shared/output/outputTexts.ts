import type { StoreKind } from './OutputRun'

/** Of the button that loads the output. `namesVoucher`: on the way to a waiting line the picker is told of one. */
export function outputText(kind: StoreKind, namesVoucher = true): string {
  return {
    testLine: (namesVoucher ? 'XUẤT HÀNG VÀ ' : '') + 'ĐƯA RA LINE CHỜ',
    packageDelivery: 'ĐƯA RA KHU CHỜ',
    plain: 'HOÀN TẤT LẤY VÀ XUẤT HÀNG',
  }[kind]
}

/** Of the button in its place that lets the goods leave. */
export function leaveText(kind: StoreKind): string {
  return kind === 'plain' ? 'TẠO PHIẾU XUẤT' : 'XÁC NHẬN'
}

export const voucherMade = 'Tạo phiếu xuất thành công.'
/** Of a voucher whose answer was lost, or that a colleague has made meanwhile. */
export const voucherUnprinted =
  'Phiếu xuất đã được tạo, nhưng ứng dụng không nhận được mã phiếu. Nếu phiếu chưa được in, vui lòng truy cập vào POS để in.'

export function noOutputArea(store: string | number): string {
  return `Kho ${store} chưa khai báo vị trí chờ xuất. Vui lòng khai báo bổ sung trước khi thao tác lấy hàng, xin cảm ơn!`
}

export const packagesTitle = 'Danh sách kiện cần đưa ra vị trí chờ xe'
