/*
 * Builds the Vietnamese sentences for a box that is nearly full, has no room left or is too small
 * for a single unit; plain functions without state.
 */
import type { LetterStop } from '../walk/letterStop'

// What a picker reads of a green box that doesn't take their pick.

export function nearlyFullQuestion(box: string): string {
  // The 80 is written out here, so it has to change together with `nearlyFull` in `capacity.ts`.
  return `Thùng xanh ${box} đã vượt 80% sức chứa. Bạn có muốn hoàn tất thùng xanh này và quét thùng mới không?`
}

export function noRoomText(box: string, { QuantityUnit, ProductName }: LetterStop, needsSeals: boolean): string {
  // The request to seal first appears only for orders whose boxes need seals.
  return (
    `Thùng xanh ${box} đang chứa sản phẩm và không thể bỏ thêm dù chỉ 1 ${QuantityUnit} ${ProductName}. ` +
    `Vui lòng ${needsSeals ? 'niêm seal và ' : ''}quét thùng xanh mới để tiếp tục, xin cảm ơn!`
  )
}

export function tooLargeText({ ProductName, ProductWeight, ProductSize }: LetterStop): string {
  return (
    `Sản phẩm ${ProductName} đang có khối lượng (${ProductWeight}) và thể tích (${ProductSize}) vượt quá khối lượng ` +
    'hoặc thể tích định mức của thùng xanh. Vui lòng liên hệ KSNB kiểm tra lại khai báo!'
  )
}
