import type { App } from '@/app/App'

/**
 * Whether a page with photos may be left. Not while they are being saved: they may still be refused, and would be lost
 * unseen. Unsaved ones only if the worker agrees. `what` names them, with whatever else would be lost.
 */
export async function mayLeavePhotos(
  app: App,
  photos: { areSaving: boolean; areUnsaved: boolean },
  what = 'Hình',
): Promise<boolean> {
  if (photos.areSaving) return false
  return !photos.areUnsaved || app.confirm(`${what} chưa lưu sẽ mất. Bạn vẫn muốn thoát?`)
}
