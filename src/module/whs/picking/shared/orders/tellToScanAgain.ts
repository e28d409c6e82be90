import type { App } from '@/app/App'

/** For unfinished orders that the device no longer holds. The server keeps what was picked of them. */
export function tellToScanAgain(app: App, orders: string[]): void {
  if (orders.length === 0) return
  app.alert(`Máy không còn giữ đơn ${orders.join(', ')}. Nếu chưa lấy xong, vui lòng quét lại để lấy tiếp.`, 'notice')
}
