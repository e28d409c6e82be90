import type { App } from '@/app/App'

/** Asks whoever leaves while goods are scanned or taken, and their put isn't booked yet. */
export function mayLeaveGoods(app: App): Promise<boolean> {
  return app.confirm('Nếu thoát, hàng chưa được xác nhận châm phải làm lại từ đầu. Bạn vẫn muốn thoát?')
}
