import type { App } from '@/app/App'
import type { GateRules } from '@/module/whs/shared/gates/Gate'
import { toldOnly } from '@/module/whs/shared/gates/syncTexts'

const text = 'Đang cập nhật dữ liệu. Hệ thống sẽ lấy gợi ý châm hàng cho bạn trong 10 giây nữa!'

/** The gate of the screens that replenish shelf by shelf. */
export function replenishmentGate(app: App): GateRules {
  return {
    pending: { form: 'list', push: { until: 'tenSeconds', next: 'step', text } },
    every: 1_000,
    endless: true,
    unreadable: toldOnly(app),
  }
}
