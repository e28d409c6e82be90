import type { App } from '@/app/App'

/**
 * Whether a page with photos may be left. Not while they are being saved: they may still be refused, and would be lost
 * unseen. Unsaved ones only if the worker agrees.
 */
export async function mayLeavePhotos(app: App, photos: { areSaving: boolean; areUnsaved: boolean }): Promise<boolean> {
  if (photos.areSaving) return false
  return !photos.areUnsaved || app.confirm('Hình chưa lưu sẽ mất. Bạn vẫn muốn thoát?')
}
