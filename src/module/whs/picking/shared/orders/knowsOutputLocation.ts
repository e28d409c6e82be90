import type { App } from '@/app/App'

/**
 * False, and a text for the picker, when the server hasn't said where the goods are brought. No move begins or ends nowhere.
 * `remedy`: how this screen asks the server again.
 */
export function knowsOutputLocation(
  app: App,
  outputLocationID: number | null | undefined,
  remedy = 'xóa lệnh chia quét lại',
): boolean {
  if (!outputLocationID) app.alert(`Không tìm thấy khu vực O1. Vui lòng ${remedy}.`)
  return Boolean(outputLocationID)
}
