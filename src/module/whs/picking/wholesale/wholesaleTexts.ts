// What all wholesale screens say.

export const noCode = 'Vui lòng nhập mã đơn hàng.'
/** What helps where the server left something out. */
export const scanAgain = 'quét lại mã picking code'
export const loadingCode = 'Đang tải picking code…'
/** The reason follows. */
export const noSuggestions = 'Lỗi load danh sách ngành hàng, nhóm hàng: '
export const linesUnreadable = 'Lỗi lấy danh sản phẩm lấy hàng.'
export const nothingLeft = 'Không có sản phẩm cần lấy hàng.'
export const walkDone = 'Đã hoàn tất lấy hàng'
/** What the message of a pick is called in the queue. */
export const pickAction = 'Lấy hàng sỉ'

/** How long the walk still is, at the end of a page's title. */
export function titleOfWalk(title: string, { stopsLeft }: { stopsLeft: number }): string {
  return stopsLeft > 0 ? `${title} (còn ${stopsLeft} sp)` : title
}
