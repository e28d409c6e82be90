import type { App } from '@/app/App'

/** For orders that left the device and may have goods to pick or to send off. The server keeps what was picked of them. */
export function tellToScanAgain(app: App, orders: string[]): void {
  if (orders.length === 0) return
  app.alert(`Máy không còn giữ đơn ${orders.join(', ')}. Nếu đơn chưa xong, vui lòng quét lại để làm tiếp.`, 'notice')
}
