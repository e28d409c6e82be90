import type { App } from '@/app/App'

/** False, and a text for the picker, when the server hasn't said where the goods are brought. No move begins or ends nowhere. */
export function knowsOutputLocation(app: App, outputLocationID: number | null | undefined): boolean {
  if (!outputLocationID) app.alert('Không tìm thấy khu vực O1. Vui lòng xóa lệnh chia quét lại.')
  return Boolean(outputLocationID)
}
