const minute = 60
const hour = 3600
const day = 86_400

/** How old the driver's list is. */
export function ViewUpdateDate(date: Date | null): string {
  return date ? 'Cập nhật cách đây ' + span(Math.round((Date.now() - date.getTime()) / 1000)) : 'Chưa cập nhật dữ liệu'
}

function span(seconds: number): string {
  const { floor, round } = Math
  if (seconds < minute) return `${seconds} giây`
  if (seconds < hour) return `${round(seconds / minute)} phút`
  if (seconds < day) return `${floor(seconds / hour)} giờ ${round((seconds % hour) / minute)} phút`
  return `${floor(seconds / day)} ngày ${round((seconds % day) / hour)} giờ`
}
