import type { PendingRules } from '@/module/whs/shared/gates/PhoneQueue'

/** Of the screens whose picker repeats a step once the phone's queue is pushed. */
export const listedAndRepeated: PendingRules = {
  form: 'list',
  push: { until: 'empty', next: 'worker', text: 'Đang cập nhật dữ liệu. Vui lòng đợi trong giây lát.' },
}
