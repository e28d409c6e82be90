import type { App } from '@/app/App'

/** Asks whoever leaves while they carry the rest of a pallet from one shelf to another. `mayBeBooked`: its move got no answer. */
export function mayLeaveRest(app: App, from: string, to: string, mayBeBooked = false): Promise<boolean> {
  const booked = mayBeBooked
    ? `Chưa rõ hệ thống đã chuyển hàng từ kệ ${from} sang kệ ${to} hay chưa`
    : `Hệ thống vẫn ghi nhận hàng ở kệ ${from}, chưa chuyển sang kệ ${to}`
  return app.confirm(`${booked}. Bạn vẫn muốn thoát?`)
}
